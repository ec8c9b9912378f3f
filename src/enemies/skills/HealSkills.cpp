#include "enemies/skills/HealSkills.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"

namespace varnholt {

void HealSkill::OnAppear() {
    coolDownTimeTracking = isActiveSkillOnAppear ? 0 : coolDownTimeMillisecond / 1000;
    isCastingSkill = false;
}

void HealSkill::OnFrame() {
    if (isCastingSkill || !IsEnemyAlive() || GameData::Instance().IsGameOver) return;
    if (coolDownTimeTracking == 0 && IsNeeded()) Cast();
    CountDown(coolDownTimeTracking, Clock::DeltaTime());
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
    coolDownTimeTracking = coolDownTimeMillisecond / 1000;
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

void LogicEnemySkillHeal::FindHurt() {
    GameData::Instance().GetInRangeEnemies(enemyModel->transform().Position(),
                                           skillRange / GameData::PIXEL_PER_UNIT, inRangeEnemies);
    std::erase_if(inRangeEnemies, [this](const EnemyModel* enemy) { return !IsHurt(*enemy); });
}

bool LogicEnemySkillHeal::IsNeeded() {
    FindHurt();
    return !inRangeEnemies.empty();
}

void LogicEnemySkillHeal::Heal() {
    constexpr float kEffectSeconds = 0.5f;
    FindHurt();
    for (EnemyModel* enemy : inRangeEnemies) Restore(*enemy, kEffectSeconds);
}

COMPONENT(HealSkill) {
    Field("healthRestoreAmount", &Self::healthRestoreAmount);
    Field("criticalHealthPercentage", &Self::criticalHealthPercentage);
    Field("coolDownTimeMillisecond", &Self::coolDownTimeMillisecond);
    Field("attackAnimationDuration", &Self::attackAnimationDuration);
    Field("isActiveSkillOnAppear", &Self::isActiveSkillOnAppear);
}
COMPONENT(LogicEnemySkillHeal, HealSkill) { Field("skillRange", &Self::skillRange); }
COMPONENT(LogicEnemySkillHealItself, HealSkill) {}

}  // namespace varnholt
