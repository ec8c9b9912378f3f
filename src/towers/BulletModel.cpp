/*
 * Carries a shot's damage record from launch to hit. The Init methods copy the record, stamp or
 * keep its source, roll its chances once and then raise OnInitialized, which sets the flight
 * going. Hits come back through AttackEnemy, or through OnMoveToPosition for shots at a place, and
 * read the stored record, so nothing about criticals is decided on impact. The objects are pooled,
 * so after ReturnPool a shot may already be serving someone else.
 */
#include "towers/BulletModel.h"

#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerModel.h"
#include "towers/TowerPresentation.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

void BulletModel::OnCreate() {
    // May find no renderer; the methods that show, hide or change the picture check for that.
    spriteRenderer = GetComponentInChildren<SpriteRenderer>(true);
    // The effect is prepared here because a hit asks for it by this name later.
    if (!explosionFXName.empty()) SpawnFX::InitFX(explosionFXName);
}

// --- fired -------------------------------------------------------------------------------------------------

void BulletModel::InitFromTower(TowerModel& tower, const CommonAttackDamage& damage,
                                const EffectAttack& effect, EnemyModel* enemy) {
    // Set before the other overload runs, since that one ends by raising OnInitialized and
    // listeners may already look at the effect.
    effectAttack = effect;
    InitFromTower(tower, damage, enemy);
}

void BulletModel::InitFromTower(TowerModel& tower, const CommonAttackDamage& damage, EnemyModel* enemy) {
    towerModel = &tower;
    // The caller's record is const and may serve many shots, so the source is stamped on a copy.
    // InitCommon then leaves that source alone.
    CommonAttackDamage stamped = damage;
    stamped.damageSource = CharacterType::Tower;
    stamped.sourceId = GameTools::GetTowerSourceId(tower.level, tower.id);
    InitCommon(stamped, enemy);
}

void BulletModel::InitCommon(const CommonAttackDamage& damage, const EffectAttack& effect,
                             EnemyModel* enemy) {
    effectAttack = effect;
    InitCommon(damage, enemy);
}

void BulletModel::InitCommon(const CommonAttackDamage& damage, EnemyModel* enemy) {
    target = enemy;
    commonAttackDamage = damage;
    // Every roll comes before OnInitialized, so whoever starts the flight, or hits at once, sees
    // the final record.
    RollCriticalAndArmor();
    commonAttackDamage.isInstantKill = Roll(commonAttackDamage.instantKillChance);
    OnInitialized();
}

void BulletModel::InitFromHero(int heroID, const CommonAttackDamage& damage, EnemyModel* enemy,
                               const EffectAttack& effect) {
    effectAttack = effect;
    InitFromHero(heroID, damage, enemy);
}

void BulletModel::InitFromHero(int heroID, const CommonAttackDamage& damage, EnemyModel* enemy) {
    target = enemy;
    commonAttackDamage = damage;
    // Must precede the launch: with 1.5 here and 0 in the record, AttackEnemy later takes the area
    // branch instead of hitting one enemy.
    if (damageAOERange > 0) commonAttackDamage.aoeRange = damageAOERange;
    LaunchFromHero(heroID);
}

void BulletModel::InitFromHero(int heroID, const CommonAttackDamage& damage, Vector2 place) {
    targetPosition = place;
    commonAttackDamage = damage;
    LaunchFromHero(heroID);
}

// Heroes never kill outright.
void BulletModel::LaunchFromHero(int heroID) {
    commonAttackDamage.damageSource = CharacterType::Hero;
    commonAttackDamage.sourceId = heroID;
    RollCriticalAndArmor();
    // Comes after the roll, because the picture depends on isCrit.
    if (isChangeAppearanceWhenCrit) SetBulletView();
    OnInitialized();
}

// Chances are in percent. At 0 or below it fails without drawing a random number.
bool BulletModel::Roll(int chance) { return chance > 0 && Random::Percent(chance); }

// Doubles the damage in the shot's own copy, so a critical of 12 is stored as 24 and everyone in
// an area gets the same doubled record. Calling it twice for one launch could double twice.
void BulletModel::RollCriticalAndArmor() {
    CommonAttackDamage& damage = commonAttackDamage;
    damage.isCrit = Roll(damage.criticalStrikeChance);
    if (damage.isCrit) {
        damage.physicsDamage *= 2;
        damage.magicDamage *= 2;
    }
    damage.isIgnoreArmor = Roll(damage.ignoreArmorChance);
}

