/*
 * Checks what single kinds of enemies can do: shake off effects, blow up, leave others behind,
 * surface from the ground, heal themselves or call minions. Each test runs through InTwoLives,
 * which sends the enemy, plays the scene, beats everybody and does it all again. A flag, timer or
 * buff left over from the first life therefore shows up in the second.
 */
#include "enemies/Battlefield.h"
#include "enemies/skills/HealSkills.h"
#include "enemies/skills/SummoningBosses.h"
#include "enemies/skills/Tricks.h"
#include "runtime/animation/Animator.h"
#include "units/Fighter.h"

using namespace varnholt;

namespace {

class EnemyTricks : public Battlefield {
protected:
    // Enemies are used again: whatever one can do, it can do in its next life.
    void InTwoLives(int id, const Enemy& row, const std::function<void(EnemyModel&)>& live) {
        for (const char* life : {"first life", "second life"}) {
            // Names the life in any failure message, since both run the same lines.
            SCOPED_TRACE(life);
            live(Send(id, row));
            BeatEverybody();
            // Also catches helpers that were added to the count but not taken off it again.
            EXPECT_EQ(battle.TotalEnemy, 0);
        }
    }
    static float X(const EnemyModel& enemy) { return enemy.transform().Position().x; }
};

}  // namespace

TEST_F(EnemyTricks, ShakesOffWhatSlowsAndBurnsIt) {
    InTwoLives(19, {.health = 1000, .speed = 8, .lifeCount = 1}, [](EnemyModel& enemy) {
        const auto& skill = *enemy.GetComponent<LogicEnemySkillClearBuff>();
        const float delay = skill.delayTimeToClearBuffs, pause = skill.coolDownTime;
        const auto suffers = [&](std::string_view key) { return enemy.buffsHolder->ContainsBuffKey(key); };
        // Bleeding alone must not wake the skill: more than its delay passes, and the wait still
        // starts afresh with the slowing below.
        enemy.ProcessEffect("Bleed", 10, 60, DamageFXType::None);
        Pass(delay + 0.1f);
        enemy.ProcessEffect("Slow", 50, 60, DamageFXType::Slow);
        Pass(delay - 0.1f);
        EXPECT_TRUE(suffers("Slow"));
        Pass(0.2f);
        EXPECT_FALSE(suffers("Slow"));
        // What it cannot shake off stays, even when it gets rid of something else at the same
        // time.
        EXPECT_TRUE(suffers("Bleed"));
        EXPECT_EQ(enemy.movementController->Speed, enemy.movementController->OriginSpeed);

        enemy.ProcessEffect("Slow", 50, 60, DamageFXType::Slow);
        // The skill is still resting when this slowing arrives, so it is missed for good: it stays
        // even after the pause and a full delay have gone by.
        Pass(pause + delay);
        EXPECT_TRUE(suffers("Slow")) << "it came too early";
        // A new effect after the rest wakes the skill again, and then the missed one goes with it.
        enemy.ProcessEffect("Burning", 1, 60, DamageFXType::None);
        Pass(delay + 0.1f);
        EXPECT_FALSE(suffers("Slow") || suffers("Burning"));
    });
}

// With the numbers of the game: whoever comes to fight it must come near enough.
TEST_F(EnemyTricks, GoesOffBesideWhoeverStopsIt) {
    const Enemy row{.health = 330,
                    .body_size = 16,
                    .attack_physics_min = 70,
                    .attack_physics_max = 100,
                    .attack_cooldown = 1000,
                    .attack_range_average = 50,
                    .speed = 76,
                    .value = 9,
                    .lifeCount = 1};
    // Once in the middle of the road and once to either side, so the enemy meets the hero from
    // different angles.
    for (const Vector3 post : {Vector3{-3, 0}, Vector3{-3, 0.7f}, Vector3{-3, -0.7f}})
        InTwoLives(13, row, [&](EnemyModel& enemy) {
            Fighter& hero =
                Fighter::Stand<HeroFsmController>(post, [](Fighter& unit) { unit.reach = 0.375f; });
            const int money = battle.Money;
            // Up to 4 seconds in steps of 0.02. The hero's damage is read while the enemy still
            // lives, so the harm has to come in the same step as its death.
            for (int i = 0; i < 200 && enemy.IsAlive; ++i) {
                EXPECT_EQ(hero.taken, 0);
                Pass(0.02f);
            }
            EXPECT_FALSE(enemy.IsAlive);
            EXPECT_LT(std::abs(X(enemy) - hero.transform().Position().x), 0.65f);
            EXPECT_GE(hero.taken, row.attack_physics_min);
            EXPECT_LT(hero.taken, row.attack_physics_max);
            EXPECT_EQ(battle.Money, money + row.value) << "as if it had been beaten";
            // The body stays for about a second: it is still there after 0.9 and gone after 1.1.
            Pass(0.9f);
            EXPECT_TRUE(enemy.object().IsActive());
            Pass(0.2f);
            EXPECT_FALSE(enemy.object().IsActive());
            // Off the list before it is destroyed, or the battle would keep a pointer to a hero
            // that is gone. The next life stands up a new one.
            std::erase(battle.ListActiveAlly, &hero);
            hero.object().Destroy();
        });
}

