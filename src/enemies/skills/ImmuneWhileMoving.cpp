/*
 * Changes hits on one enemy through the damage events. Before the physical damage is worked out, a
 * hit from one kind of ally may be strengthened; afterwards, hits from two kinds of tower are
 * wiped out while the enemy walks. OnFrame keeps the walking flag and the two countdowns that
 * these handlers read.
 */
#include "enemies/skills/ImmuneWhileMoving.h"

#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"

namespace varnholt {

constexpr int kFencers = 4041;
constexpr int kArchers = 0, kMages = 3;

void LogicEnemySkillImmuneWhileMoving::OnAppear() {
    isMoving = false;
    countdownShowEffect = countdownIncreaseIgnore = 0;
    // Each Listen lasts until OnReturnPool. Appearing twice without it would subscribe twice, and
    // one hit would be handled two times.
    Listen(GameEventType::OnBeforeCalculatePhysicsDamage, &LogicEnemySkillImmuneWhileMoving::OnBeforeHit);
    Listen(GameEventType::OnAfterCalculatePhysicsDamage, &LogicEnemySkillImmuneWhileMoving::OnAfterHit);
    Listen(GameEventType::OnAfterCalculateMagicDamage, &LogicEnemySkillImmuneWhileMoving::OnAfterHit);
}

void LogicEnemySkillImmuneWhileMoving::OnFrame() {
    isMoving = enemyModel->curState == EntityStateEnum::EnemyMove;
    countdownShowEffect -= Clock::DeltaTime();
    countdownIncreaseIgnore -= Clock::DeltaTime();
}

void LogicEnemySkillImmuneWhileMoving::OnBeforeHit(CommonAttackDamage* damage) {
    constexpr float kBetweenBoosts = 1;
    constexpr int kIgnoreArmorChance = 75;
    // One boost a second for this enemy, shared by all such allies. It applies whether the enemy
    // walks or not.
    if (!IsOnThisEnemy(*damage) || countdownIncreaseIgnore > 0 ||
        damage->damageSource != CharacterType::Ally || damage->sourceId != kFencers)
        return;
    countdownIncreaseIgnore = kBetweenBoosts;
    damage->physicsDamage *= 2;
    // A hit that already ignores armor keeps that; the roll can only add it.
    if (!damage->isIgnoreArmor) damage->isIgnoreArmor = Random::Percent(kIgnoreArmorChance);
}

void LogicEnemySkillImmuneWhileMoving::OnAfterHit(CommonAttackDamage* damage) {
    // Only the last digit tells the kind of tower: 13 gives 3 and is stopped, 21 gives 1 and gets
    // through.
    const int tower = damage->sourceId % 10;
    if (!IsOnThisEnemy(*damage) || !isMoving || damage->damageSource != CharacterType::Tower ||
        (tower != kArchers && tower != kMages))
        return;
    damage->physicsDamage = damage->magicDamage = 0;
    // The countdown limits only the effect. Hits in between are wiped out too, just without a new
    // shield.
    if (countdownShowEffect <= 0) ShowShield();
}

void LogicEnemySkillImmuneWhileMoving::ShowShield() {
    constexpr float kSeconds = 1;
    countdownShowEffect = kSeconds;
    SpawnFX::Instance().GetEffect(immuneEffectTemplate->name).Init(kSeconds, *shieldPosition);
}

COMPONENT(LogicEnemySkillImmuneWhileMoving) { FIELDS(immuneEffectTemplate, shieldPosition); }

}  // namespace varnholt
