/*
 * Tests the lessons that guide a new player, from a single TutorialUnit built from text up to
 * whole visits to the world map and the first battle. Both fixtures first mark the lessons in
 * AllTutorialKeys as not passed; a test then stores the maps, stars, heroes and passed lessons its
 * case needs, and only after that opens a scene or begins a battle. From there it taps and lets
 * time pass, and judges by what is active, by the stored flags and by
 * PopupFlags::IsAnyTutorialPopupOpen. The stores are shared singletons, so what is set in them
 * before a scene opens decides which lessons come.
 */
#include "app/CommonData.h"
#include "app/Languages.h"
#include "battle/Fixture.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/camp/HeroCamp.h"
#include "screens/LevelSelect.h"
#include "screens/ScreenRules.h"
#include "screens/tutorial/BattleTutorial.h"
#include "screens/tutorial/TutorialPanels.h"
#include "screens/tutorial/WorldMapTutorial.h"
#include "screens/Visit.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/BuyTowerPopup.h"

using namespace varnholt;

namespace {

using Store = ReadWriteDataTutorial;

class TutorialTest : public BattleTest {
protected:
    // Runs after the constructor of BattleTest, so whatever that left in the lesson flags is
    // overwritten here.
    TutorialTest() {
        for (const std::string& key : Store::Instance().AllTutorialKeys)
            Store::Instance().SetTutorialStatus(key, false);
    }
    static bool IsPassed(const std::string& key) { return Store::Instance().GetTutorialStatus(key); }
    // `components` is the inside of a JSON object without its braces, such as "Text": {}. All four
    // children start hidden, so an active one shows that an event of the lesson has switched it
    // on.
    static SceneObject& Make(const std::string& components) {
        return SceneObject::Copy(
            Template::FromText("lesson", R"({"components": {)" + components + R"(}, "children": {
            "Shown": {"active": false}, "First": {"active": false}, "Third": {"active": false},
            "Passed": {"active": false}}})"));
    }
    // Lists the active children in the order they have in the object, not in the order they were
    // switched on, with a blank after each name: First and Third active give "First Third ".
    static std::string Seen(const SceneObject& lesson) {
        std::string seen;
        for (const SceneObject* child : lesson.Children())
            if (child->IsActive()) seen += child->name + " ";
        return seen;
    }
};

// Step 1 is empty on purpose, while steps 0 and 2 each show a child of their own. That way the
// visible names tell which steps have run.
constexpr const char* kLesson = R"json("TutorialSelectMap": {
    "onShowTutorial": "Shown: SetActive(true)", "onPassedTutorial": "Passed: SetActive(true)",
    "steps": [["First: SetActive(true)"], [], ["Third: SetActive(true)"]]})json";

}  // namespace

TEST_F(TutorialTest, StepsGoForwardWhileALessonIsGiven) {
    SceneObject& object = Make(kLesson);
    auto& lesson = *object.GetComponent<TutorialUnit>();
    // None of these three calls may fire an event before CheckCondition has given the lesson.
    lesson.NextStep();
    lesson.TryMoveToStep(2);
    lesson.SetTutorialPassed();
    EXPECT_EQ(Seen(object), "") << "it has not begun";

    // Nothing holds this lesson back, so the check starts it at once, and the event of showing and
    // that of step 0 both fire.
    lesson.CheckCondition();
    EXPECT_EQ(Seen(object), "Shown First ");
    // A single call leads from step 0 past the empty step 1, so currentStep is 2 afterwards and
    // not 1.
    lesson.NextStep();
    EXPECT_EQ(Seen(object), "Shown First Third ") << "an empty step is left out";
    EXPECT_EQ(lesson.currentStep, 2);

    // First is hidden by hand, because a wrong move back to step 0 would then bring it into sight
    // again.
    object.FindChild("First")->SetActive(false);
    lesson.TryMoveToStep(0);
    lesson.NextStep();
    EXPECT_EQ(Seen(object), "Shown Third ") << "neither back nor beyond the last";

    lesson.SetTutorialPassed();
    EXPECT_EQ(Seen(object), "Shown Third Passed ");
    EXPECT_TRUE(IsPassed(Store::TUTORIAL_ID_SELECT_MAP));
    // The lesson is stored as passed by now, so a second check must not give it again.
    lesson.CheckCondition();
    EXPECT_FALSE(lesson.showed) << "only once";
}

