// Evenings during which the program is killed again and again, mostly while something is being kept. Each time the next
// start finds what the player saw last, or all of the step that was underway: nothing is lost, paid or given twice.
// VARNHOLT_EVENINGS=100 ./test 'Evenings/*' kills it a thousand times.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <random>
#include <thread>

#include "app/EventQuests.h"
#include "app/Loading.h"
#include "app/ScenePopups.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "enemies/EnemyModel.h"
#include "Game.h"
#include "Hand.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Backup.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/camp/HeroCamp.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/errands/Errands.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/gift/GiftCodes.h"
#include "screens/trial/DailyTrials.h"
#include "screens/Upgrades.h"
#include "services/ScriptedCloud.h"
#include "services/Services.h"

using namespace varnholt;

namespace {

// Notes beside the player's folder what he sees, and what the next picture will show.
class Witness : public CustomComponent {
public:
    // The notes are named after the folder but lie beside it, so the folder holds nothing that the
    // game did not put there.
    static std::string Shown() { return Files::PrivateFolder() + ".shown"; }
    static std::string Next() { return Files::PrivateFolder() + ".next"; }

    // Progress is one string: the whole backup as JSON, then the numbers of the errands whose
    // reward still waits to be claimed. Start compares such strings as a whole, so a single
    // changed digit counts as a loss or a gift.
    static std::string Progress() {
        std::string progress = Backup::ToNodes(Backup::Collect()).ToJson();
        for (const int errand : GameTools::GetListUnclaimedReward()) progress += " " + std::to_string(errand);
        return progress;
    }

protected:
    // A note written in the last late frame becomes the shown one a frame later. Renaming swaps it
    // in a single step, so a kill leaves the old note or the new one, not half of either.
    void OnFrame() override {
        std::error_code ignored;
        if (isNew) std::filesystem::rename(Next(), Shown(), ignored);
        isNew = false;
    }
    // Keeps the coming state before the player can have seen it. From here until the next OnFrame
    // both notes exist, and Start then accepts either state. While progress stays the same,
    // nothing is written.
    void OnLateFrame() override {
        std::string progress = Progress();
        if (progress == last) return;
        last = std::move(progress);
        Files::Write(Next(), last);
        isNew = true;
    }

private:
    // Begins with the state Start has just written down as shown, so the first late frame writes
    // nothing unless something has changed since.
    std::string last = Progress();
    bool isNew = false;
};
COMPONENT(Witness) { Order(999); }

// The parameter is the number of the evening. The test's own process makes and removes the folder;
// the processes that get killed build this fixture too, but only use what they find.
class Killed : public testing::TestWithParam<int> {
protected:
    Killed() {
        // In this style gtest runs the test program anew for every EXPECT_EXIT instead of going on
        // in a forked copy. So each round starts the game in a fresh process, and this constructor
        // runs there again.
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // The processes of the evening are begun by this one, and find the player's folder in their environment.
        if (!std::getenv(kFolder)) {
            folder = testing::TempDir() + "varnholt-killed-" + std::to_string(getpid());
            RemoveAll();
            setenv(kFolder, folder.c_str(), 1);
        }
        Files::SetPrivateFolder(std::getenv(kFolder));
    }
    // An empty name means another process owns the folder and still needs it. The variable has to
    // go as well, or the next evening in this process would take over a removed folder and not
    // make its own.
    ~Killed() override {
        if (folder.empty()) return;
        RemoveAll();
        unsetenv(kFolder);
    }

    void RemoveAll() const {
        for (const char* what : {"", ".shown", ".next"}) std::filesystem::remove_all(folder + what);
    }
    // Judges what the last kill left, then prepares this round. The progress is taken right after
    // the game has started, before BeRich or the witness can change it.
    static void Start(int round) {
        Random::Seed(unsigned(round));
        Game::Start();
        const std::string found = Witness::Progress();
        const auto shown = Files::Read(Witness::Shown()), next = Files::Read(Witness::Next());
        // Without a shown note there is nothing to compare: no earlier round has come as far as
        // writing one. An absent next note equals no string, so then only the shown state passes.
        if (shown && found != shown && found != next) {
            // The first place where found and shown differ. With "ab5" and "ab7" that is 2, and
            // all three texts are printed from there. A text may be shorter than that, and substr
            // throws beyond the end, hence the min below.
            const size_t where = size_t(std::ranges::mismatch(found, *shown).in1 - found.begin());
            for (const std::string& progress : {found, *shown, next.value_or("")})
                std::fprintf(stderr, "... %s\n",
                             progress.substr(std::min(where, progress.size()), 200).c_str());
            // Leaves with an ordinary exit code, which KilledBySignal does not accept, so the
            // round fails in the waiting process.
            _exit(1);
        }
        // A next note left lying would count as a permitted state in later rounds too.
        std::filesystem::remove(Witness::Next());
        if (!shown) BeRich();
        // Written after BeRich, so that its presents belong to what the next start must find.
        Files::Write(Witness::Shown(), Witness::Progress());
        SceneObject& witness = SceneObject::Create("Witness");
        // The evening goes through several scenes, and the witness has to outlive each change of
        // scene.
        witness.KeepAcrossScenes();
        witness.AddComponent<Witness>();
    }
    static void BeRich() {
        for (int map = 0; map < 6; ++map) {
            ReadWriteDataMap::Instance().SaveStarEarned(map, 1 + map % 3);
            ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        }
        ReadWriteDataHero::Instance().UnlockHero(0);
        ReadWriteDataPlayerCurrency::Instance().Save(6000);
        App::Frame(0);
    }

