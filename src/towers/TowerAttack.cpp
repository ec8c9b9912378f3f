/*
 * Times a tower's attacks and turns each of them into shots. In each frame the
 * TowerAttackController looks whether the reload time is over and the finder has targets, then
 * shares these out among its attackers. An attacker remembers its target and runs its volley as a
 * coroutine, and the damage is rolled when a shot leaves. Buff changes reach both through the
 * tower's BuffsHolder: the controller recomputes its reload time, the attackers their damage. The
 * Initialize hooks subscribe to the model's parts, so the model must have found those before it
 * calls them.
 */
#include "towers/TowerAttack.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/TowerSkills.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- when --------------------------------------------------------------------------------------------------

void TowerAttackController::Initialize() {
    towerFindEnemyController = towerModel->towerFindEnemyController;
    towerFindEnemyController->OnTargetRemoved.Add(*this, &TowerAttackController::RemoveTarget);
    towerModel->buffsHolder->OnBuffValueChanged.Add(*this, &TowerAttackController::OnBuffValueChanged);
}

void TowerAttackController::OnAppear() {
    // Set back here because the object is reused: the last life may have left a buffed time
    // behind. A full reload passes before the first attack.
    originReloadTime = InSeconds(towerModel->OriginalParameter.reload);
    currentReloadTime = originReloadTime;
    reload.Start(originReloadTime);
}

void TowerAttackController::OnFrame() {
    if (GameData::Instance().IsGameOver) return reload.Hold();
    // The countdown isn't started again while there is no target, so a tower that has waited long
    // enough attacks in the first frame in which it has one.
    if (towerFindEnemyController->targets.empty() || !reload.IsOver()) return;
    Attack();
    reload.Start(currentReloadTime);
}

// The buff is the speed in percent of the normal one.
void TowerAttackController::OnBuffValueChanged(std::string_view buffKey, bool) {
    constexpr float kShortest = 0.1f, kLongest = 999;
    if (!IsAmong(increaseAttackSpeedBuffKeys, buffKey)) return;
    const float speed = towerModel->buffsHolder->GetBuffsValue(increaseAttackSpeedBuffKeys);
    // With a normal reload of 3 seconds, a speed of 150 gives 3 / 1.5 = 2 seconds. A value of 0,
    // as when the last such buff has gone, brings back the normal time. A countdown already
    // running is not changed; the new time counts from the next attack on.
    const float seconds = speed > 0 ? originReloadTime / (speed / 100) : originReloadTime;
    currentReloadTime = std::clamp(seconds, kShortest, kLongest);
}

// --- whom --------------------------------------------------------------------------------------------------

void TowerAttackController::Attack() {
    StartAttack.Invoke();
    if (singleTargetBehavior) AttackEachWithAll();
    if (multiTargetBehavior) AttackOneByOne();
}

void TowerAttackController::AttackEachWithAll() {
    const std::vector<EnemyModel*>& targets = towerFindEnemyController->targets;
    // No more targets are taken than there are attackers: with 3 targets and 2 attackers the third
    // target is passed over.
    const size_t count = std::min(targets.size(), singleTargetAttackControllers.size());
    for (size_t i = 0; i < count; ++i)
        for (const auto& attacker : singleTargetAttackControllers) attacker->StartAttack(targets[i]);
}

void TowerAttackController::AttackOneByOne() {
    const std::vector<EnemyModel*>& targets = towerFindEnemyController->targets;
    // With 3 attackers and 2 targets the third attacker rests; with 1 target the three fire at it
    // together.
    for (size_t i = 0; i < singleTargetAttackControllers.size(); ++i)
        if (targets.size() == 1)
            singleTargetAttackControllers[i]->StartAttack(targets[0]);
        else if (i < targets.size())
            singleTargetAttackControllers[i]->StartAttack(targets[i]);
}

// Called by the finder for each target it gives up. What stopping means is up to the attacker: the
// common kind does nothing and lets its volley finish.
void TowerAttackController::RemoveTarget(EnemyModel* enemy) {
    for (const auto& attacker : singleTargetAttackControllers)
        if (attacker->target == enemy) attacker->StopAttack();
}

void TowerAttackController::StopAttack() {
    for (const auto& attacker : singleTargetAttackControllers) attacker->StopAttack();
}

// --- how hard ----------------------------------------------------------------------------------------------

void TowerAttackSingleTargetController::Initialize() {
    // Listens to each buff key, since damage and instant kill depend on several; the recomputation
    // doesn't need to know which one has changed.
    towerModel->buffsHolder->OnBuffValueChanged.Add(*this,
                                                    [this](std::string_view, bool) { UpdateBuffDamage(); });
}

void TowerAttackSingleTargetController::StartAttack(EnemyModel* enemy) {
    // Must be set before the hook: the volley it starts reads this field later, when a shot
    // leaves, and not an argument.
    target = enemy;
    OnStartAttack();
}