// When each lesson comes, and which players are taken to know it already.
TEST_F(TutorialTest, ComeWhenTheirTimeHasCome) {
    // Unlocks map by map from the start: unlock(2) calls IncreaseMapIdUnlock with 0 and then with
    // 1, and unlock(0) would do nothing.
    const auto unlock = [](int map) {
        for (int i = 0; i < map; ++i) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(i);
    };
    const auto stars = [] { ReadWriteDataMap::Instance().SaveStarEarned(0, 3); };
    const auto wren = [] { ReadWriteDataHero::Instance().UnlockHero(1); };
    // Gives back a function instead of acting at once, since the choice of map must come after the
    // reset in the loop below. The inner lambda copies `map`, as it runs after battleOn has
    // returned.
    const auto battleOn = [](int map) { return [map] { MiddleDelivery::Instance().MapIDSelected = map; }; };
    const auto nothing = [] {};
    // Shown means given at the check. Waits means neither given nor passed, so the lesson can
    // still come later. PassedUnseen means stored as passed without having been shown, for a
    // player who is beyond it.
    enum Answer { Shown, Waits, PassedUnseen };
    // Several rows sit on both sides of a limit. WorldMapTutorial waits with no map unlocked, is
    // shown after one unlock and counts as known after two. TutorialToUpgradePanel needs stars, is
    // still shown after two unlocks and counts as known after three. TutorialToTournamentPanel
    // waits after three and is shown after four. When a condition changes, keep such neighbours
    // together, or a limit that is off by one goes unnoticed.
    const struct {
        const char* lesson;
        std::function<void()> before;
        Answer answer;
    } cases[] = {
        {"TutorialSelectMap", nothing, Shown},
        {"TutorialBringSecondHeroPrepare", nothing, Waits},
        {"TutorialBringSecondHeroPrepare", wren, Shown},
        {"WorldMapTutorial", nothing, Waits},
        {"WorldMapTutorial", [&] { unlock(1); }, Shown},
        {"WorldMapTutorial", [&] { unlock(2); }, PassedUnseen},
        {"TutorialToHeroCampPanel", wren, Shown},
        {"TutorialToHeroCampPanel", [&] { wren(), ReadWriteDataHero::Instance().LevelUp(1); }, PassedUnseen},
        {"TutorialUpgradeHeroByGem", nothing, Waits},
        {"TutorialToUpgradePanel", nothing, Waits},
        {"TutorialToUpgradePanel", stars, Shown},
        {"TutorialToUpgradePanel", [&] { stars(), unlock(2); }, Shown},
        {"TutorialToUpgradePanel", [&] { stars(), unlock(3); }, PassedUnseen},
        {"TutorialInUpgradePanel", stars, Shown},
        {"TutorialToHeroCampPanel2", [&] { unlock(2); }, Waits},
        {"TutorialToHeroCampPanel2", [&] { unlock(2), ReadWriteDataHero::Instance().LevelUpTo(2, 1); },
         Shown},
        {"TutorialToHeroCampPanel2", [&] { KeyValueStore::SetInt("TutorialToHeroCampPanel2Passed", 1); },
         PassedUnseen},
        {"TutorialToTournamentPanel", [&] { unlock(3); }, Waits},
        {"TutorialToTournamentPanel", [&] { unlock(4); }, Shown},
        {"TutorialCallEnemy", battleOn(0), Shown},
        {"TutorialCallEnemy", battleOn(1), Waits},
        {"TutorialMoveHero", battleOn(3), PassedUnseen},
        {"TutorialUseHeroSkill", battleOn(0), Shown},
        {"TutorialUseHeroSkill", battleOn(1), PassedUnseen},
        {"TutorialUseHeroSkill", [&] { ModeManager::Instance().gameMode = GameMode::TournamentMode; }, Waits},
        {"TutorialOpenLuckyChest", battleOn(0), Shown},
        {"TutorialGetFreeLuckyChestByVideo", battleOn(1), Shown},
    };
    for (const auto& [name, before, answer] : cases) {
        SCOPED_TRACE(name);
        // Each case needs a player who has done nothing yet. The wait comes first, so that a write
        // still under way cannot put a file back into the emptied folder. The SaveStores object
        // goes too, so that what it holds in memory does not outlive the files.
        Files::WaitForDisk();
        std::filesystem::remove_all(folder);
        Files::SetPrivateFolder(folder);
        SceneObject::FindByName("SaveStores")->Destroy();
        App::Frame(0);
        // One of the cases sets this key directly, so it is removed by name and cannot reach the
        // cases after it.
        KeyValueStore::Remove("TutorialToHeroCampPanel2Passed");
        // Mode and map go back to the campaign and map 0 before before() runs, so a case that
        // names neither is judged on map 0.
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        MiddleDelivery::Instance().MapIDSelected = 0;
        Start();
        before();
        // The lesson's name is the key of the component, and it gets no steps or events: its
        // condition is all that is asked for here.
        SceneObject& object = Make("\"" + std::string(name) + "\": {}");
        auto& lesson = *object.GetComponent<TutorialUnit>();
        lesson.CheckCondition();
        EXPECT_EQ(lesson.showed, answer == Shown);
        EXPECT_EQ(lesson.IsPassed(), answer == PassedUnseen);
        object.Destroy();
    }
}

