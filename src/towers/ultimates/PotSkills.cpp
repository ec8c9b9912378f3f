#include "towers/ultimates/PotSkills.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- the enormous shot -------------------------------------------------------------------------------------

void Tower2Ultimate0Skill0::ReadParameter(int currentSkillLevel) {
    damage = Param(currentSkillLevel, 0);
    skillRange = ParamInUnits(currentSkillLevel, 1);
    cooldownTime = float(Param(currentSkillLevel, 2));
}

void Tower2Ultimate0Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    SpawnBullet::Instance().InitExtendBullet(*cannonBallTemplate);
    CastNow();
    Rest();
}

void Tower2Ultimate0Skill0::TryToCastSkill() { CastNow(); }

bool Tower2Ultimate0Skill0::IsNeeded() {
    target = GameData::Instance().getEnemyWithHighestHealth<EnemyModel>(false, false);
    return bool(target);
}

Routine Tower2Ultimate0Skill0::CastSkill() {
    Log::Info("Cast skill Cannonball of Death!");
    SpawnBullet::Instance()
        .GetBulletByName(bulletName, gunPos->Position())
        ->InitFromTower(*towerModel, {.physicsDamage = damage, .aoeRange = skillRange}, target);
    PlayCastSound();
    Rest();
    co_return;
}

// --- fire --------------------------------------------------------------------------------------------------

constexpr std::string_view kBurningGround = "BurningGround";

void Tower2Ultimate0Skill1::ReadParameter(int currentSkillLevel) {
    ChanceToCastSkill = Param(currentSkillLevel, 0);
    DamageBurn = Param(currentSkillLevel, 1);
    Duration = float(Param(currentSkillLevel, 2));
    SpawnFX::InitFX(kBurningGround);
    SpawnFX::InitFX(SpawnFX::EFFECT_BURNING);
}

void Tower2Ultimate0Skill1::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    firstTimeUpgrade = true;
}

void Tower2Ultimate0Skill1::OnReturnPool() {
    TowerUltimateCommon::OnReturnPool();
    firstTimeUpgrade = false;
}

void Tower2Ultimate0Skill1::TryToBurn(const std::vector<EnemyModel*>& enemies, Vector2 place) {
    if (!unlock || !(std::exchange(firstTimeUpgrade, false) || Roll(ChanceToCastSkill))) return;
    for (EnemyModel* enemy : enemies) {
        enemy->buffsHolder->AddBuff(BuffKeysToEnemy::BURNING, {false, float(DamageBurn), Duration});
        enemy->effectController->PlayFXBurning(Duration);
    }
    SpawnFX::Instance().GetEffect(kBurningGround).Init(Duration, place);
    PlayCastSound();
}

void Tower2Ultimate1Bullet::OnCreate() {
    bulletModel = GetComponent<BulletModel>();
    bulletModel->OnInitialized.Add(*this, &Tower2Ultimate1Bullet::OnInitialized);
    bulletModel->onDamageAoe.Add(*this, &Tower2Ultimate1Bullet::OnDamageAoe);
}

void Tower2Ultimate1Bullet::OnInitialized() {
    const TowerModel* tower = bulletModel->towerModel;
    tower2UltimateSkill1 = tower ? tower->GetComponentInChildren<Tower2Ultimate0Skill1>() : nullptr;
    if (!tower2UltimateSkill1) return;
    transform().SetLocalScale(tower2UltimateSkill1->unlock ? scaleVector : Vector3{1, 1, 1});
}

void Tower2Ultimate1Bullet::OnDamageAoe(const std::vector<EnemyModel*>& enemies) {
    if (tower2UltimateSkill1) tower2UltimateSkill1->TryToBurn(enemies, transform().Position());
}

// --- hair on end -------------------------------------------------------------------------------------------

void Tower2Ultimate1Skill0::ReadParameter(int currentSkillLevel) {
    chanceToCast = Param(currentSkillLevel, 0);
    enemyAffected = Param(currentSkillLevel, 1);
    commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 3);
    cooldownTime = float(Param(currentSkillLevel, 4));
    effectAttack = {std::string(BuffKeysToEnemy::STUN), 100, 100, float(Param(currentSkillLevel, 2)),
                    DamageFXType::Thunder};
    SpawnFX::InitFX(SpawnFX::EFFECT_THUNDER);
}

void Tower2Ultimate1Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    CastNow();
}

// It rests, whether it came to anything or not.
Routine Tower2Ultimate1Skill0::CastSkill() {
    Rest();
    if (!Roll(chanceToCast)) co_return;
    damageToEnemiesInRange->CastDamage(enemyAffected, DamageType::Range, commonAttackDamage, effectAttack);
    if (!damageToEnemiesInRange->enemiesInAoeRange.empty()) PlayCastSound();
}

// --- lightning ---------------------------------------------------------------------------------------------

void Tower2Ultimate1Skill1::ReadParameter(int currentSkillLevel) {
    commonAttackDamage = {.targetType = {.isAir = true},
                          .physicsDamage = Param(currentSkillLevel, 0),
                          .magicDamage = magicDamage,
                          .aoeRange = ParamInUnits(currentSkillLevel, 3)};
    enemyAffected = Param(currentSkillLevel, 1);
    cooldownTime = float(Param(currentSkillLevel, 2));
}

void Tower2Ultimate1Skill1::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    CastNow();
}

void Tower2Ultimate1Skill1::OnReturnPool() {
    TowerUltimateCommon::OnReturnPool();
    for (const auto& bolt : damageToEnemiesInRange->attackAnimationControllers) bolt->OnReturnPool();
}

Routine Tower2Ultimate1Skill1::CastSkill() {
    constexpr float kSeconds = 0.75f;
    Rest();
    damageToEnemiesInRange->CastDamage(enemyAffected, DamageType::Range, commonAttackDamage,
                                       AttackWithSpecialEffect{AttackFXType::Electric, kSeconds});
    if (!damageToEnemiesInRange->enemiesInAoeRange.empty()) PlayCastSound();
    co_return;
}

COMPONENT(Tower2Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(gunPos, cannonBallTemplate, bulletName);
    CALLS(TryToCastSkill);
}
COMPONENT(Tower2Ultimate0Skill1, TowerUltimateCommon) {}
COMPONENT(Tower2Ultimate1Bullet) { FIELDS(scaleVector); }
COMPONENT(Tower2Ultimate1Skill0, TowerUltimateCommon) { FIELDS(damageToEnemiesInRange); }
COMPONENT(Tower2Ultimate1Skill1, TowerUltimateCommon) { FIELDS(magicDamage, damageToEnemiesInRange); }

}  // namespace varnholt