TEST_F(EnemyTricks, OthersComeOutOfItAndGoOnFromThere) {
    const struct { int id, other, count; } cases[] = {{10, 11, 2}, {12, 10, 2}, {24, 18, 3}};
    for (const auto& [id, other, count] : cases) {
        SCOPED_TRACE(id);
        // lifeCount includes everybody who is still inside: a 10 counts as 3, itself and two 11s.
        Enemy row{.health = 100, .speed = 8, .lifeTaken = 1, .lifeCount = LivesOf(id)};
        // The two values are copied by name because not every compiler lets a lambda capture
        // structured bindings.
        InTwoLives(id, row, [&, other = other, count = count](EnemyModel& enemy) {
            // Moves it away from the gate, so that those who come out at x = 1 cannot be mistaken
            // for newcomers.
            enemy.SetPath(MonsterPathData(0, Vector3{1, 0}));
            enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 999});
            // For a moment nobody stands on the field, yet TotalEnemy still counts those to come;
            // that difference keeps the battle from being over.
            EXPECT_TRUE(battle.IsNoEnemyLeft());
            EXPECT_EQ(battle.TotalEnemy, row.lifeCount - 1) << "they are still to come";
            Pass(0.6f);
            EXPECT_EQ(battle.ListActiveEnemy.size(), size_t(count));
            for (const EnemyModel* one : battle.ListActiveEnemy) {
                EXPECT_EQ(one->Id, other);
                EXPECT_NEAR(X(*one), 1, 0.1f);
            }
            // Their arrival adds nothing, since they were counted from the start.
            EXPECT_EQ(battle.TotalEnemy, row.lifeCount - 1);
        });
    }
}

TEST_F(EnemyTricks, ComesOutOfTheGround) {
    InTwoLives(9, {.health = 100, .speed = 80, .lifeCount = 1, .isUnderGround = true}, [](EnemyModel& enemy) {
        const Animator& animator = *enemy.GetComponent<Animator>();
        const Transform& top = *enemy.effectController->pointEffectPosition;
        // Where effects and health are shown while it is below; it has to rise once the enemy is
        // out.
        const float heap = top.Position().y;
        EXPECT_EQ(animator.State(), "RunUnderground") << "nobody sees more of it than a heap of sand";
        Pass(0.5f);
        EXPECT_EQ(animator.State(), "RunUnderground");
        EXPECT_TRUE(enemy.IsUnderground);
        enemy.ToSpecialAttack(2);  // stands still
        enemy.enemyAnimationController->ToSpawnFromGroundState();
        // Coming out takes between 0.2 and 0.4 seconds, and it counts as underground until then.
        Pass(0.2f);
        EXPECT_TRUE(enemy.IsUnderground);
        Pass(0.2f);
        EXPECT_FALSE(enemy.IsUnderground);
        EXPECT_GT(top.Position().y, heap + 0.3f) << "its health is seen above its head";
    });
}

TEST_F(EnemyTricks, TheVainHealThemselvesOnly) {
    InTwoLives(14, {.health = 1000, .speed = 8, .lifeCount = 1}, [](EnemyModel& enemy) {
        const auto& skill = *enemy.GetComponent<LogicEnemySkillHealItself>();
        EnemyModel& other = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
        enemy.healthController->SetCurrentHealth(501);
        other.healthController->SetCurrentHealth(100);
        // The cooldown is over by now, so health alone holds the skill back. Half of 1000 is the
        // limit: 501 is too much, 500 is not.
        Pass(skill.coolDownTime + 0.3f);
        EXPECT_EQ(enemy.healthController->CurrentHealth(), 501) << "more than half";
        enemy.healthController->SetCurrentHealth(500);
        // No second cooldown is needed: the skill was ready and acts as soon as the health is low
        // enough.
        Pass(0.3f);
        EXPECT_EQ(enemy.healthController->CurrentHealth(), 500 + skill.healthRestoreAmount);
        EXPECT_EQ(other.healthController->CurrentHealth(), 100);
    });
}

TEST_F(EnemyTricks, ABossCallsOthersWhileHeWalks) {
    InTwoLives(16, {.health = 1000, .speed = 8, .lifeCount = 1, .isBoss = true}, [this](EnemyModel& boss) {
        auto& skill = *boss.GetComponent<LogicBoss1>();
        skill.minionGate = {0};
        Pass(skill.coolDownTime - 0.1f);
        EXPECT_EQ(battle.TotalEnemy, 1);
        const float x = X(boss);
        Pass(skill.randomTimeDelayMax * float(skill.minionAmount));
        EXPECT_EQ(battle.TotalEnemy, 1 + skill.minionAmount);
        EXPECT_EQ(battle.ListActiveEnemy.back()->Id, skill.minionId);
        // Speed 8 is 0.1 units a second. The distance must match the whole time of the calling, so
        // he has not stopped for any minion.
        EXPECT_NEAR(X(boss) - x, 0.1f * skill.randomTimeDelayMax * float(skill.minionAmount), 0.05f);
    });
}
