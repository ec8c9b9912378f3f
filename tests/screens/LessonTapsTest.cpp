// No lesson can be left in the dark: wherever somebody taps while one is given, it goes on as if its hand had been
// followed, or nothing happens. Only SKIP ends the lessons, and NOT NOW one that costs something.
#include <functional>
#include <set>

#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Prices.h"
#include "screens/tutorial/TutorialPanels.h"
#include "screens/Visit.h"
#include "towers/TowerModel.h"

using namespace varnholt;

namespace {

using Store = ReadWriteDataTutorial;

// A row of the table below. Both tests run begin again before each step they look at, so it must
// lead to the same place whenever it is called on a fresh save. The number of steps has to be
// exact: LeadOnOrDoNothing fails if the hand leads nowhere before it is reached, or if a lesson is
// still given in the first scene after it.
struct Lessons {
    const char* name;
    std::function<void()> begin;  // what the player has done, and where he is
    int steps;                    // that the hand leads through

    // GoogleTest finds this by the type of its argument and names the failing row with it, where
    // it would otherwise print the bytes of the struct.
    friend void PrintTo(const Lessons& lessons, std::ostream* out) { *out << lessons.name; }
};

// The helpers are static and public because the table of lessons below calls them from outside of
// the class, before any test object is at hand.
class LessonTaps : public Visit, public testing::WithParamInterface<Lessons> {
public:
    using Visit::Back;
    static void OpenMap() { Open(GameApplication::WorldMapSceneName); }
    static void Pass(std::initializer_list<const char*> lessons) {
        for (const char* lesson : lessons) Store::Instance().SetTutorialStatus(lesson, true);
    }
    // With map 2 this unlocks after the maps 0 and 1, in that order. The lessons up to the first
    // tower are marked as done, so that they do not come before the one to be tested.
    static void Unlock(int map) {
        for (int i = 0; i < map; ++i) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(i);
        ReadWriteDataMap::Instance().SaveStarEarned(0, 3);
        Pass({Store::TUTORIAL_ID_SELECT_MAP, Store::TUTORIAL_ID_BRING_FIRST_HERO,
              Store::TUTORIAL_ID_START_GAME_MAP_LEVEL, Store::TUTORIAL_ID_BUILD_TOWER});
    }
    static void InviteWren() { ReadWriteDataHero::Instance().UnlockHero(1); }
    // The choice of map and hero has to be written before the scene is opened, as nobody goes
    // through the preparation here.
    static void OpenFirstBattle() {
        MiddleDelivery::Instance().MapIDSelected = 0;
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        Open(GameApplication::GameplaySceneName);
    }
    // The battle is not played: the result is kept and shown directly, with full health. The waits
    // let the popup arrive before its button is looked up and tapped.
    static void WinFirstBattle() {
        Pass({Store::TUTORIAL_ID_BUILD_TOWER});
        OpenFirstBattle();
        GameData::Instance().CurrentHealth = GameData::Instance().TotalHealth;
        BattleMode::Current().Keep(BattleStatus::Victory);
        BattleMode::Current().ShowEnd(BattleStatus::Victory);
        Wait(4);
        hand::Tap(Vector2(Find("result(Clone)/Content/Victory/GoOn").Position()));
        Wait(1);
    }

    // One test begins many times over, while its fixture is set up only once, so the former round
    // has to be cleared away here. The disk is waited for before the folder is removed, or a late
    // write could land in the new one. The old stores go while the quiet scene is loaded, and only
    // then does the game start again.
    void Begin() const {
        Files::WaitForDisk();
        std::filesystem::remove_all(folder);
        Files::SetPrivateFolder(folder);
        Scenes::Load("Quiet");
        App::Frame(0);
        SceneObject::FindByName("SaveStores")->Destroy();
        App::Frame(0);
        Start();
        TakePresents();
        GetParam().begin();
    }
    // Gets to a step by replaying the way to it: Begin(2) starts afresh and follows the hand
    // twice, Begin(0) not at all.
    void Begin(int steps) const {
        Begin();
        for (; steps > 0; --steps) Follow();
    }