TEST_F(TutorialTest, TextsAreShownWithoutMarks) {
    // The marks turn into what a reader should see: @ becomes a line break, and # becomes a dash.
    TutorialDescription::Instance().SetTutParameter({"Test", "one@two # three"});
    SceneObject& object =
        Make(R"("Text": {}, "TutorialDescriptionSetter": {"tutorialID": "Test", "tutorialDescription": ""})");
    App::Frame(0);
    EXPECT_EQ(object.GetComponent<Text>()->text, "one\ntwo - three");
    object.GetComponent<TutorialDescriptionSetter>()->Say("nothing of that name");
    EXPECT_EQ(object.GetComponent<Text>()->text, "");
}

TEST_F(TutorialTest, SkippingEndsTheFirstBattlesLessons) {
    // While the first lesson is on, the button for the speed is hidden. Skip has to bring it back
    // together with the gates.
    Begin(0);
    EXPECT_FALSE(Find("Canvas/Hud/Top/Speed").IsActive());
    TapOn("Canvas/Lessons/Lesson/Skip");
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
    EXPECT_FALSE(Find("Canvas/Lessons/Lesson").IsActive());
    EXPECT_TRUE(Find("Canvas/Hud/Gates").IsActive()) << "or no wave could ever be called";
    EXPECT_TRUE(Find("Canvas/Hud/Top/Speed").IsActive());
    // One tap on Skip passes the whole list, not just the lesson that was on the screen.
    for (const std::string& key : Store::Instance().AllTutorialKeys) EXPECT_TRUE(IsPassed(key)) << key;
}

