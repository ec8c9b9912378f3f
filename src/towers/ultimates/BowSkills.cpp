#include "towers/ultimates/BowSkills.h"

#include "app/GeneralVariable.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- rain --------------------------------------------------------------------------------------------------

constexpr std::string_view kRainMark = "ArrowRain";

void Tower0Ultimate0Skill0::ReadParameter(int currentSkillLevel) {
    chanceToCastSkill = Param(currentSkillLevel, 0);
    numberOfArrow = Param(currentSkillLevel, 1);
    damagePerArrow = Param(currentSkillLevel, 2);
    skillRange = ParamInUnits(currentSkillLevel, 3);
    SpawnFX::InitFX(kRainMark);
}

void Tower0Ultimate0Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    SpawnBullet::Instance().InitExtendBullet(*arrowTemplate);
    Cast();
}

void Tower0Ultimate0Skill0::TryToCastRainOfArrow() {
    if (unlock && Roll(chanceToCastSkill)) Cast();
}

void Tower0Ultimate0Skill0::Cast() {
    constexpr float kMarkSeconds = 0.75f;
    const EnemyModel* enemy = FirstTarget();
    if (!enemy) return;
    Log::Info("Cast skill rain of arrow!");
    const Vector2 place = enemy->transform().Position();
    SpawnFX::Instance().GetEffect(kRainMark).Init(kMarkSeconds, place);
    PlayCastSound();
    Rain(place);
}

Routine Tower0Ultimate0Skill0::Rain(Vector2 place) {
    for (int i = 0; i < numberOfArrow; ++i) {
        const Vector2 landing = place + Random::InsideUnitCircle() * skillRange;
        const Vector2 start = landing + Vector2{offsetX, offsetY};
        SpawnBullet::Instance()
            .GetBulletByName<Tower0Ultimate0Bullet>("Tower0Ultimate0Bullet", start)
            ->Init(damagePerArrow, duration, landing);
        co_await Seconds{delayTime};
    }
}

void Tower0Ultimate0Bullet::Init(int arrowDamage, float lifeTime, Vector2 targetPosition) {
    damage = arrowDamage;
    target = targetPosition;
    transform().PointRightAlong(target - Vector2(transform().Position()));
    Tween::Move(transform(), target, lifeTime)
        .SetEase(Ease::Linear)
        .OnComplete(*this, &Tower0Ultimate0Bullet::Land);
}

void Tower0Ultimate0Bullet::Land() {
    SpawnFX::Instance().GetEffect(effectName).Init(effectDuration, target);
    SpawnBullet::Instance().Push(object());
}

void Tower0Ultimate0Bullet::OnTriggerEnter(Collider& other) {
    if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
    auto* enemy = other.GetComponent<EnemyModel>();
    if (!GameTools::IsValidEnemy(enemy) || enemy->IsUnderground) return;
    enemy->ProcessDamage(DamageType::Range, {.physicsDamage = damage});
    SpawnFX::Instance().GetEffect(explosionFXName).Init(explosionFXDuration, target);
}

// --- ice ---------------------------------------------------------------------------------------------------

void Tower0Ultimate0Skill1::ReadParameter(int currentSkillLevel) {
    chanceToCastSkill = Param(currentSkillLevel, 0);
    commonAttackDamage.physicsDamage = Param(currentSkillLevel, 1);
    effectAttack = {std::string(BuffKeysToEnemy::SLOW), 100, Param(currentSkillLevel, 2),
                    float(Param(currentSkillLevel, 3)), DamageFXType::Freezing};
    SpawnFX::InitFX(SpawnFX::EFFECT_ITEM_FREEZE);
}

void Tower0Ultimate0Skill1::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    SpawnBullet::Instance().InitExtendBullet(*arrowTemplate);
    Cast();
}

void Tower0Ultimate0Skill1::TryToCastFreezingArrow() {
    if (unlock && Roll(chanceToCastSkill)) Cast();
}

void Tower0Ultimate0Skill1::Cast() {
    EnemyModel* enemy = FirstTarget();
    if (!enemy) return;
    Log::Info("Cast skill freezing arrow!");
    SpawnBullet::Instance()
        .GetBulletByName(bulletName, towerModel->gunBarrel->Position())
        ->InitFromTower(*towerModel, commonAttackDamage, effectAttack, enemy);
    PlayCastSound();
}

// --- hard hits ---------------------------------------------------------------------------------------------

void Tower0Ultimate1Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    towerModel->buffsHolder->AddBuff(BuffKeysToTower::InstantKillRateIncrementCommon,
                                     {true, float(Param(ultiLevel, 0)), float(Param(ultiLevel, 1))});
    SpawnFX::InitFX("Bedtime");
    PlayCastSound();
}

void Tower0Ultimate1Skill1::ReadParameter(int currentSkillLevel) {
    chanceToBleed = Param(currentSkillLevel, 0);
    bonusDamagePercentage = Param(currentSkillLevel, 1);
    duration = float(Param(currentSkillLevel, 2));
    SpawnFX::InitFX(SpawnFX::EFFECT_BLEED);
}

void Tower0Ultimate1Skill1::TryToCastBleed() {
    if (!unlock || !Roll(chanceToBleed)) return;
    EnemyModel* enemy = FirstTarget();
    if (!enemy) return;
    enemy->ProcessEffect(BuffKeysToEnemy::BLEED, bonusDamagePercentage, duration, DamageFXType::Bleed);
    PlayCastSound();
}

COMPONENT(Tower0Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(arrowTemplate, offsetX, offsetY, delayTime, duration);
    CALLS(TryToCastRainOfArrow);
}
COMPONENT(Tower0Ultimate0Bullet) { FIELDS(explosionFXName, explosionFXDuration, effectName, effectDuration); }
COMPONENT(Tower0Ultimate0Skill1, TowerUltimateCommon) {
    FIELDS(arrowTemplate, bulletName);
    CALLS(TryToCastFreezingArrow);
}
COMPONENT(Tower0Ultimate1Skill0, TowerUltimateCommon) {}
COMPONENT(Tower0Ultimate1Skill1, TowerUltimateCommon) { CALLS(TryToCastBleed); }

}  // namespace varnholt
