/*
 * Checks the flags for tutorials and offers: which are set together, what becomes of unknown keys,
 * and what a backup changes. Asking is no mere reading here, as an unknown key becomes an entry.
 * ShownTutorial stands for a tutorial on the screen and counts how often it is told that it is
 * passed.
 */
#include "save/Flags.h"

#include <gmock/gmock.h>

#include "Fixture.h"
#include "save/CloudRecords.h"

using namespace varnholt;

namespace {

class Tutorials : public ProgressTest {
protected:
    ReadWriteDataTutorial& tutorials = ReadWriteDataTutorial::Instance();
    ReadWriteDataOffers& offers = ReadWriteDataOffers::Instance();
};

class ShownTutorial : public Component, public ICurrentTutorial {
public:
    int passed = 0;
    void SetTutorialPassed() override { ++passed; }
};

}  // namespace

TEST_F(Tutorials, FourStepsArePassedTogether) {
    EXPECT_EQ(tutorials.AllTutorialKeys.size(), 20u);
    EXPECT_EQ(tutorials.Data().listTutorialData.Size(), 17u);
    tutorials.SetTutorialStatus(tutorials.TUTORIAL_ID_HERO_MOVE, true);
    // Only TUTORIAL_ID_HERO_MOVE was set; this step passes with it, the one for the hero's skill
    // doesn't.
    EXPECT_TRUE(tutorials.GetTutorialStatus(tutorials.TUTORIAL_ID_BUILD_TOWER));
    EXPECT_FALSE(tutorials.GetTutorialStatus(tutorials.TUTORIAL_ID_HERO_SKILL));
    tutorials.SkipAllTutorials();
    for (const auto& [key, passed] : tutorials.Data().listTutorialData) EXPECT_TRUE(passed) << key;
}

TEST_F(Tutorials, AnUnknownKeyIsKeptAsNotPassed) {
    // The question alone stores the key as false, which is why the new start finds it.
    EXPECT_FALSE(tutorials.GetTutorialStatus("new"));
    EXPECT_FALSE(offers.IsOfferProcessed("new"));
    Start();
    EXPECT_NE(ReadWriteDataTutorial::Instance().Data().listTutorialData.Find("new"), nullptr);
    EXPECT_NE(ReadWriteDataOffers::Instance().Data().listOfferData.Find("new"), nullptr);
}

TEST_F(Tutorials, ABackupHoldsForTheKnownKeys) {
    tutorials.SetTutorialStatus(tutorials.TUTORIAL_ID_WORLD_MAP, true);
    UserData_Tutorial steps;
    steps.ListTutorialData[tutorials.TUTORIAL_ID_LUCKY_CHEST] = true;
    steps.ListTutorialData["foreign"] = true;
    tutorials.RestoreDataFromCloud(steps);
    EXPECT_EQ(tutorials.Data().listTutorialData.Size(), 17u);
    EXPECT_TRUE(tutorials.GetTutorialStatus(tutorials.TUTORIAL_ID_LUCKY_CHEST));
    // It was passed before, but the backup lacks it, so it falls back to not passed. "foreign"
    // isn't taken in either, as the size shows.
    EXPECT_FALSE(tutorials.GetTutorialStatus(tutorials.TUTORIAL_ID_WORLD_MAP));
    offers.SetOfferStatus(offers.KEY_OFFER_STARTER, true);
    offers.RestoreDataFromCloud({});
    EXPECT_FALSE(offers.IsOfferProcessed(offers.KEY_OFFER_STARTER));
}

TEST_F(Tutorials, TheShownOneIsPassedWhileItIsThere) {
    SceneObject& object = SceneObject::Create("Tutorial");
    ShownTutorial& shown = object.AddComponent<ShownTutorial>();
    // Nothing is shown yet, so this call reaches nobody and the count below is 1, not 2.
    tutorials.SetCurrentTutorialPass();
    tutorials.currentTutorial = shown;
    tutorials.SetCurrentTutorialPass();
    EXPECT_EQ(shown.passed, 1);
    object.Destroy();
    EXPECT_NO_THROW(tutorials.SetCurrentTutorialPass());
}