TEST_F(TutorialTest, LeadThroughTheFirstBattle) {
    // Hero 2 comes along because a later step of the lesson sends it down the road.
    Begin(0, {2});
    EXPECT_TRUE(PopupFlags::IsAnyTutorialPopupOpen);
    EXPECT_FALSE(Find("Canvas/Hud/Top/Speed").IsActive());
    EXPECT_FALSE(Find("Canvas/Hud/Gates").IsActive());
    // Half a second passes after each tap, so that what the tap opened or closed has settled
    // before the next one.
    const auto tap = [](const char* place) {
        TapOn(place);
        Pass(0.5f);
    };
    // Each round builds one tower on the spot that the lesson marks, which gives the two towers
    // counted below.
    for (const char* spot : {"Canvas/Lessons/Lesson/Spot", "Canvas/Lessons/Lesson/Second"}) {
        tap(spot);
        // With the build menu open, Back must change nothing but the pause: the first press stops
        // the battle and the second lets it go on. The two taps after this loop need the menu
        // still open.
        for (const bool isPaused : {true, false}) {
            hand::Back();
            Pass(0.5f);
            EXPECT_EQ(Battle().IsPause, isPaused) << "and the menu stays";
        }
        tap("Canvas/Towers/Buy/Content/0");
        tap("Canvas/Towers/Buy/Content/0");
    }
    EXPECT_EQ(Battle().ListActiveTower.size(), 2u);
    EXPECT_FALSE(Find("Canvas/Hud/Heroes/Faces").IsActive());
    // A sibling with a higher index is drawn later and so lies on top.
    EXPECT_GT(Find("Canvas/Lessons/Lesson/GoOn").SiblingIndex(),
              Find("Canvas/Lessons/Lesson/Speaker").SiblingIndex())
        << "the hand lies on the bubble, not under it";
    Pass(5);
    tap("Canvas/Lessons/Lesson/Face");
    // Read before the tap, so that nothing the lesson does with its mark afterwards can shift the
    // goal the hero is measured against.
    const Vector2 road = Vector2(Find("Canvas/Lessons/Lesson/Road").Position());
    tap("Canvas/Lessons/Lesson/Road");
    Pass(8);
    EXPECT_LT((Vector2(HeroesManager::Instance().GetHero(2)->transform().Position()) - road).Length(), 0.1f);
    // An ASSERT, because the checks after it mean nothing unless a wave was really called.
    ASSERT_TRUE(CallWave());
    EXPECT_TRUE(Battle().IsGameStart);
    EXPECT_TRUE(IsPassed(Store::TUTORIAL_ID_BUILD_TOWER));

    // While the lesson about the speed button is given, towers can be built. Who does as told ends at the old speed.
    const SceneObject& hurry = Find("Canvas/Lessons/Hurry");
    EXPECT_TRUE(hurry.IsActive());
    Pass(0.5f);
    hand::Tap(Vector2(BuildRegionManager::Instance().Region(0).transform().Position()));
    Pass(0.3f);
    EXPECT_TRUE(Gameplay::UIRootController::Instance().buyTowerPopupController->isOpen);
    // The first tap takes the clock from 1 to 2, and the second brings it back to 1. The lesson
    // must stay through the first tap and end with the second, hence the check before each tap and
    // the one after the loop.
    for (const float speed : {2.f, 1.f}) {
        EXPECT_TRUE(hurry.IsActive());
        TapOn("Canvas/Hud/Top/Speed");
        EXPECT_EQ(Clock::Scale(), speed);
    }
    EXPECT_FALSE(hurry.IsActive());

    // The same map once more: its lessons are passed, so the gates and the speed button are there
    // from the start.
    Begin(0);
    EXPECT_TRUE(Find("Canvas/Hud/Gates").IsActive());
    EXPECT_TRUE(Find("Canvas/Hud/Top/Speed").IsActive());
}

namespace {

// From the first look at the world map into the first battle.
class FirstEvening : public Visit {
protected:
    // The same reset as in TutorialTest, repeated because this fixture has another base.
    FirstEvening() {
        for (const std::string& key : Store::Instance().AllTutorialKeys)
            Store::Instance().SetTutorialStatus(key, false);
    }
};

}  // namespace

