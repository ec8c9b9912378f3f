// A monkey at the screen: whatever it touches, the game goes on, and there is a way back to the main menu. It begins as
// a new player, or as a rich one in the village, in any kind of battle, or in the workshop. A few seeds run always;
// VARNHOLT_MONKEYS=200 sends so many, VARNHOLT_STEPS=2000 lets each play longer.
#include <gtest/gtest.h>
#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <random>

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/MiddleDelivery.h"
#include "app/ScenePopups.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/TapTarget.h"
#include "devtools/Balance.h"
#include "Game.h"
#include "Hand.h"
#include "play/Player.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/ComponentType.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"
#include "runtime/ui/Interface.h"
#include "runtime/ui/RectTransform.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Fixture.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/MainMenu.h"
#include "screens/trial/DailyTrials.h"
#include "services/ScriptedCloud.h"
#include "services/Services.h"

using namespace varnholt;

namespace {

// Only puts the notice into SDL's queue. The window itself stays as it is, and the game hears of
// it when it next takes events.
void TellWindow(SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = Uint8(what);
    SDL_PushEvent(&event);
}

// Counts the objects given and everything below them: one root with two childless children makes 1
// + 2 = 3.
int CountObjects(const std::vector<SceneObject*>& objects) {
    int count = int(objects.size());
    for (const SceneObject* object : objects) count += CountObjects(object->Children());
    return count;
}

}  // namespace

class Monkey : public testing::TestWithParam<int> {
protected:
    // The seed feeds two generators, chance for the monkey's choices and Random for the game, so a
    // seed can be played again.
    Monkey() : chance(unsigned(GetParam())) {
        Random::Seed(unsigned(GetParam()));
        // The folder is named after the process, so all seeds of a run use the same one. It must
        // be empty, or a new player would inherit the last seed's progress.
        std::filesystem::remove_all(folder);
        Files::SetPrivateFolder(folder);
        Screen::Open(Screen::Kind::Unseen, 320, 180);
        // Has to be set before Game::Start, so that the game finds it from its first moment.
        if (beginning == "workshop") setenv("VARNHOLT_DEVELOPER", "1", 1);
        Game::Start();
    }
    // The game ends before its window is closed and its folder removed; the other way round it
    // would lose both while still running.
    ~Monkey() override {
        ResetSettings();
        Game::End();
        setenv("VARNHOLT_DEVELOPER", "", 1);
        Screen::Close();
        std::filesystem::remove_all(folder);
    }

    // To draw is slow here, so it only sees what its deed has done at once.
    void Look(float wait) {
        SDL_Window* window = nullptr;
        // Tries the window numbers from 1 upwards until SDL knows one. This needs an open window,
        // as the loop has no other end.
        for (Uint32 id = 1; !window; ++id) window = SDL_GetWindowFromID(id);
        SDL_ShowWindow(window);
        // Shown for a thirtieth of a second, then hidden for the rest of the wait.
        player.Wait(1 / 30.f);
        SDL_HideWindow(window);
        player.Wait(wait);
    }

