// The maps of the first country, played through by players made of rules in the real battle. What they must reach stands in
// Resources/Parameters/README.md; what they did reach is printed.
#include "battle/Fixture.h"
#include "play/RulePlayer.h"
#include "save/Heroes.h"

using namespace varnholt;

namespace {

constexpr int kMaps = 6;
constexpr std::string_view kLevels[] = {"Easy", "Normal", "Hard"};

struct Outcome {
    int lives = 0;
    int waves = 0;  // that were called
    bool won = false;

    std::string ToText() const {
        return won ? std::to_string(lives) : "lost in wave " + std::to_string(waves);
    }
};

}  // namespace

class Balance : public BattleTest {
protected:
    Balance()
        : listener([](Log::Level level, std::string_view line) {
              if (level == Log::Level::Error) ADD_FAILURE() << line;
          }) {}

    // What a player has who comes to the map for the first time.
    static std::vector<int> Prepare(int map) {
        static constexpr int heroLevels[kMaps] = {0, 1, 2, 2, 3, 3};
        static constexpr int upgrades[kMaps] = {-1, -1, 0, 0, 0, 1};
        const std::vector<int> owned = map == 0  ? std::vector{2}
                                       : map < 4 ? std::vector{2, 1}
                                                 : std::vector{2, 1, 0};
        for (const int hero : owned) {
            if (hero != 2) ReadWriteDataHero::Instance().UnlockHero(hero);
            ReadWriteDataHero::Instance().LevelUpTo(hero, heroLevels[map]);
        }
        for (int tower = 0; tower < 4; ++tower)
            ReadWriteDataGlobalUpgrade::Instance().Save(tower, upgrades[map]);
        return owned;
    }

    static Outcome Play(int map, BattleLevel level, const Plan& plan) {
        MiddleDelivery::Instance().BattleLevel = level;
        Begin(map, Prepare(map));
        RulePlayer player(plan);
        player.Act();
        CallWave();
        constexpr float step = 1 / 30.f, longest = 1800;
        for (float time = 0; time < longest && !Battle().IsVictory && !Battle().IsGameOver; time += step) {
            App::Frame(step);
            if (int(time / step) % 8 == 0) player.Act();
        }
        EXPECT_TRUE(Battle().IsVictory || Battle().IsGameOver) << "the battle never ends";
        return {Battle().CurrentHealth, Battle().CurrentWave, Battle().IsVictory};
    }

private:
    Log::Listener listener;
};

class PlainPlayer : public Balance, public testing::WithParamInterface<int> {};

TEST_P(PlainPlayer, WinsOnEasyAndNormal) {
    const int map = GetParam();
    std::string row = "map " + std::to_string(map) + ", plain player:";
    Outcome outcomes[3];
    for (int level = 0; level < 3; ++level) {
        outcomes[level] = Play(map, BattleLevel(level), {});
        row += " " + std::string(kLevels[level]) + " " + outcomes[level].ToText() + (level < 2 ? "," : "");
    }
    std::puts(row.c_str());
    EXPECT_GE(outcomes[0].won * outcomes[0].lives, 15);
    EXPECT_GE(outcomes[1].won * outcomes[1].lives, 10);
}
INSTANTIATE_TEST_SUITE_P(Maps, PlainPlayer, testing::Range(0, kMaps));
