// A new player's first evening, by taps alone, on the program as it is shipped: every evening is a process of its own, and
// what one leaves behind the next one finds.
#include <gtest/gtest.h>

#include <filesystem>

#include "battle/GameData.h"
#include "Game.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/storage/Files.h"
#include "save/Maps.h"

using namespace varnholt;

namespace {

class Evening : public testing::Test {
protected:
    Evening() : folder(testing::TempDir() + "varnholt-evening") {
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        if (!testing::internal::InDeathTestChild()) std::filesystem::remove_all(folder);
        Files::SetPrivateFolder(folder);
    }

    // Runs the program from its start to its end in a process of its own.
    template <class Plays>
    static void Spend(Plays plays) {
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
        const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        for (int i = 0; i < result.total_part_count(); ++i)
            std::fprintf(stderr, "FAILURE %s\n", result.GetTestPartResult(i).message());
        return result.Failed();
    }

    const std::string folder;
};

}  // namespace

TEST_F(Evening, FirstBattleIsWonAndRemembered) {
    Spend([](Player& player) {
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        player.FollowTheHand();
        player.Arrive("Gameplay");
        player.FollowTheHand();
        player.FightOn();
        EXPECT_TRUE(GameData::Instance().IsVictory);
    });
}
