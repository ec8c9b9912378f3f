// How shots get from the gun to the enemy, and how they look on the way.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/time/Countdown.h"

namespace runtime {
class BallisticBody;
}

namespace varnholt {

class BulletModel;
class CastEffectOnDiedTarget;
class EnemyModel;

enum class MoveType {
    ParabolShot,        // an arc to where the enemy will be in a second; hits an area there
    TrajectoryShot,     // bends after its target, faster and faster
    DirectShot,         // straight on, through all that it touches
    LineShot,           // the same from the target outwards
    HomingMissileShot,  // steers towards a place; hits an area there
};
constexpr auto NamesOf(MoveType) {
    using enum MoveType;
    using Name = std::pair<std::string_view, MoveType>;
    return std::array{Name("ParabolShot", ParabolShot), Name("TrajectoryShot", TrajectoryShot),
                      Name("DirectShot", DirectShot), Name("LineShot", LineShot),
                      Name("HomingMissileShot", HomingMissileShot)};
}

// Flies the bullet of the same object from its start to its return. Speeds are in world units a second.
// Straight shots need a collider that touches "Enemy"; others go without.
class BulletMoveController : public Component {
public:
    MoveType moveType = MoveType::ParabolShot;
    bool bulletRandomDirection = false;  // chasing shots bend up or down, and less
    float originSpeed = 3, speedUpOverTime = 0.5f;
    float directShotSpeed = 0;
    float lineShotSpeed = 0, lineShotMaxRange = 0;
    Ref<Transform> missileSprite;  // turns with a homing shot
    float maxSpeed = 0;            // of a homing shot, in units a sixtieth of a second
    float hitDistance = 0.2f;
    float kProportionalConst = 0.45f;  // how hard a homing shot steers

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnTriggerEnter(Collider& other) override;

private:
    void OnInitialized();
    void CalculateParameterForParabolShot();
    void CalculateParameterForTrajectoryShot();
    void CalculateParameterForDirectShot();
    void CalculateParameterForLineShot();
    void CalculateParameterForHomingMissilehot();
    void FlyParabol();
    void FlyTrajectory();
    void FlyDirect();
    void FlyHomingMissile();
    void GoStraight(const Vector3& end, float seconds);
    void End();
    void EndWithoutHit();

    Ref<BulletModel> bulletModel;
    Ref<BallisticBody> body;
    Ref<CastEffectOnDiedTarget> castEffectOnDieTarget;  // optional: where one is lobbed to, or comes too late

    void (BulletMoveController::*step)() = nullptr;  // of the flight under way
    Vector2 originPoint, aimPoint, midPoint;
    Countdown flight;  // of shots that take a fixed time, or may take no longer
    float inverseEstimatedDur = 1, counter = 0, currentTimeSpeed = 1;
    Vector2 currentVelocity;
};

// Faces the way that it flies.
class BulletLookAtTarget : public CustomComponent {
protected:
    void OnEnable() override { myPreviousPosition = transform().Position(); }
    void OnFrame() override;

private:
    Vector2 myPreviousPosition;
};

// Spins, as if it rolled towards its target.
class BulletRotationOverTime : public Component {
public:
    float rotationSpeed = 0;  // degrees a frame

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<BulletModel> bulletModel;
};

// What else happens with a shot. Its animation calls these at their times.
class BulletAttackController : public CustomComponent {
public:
    OrderedEventDispatcher startAttack, animationStopAttack, stopAttack;

    void StartAttack() { startAttack.Dispatch(); }
    void AnimationStopAttack() { animationStopAttack.Dispatch(); }
    void StopAttack() { stopAttack.Dispatch(); }
};

}  // namespace varnholt