// Follows the whole chain: the world map's lesson, the one about the hero, the one about starting,
// and then the battle. Each tap has to end one lesson and bring the next. The taps go to fixed
// points of the screen, so moving a place, a hero or a button there means changing the numbers
// here.
TEST_F(FirstEvening, LessonsLeadIntoTheFirstBattle) {
    Open(GameApplication::WorldMapSceneName);
    EXPECT_TRUE(IsSeen("Tutorials/FirstMap/Panel"));
    Tap(392, 396);
    EXPECT_FALSE(ScenePopups::Of<MapLevelSelectPopupController>().isOpen)
        << "all but the first place lies in the dark";
    // This is the place the lesson leaves lit. The tap ends the lesson on the map, and the next
    // one takes over in the popup that opens.
    Tap(226, 540);
    EXPECT_FALSE(IsSeen("Tutorials/FirstMap/Panel"));
    EXPECT_TRUE(IsSeen("Lessons/FirstHero/Panel"));
    EXPECT_TRUE(PopupFlags::IsAnyTutorialPopupOpen);
    Tap(461, 300);
    EXPECT_FALSE(IsSeen("Lessons/FirstHero/Panel"));
    EXPECT_TRUE(IsSeen("Lessons/Start/Panel"));
    Tap(640, 664);
    EXPECT_FALSE(IsSeen("Lessons/Start/Panel"));
    // Gives the change of scene time to finish before the active scene is read.
    Wait(3);
    EXPECT_EQ(Scenes::Active(), GameApplication::GameplaySceneName);
    // The tap in the hero's lesson put hero 2 into the line-up, and that choice must arrive in the
    // battle.
    EXPECT_EQ(MiddleDelivery::Instance().ListHeroesIdsSelected, std::vector{2});
}

// The second hero joins where there is room for two.
TEST_F(FirstEvening, ALessonComesAgainWithItsScreen) {
    // All lessons but one are passed, so nothing else can come in between. The saved line-up holds
    // hero 2 in its first place, and -1 leaves the other two empty.
    Store::Instance().SkipAllTutorials();
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_BRING_SECOND_HERO, false);
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataHero::Instance().UnlockHero(1);
    ReadWriteDataHeroPrepare::Instance().Save({2, -1, -1});
    Open(GameApplication::WorldMapSceneName);
    // The first map comes before the second to show that the lesson keeps away where it does not
    // belong.
    Tap(226, 540);
    EXPECT_FALSE(IsSeen("Lessons/SecondHero/Panel"));
    Back();
    // Leaving the screen is not the same as passing the lesson, so it must be there again on the
    // second visit, still not stored as passed. Only the first round goes back; the second leaves
    // the popup open for the tap on the hero.
    for (int i = 0; i < 2; ++i) {
        Tap(352, 396);
        EXPECT_TRUE(IsSeen("Lessons/SecondHero/Panel"));
        EXPECT_FALSE(Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_BRING_SECOND_HERO));
        if (i == 0) Back();
    }
    Tap(595, 300);
    EXPECT_FALSE(IsSeen("Lessons/SecondHero/Panel"));
    EXPECT_TRUE(Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_BRING_SECOND_HERO));
    Tap(640, 664);
    // Hero 1 joins behind hero 2, who was already in the line-up, so the order is 2, 1.
    EXPECT_EQ(MiddleDelivery::Instance().ListHeroesIdsSelected, (std::vector{2, 1}));
}

// Several lessons wait for the player. One comes at each arrival; those without their button let the others pass.
TEST_F(FirstEvening, OneLessonIsGivenAtATime) {
    // Four unlocked maps and a hero at level 1 make lessons about both the cup and the heroes due
    // at the same time.
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_SELECT_MAP, true);
    for (int map = 0; map < 4; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    ReadWriteDataHero::Instance().LevelUpTo(2, 1);
    Open(GameApplication::WorldMapSceneName);
    // The names are joined with nothing between them, so a second lesson given at the same time
    // would make the text longer and fail the comparison.
    const auto given = [] {
        std::string lessons;
        for (const TutorialUnit* lesson : Find("WorldMap/Tutorials").GetComponentsInChildren<TutorialUnit>())
            if (lesson->showed) lessons += lesson->object().name;
        return lessons;
    };
    // Takes the button of the heroes away and makes sure that of the cup is there, so the choice
    // has to pass over the first and settle on the second.
    Find("Hub/Own/Heroes").SetActive(false);
    Find("Hub/Challenges/Cup").SetActive(true);
    auto& choice = *Find("WorldMap/Tutorials").GetComponent<TutorialChoice>();
    // Switching the object off and on stands for a new arrival at the map. Without it GiveNext
    // would be asked twice within one visit.
    Find("WorldMap/Tutorials").SetActive(false);
    Find("WorldMap/Tutorials").SetActive(true);
    choice.GiveNext();
    EXPECT_EQ(given(), "Cup");
    // With its button back, HeroesAgain is given at the next arrival. The cup's lesson must no
    // longer count as showed, or its name would stand in the text too.
    Find("Hub/Own/Heroes").SetActive(true);
    Find("WorldMap/Tutorials").SetActive(false);
    Find("WorldMap/Tutorials").SetActive(true);
    choice.GiveNext();
    EXPECT_EQ(given(), "HeroesAgain");
}

