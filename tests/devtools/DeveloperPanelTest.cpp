// What developers can do to the game, and that players can't.
#include "devtools/DeveloperPanel.h"

#include "app/ScenePopups.h"
#include "app/TestConfig.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/Visit.h"

using namespace varnholt;

namespace {

class Developer : public Visit {
protected:
    // Set before a test opens its scene, because the developer's things are decided on when a
    // scene opens.
    Developer() { setenv("VARNHOLT_DEVELOPER", "1", 1); }
    ~Developer() override {
        // The environment and TestConfig belong to the whole process, so later tests would
        // otherwise still find them changed.
        setenv("VARNHOLT_DEVELOPER", "", 1);
        TestConfig::Instance().starsNumber = TestConfig::Instance().gemNumber = 0;
    }
    // Opens the panel on each call. To close it with what was typed, a test keeps the reference or
    // asks ScenePopups itself.
    static TestConfigMono& Panel() {
        TestConfigMono& panel = ScenePopups::Of<TestConfigMono>();
        panel.Open();
        return panel;
    }
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
};

}  // namespace

TEST_F(Developer, SeesWhatPlayersDont) {
    for (const char* scene : {"MainMenu", "WorldMap", "Gameplay"}) {
        Open(scene);
        EXPECT_TRUE(IsSeen("Developer")) << scene;
        // The std::string makes this a comparison of text; two plain literals would be compared by
        // address.
        EXPECT_EQ(IsSeen("DeveloperButtons"), scene == std::string("Gameplay"));
        // The same scene has to be opened again for the change to show. At the end of the round
        // the variable is set back for the next scene.
        setenv("VARNHOLT_DEVELOPER", "", 1);
        Open(scene);
        EXPECT_FALSE(IsSeen("Developer")) << scene;
        EXPECT_FALSE(IsSeen("DeveloperButtons")) << scene;
        setenv("VARNHOLT_DEVELOPER", "1", 1);
    }
}

TEST_F(Developer, ClosesThePanelWithAllValuesOrNone) {
    Open("WorldMap");
    const int before = Gems();
    Panel().inputFieldGem->text = "500";
    Panel().inputFieldGem->text = "500";
    Panel().inputFieldStar->text = "many";
    // The gems are a proper number, yet neither the purse nor the store may change, because the
    // stars can't be read. So every field has to be understood before the first is applied.
    EXPECT_THROW(ScenePopups::Of<TestConfigMono>().Close(), std::invalid_argument);
    EXPECT_EQ(Gems(), before);
    EXPECT_FALSE(KeyValueStore::Has("TESTgemNumber"));

    TestConfigMono& panel = Panel();
    panel.inputFieldGem->text = "500";
    panel.inputFieldStar->text = "33";
    panel.toggleUnlockAllMap->Flip();
    panel.Close();
    EXPECT_EQ(Gems(), before + 500);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentStar(), 33);
    // The maps run from 0 to 17, so this is the last one.
    EXPECT_EQ(ReadWriteDataMap::Instance().GetMapIDUnlocked(), 17);
    // Forgets the numbers in memory, as a new start would. The stars must still be 33, and the 500
    // gems must not be added a second time.
    TestConfig::Instance().starsNumber = TestConfig::Instance().gemNumber = 0;
    Open("WorldMap");  // of the next run
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentStar(), 33);
    EXPECT_EQ(Gems(), before + 500);
}

TEST_F(Developer, GetsOnlyHeroesWhoExist) {
    Open("WorldMap");
    // Hero 99 doesn't exist and must change nothing. Hero 3 does and joins hero 2, who was owned
    // before.
    for (const char* hero : {"99", "3"}) {
        Panel().inputHeroID->text = hero;
        Panel().UnlockHero();
    }
    EXPECT_EQ(ReadWriteDataHero::Instance().GetListHeroIDOwned(), (std::vector{2, 3}));
}

TEST_F(Developer, HelpsHimselfInBattle) {
    Open("Gameplay");
    GameData& battle = GameData::Instance();
    const int gold = battle.Money;
    SceneObject::FindFirst<GetMoreMoney>()->OnClick();
    EXPECT_EQ(battle.Money, gold + 1000);
    SceneObject::FindFirst<GetMoreSpeed>()->OnClick();
    EXPECT_EQ(SceneObject::FindFirst<GameSpeedController>()->GameSpeed(), 3);
    SetCustomWaveTest& wave = *SceneObject::FindFirst<SetCustomWaveTest>();
    // More waves than the battle has. Once the wave starts, the number is held to the last one.
    wave.waveInput->text = "99";
    wave.OnSetWaveBtnClicked();
    GameplayManager::Instance().StartWave();
    EXPECT_EQ(battle.CurrentWave, battle.TotalWave);
    // Gives enemies time to come onto the road, so that the counter has something to count.
    Wait(10);
    EXPECT_EQ(SceneObject::FindFirst<EnemyCounter>()->counter->text,
              std::to_string(battle.ListActiveEnemy.size()));
}

TEST_F(Developer, HurriesErrands) {
    DateTime::SetNow(DateTime(2026, 6, 10, 13, 5));  // no holiday, whose day is fixed
    Open("WorldMap");
    const EventQuestSystem& errands = EventQuestSystem::Instance();
    // An errand of a single day would be over after the jump to tomorrow, so the test follows one
    // that lasts longer.
    const auto isLong = [](const RunningEventData& quest) { return quest.configData.durationinday > 1; };
    // Searches again on each use, because the buttons change the list and an iterator kept from
    // before might no longer be valid.
    const auto find = [&] { return std::ranges::find_if(errands.runningEventList, isLong); };
    ASSERT_NE(find(), errands.runningEventList.end());
    // A copy, since the checks compare the errand with how it was before the buttons.
    const RunningEventData before = *find();
    Panel().OnAlmostCompleteEventBtnclicked();
    EXPECT_EQ(find()->curProgress, before.configData.targetquantity - 1);
    Panel().OnGotoTomorrowBtnClicked();
    EXPECT_EQ(find()->configData.eventid, before.configData.eventid);
    // The clock stays where it is. Going to tomorrow brings the end of the errand a day nearer
    // instead, counted here in ticks.
    EXPECT_EQ((before.endTime - find()->endTime).ticks, 24 * 3600 * TimeSpan::kSecond);
    Panel().OnCompleteAllEventBtnClicked();
    // The finished errand is looked up by its id among the rewards still to be claimed.
    EXPECT_TRUE(std::ranges::any_of(errands.unclaimedRewardList, [&](const EventConfigData& quest) {
        return quest.eventid == before.configData.eventid;
    }));
}
