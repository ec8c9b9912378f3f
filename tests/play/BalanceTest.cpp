// All maps, played through by players made of rules in the real battle. What they must reach stands in
// Resources/Parameters/README.md. Always run is what shows a broken map soon; `./test balance` judges in full.
#include "battle/Fixture.h"
#include "play/RulePlayer.h"
#include "save/CloudRecords.h"
#include "save/Heroes.h"

using namespace varnholt;

namespace {

constexpr int kMaps = 18;

struct Outcome {
    int lives = 0;  // that were kept; none if it was lost
    int waves = 0;  // that came
    bool won = false;
    float minutes = 0;
    int gold = 0;  // that was left

    std::string ToText() const { return won ? std::to_string(lives) : "lost in " + std::to_string(waves); }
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
        static constexpr std::array<int, 18> heroLevels[] = {
            {0, 0, 0, 0, 1, 2, 3, 4, 4, 5, 5, 6, 7, 7, 7, 7, 7, 7},   // of Pip
            {0, 1, 2, 2, 3, 4, 5, 5, 6, 7, 7, 8, 8, 9, 9, 9, 9, 9},   // Wren
            {0, 1, 2, 3, 4, 5, 6, 6, 7, 8, 8, 9, 9, 9, 9, 9, 9, 9}};  // and Humbert
        const int upgrades = map < 2 ? -1 : map < 4 ? 0 : map < 8 ? 1 : map < 11 ? 2 : 3;
        const std::vector<int> owned = map == 0  ? std::vector{2}
                                       : map < 4 ? std::vector{2, 1}
                                                 : std::vector{2, 1, 0};
        ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
        for (const int hero : owned) {
            // What they learnt in the battle before is forgotten.
            heroes.RestoreDataFromCloud({{{.id = hero, .isOwned = true, .skillUpgraded = {1, 0, 0, 0}}}});
            heroes.LevelUpTo(hero, heroLevels[hero].at(size_t(map)));
            for (int skill = 0; heroes.GetCurrentSkillPoint(hero) > 0; skill = (skill + 1) % 4)
                if (!heroes.IsMaxSkill(hero, skill)) heroes.IncreaseSkillLevel(hero, skill);
        }
        for (int tower = 0; tower < 4; ++tower) ReadWriteDataGlobalUpgrade::Instance().Save(tower, upgrades);
        return owned;
    }

    static Outcome Play(int map, BattleLevel level, const Plan& plan, unsigned seed = 1) {
        Random::Seed(seed);
        MiddleDelivery::Instance().BattleLevel = level;
        Begin(map, Prepare(map));
        RulePlayer player(plan);
        if (!plan.idle) player.Act();
        CallWave();
        constexpr float step = 1 / 30.f, longest = 1800;
        float time = 0;
        for (; time < longest && !Battle().IsVictory && !Battle().IsGameOver; time += step) {
            App::Frame(step);
            if (!plan.idle && !plan.onlyStartGold && int(time / step) % 8 == 0) player.Act();
        }
        EXPECT_TRUE(Battle().IsVictory || Battle().IsGameOver) << "the battle never ends";
        const bool won = Battle().IsVictory;
        return {won ? Battle().CurrentHealth : 0, Battle().CurrentWave, won, time / 60, Battle().Money};
    }

    // Chance decides much: the middle one of several battles.
    static Outcome PlayOften(int map, BattleLevel level, const Plan& plan, size_t battles) {
        std::vector<Outcome> outcomes(battles);
        for (unsigned i = 0; i < battles; ++i) outcomes[i] = Play(map, level, plan, i + 1);
        std::ranges::sort(outcomes, {},
                          [](const Outcome& outcome) { return std::pair(outcome.lives, outcome.waves); });
        return outcomes[outcomes.size() / 2];
    }

private:
    Log::Listener listener;
};

