/*
 * Lets an enemy heal itself or those around it, a limited number of times in each life. The base
 * class keeps the count, the rest between casts and the casting routine, while the subclasses
 * decide through IsNeeded and Heal who is hurt and who gets health. OnAppear must run for each new
 * life, as it resets both count and rest.
 */
#include "enemies/skills/HealSkills.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/TableUnits.h"

namespace varnholt {

void HealSkill::OnAppear() {
    times = 0;
    rest.Start(isActiveSkillOnAppear ? 0 : coolDownTime);
}

bool HealSkill::IsAwake() const {
    return times < kStrength && IsEnemyAlive() && !GameData::Instance().IsGameOver;
}

Routine HealSkill::CastSkill() {
    if (!IsCurrentSpeedGreaterThanMinSpeed()) co_await NextFrame{};
    // Asked again, because she may have died during the frame waited above. The health is given as
    // the animation starts, and a cast counts once however many it heals.
    if (IsEnemyAlive()) {
        enemyModel->ToSpecialAttack(attackAnimationDuration);
        Heal();
        ++times;
        Log::Info("heal " + std::to_string(healthRestoreAmount));
        co_await Seconds{attackAnimationDuration};
    }
    // The rest begins after the animation, so two casts are at least attackAnimationDuration plus
    // coolDownTime apart.
    rest.Start(coolDownTime);
}

bool HealSkill::IsHurt(const EnemyModel& enemy) const {
    const EnemyHealthController& health = *enemy.healthController;
    // The limit itself counts as hurt: at 30 percent of 200, an enemy with 60 health is healed and
    // one with 61 is not.
    return float(health.CurrentHealth()) <= criticalHealthPercentage / 100 * float(health.OriginHealth);
}

void HealSkill::Restore(EnemyModel& enemy, float effectSeconds) const {
    enemy.healthController->AddHealth(healthRestoreAmount);
    SpawnFX::Instance()
        .GetEffect(SpawnFX::EFFECT_HEAL_0)
        .Init(effectSeconds, *enemy.effectController->centerPosition);
}

bool LogicEnemySkillHeal::Needs(const EnemyModel& enemy) const {
    const float range = InUnits(skillRange);
    // Squares are compared to spare the root: with a range of 2, a distance of 1.9 gives 3.61
    // against 4. The healer is at distance zero from itself.
    return IsHurt(enemy) && !enemy.IsUnderground &&
           FieldSearch::SqrDistance2D(enemy.transform().Position(), enemyModel->transform().Position()) <=
               range * range;
}

bool LogicEnemySkillHeal::IsNeeded() {
    const std::vector<EnemyModel*>& enemies = GameData::Instance().ListActiveEnemy;
    return std::ranges::any_of(enemies, [this](const EnemyModel* enemy) { return Needs(*enemy); });
}

void LogicEnemySkillHeal::Heal() {
    constexpr float kEffectSeconds = 0.5f;
    // Checks each enemy anew, since things may have changed after IsNeeded said yes.
    for (EnemyModel* enemy : GameData::Instance().ListActiveEnemy)
        if (Needs(*enemy)) Restore(*enemy, kEffectSeconds);
}

COMPONENT(HealSkill) {
    FIELDS(healthRestoreAmount, criticalHealthPercentage, coolDownTime, attackAnimationDuration,
           isActiveSkillOnAppear);
}
COMPONENT(LogicEnemySkillHeal, HealSkill) { FIELDS(skillRange); }
COMPONENT(LogicEnemySkillHealItself, HealSkill) {}

}  // namespace varnholt