    // From 0 to count - 1, so count must be at least 1. Every call moves the generator on: one
    // draw more or less changes all that a seed does afterwards.
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(chance); }

    // Keeps the last twelve deeds, with frame and scene, as the story Fail tells.
    void Note(const std::string& what) {
        deeds.push_back(std::to_string(Clock::FrameCount()) + " " + Scenes::Active() + ": " + what);
        if (deeds.size() > 12) deeds.pop_front();
    }
    // Marks the test as failed but does not stop it; the loop over the steps looks at HasFailure
    // and ends there.
    void Fail(std::string_view fault) {
        std::string story;
        for (const std::string& deed : deeds) story += "\n    " + deed;
        ADD_FAILURE() << fault << "\nafter" << story;
    }

    // Somebody who has everything.
    void BeRich() {
        auto& maps = ReadWriteDataMap::Instance();
        for (int map = 0; map <= maps.currentMapIDMax; ++map) {
            maps.SaveStarEarned(map, 3);
            maps.SaveMapModeResult(map, 3);
            maps.IncreaseMapIdUnlock(map);
        }
        auto& heroes = ReadWriteDataHero::Instance();
        for (const int hero : heroes.GetListHeroIDNotOwned()) heroes.UnlockHero(hero);
        for (const int hero : heroes.GetListHeroIDOwned()) {
            // Levels from 0 to 9, and a pet for about half of the heroes, so the seeds meet
            // different camps.
            heroes.LevelUpTo(hero, Any(10));
            if (Any(2)) heroes.UnlockPet(hero);
        }
        for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 20);
        for (int country = 1; country < 3; ++country)
            ReadWriteDataTheme::Instance().SaveThemeUnlockData(country);
        for (int day = Any(7); day > 0; --day) ReadWriteDataDailyTrial::Instance().IncreaseDay();
        // Either plenty or just 500, so there are also seeds that can't pay for everything they
        // touch.
        ReadWriteDataPlayerCurrency::Instance().Save(Any(2) ? 100'000 : 500);
        ReadWriteDataTutorial::Instance().SkipAllTutorials();
    }

    template <class Popup>
    void TapIn(std::string_view part) {
        // A missing button is a fault here. The assertion leaves only this helper, though, and the
        // caller goes on with its next tap.
        const SceneObject* button = ScenePopups::Of<Popup>().object().FindChild(part);
        ASSERT_TRUE(button) << part;
        player.Tap(Vector2(button->Position()), 1);
    }
    void GoToVillage() {
        BeRich();
        player.Tap(640, 660);
        player.Arrive("WorldMap");
    }
    // Skips choosing by hand: puts map, level and heroes where the battle looks for them and loads
    // its scene.
    void GoToBattle() {
        std::vector<int> heroes = ReadWriteDataHero::Instance().GetListHeroIDOwned();
        std::ranges::shuffle(heroes, chance);
        // Needs at least three owned heroes, which BeRich has seen to; a shorter list would be
        // filled up with hero 0.
        heroes.resize(3);
        MiddleDelivery::Instance().MapIDSelected = Any(18);
        MiddleDelivery::Instance().BattleLevel = BattleLevel(Any(3));
        MiddleDelivery::Instance().ListHeroesIdsSelected = heroes;
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
    }
    void GoToTrial() {
        player.TapOn("WorldMap/Hub/Challenges/Trial", 1.2f);
        TapIn<DailyTrialPopupController>("Content/Play");
        TapIn<LevelSelectPopupController>("Content/Start");
    }
    void GoToCup() {
        player.TapOn("WorldMap/Hub/Challenges/Cup");
        const SceneObject& cup = ScenePopups::Of<TournamentPopupController>().object();
        // The cup shows a loading sign first, and a tap on Enter before it is gone would come too
        // early.
        ASSERT_TRUE(Await([&] { return !cup.FindChild("Content/Loading")->IsActive(); }));
        player.Wait(1.5f);
        TapIn<TournamentPopupController>("Content/Enter");
        player.Tap(461, 300, 0.6f);
        player.Tap(640, 660, 0.8f);
    }
    // Every beginning but the new player goes through the village first, since trial and cup are
    // entered from its map. The village ends there; the others wait for the scene they have asked
    // for.
    void Begin() {
        Note("begins: " + std::string(beginning));
        if (beginning == "new player") return;
        GoToVillage();
        if (beginning == "battle") GoToBattle();
        if (beginning == "trial") GoToTrial();
        if (beginning == "cup") GoToCup();
        if (beginning == "workshop") GameApplication::Instance().LoadScene("Workshop");
        if (beginning == "village") return;
        player.Arrive(beginning == "workshop" ? "Workshop" : "Gameplay");
        // In three of four battles there is money to build with; in the rest the monkey has to do
        // with what the battle gives.
        if (GameData* battle = GameData::Existing(); battle && Any(4)) battle->IncreaseMoney(20'000);
    }

    // What answers a finger, lies within the picture and is not covered: on the battlefield, or on the interface over
    // it.
    static std::vector<SceneObject*> Seen(bool inWorld) {
        std::vector<SceneObject*> seen;
        const Rect view = Camera::View();
        for (const SceneObject* root : SceneObject::Roots())
            for (const Component* part : root->GetComponentsInChildren<Component>()) {
                if (!part->IsActiveAndEnabled()) continue;
                if (!part->Type().hearsPointer && !dynamic_cast<const TapTarget*>(part)) continue;
                const Vector2 place(part->transform().Position());
                // Whatever has a RectTransform belongs to the interface. So a part is left out if
                // it has one while the battlefield is asked for, or has none while the interface
                // is.
                if (!view.Contains(place) || inWorld == !!RectTransform::Of(part->object())) continue;
                const SceneObject* top = Interface::TopAt(place);
                // On the battlefield nothing of the interface may lie over the place. On the
                // interface the topmost object must be the part itself or something inside it,
                // such as the label on a button.
                if (inWorld ? !top : top && IsBelow(*top, part->object())) seen.push_back(&part->object());
            }
        return seen;
    }
    // Walks up through the parents and counts the object as below itself, so a button that is
    // topmost at its own place passes.
    static bool IsBelow(const SceneObject& object, const SceneObject& above) {
        for (const Transform* t = &object; t; t = t->Parent())
            if (&t->object() == &above) return true;
        return false;
    }
    void TapSomething() {
        // One time in three it looks at the battlefield first, and falls back on the interface if
        // nothing there can be touched.
        std::vector<SceneObject*> seen = Seen(!Any(3));
        if (seen.empty()) seen = Seen(false);
        if (seen.empty()) return;
        const SceneObject& target = *seen[size_t(Any(int(seen.size())))];
        // Kept before the first tap, which may remove the target; the second tap needs just the
        // place.
        const Vector2 place(target.Position());
        Note("tap on " + target.Path());
        hand::Tap(place);
        if (Any(2)) return;
        player.Wait(0.1f);  // many buttons ask for a second tap
        hand::Tap(place);
    }

    // Makes one to six moves, as the count runs from Any(6) down to 0. One time in five the finger
    // stays down, until a later drag with it lets go or GoHome releases it.
    void Drag(int finger) {
        hand::Press(float(Any(1280)), float(Any(720)), finger);
        for (int i = Any(6); i >= 0; --i) {
            player.Wait(1 / 30.f);
            hand::Move(float(Any(1280)), float(Any(720)), finger);
        }
        if (Any(5)) hand::Release(finger);
    }

    void Act() {
        // What the workshop saves would change the game itself.
        if (BalanceUIManager* workshop = SceneObject::FindFirst<BalanceUIManager>())
            workshop->folder = folder;
        // The first limit above the draw decides: 60 in 100 are taps on something seen, 15 taps
        // anywhere, 9 drags, 5 the back key, 4 the wheel, 3 a new window size and 4 a window
        // notice.
        const int deed = Any(100);
        if (deed < 60) return TapSomething();
        if (deed < 75) {
            const int x = Any(1280), y = Any(720);
            Note("tap at " + std::to_string(x) + ", " + std::to_string(y));
            return hand::Tap(float(x), float(y));
        }
        if (deed < 84) {
            const int finger = Any(3);
            Note("drag with finger " + std::to_string(finger));
            return Drag(finger);
        }
        if (deed < 89) return Note("back"), hand::Back();
        // From -4 to 4, so it turns both ways and sometimes not at all.
        if (deed < 93) return Note("wheel"), hand::Wheel(float(Any(9) - 4));
        if (deed < 96) {
            const int width = 160 + Any(400), height = 100 + Any(250);
            Note("window " + std::to_string(width) + " x " + std::to_string(height));
            return Screen::Resize(width, height);
        }
        static constexpr SDL_WindowEventID kNotices[] = {SDL_WINDOWEVENT_FOCUS_LOST,
                                                         SDL_WINDOWEVENT_FOCUS_GAINED,
                                                         SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED};
        const int notice = Any(4);
        Note("window notice " + std::to_string(notice));
        TellWindow(kNotices[notice]);
    }

    // Outside a battle time runs at 1, in a battle at the chosen speed, and in a paused one at
    // 0.001. A deed that leaves another speed behind, say by closing a popup without undoing its
    // pause, shows up here.
    void CheckTime() {
        const GameplayManager* battle = GameplayManager::Existing();
        const float chosen = battle ? battle->gameSpeedController->GameSpeed() : 1;
        const float right = battle && GameData::Instance().IsPause ? 0.001f : chosen;
        if (Clock::Scale() != right)
            Fail("time runs at " + std::to_string(Clock::Scale()) + " instead of " + std::to_string(right));
    }

    // The start button must also be topmost at its own place, so a main menu with something lying
    // over the button is not home yet.
    static bool IsAtHome() {
        const auto* start = SceneObject::FindFirst<MainMenu::StartButtonController>();
        return start && !Loading::Instance().IsLoading() &&
               Interface::TopAt(Vector2(start->transform().Position())) == &start->object();
    }
    // True while nothing lies over a running battle, so GoHome can reach the pause button.
    static bool FightsOn() {
        const GameData* battle = GameData::Existing();
        return Scenes::Active() == "Gameplay" && battle && !Loading::Instance().IsLoading() &&
               !battle->IsPause && !battle->IsGameOver && !PopupFlags::IsAnyPopupOpen &&
               !PopupFlags::IsAnyTutorialPopupOpen;
    }
    // With the back key and what is seen.
    bool GoHome() {
        // Takes back what Act may have left: a window told that it is minimized or out of focus,
        // and fingers still held down after a drag.
        for (const SDL_WindowEventID notice : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_FOCUS_GAINED})
            TellWindow(notice);
        for (int finger = 0; finger < 3; ++finger) hand::Release(finger);
        player.Wait(1);
        for (int i = 0; i < 300 && !IsAtHome(); ++i) {
            // During a fight the odd turns leave through the pause menu. Otherwise every third
            // turn presses back and the rest tap something, for screens that the back key does not
            // close: turn 0 is back, 1 and 2 are taps, 3 is back again.
            if (FightsOn() && i % 2) {
                Note("leaves the battle");
                player.TapOn("Canvas/Hud/Top/Pause", 1);
                player.TapOn("Canvas/Popups/pause(Clone)/Panel/Leave", 1);
                player.TapOn("Canvas/Popups/pause(Clone)/Question/Yes", 3);
            } else if (i % 3 == 0) {
                Note("back, to go home");
                hand::Back();
            } else {
                TapSomething();
            }
            Look(1);
        }
        return IsAtHome();
    }

    // In a main menu that was loaded just now. The menu makes its panels, and the sounds their channels, when they are
    // needed.
    int ObjectsAfterAWalk() {
        // Must start in the main menu. Walking to the map and home again has the menu loaded anew,
        // so the counts before and after the monkey's play are taken in the same state.
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        if (!GoHome()) Fail("there is no way back to the main menu");
        std::vector<SceneObject*> others = SceneObject::Roots();
        std::erase_if(others, [](const SceneObject* root) {
            return root->name == "Menu" || root->name == "SoundFxManager(Clone)";
        });
        return CountObjects(others);
    }

    static constexpr std::string_view kBeginnings[] = {"new player", "village", "battle",
                                                       "trial",      "cup",     "workshop"};
    // The seed modulo six: seeds 1 to 5 are village, battle, trial, cup and workshop, and seed 6
    // is the new player. So six seeds in a row try every beginning once.
    const std::string_view beginning = kBeginnings[size_t(GetParam()) % std::size(kBeginnings)];
    std::mt19937 chance;
    std::deque<std::string> deeds;
    Player player;

