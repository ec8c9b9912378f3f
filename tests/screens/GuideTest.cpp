/*
 * Drives the guide popup as a player would, by taps on objects of the village scene, and then
 * compares what the popup shows with the map rules and the saved progress. A test arrives in the
 * village with a number of victories and opens the book from the hub. Where progress has to change
 * under an existing village, it closes the book, writes to the save and opens it again without a
 * new arrival, so stale contents would show up as a failure.
 */
#include "screens/guide/Guide.h"

#include "data/MapRules.h"
#include "save/FirstMeetings.h"
#include "screens/guide/GuideEnemies.h"
#include "screens/guide/GuideTips.h"
#include "screens/guide/GuideTowers.h"
#include "screens/Village.h"

using namespace varnholt;

namespace {

class Book : public Village {
protected:
    using Popup = GuidePopupController;

    static void Enter(int victories) {
        Arrive(victories);
        TapOn(Find("Hub/Own/Book"));
    }
    static void Turn(const std::string& tab) { Tap<Popup>("Content/Side/Tabs/" + tab); }
    static bool IsSeen(std::string_view part) { return In<Popup>(part).IsActive(); }
    // Joins the names of all active pages, so a comparison with one name also proves that the
    // other two are hidden.
    static std::string Pages() {
        std::string open;
        for (const char* page : {"TowerPage", "MoodPage", "TipPage"})
            if (IsSeen("Content/" + std::string(page))) open += page;
        return open;
    }
    // Looked up at each call instead of being kept, because Enter may be called several times
    // within a test.
    static GuideTowerController& Towers() {
        return *In<Popup>("Content/TowerPage").GetComponent<GuideTowerController>();
    }
};

}  // namespace

TEST_F(Book, ShowsTheTowersThatTheLatestMapAllows) {
    for (const int victories : {1, 7, 18}) {  // behind the last map there is none
        Enter(victories);
        // The list is indexed by tower ID and holds the highest level allowed. With 18 victories
        // the index is held at 17, so the last rules go on applying.
        const std::vector<int> highest =
            MapRuleParameter::Instance().GetMaxTowerLevelByMapID(std::min(victories, 17));
        for (const auto& row : Towers().listSelectTower)
            for (const auto& tower : row) {
                const bool open = tower->towerLevel <= highest.at(size_t(tower->towerID));
                EXPECT_EQ(tower->GetComponent<Button>()->CanBeUsed(), open)
                    << victories << ": " << tower->towerID << " " << tower->towerLevel;
            }
    }
    const std::string about = "Content/TowerPage/About/";
    // Names come in the order of the array, each followed by a space, hence the space at the end
    // of the expected strings. Values that a tower lacks must be hidden, not just empty.
    const auto values = [&] {
        std::string seen;
        for (const char* value : {"Damage", "Health", "Armour", "Speed", "Range", "Gold", "Pace"})
            if (IsSeen(about + "Values/" + value)) seen += std::string(value) + " ";
        return seen;
    };
    // Nothing has been tapped since the last Enter, so this is the tower that the page selects by
    // itself.
    EXPECT_EQ(values(), "Damage Speed Range ");
    TapOn(Towers().listSelectTower[1][0]->object());
    EXPECT_EQ(values(), "Damage Health Armour ");
    EXPECT_FALSE(IsSeen(about + "Skills"));
    TapOn(Towers().listSelectTower[0][3]->object());
    EXPECT_EQ(TextOf<Popup>(about + "Picture/Name"), "Rainmakers");
    EXPECT_EQ(TextOf<Popup>(about + "Skills/1/Name"), "Cloudburst");
}

TEST_F(Book, ShowsWhatAStepOfTheUpgradesHasChangedAtOnce) {
    constexpr int kBangPot = 2, kStrongerStuff = 2;  // 5 more damage
    Enter(7);
    // atoi stops at the first character that can't belong to the number: a text like "10-14" would
    // give 10.
    const auto least = [] {
        TapOn(Towers().listSelectTower[kBangPot][0]->object());
        return std::atoi(TextOf<Popup>("Content/TowerPage/About/Values/Damage/Text").c_str());
    };
    const int before = least();
    Back();
    // Saved while the book is closed. Comparing with the value read before keeps the test
    // independent of the tower's basic damage.
    ReadWriteDataGlobalUpgrade::Instance().Save(kBangPot, kStrongerStuff);
    TapOn(Find("Hub/Own/Book"));
    EXPECT_EQ(least(), before + 5);
}

TEST_F(Book, ShowsTheMoodsThatThePlayerHasMet) {
    Enter(1);
    Turn("Moods");
    EXPECT_FALSE(IsSeen("Content/MoodPage/About")) << "nobody has come yet";
    Back();
    for (const int enemy : {0, 3}) UnlockedEnemies::UnlockEnemy(enemy);
    TapOn(Find("Hub/Own/Book"));
    Turn("Moods");
    EXPECT_EQ(TextOf<Popup>("Content/MoodPage/About/Picture/Name"), "Grumble");
    const auto& moods = In<Popup>("Content/MoodPage").GetComponent<GuideEnemyController>()->listSelectEnemy;
    // Only 0 and 3 were unlocked, so a tap on 1 must leave the earlier description in place.
    TapOn(moods[1]->object());
    EXPECT_EQ(TextOf<Popup>("Content/MoodPage/About/Picture/Name"), "Grumble") << "a shadow says nothing";
    TapOn(moods[3]->object());
    EXPECT_EQ(TextOf<Popup>("Content/MoodPage/About/Picture/Name"), "Sulkwing");
}

TEST_F(Book, TurnsItsPagesAndClosesAtOnce) {
    Enter(1);
    EXPECT_EQ(Pages(), "TowerPage");
    Turn("Tips");
    EXPECT_EQ(Pages(), "TipPage");
    Tap<Popup>("Content/TipPage/4");
    EXPECT_EQ(TextOf<Popup>("Content/TipPage/About/Name"), "Things with wings");
    Turn("Moods");
    EXPECT_EQ(Pages(), "MoodPage");
    // The mark of the tab left behind must go out as well, not just its page.
    EXPECT_FALSE(IsSeen("Content/Side/Tabs/Tips/On"));
    Back();
    EXPECT_FALSE(IsSeen("Content"));
}