    // While files are being changed there is a folder among them, which its parent counts as a link.
    static void KillInAStep(int round) {
        // Seeded with the round, so a round draws the same number of steps and the same pause when
        // it is repeated, though the machine's own timing still varies.
        std::mt19937 chance{unsigned(round)};
        const auto now = std::chrono::steady_clock::now;
        const std::chrono::microseconds pause(chance() % 400);
        // Counts the moments at which the folder among the files appears. A draw of 2 lets two
        // pass and stops at the third, as the loop runs until steps falls below 0. After three
        // seconds it stops anyway, so a round without enough steps is killed too.
        std::thread([=, steps = int(chance() % 9), end = now() + std::chrono::seconds(3)]() mutable {
            // Begins as if a folder were there, so one that is left from the last kill is not
            // taken for a new step.
            for (bool was = true; steps >= 0 && now() < end;) {
                struct stat folder;
                stat(Files::PrivateFolder().c_str(), &folder);
                // A directory without subfolders has two links, its name and its own dot; each
                // subfolder adds one.
                const bool is = folder.st_nlink > 2;
                steps -= is && !was;
                was = is;
            }
            // Up to 399 microseconds more, so the kill falls at different places within the step.
            // It spins, since a sleep could easily last longer than that.
            for (end = now() + pause; now() < end;) continue;
            // SIGKILL can't be caught: no destructor runs and no buffer is written out on the way.
            kill(getpid(), SIGKILL);
        }).detach();
    }

    template <class Popup>
    static void TapIn(std::string_view part) {
        // A button that is absent or inactive is passed over, since what can be bought or claimed
        // depends on how far the earlier rounds came.
        const SceneObject* button = ScenePopups::Of<Popup>().object().FindChild(part);
        if (button && button->IsActive()) player.Tap(Vector2(button->Position()), 1);
    }
    static bool IsAnyPopupOpen() {
        for (const SceneObject* root : SceneObject::Roots())
            for (const IPopup* popup : root->GetComponentsInChildren<IPopup>())
                if (popup->isOpen) return true;
        return false;
    }
    // Gives the scene ten waits of half a second to become the active one, then waits for the
    // loading to end. That second loop has no limit of its own, but KillInAStep ends the process
    // after about three seconds in any case.
    static bool Arrives(std::string_view scene) {
        for (int i = 0; i < 10 && Scenes::Active() != scene; ++i) player.Wait(0.5f);
        while (Loading::Existing() && Loading::Existing()->IsLoading()) player.Wait(0.5f);
        player.Wait(2);
        return Scenes::Active() == scene;
    }
    static void GoBackToWorldMap() {
        for (int i = 0; i < 50 && IsAnyPopupOpen(); ++i) {
            hand::Back();
            player.Wait(0.6f);
        }
        if (Scenes::Active() == "MainMenu") player.Tap(640, 660);
        if (Arrives("WorldMap")) player.SkipLessons();
    }