private:
    const std::string folder = testing::TempDir() + "varnholt-monkey-" + std::to_string(getpid());
    // Declared last, so it listens before the constructor's body starts the game, and is gone
    // before the deeds that Fail reads. An error the game logs in between fails the test.
    Log::Listener listener{[this](Log::Level level, std::string_view line) {
        // So the developers' panel refuses what it can't read.
        if (level == Log::Level::Error && !line.ends_with("is no number")) Fail(line);
    }};
};

TEST_P(Monkey, FindsNoFault) {
    player.Arrive("MainMenu");
    const int objects = ObjectsAfterAWalk();
    Begin();
    for (int step = FromEnvironment("VARNHOLT_STEPS", 100); step > 0 && !HasFailure(); --step) {
        Act();
        // Mostly a wait of 0 to 19 thirtieths of a second, so deeds come while things are still
        // moving; one time in fifteen six seconds, so that longer things can finish.
        Look(Any(15) ? float(Any(20)) / 30 : 6);
        CheckTime();
        if (const std::string wrong = FindWrongNumbers(); !wrong.empty()) Fail(wrong);
    }
    if (!GoHome()) Fail("there is no way back to the main menu");
    EXPECT_EQ(ObjectsAfterAWalk(), objects) << "something piles up from scene to scene";
}
INSTANTIATE_TEST_SUITE_P(Seeds, Monkey, testing::Range(1, 1 + FromEnvironment("VARNHOLT_MONKEYS", 6)));
