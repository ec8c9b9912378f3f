// A new player's first evening, by taps alone, on the program as it is shipped: every evening is a process of its own,
// and what one leaves behind the next one finds.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "battle/GameData.h"
#include "Game.h"
#include "Hand.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/storage/Files.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "towers/TowerModel.h"

using namespace varnholt;

namespace {

// The first process owns the save folder, and each Spend begins a child that finds it through the
// environment. The children of one test share only that folder, so whatever a later evening sees
// must have been written to disk by an earlier one.
class Evening : public testing::Test {
protected:
    Evening() {
        // This style runs the test binary afresh for each death test, so the game's singletons
        // start empty every evening. The fixture is built again in the child too, which is why the
        // folder is chosen by a condition.
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // The processes of the evenings are begun by this one, and find the player's folder in their environment.
        if (!std::getenv(kFolder)) {
            folder = testing::TempDir() + "varnholt-evening-" + std::to_string(getpid());
            // Process ids come round again, and an old folder of the same name would give the new
            // player somebody's progress.
            std::filesystem::remove_all(folder);
            setenv(kFolder, folder.c_str(), 1);
        }
        Files::SetPrivateFolder(std::getenv(kFolder));
    }
    ~Evening() override {
        // An empty name means the variable was already set when this fixture was built; the folder
        // then belongs to another process and must outlive this one.
        if (folder.empty()) return;
        std::filesystem::remove_all(folder);
        unsetenv(kFolder);
    }

    // Runs the program from its start to its end in a process of its own.
    template <class Plays>
    static void Spend(Plays plays) {
        // The body runs only in the child. Seeding comes before Start so that the start itself
        // draws from the fixed sequence. A failed ASSERT in plays only leaves that lambda, so
        // Game::End and the exit code still follow.
        EXPECT_EXIT(
            {
                Random::Seed(1);
                Game::Start();
                Player player;
                player.Arrive("MainMenu");
                plays(player);
                Game::End();
                std::exit(TellFailures());
            },
            testing::ExitedWithCode(0), "");
    }

    // To the process that waits for this one.
    static int TellFailures() {
        // Failures noted in the child never reach the parent's own results. They travel as text on
        // stderr and as exit code 1, which the parent's wait for code 0 turns into a failure.
        const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        for (int i = 0; i < result.total_part_count(); ++i)
            std::fprintf(stderr, "FAILURE %s\n", result.GetTestPartResult(i).message());
        return result.Failed();
    }

    static void FollowTheHandToFirstBattle(Player& player) {
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        player.FollowTheHand();
        player.Arrive("Gameplay");
    }
    // The same for somebody who skips all lessons.
    static void GoToFirstBattle(Player& player) {
        // These taps are fixed screen points, so moving a button in the menu or on the map means
        // changing the numbers here.
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        player.SkipLessons();
        player.Tap(226, 540, 1);
        player.Tap(460, 300, 1);
        player.Tap(640, 660);
        player.Arrive("Gameplay");
        player.SkipLessons();
        player.Tap(640, 660, 1);  // new towers: I see
    }

    static constexpr const char* kFolder = "VARNHOLT_EVENING";
    std::string folder;
};

}  // namespace

TEST_F(Evening, ANewPlayerWinsAndFindsItAllAgainTheNextDay) {
    Spend([](Player& player) {
        FollowTheHandToFirstBattle(player);
        player.FollowTheHand();
        player.FightOn();
        ASSERT_TRUE(GameData::Instance().IsVictory);
        player.Wait(8);
        player.OpenChests();
    });
    Spend([](Player& player) {
        // Read before the first tap, so these values can only come from what the first evening
        // saved.
        EXPECT_GT(ReadWriteDataMap::Instance().GetStarEarnedByMap(0), 0);
        EXPECT_GT(ReadWriteDataHero::Instance().GetCurrentHeroTotalExp(2), 0);
        EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(1)) << "Wren Farrow was in a chest";
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        player.FollowTheHand();  // Wren is made better at the camp
        hand::Back();
        player.Wait(1);
        player.FollowTheHand();  // and a tower with the first stars
        hand::Back();
        player.Wait(1);
        EXPECT_EQ(ReadWriteDataHero::Instance().GetCurrentHeroLevel(1), 1);
        EXPECT_EQ(ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(0), 0);
        player.FollowTheHand();  // the second place; Sir Humbert stands ready, and she comes along
        player.Tap(640, 660);
        player.Arrive("Gameplay");
        // Maps count from 0, so the second place is map 1.
        EXPECT_EQ(GameData::Instance().MapID(), 1);
        EXPECT_TRUE(HeroesManager::Instance().GetHero(1));
    });
}

