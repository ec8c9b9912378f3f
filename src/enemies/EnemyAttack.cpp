/*
 * Lets an enemy strike and shoot at the unit that its EnemyFindTargetController holds. A melee
 * attack only starts the animation, and the damage follows when OnHitAllyEvent fires. A ranged
 * attack starts the animation, waits, and then takes a bullet from the pool, which carries its
 * rolled damage along. From Init on the bullet steers itself in fixed steps until it hits or gives
 * up, and either way returns to the pool. Both enemies and bullets are reused, so OnAppear and
 * Init have to set back what the last use left behind.
 */
#include "enemies/EnemyAttack.h"

#include <algorithm>
#include <numbers>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "units/Effects.h"
#include "units/TableUnits.h"
#include "units/Targeting.h"

namespace varnholt {

// --- whom --------------------------------------------------------------------------------------------------

void EnemyFindTargetController::AddTarget(CharacterModel* unit) {
    if (!activeFindTarget && !Target) Target = unit;
}

// --- how ---------------------------------------------------------------------------------------------------

void EnemyAttackController::Initialize() {
    castEffectOnDieTarget = GetComponent<CastEffectOnDiedTarget>();
    if (bulletTemplate) Pool::Register(*bulletTemplate, 1);
    // Subscribed once here and not in OnAppear, or a reused enemy would handle each event once
    // more with every life.
    enemyModel->OnHitAllyEvent.Add(*this, &EnemyAttackController::OnHitAlly);
    enemyModel->buffsHolder->OnBuffValueChanged.Add(*this, &EnemyAttackController::OnBuffValueChanged);
}

void EnemyAttackController::OnAppear() {
    constexpr int kShots = 30;          // enough for most of a minute
    constexpr float kMostDelay = 0.5f;  // so that a crowd does not strike in step
    const Enemy& row = enemyModel->OriginalParameter;
    // Rolled once for each life: the time of the table plus up to half a second.
    cooldownTime = InSeconds(row.attack_cooldown) + Random::Range(0.f, kMostDelay);
    attackRangeMax = InUnits(row.attack_range_max);
    // A reduction from the last life must not weaken this one.
    damageRatio = 1;
    shotsLeft = kShots;
}

void EnemyAttackController::OnBuffValueChanged(std::string_view buffKey, bool) {
    // Reckoned anew from the current buffs whether one came or went, so the ratio recovers when a
    // buff ends. A value of 30 gives 0.7, and 100 or more gives 0.
    if (IsAmong(reduceAttackDamageByPercentageBuffKeys, buffKey))
        damageRatio =
            Clamp01(1 - enemyModel->buffsHolder->GetBuffsValue(reduceAttackDamageByPercentageBuffKeys) / 100);
}

bool EnemyAttackController::CanShoot(const CharacterModel* unit) const {
    // The order matters: IsValidCharacter gets the bare pointer, and only after it has agreed is
    // the unit dereferenced. The distance is compared squared, which saves a root.
    return shotsLeft > 0 && GameTools::IsValidCharacter(unit) && GameTools::IsCharacterVisible(*unit) &&
           GameData::SqrDistance(unit->transform(), enemyModel->transform()) <=
               attackRangeMax * attackRangeMax;
}

void EnemyAttackController::PrepareToMeleeAttack() {
    enemyModel->enemyAnimationController->ToMeleeAttackState();
}

void EnemyAttackController::OnHitAlly() {
    // The target is read when the blow lands, so one that was lost during the animation takes no
    // damage.
    if (CharacterModel* unit = enemyModel->enemyFindTargetController->Target) DamageToAlly(*unit);
}

int EnemyAttackController::RollDamage(int min, int max, int parts) const {
    // Each bound is cut to a whole number after the division. A row of 10 to 15 with ratio 0.7 and
    // two blows gives 3.5 and 5.25, so the roll runs between 3 and 5. The number of parts must not
    // be 0.
    const auto share = [&](int bound) { return int(damageRatio * float(bound) / float(parts)); };
    return Random::Range(share(min), share(max));
}

void EnemyAttackController::DamageToAlly(CharacterModel& unit) {
    if (castEffectOnDieTarget) castEffectOnDieTarget->CastEffect(unit.transform());
    const Enemy& row = enemyModel->OriginalParameter;
    unit.ProcessDamage(
        DamageType::Melee,
        {.physicsDamage = RollDamage(row.attack_physics_min, row.attack_physics_max, attackFrame),
         .magicDamage = RollDamage(row.attack_magic_min, row.attack_magic_max, attackFrame)});
}

void EnemyAttackController::PrepareToRangeAttack() {
    // The shot is spent here already, even if CreateBullet finds no target after its wait.
    --shotsLeft;
    enemyModel->enemyAnimationController->ToRangeAttackState();
    CreateBullet();
}

Routine EnemyAttackController::CreateBullet() {
    co_await Seconds{delayTimeToCreateBullet};
    // Read only after the wait, as the target may have changed or gone in the meantime.
    CharacterModel* unit = enemyModel->enemyFindTargetController->Target;
    if (!unit) co_return;
    const Enemy& row = enemyModel->OriginalParameter;
    SceneObject& bullet = Pool::For(*bulletTemplate).Take(gunBarrel->Position());
    bullet.SetRotation(gunBarrel->Rotation());
    // A bullet carries the physical damage undivided, since it strikes once.
    bullet.Ensure<EnemyBulletController>().Init(*unit,
                                                RollDamage(row.attack_physics_min, row.attack_physics_max));
}

// --- shots -------------------------------------------------------------------------------------------------

void EnemyBulletController::OnCreate() {
    castEffectOnDieTarget = GetComponent<CastEffectOnDiedTarget>();
    explosionInTarget = GetComponent<ExplosionInTarget>();
}

void EnemyBulletController::Init(CharacterModel& unit, int physicsDamage) {
    targetModel = unit;
    commonAttackDamageSender = {.physicsDamage = physicsDamage};
    // The way begins where the bullet stands now, so it has to be at the gun barrel before Init is
    // called.
    originPoint = myVirtualPosition = transform().Position();
    aimPoint = unit.transform().Position();
    counter = 0;
    currentSpeed = originSpeed;
    if (bulletRandomDirection) bulletDirection = Random::Range(0, 100) <= 50 ? -1 : 1;
    activeTrajectoryShot = true;
}

void EnemyBulletController::OnFixedStep() {
    constexpr float kEdgeOfTheMap = 6.5f;
    if (!activeTrajectoryShot) return;
    counter += Clock::FixedStep();
    currentSpeed += Clock::FixedStep() * speedUpOverTime;
    // Once the target is gone the last known place remains, and the bullet flies on to it and ends
    // there without a hit.
    if (targetModel) aimPoint = targetModel->transform().Position();
    if (std::abs(aimPoint.x) >= kEdgeOfTheMap) return EndWithoutHit();

    // Here left still belongs to the place of the previous step, so the bullet lands in the step
    // after it came within hitDistance.
    const float whole = (aimPoint - originPoint).Length(), left = (aimPoint - myVirtualPosition).Length();
    // The whole flight time is multiplied by the present speed. With a speed of 3 that grows by
    // 0.5 a second, it is 3.5 units along after one second, half of a way of 7. A way of length 0
    // counts as done, which avoids the division.
    const float share = whole > 0 ? std::min(1.f, counter * currentSpeed / whole) : 1;
    myVirtualPosition = originPoint + (aimPoint - originPoint) * share;
    float height = 0;
    // With direction 1 the angle runs from 0 to pi, so the arc rises and falls; at the middle of a
    // way of 4 with offset 0.5 it is 2 high. With -1 it runs from two pi down to pi, where the
    // sine is negative.
    if (whole > 0 && ballisticOffset > 0)
        height = std::sin((whole - float(bulletDirection) * left) / whole * std::numbers::pi_v<float>) *
                 whole * ballisticOffset;
    // The height is added only to what is seen. The straight position stays free of it, or the arc
    // would disturb the distance to the target.
    transform().SetPosition(myVirtualPosition + Vector2{0, height});
    if (left > hitDistance) return;
    if (!GameTools::IsValidCharacter(targetModel)) return EndWithoutHit();
    if (explosionInTarget) explosionInTarget->CastExplosion(targetModel->transform());
    // Only an idle hero turns, towards the place where the shot set out; one that is busy keeps
    // its direction.
    if (targetModel->curState == EntityStateEnum::HeroIdle)
        targetModel->LookAt(originPoint);  // who was that?
    targetModel->ProcessDamage(DamageType::Range, commonAttackDamageSender);
    End();
}

void EnemyBulletController::EndWithoutHit() {
    if (castEffectOnDieTarget) castEffectOnDieTarget->CastEffect(transform());
    End();
}

void EnemyBulletController::End() {
    // Stops OnFixedStep from moving the bullet until the next Init sets the flag again.
    activeTrajectoryShot = false;
    Pool::GiveBack(object());
}

COMPONENT(EnemyFindTargetController) { FIELDS(activeFindTarget); }

COMPONENT(EnemyAttackController) {
    FIELDS(rangeAttack, attackFrame, delayTimeToCreateBullet, gunBarrel, bulletTemplate,
           reduceAttackDamageByPercentageBuffKeys);
}

COMPONENT(EnemyBulletController) {
    FIELDS(originSpeed, speedUpOverTime, hitDistance, ballisticOffset, bulletDirection,
           bulletRandomDirection);
}

}  // namespace varnholt