// Wren is made better, a tower too, and then the next map is shown.
TEST_F(FirstEvening, AfterTheFirstVictoryLessonsLeadThroughTheVillage) {
    // The state after a first victory: the next map is open, two stars are earned and hero 1 has
    // joined. The lesson about choosing the first map is passed, so it cannot stand in the way.
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataMap::Instance().SaveStarEarned(0, 2);
    ReadWriteDataHero::Instance().UnlockHero(1);
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_SELECT_MAP, true);
    Open(GameApplication::WorldMapSceneName);
    // Taps the middle of a light and expects it to go out. ASSERT_TRUE leaves only this lambda,
    // which therefore must return nothing; the test itself goes on with the next light.
    const auto follow = [](std::string_view light) {
        ASSERT_TRUE(IsSeen(light)) << light;
        const Vector2 place(Find(light).Position());
        hand::Tap(place);
        Wait(1);
        EXPECT_FALSE(IsSeen(light)) << light;
    };
    follow("FirstVictory/Panel/Camp");
    EXPECT_FALSE(IsSeen("FirstVictory/Panel")) << "while the popup is open";
    // The light lies on the button that raises hero 1, so following it has to bring that hero to
    // level 1 and end the lesson in the camp.
    follow("Lessons/NextLevel/Panel/Light");
    EXPECT_EQ(ReadWriteDataHero::Instance().GetCurrentHeroLevel(1), 1);
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
    // FirstVictory goes on from where it stood once the popup is closed, now with the light on the
    // upgrades.
    Back();
    follow("FirstVictory/Panel/Upgrades");
    follow("Lesson/Panel/Step");
    follow("Lesson/Panel/Build");
    // Upgrade levels count from 0, and -1 means that nothing is built, so 0 says that the first
    // step of tower 0 now stands.
    EXPECT_EQ(ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(0), 0);
    Back();
    // The last light is the next map itself: the tap both passes the lesson and opens the popup
    // for choosing the level.
    follow("FirstVictory/Panel/Pond");
    EXPECT_TRUE(Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_SELECT_SECOND_MAP));
    EXPECT_TRUE(ScenePopups::Of<MapLevelSelectPopupController>().isOpen);
}

TEST_F(FirstEvening, WhoLeavesTheUpgradesWithoutBuildingIsLedThereAgain) {
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataMap::Instance().SaveStarEarned(0, 2);
    // With these two passed, the lesson about the stars is the one that leads the player.
    for (const auto& passed : {Store::TUTORIAL_ID_SELECT_MAP, Store::TUTORIAL_ID_WORLD_MAP})
        Store::Instance().SetTutorialStatus(passed, true);
    // The first round goes into the upgrades and leaves them with nothing built. The second opens
    // the map anew and must find the same light; `visit` tells which round failed.
    for (int visit = 0; visit < 2; ++visit) {
        Open(GameApplication::WorldMapSceneName);
        ASSERT_TRUE(IsSeen("Stars/Panel/Light")) << visit;
        hand::Tap(Vector2(Find("Stars/Panel/Light").Position()));
        Wait(1);
        EXPECT_TRUE(IsSeen("Lesson/Panel/Step"));
        Back();
    }
}

TEST_F(FirstEvening, ASkillPointIsALesson) {
    for (int map = 0; map < 2; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    // Hero 2 at level 1 with two maps unlocked is the state in which TutorialToHeroCampPanel2 is
    // shown in the table of cases above.
    ReadWriteDataHero::Instance().LevelUpTo(2, 1);
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_SELECT_MAP, true);
    Open(GameApplication::WorldMapSceneName);
    // The first light leads from the map into the camp, and the second, inside the camp, spends
    // the point.
    for (const char* light : {"HeroesAgain/Panel/Light", "Lessons/SkillPoint/Panel/Light"}) {
        ASSERT_TRUE(IsSeen(light)) << light;
        hand::Tap(Vector2(Find(light).Position()));
        Wait(1);
    }
    EXPECT_EQ(ReadWriteDataHero::Instance().GetSkillPoint(2, 0), 2);
    EXPECT_TRUE(Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_UPGRADE_HERO_SKILL));
}

