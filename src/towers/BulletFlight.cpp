/*
 * Flies a bullet in one of five ways and then returns it to its pool. Each time the bullet model
 * is initialized, OnInitialized drops the former step and prepares the flight for moveType. That
 * sets the step OnFrame calls, starts a tween, or both. Arcs, trajectories and missiles deal their
 * damage on arrival, while direct and line shots leave it to OnTriggerEnter on the way. Two small
 * components besides turn a bullet along its path or spin it.
 */
#include "towers/BulletFlight.h"

#include "app/GeneralVariable.h"
#include "battle/GameData.h"
#include "data/PlaneGeometry.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "runtime/physics/BallisticBody.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

void BulletMoveController::OnCreate() {
    bulletModel = GetComponent<BulletModel>();
    body = GetComponent<BallisticBody>();
    castEffectOnDieTarget = GetComponent<CastEffectOnDiedTarget>();
    bulletModel->OnInitialized.Add(*this, &BulletMoveController::OnInitialized);
}

void BulletMoveController::OnInitialized() {
    // Pooled bullets fly again, and the step of the last flight must not run on.
    step = nullptr;
    originPoint = transform().Position();
    // Only the missile can do without a target, as it flies to targetPosition; the other
    // preparations follow target unchecked.
    if (!bulletModel->target && moveType != MoveType::HomingMissileShot) return bulletModel->ReturnPool();
    switch (moveType) {
        case MoveType::ParabolShot:
            return CalculateParameterForParabolShot();
        case MoveType::TrajectoryShot:
            return CalculateParameterForTrajectoryShot();
        case MoveType::DirectShot:
            return CalculateParameterForDirectShot();
        case MoveType::LineShot:
            return CalculateParameterForLineShot();
        case MoveType::HomingMissileShot:
            return CalculateParameterForHomingMissilehot();
    }
}

void BulletMoveController::OnFrame() {
    // A line shot has no step, since its tween does all the moving.
    if (step) (this->*step)();
}

void BulletMoveController::End() {
    step = nullptr;
    bulletModel->ReturnPool();
}

void BulletMoveController::EndWithoutHit() {
    if (castEffectOnDieTarget) castEffectOnDieTarget->CastEffect(transform());
    End();
}

void BulletMoveController::OnTriggerEnter(Collider& other) {
    if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
    auto* enemy = other.GetComponent<EnemyModel>();
    // Enemies underground are passed over unharmed. The flight isn't ended here, so a bullet can
    // meet several enemies.
    if (GameTools::IsValidEnemy(enemy) && !enemy->IsUnderground) bulletModel->AttackEnemy(enemy);
}

// --- an arc ------------------------------------------------------------------------------------------------

void BulletMoveController::CalculateParameterForParabolShot() {
    constexpr float kSeconds = 1;
    flight.Start(kSeconds);
    // Taken once, so an enemy who changes his way can escape the arc.
    aimPoint = bulletModel->target->preMovePos;
    const Vector2 way = aimPoint - originPoint;
    // Works only because the flight lasts one second: y then changes by its speed plus gravity /
    // 2. With gravity -10 and 2 to climb, it starts at 2 + 5 = 7 and ends at 7 - 5 = 2. Another
    // kSeconds would need other speeds.
    body->Launch({way.x, way.y - body->gravity / 2});
    step = &BulletMoveController::FlyParabol;
}

void BulletMoveController::FlyParabol() {
    if (!flight.IsOver()) return;
    transform().SetPosition(aimPoint);  // the last frame went a little beyond it
    if (castEffectOnDieTarget) castEffectOnDieTarget->CastEffect(transform());
    bulletModel->DamageWithAOE();
    End();
}

// --- after its target --------------------------------------------------------------------------------------

// The middle of a living enemy; the ground where a dead one lies.
static Vector2 AimAt(const EnemyModel& enemy) {
    return (enemy.IsAlive ? *enemy.effectController->centerPosition : enemy.transform()).Position();
}

void BulletMoveController::CalculateParameterForTrajectoryShot() {
    aimPoint = AimAt(*bulletModel->target);
    counter = 0;
    currentTimeSpeed = 1;
    const float side = bulletRandomDirection && Random::Range(0, 100) <= 50 ? -1.f : 1.f;
    // With a random direction the path bends 0.25 to 1 up or down, otherwise 0.7 to 1 up.
    const float bend = side * Random::Range(bulletRandomDirection ? 0.25f : 0.7f, 1.f);
    const float distance = (aimPoint - originPoint).Length();
    // Turns time into a share of the way: speed 5 over distance 10 gives 0.5, so the flight takes
    // 2 seconds unless it speeds up. Skipped at distance 0, which can't be divided by.
    if (distance > 0) inverseEstimatedDur = originSpeed / distance;
    midPoint = {(originPoint.x + aimPoint.x) / 2, std::max(originPoint.y, aimPoint.y) + bend};
    step = &BulletMoveController::FlyTrajectory;
}