TEST_F(Evening, TheBackKeyPausesTheFirstBattleBeforeTheBagHasCome) {
    Spend([](Player& player) {
        FollowTheHandToFirstBattle(player);
        hand::Back();
        player.Wait(0.5f);
        EXPECT_TRUE(GameData::Instance().IsPause);
        EXPECT_FALSE(SceneObject::FindByName("PowerUpItemPopupController")) << "a second bag";
    });
}

TEST_F(Evening, WhoOnlyWatchesIsDefeated) {
    Spend([](Player& player) {
        GoToFirstBattle(player);
        const GameData& battle = GameData::Instance();
        player.CallWave();
        // At most 600 waits of 1, ended early by defeat; a battle that never ends fails at the
        // next line instead of hanging.
        for (int i = 0; i < 600 && !battle.IsGameOver; ++i) player.Wait(1);
        ASSERT_TRUE(battle.IsGameOver);
        EXPECT_FALSE(battle.IsVictory);
        player.Wait(4);
        ASSERT_TRUE(player.TapOn("Canvas/Popups/result(Clone)/Content/Defeat/Map"));
        player.Arrive("WorldMap");
        EXPECT_EQ(ReadWriteDataMap::Instance().GetMapIDUnlocked(), 0);
    });
}

TEST_F(Evening, TowersAreSoldSoldiersSentAndTheHeroCooks) {
    Spend([](Player& player) {
        GoToFirstBattle(player);
        GameData& battle = GameData::Instance();

        TowerModel* guards = player.Build(1, 0);
        ASSERT_TRUE(guards);
        player.Wait(4);
        const CharacterModel* soldier = battle.ListActiveAlly.back();
        // A copy, because the soldier walks away and the distance is measured from where he stood.
        const Vector2 post = soldier->transform().Position(), road{-0.6f, -1.4f};
        player.Open(*guards);
        ASSERT_TRUE(player.TapOn("Canvas/Towers/Upgrade/Content/Rally"));
        player.Tap(Vector2(guards->transform().Position()) + Vector2{-0.9f, 1.35f}, 6);
        EXPECT_GT((Vector2(soldier->transform().Position()) - post).Length(), 0.3f);

        // Taken after the tower is paid for, so the sale alone explains the difference: 100 before
        // must be 140 after.
        const int gold = battle.Money;
        player.Open(*guards);
        player.TapOn("Canvas/Towers/Upgrade/Content/Sell");
        EXPECT_EQ(battle.Money, gold) << "the first tap only asks";
        player.TapOn("Canvas/Towers/Upgrade/Content/Sell", 1);
        EXPECT_EQ(battle.Money, gold + 40);
        EXPECT_TRUE(battle.ListActiveTower.empty());

        // A reference, so the check after the walk reads where the hero is now. Stopping at (-0.4,
        // -1.4) is 0.2 from the road point and passes.
        const Transform& hero = HeroesManager::Instance().GetHero(2)->transform();
        player.Tap(106, 656);
        player.Tap(road, 9);
        EXPECT_LT((Vector2(hero.Position()) - road).Length(), 0.3f);

        // Counted just before the skill, since the sale and the walk may have changed the list.
        const size_t friends = battle.ListActiveAlly.size();
        player.Tap(196, 662);  // his skill
        player.Tap(road + Vector2{0.5f, 0}, 2);
        EXPECT_GT(battle.ListActiveAlly.size(), friends) << "a kitchen hand";
    });
}