// --- seen --------------------------------------------------------------------------------------------------

void BulletModel::SetBulletView() {
    // Sets both states, not just the critical one, because a pooled shot may still wear the look
    // of its last flight.
    const bool isCrit = commonAttackDamage.isCrit;
    if (spriteRenderer) spriteRenderer->sprite = isCrit ? critBulletImage : normalBulletImage;
    if (critBulletFX) critBulletFX->SetActive(isCrit);
}

void BulletModel::Show() {
    if (spriteRenderer) spriteRenderer->SetEnabled(true);
}
void BulletModel::Hide() {
    if (spriteRenderer) spriteRenderer->SetEnabled(false);
}

void BulletModel::ExplosionNoTarget() {
    SpawnFX::Instance().GetEffect(explosionFXName).Init(explosionDuration, Vector2(transform().Position()));
}

void BulletModel::ExplosionInTarget() {
    // The target may have been switched off while the shot was under way; then no effect is shown.
    if (target && target->object().IsActive())
        SpawnFX::Instance()
            .GetEffect(explosionFXName)
            .Init(explosionDuration, *target->effectController->centerPosition);
}

// --- hits --------------------------------------------------------------------------------------------------

void BulletModel::AttackEnemy(EnemyModel* enemy) {
    // Without an enemy nothing happens, not even for a shot with an area.
    if (!enemy) return;
    if (commonAttackDamage.aoeRange > 0)
        DamageWithAOE();
    else
        DamageWithoutAOE(*enemy);
}

void BulletModel::DamageWithAOE() {
    if (TowerSoundController* sound = TowerSound()) sound->PlayExplosion();
    if (hasExplosionAOE) ExplosionNoTarget();
    // The list is gathered before the damage is dealt, so listeners of onDamageAoe get the enemies
    // as they stood before this hit. CastDamage takes only the record, not this list. The centre
    // is the place of damageToAOERange, which must be set.
    GameTools::GetListEnemiesInRange(damageToAOERange->transform().Position(), commonAttackDamage,
                                     enemiesInAoeRange);
    onDamageAoe(enemiesInAoeRange);
    damageToAOERange->CastDamage(DamageType::Range, commonAttackDamage);
}

void BulletModel::DamageWithoutAOE(EnemyModel& enemy) {
    // The sound goes by the enemy's original armour, and only one with neither kind of armour
    // sounds bare.
    const Enemy& row = enemy.OriginalParameter;
    if (TowerSoundController* sound = TowerSound())
        row.armor_physics <= 0 && row.armor_magic <= 0 ? sound->PlayHitEnemyWithoutArmor()
                                                       : sound->PlayHitEnemyWithArmor();
    enemy.ProcessDamage(DamageType::Range, commonAttackDamage, effectAttack);
    if (hasExplosionInTarget) ExplosionInTarget();
    // Asked after ProcessDamage, since only then is it known whether the enemy died. A lucky roll
    // alone shows nothing if the enemy lives on.
    if (commonAttackDamage.isInstantKill && !enemy.IsAlive) ShowSleep(enemy);
}

// It went straight to bed.
void BulletModel::ShowSleep(const EnemyModel& enemy) {
    constexpr float kSeconds = 1.5f;
    SpawnFX::Instance().GetEffect("Bedtime").Init(kSeconds, Vector2(enemy.transform().Position()));
}

TowerSoundController* BulletModel::TowerSound() const {
    return towerModel ? towerModel->towerSoundController : nullptr;
}

void BulletModel::OnMoveToPosition() {
    // Uses the area whatever aoeRange says, unlike AttackEnemy. Returning comes last, because the
    // hit still needs the object's place and record.
    DamageWithAOE();
    ReturnPool();
}

void BulletModel::ReturnPool() { SpawnBullet::Instance().Push(object()); }

COMPONENT(BulletModel) {
    FIELDS(damageToAOERange, damageAOERange, isChangeAppearanceWhenCrit, critBulletImage, normalBulletImage,
           critBulletFX, hasExplosionAOE, hasExplosionInTarget, explosionDuration, explosionFXName);
    CALLS(InitEvent, OnMoveToPosition, ReturnPool, Show, Hide);
}

}  // namespace varnholt