    // All that a tap could change.
    static std::string State() {
        // The parts are joined into one string, so that two moments can be compared with == and a
        // failure prints what differs. Something a tap may change has to be added here, or
        // TapEverywhere will not notice it.
        std::string state = Scenes::Active();
        for (const SceneObject* root : SceneObject::Roots()) {
            for (const TutorialUnit* lesson : root->GetComponentsInChildren<TutorialUnit>())
                if (lesson->showed)
                    state += " " + lesson->object().name + std::to_string(lesson->currentStep);
            for (const Component* part : root->GetComponentsInChildren<Component>())
                if (const auto* popup = dynamic_cast<const IPopup*>(part); popup && popup->isOpen)
                    state += " " + part->object().name;
        }
        // One sign for each key, in the order of the list: + for a lesson that is done, - for one
        // that is not.
        for (const std::string& key : Store::Instance().AllTutorialKeys)
            state += Store::Instance().GetTutorialStatus(key) ? '+' : '-';
        const auto add = [&](int number) { state += " " + std::to_string(number); };
        add(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem());
        add(UpgradeStarCalculator::GetCurrentStar());
        add(ReadWriteDataHero::Instance().GetCurrentSkillPoint(2));
        if (const GameData* battle = GameData::Existing()) add(int(battle->ListActiveTower.size()));
        return state;
    }
    static bool IsGiven() { return PopupFlags::IsAnyTutorialPopupOpen; }

    // Where the hand taps that is seen in front of all else.
    static Vector2 Place() {
        // Later finds overwrite earlier ones, so the last visible hand in the order of the roots
        // wins. Its place is read two levels above the finger, whose own object carries the
        // animation. Without a hand the result is a default Vector2.
        Vector2 place;
        for (const SceneObject* root : SceneObject::Roots())
            for (const Component* part : root->GetComponentsInChildren<Animator>())
                if (part->object().name == "Finger" && part->IsActiveAndEnabled() && IsShown(part->object()))
                    place = Vector2(part->transform().Parent()->Parent()->Position());
        return place;
    }
    // An object can be active and still be invisible, because a group anywhere above it has faded
    // to nothing.
    static bool IsShown(const SceneObject& object) {
        for (const Transform* t = &object; t; t = t->Parent())
            if (const auto* group = t->object().GetComponent<CanvasGroup>(); group && group->alpha <= 0)
                return false;
        return true;
    }
    // Some buttons ask for a second tap.
    static void Follow() {
        // Taps up to three times, 0.3 seconds apart, and stops as soon as the state differs.
        // Whether it did change is left to the caller to check.
        Wait(1);
        EXPECT_FALSE(IsOnSkip(Place())) << State();
        const std::string before = State();
        for (int taps = 0; taps < 3 && State() == before; ++taps) {
            hand::Tap(Place());
            Wait(0.3f);
        }
        // Gives the next lesson up to 40 * 0.05 = 2 seconds to appear. None coming is no failure,
        // since the last step has no successor.
        for (int i = 0; i < 40 && !IsGiven(); ++i) Wait(0.05f);
    }

    // What lies on top is often a picture or a word inside a button, so the search climbs until it
    // meets the button itself. Null means that no button would hear the tap.
    static SceneObject* HearerAt(const Vector2& point) {
        SceneObject* top = Interface::TopAt(point);
        for (Transform* t = top; t; t = t->Parent())
            if (t->object().GetComponent<Button>()) return &t->object();
        return nullptr;
    }
    static bool IsOnSkip(const Vector2& point) {
        const SceneObject* hearer = HearerAt(point);
        return hearer && (hearer->GetComponent<SkipTutorialButtonController>() || hearer->name == "NotNow");
    }