// Starts from the row's numbers each time, so repeated calls don't pile up. It also runs when the
// tower has been built, because without a buff change nothing else would fill these fields.
void TowerAttackSingleTargetController::UpdateBuffDamage() {
    const Tower& row = towerModel->OriginalParameter;
    const BuffsHolder& buffs = *towerModel->buffsHolder;
    const float bonus = buffs.GetBuffsValue(damageIncrementPercentageBuffKeys) -
                        buffs.GetBuffsValue(damageDecrementPercentageBuffKeys);
    // Bonus and malus are added up before they are applied: +50 and -20 give 1.3, so a minimum of
    // 10 becomes 13. Below -100 the factor stays at 0, or damage would turn negative.
    const float factor = std::max(0.f, 1 + bonus / 100);
    buffedDamagePhysics_min = factor * float(row.damage_Physics_min);
    buffedDamagePhysics_max = factor * float(row.damage_Physics_max);
    buffedDamageMagic_min = factor * float(row.damage_Magic_min);
    buffedDamageMagic_max = factor * float(row.damage_Magic_max);
    BuffedCriticalStrikeChance = int(factor * float(towerModel->finalCriticalStrikeChange()));
    // Added as percentage points and not multiplied: 5 in the row and a buff of 3 give 8.
    BuffedInstantKillChance =
        row.instantKillChance + int(buffs.GetBuffsValue(intstantKillRateIncrementBuffKeys));
}

// --- a volley ----------------------------------------------------------------------------------------------

void TowerAttackSingleTargetCommonController::OnAppear() {
    const Tower& row = towerModel->OriginalParameter;
    SpawnBullet::Instance().InitBulletsFromTower(row.id, row.level);
}

Routine TowerAttackSingleTargetCommonController::Fire() {
    for (int turn = 0; turn < turnCount; ++turn) {
        // The wait comes before the first turn too: 3 turns with an interval of 0.5 begin after
        // 0.5, 1 and 1.5 seconds.
        co_await Seconds{turnInterval};
        // The shots are started without waiting for them, so they run side by side and each delay
        // counts from the beginning of the turn.
        for (size_t shot = 0; shot < bulletParametersInOneTurn.size(); ++shot) CreateBullet(shot);
    }
}

// Each shot flies at the target of the moment in which it leaves.
Routine TowerAttackSingleTargetCommonController::CreateBullet(size_t shot) {
    constexpr float kNotice = 0.2f;  // seconds in which the gun is made ready
    const BulletParameter& parameter = bulletParametersInOneTurn[shot];
    // Splits the delay around the event: with delayTime 0.5 it is raised after 0.3 seconds and the
    // shot leaves after 0.5.
    co_await Seconds{parameter.delayTime - kNotice};
    parameter.OnCreateBullet.Invoke();
    co_await Seconds{kNotice};

    const Tower& row = towerModel->OriginalParameter;
    bullet = SpawnBullet::Instance().GetForTower(row.id, row.level, parameter.gunBarrel->Position());
    // Without a bullet the shot is dropped: OnCreateBullet has been raised by then, but
    // OnFireBullet is not.
    if (!bullet) co_return;
    if (towerModel->gun) bullet->transform().SetRotation(towerModel->gun->Rotation());
    bullet->InitFromTower(*towerModel, MakeDamage(parameter.bulletDirection), MakeEffect(), target);
    OnFireBullet(bullet, target);
}

// Rolls anew for each shot, so the shots of one volley differ. The fraction is cut off: a roll of
// 12.7 between 10 and 13 counts as 12.
CommonAttackDamage TowerAttackSingleTargetCommonController::MakeDamage(int bulletDirection) const {
    const Tower& row = towerModel->OriginalParameter;
    CommonAttackDamage damage{
        .physicsDamage = int(Random::Range(buffedDamagePhysics_min, buffedDamagePhysics_max)),
        .magicDamage = int(Random::Range(buffedDamageMagic_min, buffedDamageMagic_max)),
        .criticalStrikeChance = row.criticalStrikeChance,
        .instantKillChance = BuffedInstantKillChance,
        .ignoreArmorChance = row.ignoreArmorChance,
        .aoeRange = InUnits(row.bulletAoe),
        .maxRange = InUnits(row.attackRangeMax),
        .bulletDirection = bulletDirection,
    };
    // Scaling needs somebody to measure the distance to; without a target the rolled damage stays
    // as it is.
    if (const TowerSkillScaleDamageByRange* skill = towerSkillScaleDamageByRange; skill && target) {
        damage.physicsDamage = skill->GetScaledDamage(damage.physicsDamage, damage.maxRange, *target);
        damage.magicDamage = skill->GetScaledDamage(damage.magicDamage, damage.maxRange, *target);
    }
    return damage;
}

EffectAttack TowerAttackSingleTargetCommonController::MakeEffect() const {
    const Tower& row = towerModel->OriginalParameter;
    return {row.debuffKey, row.debuffChance, row.debuffEffectValue, InSeconds(row.debuffEffectDuration),
            damageFXType};
}

RECORD(BulletParameter) { FIELDS(gunBarrel, delayTime, bulletDirection, OnCreateBullet); }

COMPONENT(TowerAttackController) {
    FIELDS(singleTargetAttackControllers, singleTargetBehavior, multiTargetBehavior, StartAttack);
}

COMPONENT(TowerAttackSingleTargetController) { FIELDS(bulletParametersInOneTurn); }

COMPONENT(TowerAttackSingleTargetCommonController, TowerAttackSingleTargetController) {
    FIELDS(turnCount, turnInterval, towerSkillScaleDamageByRange, damageFXType);
}

}  // namespace varnholt