TEST_F(FirstEvening, SkipAlsoEndsALessonThatWentOnAfterAnother) {
    for (const char* lesson : {Store::TUTORIAL_ID_SELECT_MAP, Store::TUTORIAL_ID_BUILD_TOWER})
        Store::Instance().SetTutorialStatus(lesson, true);
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataMap::Instance().SaveStarEarned(0, 3);
    ReadWriteDataHero::Instance().UnlockHero(1);
    Open(GameApplication::WorldMapSceneName);
    // The lesson in the camp is left by Back without being followed. FirstVictory has therefore
    // given way to another lesson and come back when its own Skip is tapped.
    hand::Tap(Vector2(Find("FirstVictory/Panel/Camp").Position()));
    Wait(1);
    ASSERT_TRUE(IsSeen("Lessons/NextLevel/Panel"));
    Back();
    Wait(1);
    ASSERT_TRUE(IsSeen("FirstVictory/Panel"));
    hand::Tap(Vector2(Find("FirstVictory/Panel/Skip").Position()));
    Wait(1);
    EXPECT_FALSE(IsSeen("FirstVictory/Panel"));
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
}

TEST_F(FirstEvening, SkipInAPopupEndsTheLessonsBehindIt) {
    for (const char* lesson : {Store::TUTORIAL_ID_SELECT_MAP, Store::TUTORIAL_ID_BUILD_TOWER})
        Store::Instance().SetTutorialStatus(lesson, true);
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
    ReadWriteDataMap::Instance().SaveStarEarned(0, 3);
    Open(GameApplication::WorldMapSceneName);
    hand::Tap(Vector2(Find("FirstVictory/Panel/Camp").Position()));
    Wait(1);
    // Back on the map, FirstVictory goes on to the upgrades, so it is half done and waiting behind
    // the popup when Skip is tapped there.
    Back();
    Wait(1);
    hand::Tap(Vector2(Find("FirstVictory/Panel/Upgrades").Position()));
    Wait(1);
    ASSERT_TRUE(PopupFlags::IsAnyTutorialPopupOpen);
    // This point is the Skip of the lesson inside the popup, not the one on the map.
    Tap(1135, 672);
    Wait(1);
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
    // Closing the popup uncovers the map, and that is the moment at which FirstVictory would
    // return if Skip had ended only the lesson in front.
    Back();
    Wait(1.5f);
    EXPECT_FALSE(IsSeen("FirstVictory/Panel"));
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
}

TEST_F(FirstEvening, WhoLooksForOneHeroGetsNoLessonAboutAnother) {
    // Only the lesson about skill points is still to come, and it is hero 2 who has been levelled
    // up for it.
    Store::Instance().SkipAllTutorials();
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_UPGRADE_HERO_SKILL, false);
    for (int map = 0; map < 2; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    ReadWriteDataHero::Instance().LevelUpTo(2, 1);
    Open(GameApplication::WorldMapSceneName);
    const auto tap = [](std::string_view path) {
        hand::Tap(Vector2(Find(path).Position()));
        Wait(1);
    };
    // Goes by way of the line-up to hero 0, so the camp opens on that hero. A lesson about hero 2
    // would draw the player away from what was asked for.
    tap("Places/Map_2");
    tap("LineUp/Heroes/Hero_0");
    tap("AskToBuy/Content/Go");
    ASSERT_TRUE(ScenePopups::Of<HeroCampPopupController>().isOpen);
    EXPECT_EQ(HeroCampPopupController::Instance().currentHeroID, 0);
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
    // One Back for the camp and one for the popup beneath it, so that the hub can be tapped again.
    Back();
    Back();
    tap("Hub/Own/Heroes");
    EXPECT_TRUE(IsSeen("Lessons/SkillPoint/Panel"));
}