    static void TrainHeroes() {
        player.TapOn("WorldMap/Hub/Own/Heroes", 1);
        for (const char* part :
             {"Content/Next/LevelUp", "Content/Skills/About/Train", "Content/Heroes/3", "Content/Next/Buy",
              "Content/Next/LevelUp", "Content/Heroes/4", "Content/Next/Buy"})
            TapIn<HeroCampPopupController>(part);
    }
    static void ImproveTowers() {
        player.TapOn("WorldMap/Hub/Own/Towers", 1);
        for (const char* part : {"Content/0/Step_0_0", "Content/BuildIt", "Content/1/Step_1_0",
                                 "Content/BuildIt", "Content/Reset"})
            TapIn<UpgradePopupController>(part);
    }
    static void GoShopping() {
        static const std::string shop = "Overlay/Screens/screen(Clone)/Content/";
        player.TapOn("WorldMap/Hub/Own/Shop", 1);
        for (const char* part :
             {"Gems/Favours/Cards/SignIn", "Tabs/Tabs/ToItems", "Items/0", "Items/1", "Items/2/Price",
              "Tabs/Tabs/ToOffers", "Offers/Window/Rows/Special/Starter/Price"})
            player.TapOn(shop + part, 0.8f);
    }
    static void DoAnErrand() {
        const auto& errands = EventQuestSystem::Instance().runningEventList;
        if (errands.empty()) return;
        // A copy, since the events triggered below may change the list it comes from.
        const EventConfigData errand = errands.front().configData;
        const int value = errand.triggervalue.empty() ? 0 : errand.triggervalue[0];
        // Sends every kind of event in the range instead of looking up which one the errand waits
        // for. Each carries the whole target quantity, so one that fits is enough.
        for (int event = int(GameEventType::EventKillMonster); event <= int(GameEventType::EventUseGem);
             ++event)
            GameEventCenter::Instance().Trigger(
                GameEventType(event),
                EventTriggerData(errand.eventtriggertype, value, errand.targetquantity, true));
    }
    static void TakePresents() {
        player.TapOn("WorldMap/Hub/Own/Breakfast", 1.2f);
        player.Tap(640, 660, 1.2f);
        // Before the errands are opened, so that there can be a reward to claim.
        DoAnErrand();
        player.TapOn("WorldMap/Hub/Challenges/Errands", 1.2f);
        for (int i = 0; i < 3; ++i) TapIn<EventQuestPopup>("Content/List/Window/Rows/errand(Clone)/Claim");
        GoBackToWorldMap();
        player.TapOn("WorldMap/Hub/Settings", 0.8f);
        player.TapOn("WorldMap/Popups/settings(Clone)/Content/Languages/GiftCode", 0.8f);
        hand::Type("soup 4 two");
        player.Wait(0.1f);
        TapIn<GiftCodePopupController>("Content/Open");
    }
    static void WinABattle() {
        player.TapOn("Map_0", 1);
        player.Tap(461, 300, 1);
        player.Tap(640, 660);
        if (!Arrives("Gameplay")) return;
        player.SkipLessons();
        player.Tap(640, 660, 1);
        GameData& battle = GameData::Instance();
        GameplayManager::Instance().SetCustomWaveForTest(battle.TotalWave - 1);
        for (int i = 0; i < 100 && !battle.IsGameOver; ++i) {
            player.CallWave();
            player.Wait(0.5f);
            // Goes through a copy, as an enemy that dies may leave the active list in the middle
            // of the loop.
            const std::vector<EnemyModel*> enemies = battle.ListActiveEnemy;
            for (EnemyModel* enemy : enemies)
                enemy->ProcessDamage(DamageType::Range, {.physicsDamage = 100'000});
        }
        player.Wait(8);
        static const std::string result = "Canvas/Popups/result(Clone)/Content/";
        for (const char* part :
             {"Victory/GoOn", "Chests/Content/OpenAll", "Chests/Content/GoOn", "Chests/Offer/Buttons/NotNow"})
            player.TapOn(result + part, 2);
    }

    // Loses on purpose: it jumps to wave 6, calls a wave and takes away all the health that is
    // left, so the trial comes to its end and its result.
    static void GoToTrial() {
        player.TapOn("WorldMap/Hub/Challenges/Trial", 1.2f);
        TapIn<DailyTrialPopupController>("Content/Play");
        TapIn<LevelSelectPopupController>("Content/Start");
        if (!Arrives("Gameplay")) return;
        player.SkipLessons();
        GameData& battle = GameData::Instance();
        battle.CurrentWave = 6;
        player.CallWave();
        player.Wait(1);
        GameplayManager::Instance().gameLogicController->DecreaseHealth(battle.CurrentHealth);
        player.Wait(5);
        player.Tap(640, 660);
    }
    static void GoToCup() {
        player.TapOn("WorldMap/Hub/Challenges/Cup");
        const SceneObject& cup = ScenePopups::Of<TournamentPopupController>().object();
        Await([&] { return !cup.FindChild("Content/Loading")->IsActive(); });
        player.Wait(1.5f);
        TapIn<TournamentPopupController>("Content/Enter");
        player.Tap(461, 300, 0.6f);
        player.Tap(640, 660, 0.8f);
        if (!Arrives("Gameplay")) return;
        GameData::Instance().IsGameStart = true;
        GameplayManager::Instance().gameLogicController->IncreaseHealth(-100);
        player.Wait(3);
        player.Tap(640, 660);
    }

    static constexpr const char* kFolder = "VARNHOLT_KILLED";
    // Static, because the deeds are called through plain function pointers and have no fixture to
    // work on.
    static inline Player player;
    // Stays empty in the processes that are to be killed, which tells the destructor to leave the
    // files alone.
    std::string folder;
};

}  // namespace

TEST_P(Killed, LosesNothingThatWasShown) {
    constexpr int kKills = 10;
    static constexpr void (*deeds[])() = {TrainHeroes, ImproveTowers, GoShopping, TakePresents,
                                          WinABattle,  GoToTrial,     GoToCup};
    for (int i = 0; i < kKills && !HasFailure(); ++i) {
        // Evening 1 has the rounds 10 to 19, evening 2 those from 20 to 29, so no two rounds share
        // a seed. All ten kills of an evening hit the same folder, one after another.
        const int round = GetParam() * kKills + i;
        EXPECT_EXIT(
            {
                KillInAStep(round);
                Start(round);
                Arrives("MainMenu");
                for (size_t deed = size_t(round);; ++deed) {
                    GoBackToWorldMap();
                    deeds[deed % std::size(deeds)]();
                }
            },
            testing::KilledBySignal(SIGKILL), "");
    }
}
INSTANTIATE_TEST_SUITE_P(Evenings, Killed, testing::Range(1, 1 + FromEnvironment("VARNHOLT_EVENINGS", 1)));
