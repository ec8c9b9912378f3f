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
    coolDownTimeTracking = isActiveSkillOnAppear ? 0 : InSeconds(coolDownTimeMillisecond);
    untilNextLook = 0;
    isCastingSkill = false;
}

void HealSkill::OnFrame() {
    if (isCastingSkill || !IsEnemyAlive() || GameData::Instance().IsGameOver) return;
    // Many healers in a healthy crowd would otherwise look at everybody in every frame.
    constexpr float kBetweenLooks = 0.1f;
    if (coolDownTimeTracking == 0 && untilNextLook == 0) {
        untilNextLook = kBetweenLooks;
        if (IsNeeded()) Cast();
    }
    CountDown(coolDownTimeTracking, Clock::DeltaTime());
    CountDown(untilNextLook, Clock::DeltaTime());
}

Routine HealSkill::Cast() {
    isCastingSkill = true;
    if (!IsCurrentSpeedGreaterThanMinSpeed()) co_await NextFrame();
    if (IsEnemyAlive()) {
        enemyModel->ToSpecialAttack(attackAnimationDuration);
        Heal();
        Log::Info("heal " + std::to_string(healthRestoreAmount));
        co_await Seconds(attackAnimationDuration);
    }
    coolDownTimeTracking = InSeconds(coolDownTimeMillisecond);
    isCastingSkill = false;
}

bool HealSkill::IsHurt(const EnemyModel& enemy) const {
    const EnemyHealthController& health = *enemy.healthController;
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
    for (EnemyModel* enemy : GameData::Instance().ListActiveEnemy)
        if (Needs(*enemy)) Restore(*enemy, kEffectSeconds);
}

COMPONENT(HealSkill) {
    FIELDS(healthRestoreAmount, criticalHealthPercentage, coolDownTimeMillisecond, attackAnimationDuration,
           isActiveSkillOnAppear);
}
COMPONENT(LogicEnemySkillHeal, HealSkill) { FIELDS(skillRange); }
COMPONENT(LogicEnemySkillHealItself, HealSkill) {}

}  // namespace varnholt
