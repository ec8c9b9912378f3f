// The seven daily trials, fought by players made of rules. What they must reach stands in
// Resources/Parameters/README.md.
#include "battle/BattleMode.h"
#include "battle/Fixture.h"
#include "data/DailyTrials.h"
#include "heroes/HeroesManager.h"
#include "play/RulePlayer.h"
#include "save/Calendar.h"

using namespace varnholt;

namespace {

class TrialBalance : public BattleTest, public testing::WithParamInterface<int> {
protected:
    struct Outcome {
        int waves = 0, lives = 0;
        // Waves are compared first and lives break a tie, because the members are declared in that
        // order: {9, 3} lies below {9, 5}, and {8, 0} below both.
        auto operator<=>(const Outcome&) const = default;
    };

    // Waves that were held, and the lives that were left after the last one.
    static Outcome Play(const Plan& plan, bool builds, unsigned seed) {
        // Usual hands in 1, 2 and 3, so the three battles differ in their random numbers while a
        // rerun starts from the same ones.
        Random::Seed(seed);
        ModeManager::Instance().gameMode = GameMode::CampaignMode;
        Begin(0);  // the way leads through the campaign's tables
        ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
        Begin(0);
        RulePlayer player(plan);
        constexpr float step = 1 / 30.f, siege = 60, longest = 1500;
        float called = 0;
        for (float time = 0; time < longest && !Battle().IsVictory && !Battle().IsGameOver; time += step) {
            App::Frame(step);
            // The player acts on about one frame in eight, some 0.27 seconds of battle apart.
            if (int(time / step) % 8 != 0) continue;
            if (PopupFlags::IsAnyPopupOpen) hand::Back();
            if (builds) player.Act();
            player.CastSkills();
            if (Battle().IsNoEnemyLeft() && CallWave()) called = time;
            // More than 60 seconds after the last call the heroes are sent out. The remainder is 0
            // for a whole second out of twenty, so the order is repeated a few times within it.
            if (time - called > siege && int(time) % 20 == 0) FetchWhoeverStandsAround();
        }
        EXPECT_TRUE(Battle().IsVictory || Battle().IsGameOver) << "the battle never ends";
        const bool won = Battle().IsVictory;
        // A lost battle does not count the wave it was lost in: falling in wave 6 gives {5, 0}.
        return {Battle().CurrentWave - (won ? 0 : 1), won ? Battle().CurrentHealth : 0};
    }
    // Shooters who stop out of reach of guards and towers stay for most of a minute. Nobody watches that without moving
    // a hero.
    static void FetchWhoeverStandsAround() {
        if (Battle().ListActiveEnemy.empty()) return;
        const Vector3 place = Battle().ListActiveEnemy.front()->transform().Position();
        for (const int hero : BattleMode::Current().Heroes())
            HeroesManager::Instance().MoveHeroToAssignedPosition(hero, place);
    }
    static Outcome Usual(const Plan& plan, bool builds = true) {
        std::array<Outcome, 3> outcomes;
        for (unsigned i = 0; i < outcomes.size(); ++i) outcomes[i] = Play(plan, builds, i + 1);
        std::ranges::sort(outcomes);
        // The middle one of three, so a single lucky or unlucky battle does not decide.
        return outcomes[1];
    }
};

}  // namespace

TEST_P(TrialBalance, TowersDecide) {
    constexpr int kToSpare = 5;
    const int day = GetParam();
    for (int i = 0; i < day; ++i) ReadWriteDataDailyTrial::Instance().IncreaseDay();
    const Outcome ordinary = Usual({}), beginner = Usual({.towersFirst = 99, .highest = 0}),
                  heroes = Usual({}, false);
    std::printf("trial %d: ordinary %d waves, %d lives; beginner %d waves, %d lives; only heroes %d waves\n",
                day, ordinary.waves, ordinary.lives, beginner.waves, beginner.lives, heroes.waves);
    const auto missions = DailyTrialParameter::Instance().GetListWaveRank(day);
    EXPECT_GE(ordinary, (Outcome{9, kToSpare}));
    EXPECT_GE(beginner.waves, missions[0]) << "who never raises a tower";
    // Both directions are checked: a win on another day fails as much as a loss on day 0.
    EXPECT_EQ(beginner.waves == 9, day == 0) << "he wins on the first day, and only then";
    EXPECT_LT(heroes.waves, missions[1]) << "who have no tower beside them";
}
// The end is excluded, so the days run from 0 to 6.
INSTANTIATE_TEST_SUITE_P(Days, TrialBalance, testing::Range(0, 7));