// The same moderate plan everywhere: it must do without finesse.
class PlainPlayer : public Balance, public testing::WithParamInterface<int> {};

TEST_P(PlainPlayer, WinsOnNormal) {
    EXPECT_GE(PlayOften(GetParam(), BattleLevel::Normal, Plan{}, 3).lives, 10);
}

TEST_P(PlainPlayer, DISABLED_IsJudged) {
    const int map = GetParam();
    const Outcome easy = PlayOften(map, BattleLevel::Easy, Plan{}, 7);
    const Outcome normal = PlayOften(map, BattleLevel::Normal, Plan{}, 7);
    const Outcome hard = PlayOften(map, BattleLevel::Hard, Plan{}, 7);
    std::printf("map %2d  plain    Easy %s, Normal %s, Hard %s; %.1f minutes, %d gold left\n", map,
                easy.ToText().c_str(), normal.ToText().c_str(), hard.ToText().c_str(), normal.minutes,
                normal.gold);
    EXPECT_GE(easy.lives, 15);
    EXPECT_GE(normal.lives, 10);
}
INSTANTIATE_TEST_SUITE_P(Maps, PlainPlayer, testing::Range(0, kMaps));

// The best of fifty plans.
class CarefulPlayer : public Balance, public testing::WithParamInterface<int> {
protected:
    // Stops as soon as one plan keeps `enough` lives.
    static int Best(int map, BattleLevel level, int enough) {
        static constexpr std::array<int, 4> orders[] = {
            {0, 3, 2, 1}, {0, 2, 3, 1}, {2, 0, 3, 1}, {3, 0, 2, 1}, {0, 0, 2, 3},
            {0, 1, 2, 3}, {1, 0, 2, 3}, {0, 3, 0, 2}, {3, 2, 0, 0}, {2, 3, 0, 0}};
        static constexpr std::pair<int, int> habits[] = {{3, 1}, {99, 0}, {2, 1}, {4, 2}, {2, 3}};
        int best = 0;
        for (unsigned luck = 1; luck <= 4; ++luck)
            for (const auto& [towersFirst, raisedTo] : habits)
                for (const auto& kinds : orders)
                    if (best < enough)
                        best = std::max(best, Play(map, level, {kinds, towersFirst, raisedTo}, luck).lives);
        return best;
    }
};

TEST_P(CarefulPlayer, DISABLED_FindsThreeStarsOnNormalAndWinsOnHard) {
    const int map = GetParam();
    const int normal = Best(map, BattleLevel::Normal, 18), hard = Best(map, BattleLevel::Hard, 1);
    std::printf("map %2d  careful  Normal %d, Hard %d\n", map, normal, hard);
    EXPECT_GE(normal, 18);
    EXPECT_GE(hard, 1);
}
INSTANTIATE_TEST_SUITE_P(Maps, CarefulPlayer, testing::Range(0, kMaps));

// A map that defends itself is none.
class IdlePlayer : public Balance, public testing::WithParamInterface<int> {};

TEST_P(IdlePlayer, IsDefeated) {
    const int map = GetParam();
    EXPECT_FALSE(Play(map, BattleLevel::Easy, Plan{.idle = true}).won) << "without towers";
}

TEST_P(IdlePlayer, DISABLED_IsJudged) {
    const int map = GetParam();
    const Outcome idle = PlayOften(map, BattleLevel::Easy, Plan{.idle = true}, 5);
    const Outcome once = PlayOften(map, BattleLevel::Normal, Plan{.onlyStartGold = true}, 5);
    std::printf("map %2d  idle     Easy %s; start gold alone: Normal %s\n", map, idle.ToText().c_str(),
                once.ToText().c_str());
    EXPECT_FALSE(idle.won) << "without towers";
    EXPECT_TRUE(map < 2 || !once.won) << "with the gold of the beginning";
}
INSTANTIATE_TEST_SUITE_P(Maps, IdlePlayer, testing::Range(0, kMaps));
