/*
 * Checks enemies that heal others and bosses that call minions. The tests read cooldowns, amounts
 * and delays from the skill components themselves and look just before and just after the moment
 * they give, so they go on working when those numbers are tuned.
 */
#include "enemies/Battlefield.h"
#include "enemies/skills/HealSkills.h"
#include "enemies/skills/SummoningBosses.h"

using namespace varnholt;

namespace {

class EnemySkills : public Battlefield {
protected:
    // At speed 8 an enemy walks 0.1 units a second, so those sent together stay together.
    static inline const Enemy kRow{.health = 100, .speed = 8, .lifeCount = 1};
    static void Hurt(EnemyModel& enemy, int left) { enemy.healthController->SetCurrentHealth(left); }
    static int Health(const EnemyModel& enemy) { return enemy.healthController->CurrentHealth(); }
};

}  // namespace

TEST_F(EnemySkills, AHealerStopsToHealTheHurtAroundIt) {
    EnemyModel& healer = Send(5, kRow);
    auto& skill = *healer.GetComponent<LogicEnemySkillHeal>();
    const int amount = skill.healthRestoreAmount;
    EnemyModel &badly = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0),
               &hardly = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0),
               &below = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0),
               &far = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
    // Two that are as badly hurt as the first but must be left out: one is under the ground, the
    // other too far away.
    below.IsUnderground = true;
    far.SetPath(MonsterPathData(Vector3{0, 0}));
    Hurt(healer, 80);
    Hurt(badly, 10);
    // One point above the limit: 80 of 100 is healed, as the healer itself shows, but 81 is not.
    Hurt(hardly, 81);
    Hurt(below, 10);
    Hurt(far, 10);
    Pass(skill.coolDownTime - 0.1f);
    EXPECT_EQ(Health(badly), 10);
    Pass(0.2f);
    EXPECT_EQ(Health(healer), std::min(100, 80 + amount));
    EXPECT_EQ(Health(badly), 10 + amount);
    EXPECT_EQ(Health(hardly), 81);
    EXPECT_EQ(Health(below), 10);
    EXPECT_EQ(Health(far), 10);
    EXPECT_EQ(healer.curState, EntityStateEnum::EnemySpecialState);
    Pass(1);
    EXPECT_EQ(healer.curState, EntityStateEnum::EnemyMove);
    Pass(skill.coolDownTime);
    EXPECT_EQ(Health(badly), 10 + 2 * amount);
}

TEST_F(EnemySkills, AHealerTiresSoThatNoBattleStandsStill) {
    EnemyModel& healer = Send(5, kRow);
    const auto& skill = *healer.GetComponent<LogicEnemySkillHeal>();
    int times = 0;
    // Twice as many rounds as it has strength for, so that the later half must bring no healing.
    for (int i = 0; i < 2 * HealSkill::kStrength; ++i) {
        Hurt(healer, 10);
        Pass(skill.coolDownTime + skill.attackAnimationDuration + 0.2f, 0.1f);
        times += Health(healer) > 10;
    }
    EXPECT_EQ(times, HealSkill::kStrength);
    healer.ReturnPool(0);
    Pass(0.1f);
    // The pool has to return the very same object, or the check below would look at a fresh healer
    // instead of a tired one.
    ASSERT_EQ(&Send(5, kRow), &healer);
    Hurt(healer, 10);
    Pass(skill.coolDownTime + 0.3f);
    EXPECT_GT(Health(healer), 10) << "the next one has slept";
}

TEST_F(EnemySkills, ABossCallsAGroupAndWaitsForTheNext) {
    Enemy row = kRow;
    row.isBoss = true;
    EnemyModel& boss = Send(7, row);
    auto& skill = *boss.GetComponent<LogicBoss0>();
    skill.minionGate = {0};
    Pass(skill.coolDownTime - 0.1f);
    EXPECT_EQ(battle.TotalEnemy, 1);
    Pass(skill.attackAnimationDuration + 0.3f);
    EXPECT_GE(battle.TotalEnemy, 2);
    EXPECT_EQ(battle.ListActiveEnemy.back()->Id, skill.minionId);
    // The delay before a minion is at most randomTimeDelayMax, so this is the longest the whole
    // group can take.
    Pass(skill.randomTimeDelayMax * float(skill.minionAmount));
    EXPECT_EQ(battle.TotalEnemy, 1 + skill.minionAmount);
}

TEST_F(EnemySkills, NoTwoMinionsInARowComeFromTheSameGate) {
    // Opens ChooseGate to the test, and casts nothing, so that gates are chosen by the calls below
    // alone.
    class Boss : public SummoningBoss {
    public:
        using SummoningBoss::ChooseGate;
        Routine CastSkill() override { co_return; }
    };
    Boss& boss = SceneObject::Create("boss").AddComponent<Boss>();
    boss.minionGate = {4, 6};
    std::string gates;
    for (int i = 0; i < 4; ++i) gates += std::to_string(boss.ChooseGate());
    EXPECT_EQ(gates, "6464") << "the first one does not begin";
    // With a single gate there is nothing to change to, and it must still be returned.
    boss.minionGate = {9};
    EXPECT_EQ(boss.ChooseGate(), 9);
}