    // Whatever led on is not tapped again: that takes a new beginning.
    void TapEverywhere(int step, const std::string& next, std::set<std::string>& leading) const {
        // Taps the middle of each cell of a grid. In a view of 1280 by 720 a cell measures 40 by
        // 40, and the first tap falls 20 from either edge.
        constexpr int kColumns = 32, kRows = 18;
        const std::string here = State();
        for (int i = 0; i < kColumns * kRows; ++i) {
            const Rect view = Camera::View();
            const Vector2 place{view.x + view.width * (float(i % kColumns) + 0.5f) / kColumns,
                                view.y + view.height * (float(i / kColumns) + 0.5f) / kRows};
            const SceneObject* hearer = HearerAt(place);
            // The path is copied before the tap, because the tap may destroy the hearer. Places
            // without a button share the empty path: once one of them has led on, the others are
            // passed over too.
            const std::string path = hearer ? hearer->Path() : "";
            if (IsOnSkip(place) || leading.contains(path)) continue;
            hand::Tap(place);
            // No time passes in this frame, so only what changes at once is seen here. Later
            // effects are caught by the check after the loop.
            App::Frame(0);
            if (State() == here) continue;
            Wait(1);
            EXPECT_EQ(State(), next) << "after a tap on " << path << " at step " << step;
            leading.insert(path);
            // Back to the same step, since the remaining places are to be tapped in the state the
            // loop began with.
            Begin(step);
        }
        Wait(0.5f);
        EXPECT_EQ(State(), here) << "some time after the taps at step " << step;
    }
};

const Lessons kLessons[] = {
    {"IntoTheFirstBattle", LessonTaps::OpenMap, 3},
    {"FirstBattle",
     [] {
         LessonTaps::Pass({Store::TUTORIAL_ID_SELECT_MAP});
         LessonTaps::OpenFirstBattle();
     },
     9},
    {"FirstChests", LessonTaps::WinFirstBattle, 2},
    {"AfterTheFirstVictory",
     [] {
         LessonTaps::Unlock(1);
         LessonTaps::InviteWren();
         LessonTaps::OpenMap();
     },
     2},
    {"BetterTowers",
     [] {
         LessonTaps::Unlock(1);
         LessonTaps::OpenMap();
         LessonTaps::Follow();  // to the camp, where nobody needs a lesson
         LessonTaps::Back();
     },
     3},
    {"SecondMap",
     [] {
         LessonTaps::Unlock(1);
         LessonTaps::InviteWren();
         LessonTaps::Pass({Store::TUTORIAL_ID_UPGRADE_HERO_LEVEL, Store::TUTORIAL_ID_GLOBAL_UPGRADE});
         LessonTaps::OpenMap();
         for (int i = 0; i < 2; ++i) {
             LessonTaps::Follow();
             LessonTaps::Back();
         }
     },
     2},
    {"Newcomer",
     [] {
         LessonTaps::Unlock(1);
         LessonTaps::InviteWren();
         LessonTaps::Pass({Store::TUTORIAL_ID_WORLD_MAP});
         LessonTaps::OpenMap();
     },
     2},
    {"Stars",
     [] {
         LessonTaps::Unlock(1);
         LessonTaps::Pass({Store::TUTORIAL_ID_WORLD_MAP});
         LessonTaps::OpenMap();
     },
     3},
    {"SkillPoint",
     [] {
         LessonTaps::Unlock(2);
         LessonTaps::Pass({Store::TUTORIAL_ID_GLOBAL_UPGRADE});
         ReadWriteDataHero::Instance().LevelUpTo(2, 1);
         LessonTaps::OpenMap();
     },
     2},
    {"Cup",
     [] {
         LessonTaps::Unlock(4);
         LessonTaps::Pass({Store::TUTORIAL_ID_GO_HERO_CAMP_2ND});
         LessonTaps::OpenMap();
     },
     1},
};

}  // namespace

// First the hand is followed once to learn which state comes next. Then the step is begun anew,
// and taps all over the screen may lead to that state or leave things as they are.
TEST_P(LessonTaps, LeadOnOrDoNothing) {
    for (int step = 0; step < GetParam().steps && !HasFailure(); ++step) {
        Begin(step);
        ASSERT_TRUE(IsGiven()) << "step " << step;
        const std::string here = State();
        Follow();
        Wait(1);
        const std::string next = State();
        ASSERT_NE(next, here) << "the hand leads nowhere at step " << step;
        Begin(step);
        std::set<std::string> leading;
        // The set is shared by both rounds, so a button that led on during the first is not tapped
        // again in the second.
        TapEverywhere(step, next, leading);  // while the light closes in
        Wait(1);
        TapEverywhere(step, next, leading);
    }
    Begin();
    const std::string scene = Scenes::Active();
    // After the last step a lesson may still be given, but only in another scene, where a row of
    // its own can take over.
    Begin(GetParam().steps);
    EXPECT_TRUE(!IsGiven() || Scenes::Active() != scene) << "there are more steps";
}

TEST_P(LessonTaps, EndWithSkip) {
    int skipped = 0;
    for (int step = 0; step < GetParam().steps; ++step) {
        Begin(step);
        Wait(1);
        const auto* skip = SceneObject::FindFirst<SkipTutorialButtonController>();
        if (!skip) continue;  // one that costs something has NOT NOW in its place
        hand::Tap(Vector2(skip->transform().Position()));
        for (int i = 0; i < 40; ++i) {
            // The lesson has 0.6 seconds to close. From the seventh round on, at 0.7 seconds, none
            // may be given, and this is watched until 4 seconds have passed, in case another one
            // follows.
            Wait(0.1f);
            ASSERT_FALSE(i > 5 && IsGiven()) << "step " << step << ": " << State();
        }
        ++skipped;
    }
    // Steps without the button are passed over, so a row in which it was never found would
    // otherwise succeed without testing anything.
    EXPECT_GT(skipped, 0);
}

// The names become part of the test names, so they must be unique and free of spaces and signs.
INSTANTIATE_TEST_SUITE_P(All, LessonTaps, testing::ValuesIn(kLessons),
                         [](const auto& lesson) { return std::string(lesson.param.name); });
