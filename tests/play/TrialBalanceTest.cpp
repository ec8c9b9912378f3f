// The seven daily trials, fought by players made of rules: a beginner holds three waves, a careful one all nine, and no
// day is easier than the first.
#include "battle/BattleMode.h"
#include "battle/Fixture.h"
#include "heroes/HeroesManager.h"
#include "play/RulePlayer.h"
#include "save/Calendar.h"

using namespace varnholt;

namespace {

class TrialBalance : public BattleTest, public testing::WithParamInterface<int> {
protected:
    struct Outcome {
        int waves = 0, lives = 0;
        auto operator<=>(const Outcome&) const = default;
    };

    // Waves that were held, and the lives that were left after the last one.
    static Outcome Play(const Plan& plan, unsigned seed) {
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
            if (int(time / step) % 8 != 0) continue;
            if (PopupFlags::IsAnyPopupOpen) hand::Back();
            player.Act();
            player.CastSkills();
            if (Battle().IsNoEnemyLeft() && CallWave()) called = time;
            if (time - called > siege && int(time) % 20 == 0) FetchWhoeverStandsAround();
        }
        EXPECT_TRUE(Battle().IsVictory || Battle().IsGameOver) << "the battle never ends";
        const bool won = Battle().IsVictory;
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
    static Outcome Middle(const Plan& plan) {
        std::array<Outcome, 3> outcomes;
        for (unsigned i = 0; i < outcomes.size(); ++i) outcomes[i] = Play(plan, i + 1);
        std::ranges::sort(outcomes);
        return outcomes[1];
    }
};

}  // namespace

TEST_P(TrialBalance, ABeginnerHoldsThreeWavesACarefulPlayerAllAndTheFirstDayIsTheEasiest) {
    constexpr Outcome kEasy{9, 19};  // only the first day is that easy for a beginner
    const int day = GetParam();
    for (int i = 0; i < day; ++i) ReadWriteDataDailyTrial::Instance().IncreaseDay();
    const Outcome beginner = Middle({.towersFirst = 99});
    Outcome careful;
    for (const Plan& plan :
         {Plan{}, Plan{.kinds = {2, 0, 3, 1}, .towersFirst = 4, .raisedTo = 2}, Plan{.towersFirst = 99}})
        careful = std::max(careful, Middle(plan));
    std::printf("trial %d: beginner %d waves, %d lives; careful %d waves, %d lives\n", day, beginner.waves,
                beginner.lives, careful.waves, careful.lives);
    EXPECT_GE(beginner.waves, 3);
    EXPECT_EQ(careful.waves, 9);
    EXPECT_EQ(beginner >= kEasy, day == 0);
}
INSTANTIATE_TEST_SUITE_P(Days, TrialBalance, testing::Range(0, 7));