// In the fourth wave, unless the player knows it by then.
TEST_F(TutorialTest, TheHerosSkillIsTaughtWhenACrowdComes) {
    // With the first battle's lesson passed, nothing holds up the battle or hides its buttons.
    Store::Instance().SetTutorialStatus(Store::TUTORIAL_ID_BUILD_TOWER, true);
    Begin(0, {2});
    // The event is raised by hand, which saves playing up to the wave that would raise it.
    SpawnEnemy::Instance().onDispatchEventTutorialHeroSkill();
    Pass(4.5f);
    const SceneObject& hint = Find("Battle/map_campaign_0(Clone)/SkillHint/Hand");
    EXPECT_TRUE(Find("Canvas/Lessons/Crowd").IsActive());
    const Ref cards = Find("Canvas/Hud/Corner/Cards").GetComponent<CanvasGroup>();
    EXPECT_EQ(cards->alpha, 0) << "the bubble lies over them";
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen) << "the battle goes on";
    // Two taps are asked for: the first chooses the skill and brings out the hint on the map, and
    // the second, on that hint, uses it. Only then does the lesson end and give the cards back.
    TapOn("Canvas/Lessons/Crowd/Skill");
    Pass(0.3f);
    EXPECT_TRUE(hint.IsActive());
    hand::Tap(Vector2(hint.Position()));
    Pass(1);
    EXPECT_FALSE(hint.IsActive());
    EXPECT_FALSE(Find("Canvas/Lessons/Crowd").IsActive());
    EXPECT_EQ(cards->alpha, 1);
    EXPECT_TRUE(IsPassed(Store::TUTORIAL_ID_HERO_SKILL));
}

TEST_F(TutorialTest, BubblesHoldTheirWordsInEveryLanguage) {
    for (const Language& language : kLanguages) {
        // The order matters: first the language, then its texts, then the battle whose bubbles
        // show them.
        Config::Instance().SetLanguageID(language.key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        Begin(0);
        // A short frame runs before the look, so that the bubble is judged with its new words laid
        // out.
        const auto check = [&](SceneObject& speaker) {
            App::Frame(0.01f);
            EXPECT_EQ(screens::Faults(speaker), "") << language.key;
        };
        SceneObject& speaker = Find("Canvas/Lessons/Lesson/Speaker");
        for (const char* text : {"TutorialBuildTower_0", "TutorialBuildTower_1", "TutorialBuildTower_2",
                                 "TutorialBuildTower_3", "TutorialMoveHero_0", "TutorialMoveHero_1",
                                 "TutorialCallEnemy_0", "TutorialUseHeroSkill_0", "TutorialUseHeroSkill_1",
                                 "WorldMapTutorial_0", "WorldMapTutorial_1", "TutorialSelectSecondMap_0"}) {
            speaker.GetComponent<TutorialDescriptionSetter>()->Say(text);
            check(speaker);
        }
        // The rules look only at what is seen, so a lesson that stayed hidden would pass without
        // having been judged.
        Find("Canvas/Lessons/Hurry").SetActive(true);
        SceneObject& narrow = Find("Canvas/Lessons/Hurry/Speaker");
        for (const char* text : {"TutorialUseSpeedButton_0", "TutorialUseSpeedButton_1"}) {
            narrow.GetComponent<TutorialDescriptionSetter>()->Say(text);
            check(narrow);
        }
        // These lessons are copied into the battle's canvas, which spares opening the world map
        // for each language. Their panels are switched on for the same reason as Hurry above.
        for (const char* lessons : {"UI/Tutorial/world_map", "UI/Tutorial/prepare"})
            for (SceneObject* lesson :
                 SceneObject::Copy(Template::Load(lessons), &Find("Canvas/Popups")).Children())
                if (lesson->name != "FirstVictory") {
                    lesson->FindChild("Panel")->SetActive(true);
                    check(*lesson->FindChild("Panel/Speaker"));
                }
    }
    // English goes back in together with its texts, so that the language of the last round does
    // not stay behind.
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
}