void BulletMoveController::FlyTrajectory() {
    constexpr float kEdge = 6.5f;  // those who are gone wait far beyond it
    // The clock itself runs faster and faster, so speeding up shortens the flight without changing
    // the shape of its path.
    currentTimeSpeed += Clock::DeltaTime() * speedUpOverTime;
    counter += Clock::DeltaTime() * currentTimeSpeed;
    EnemyModel* enemy = bulletModel->target;
    // If the target is gone, the bullet goes on to the last place known.
    if (enemy) aimPoint = AimAt(*enemy);
    if (aimPoint.x <= -kEdge || aimPoint.x >= kEdge) return EndWithoutHit();

    const float t = std::min(counter * inverseEstimatedDur, 1.f);
    const Vector2 p1 = originPoint + (midPoint - originPoint) * t, p2 = midPoint + (aimPoint - midPoint) * t;
    // A quadratic Bézier curve, pulled towards midPoint without touching it: at t = 0.5 the place
    // is a quarter origin, half midPoint and a quarter aim. At t = 1 it is exactly aimPoint,
    // however far the target has walked.
    transform().SetPosition(p1 + (p2 - p1) * t);
    if (t < 1) return;
    // A target who died on the way gets the effect, but no damage.
    if (!enemy || !enemy->IsAlive) return EndWithoutHit();
    bulletModel->AttackEnemy(enemy);
    End();
}

// --- straight on -------------------------------------------------------------------------------------------

void BulletMoveController::GoStraight(const Vector3& end, float seconds) {
    Tween::Move(transform(), end, seconds).OnComplete(*this, &BulletMoveController::End);
}

void BulletMoveController::CalculateParameterForDirectShot() {
    const Vector3 start = transform().Position(), way = bulletModel->target->transform().Position() - start;
    // A limit beside the tween: whichever is over first ends the flight.
    flight.Start(bulletModel->commonAttackDamage.maxRange / directShotSpeed);
    step = &BulletMoveController::FlyDirect;
    // It goes twice as far as the target, in the time the single way takes at directShotSpeed. For
    // a target 3 away and speed 10, that is 6 units in 0.3 seconds.
    GoStraight(start + way * 2, way.Length() / directShotSpeed);
}

void BulletMoveController::FlyDirect() {
    if (flight.IsOver()) End();
}

void BulletMoveController::CalculateParameterForLineShot() {
    const Vector3 root = bulletModel->towerModel->transform().Position(),
                  target = bulletModel->target->transform().Position();
    // The bullet starts at the target, not at the tower, and flies on to lineShotMaxRange from the
    // tower. The time is that of the full range: with range 6, speed 12 and a target 2 away, it
    // covers the remaining 4 in 0.5 seconds.
    transform().SetPosition(target);
    GoStraight(root + (target - root).Normalized() * lineShotMaxRange, lineShotMaxRange / lineShotSpeed);
}

// --- to a place --------------------------------------------------------------------------------------------

void BulletMoveController::CalculateParameterForHomingMissilehot() {
    aimPoint = bulletModel->targetPosition;
    currentVelocity = {};  // of its last flight
    step = &BulletMoveController::FlyHomingMissile;
}

void BulletMoveController::FlyHomingMissile() {
    constexpr float kTurning = 100, kFramesPerSecond = 60;
    if (GameData::Instance().IsPause) return;
    const Vector2 at = transform().Position();
    const Vector2 desiredVelocity = (aimPoint - at).Normalized() * maxSpeed;
    // Each frame closes part of the gap to the wanted velocity, which makes the missile curve:
    // with a constant of 5 and a frame of 0.02 seconds, a tenth.
    currentVelocity += (desiredVelocity - currentVelocity) * (kProportionalConst * Clock::DeltaTime());
    // Velocity counts per sixtieth of a second, so a maxSpeed of 0.1 means 6 units a second.
    const Vector2 next = at + currentVelocity * (kFramesPerSecond * Clock::DeltaTime());
    // The whole stretch of this frame is tested, not just its end, or a fast missile could jump
    // over the aim.
    const bool isThere =
        GameTools::SquareDistancePointSegment(aimPoint, at, next) < hitDistance * hitDistance;
    transform().SetPosition(isThere ? aimPoint : next);
    if (missileSprite) {
        const float wanted = std::atan2(currentVelocity.y, currentVelocity.x) / kRadians,
                    now = missileSprite->Rotation();
        // remainder picks the shorter turn: from 170 to -170 degrees the difference is -340, which
        // becomes 20. The clamp keeps a long frame from turning too far; from 0.01 seconds on, the
        // turn is complete.
        missileSprite->SetRotation(now + std::remainder(wanted - now, 360.f) *
                                             Clamp01(kTurning * Clock::DeltaTime()));
    }
    if (!isThere) return;
    bulletModel->DamageWithAOE();
    End();
}

// --- looks -------------------------------------------------------------------------------------------------

void BulletLookAtTarget::OnFrame() {
    const Vector2 at = transform().Position();
    // Points along the last frame's movement, not at an enemy.
    transform().PointRightAlong(at - myPreviousPosition);
    myPreviousPosition = at;
}

void BulletRotationOverTime::OnCreate() { bulletModel = GetComponent<BulletModel>(); }

void BulletRotationOverTime::OnFrame() {
    const EnemyModel* enemy = bulletModel->target;
    // Without a target it spins the same way as with one to the left.
    const bool right = enemy && enemy->transform().Position().x > transform().Position().x;
    transform().SetRotation(transform().Rotation() + (right ? -rotationSpeed : rotationSpeed));
}

// The speeds differ in unit: maxSpeed counts per sixtieth of a second, the others per second.
COMPONENT(BulletMoveController) {
    FIELDS(moveType, bulletRandomDirection, originSpeed, speedUpOverTime, directShotSpeed, lineShotSpeed,
           lineShotMaxRange, missileSprite, maxSpeed, hitDistance, kProportionalConst);
}

COMPONENT(BulletLookAtTarget) {}
COMPONENT(BulletRotationOverTime) { FIELDS(rotationSpeed); }
COMPONENT(BulletAttackController) {
    FIELDS(startAttack, animationStopAttack, stopAttack);
    CALLS(StartAttack, AnimationStopAttack, StopAttack);
}

}  // namespace varnholt
