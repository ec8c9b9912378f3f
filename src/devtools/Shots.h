// For trying out how shots fly: cannon balls, thrown balls, magic bullets and a missile that turns after its target.
// They tell the log what they reckon with. Angles are degrees. See the scene "Shots".
#pragma once

#include "devtools/Movers.h"
#include "runtime/physics/BallisticBody.h"
#include "runtime/physics/Collider.h"

namespace varnholt {

// --- cannon -------------------------------------------------------------------------------------------------------

class CannonBallBehavior : public Component {
public:
    float gravity = 0, firingAngle = 0;
    float lifeTime = 10;
    Vector3 target;

    void Init(const Vector3& targetPoint);
    void CalculateParameter();
    void ButtonGetReady() { isReady = true; }
    float GetFiringAngle(const Vector3& /*targetPoint*/) const { return 0; }
    Vector2 GetFiringDirection(const Vector3& targetPoint) const;  // 1 or -1 on each axis

protected:
    void OnStart() override { Invoke(&CannonBallBehavior::AutoDestroy, lifeTime); }
    void OnFrame() override;

private:
    void AutoDestroy();
    void Go() { object().Destroy(); }

    bool isReady = false;
    float vX = 0, vY = 0, timeCount = 0;
    Vector2 shotDirection;
};

// Fires once a second.
class CannonBehavior : public Component {
public:
    Ref<CannonBallBehavior> cannonBallTemplate;
    Ref<SceneObject> target;

    void CreateCannonBall();
    Vector3 GetTargetPosition() const { return target->Position(); }

protected:
    void OnStart() override { InvokeRepeating(&CannonBehavior::CreateCannonBall, 1, 1); }
};

// --- thrown ball ----------------------------------------------------------------------------------------------------

class BulletScript : public CustomComponent {
public:
    float offsetTime = 0;  // that it lives longer than its flight

    void Init(float flightTime);

private:
    void AutoDestroy();
    float duration = 0;
};

// Q throws a ball that is at the target after a second.
class Projectile : public Component {
public:
    Ref<Transform> target, throwPoint;
    Ref<BulletScript> ball;  // with a BallisticBody of the same gravity
    float gravity = 0;

    void Throw();

protected:
    void OnFrame() override;
};

// --- shots without bodies ----------------------------------------------------------------------------------

// Knows when it set out, and how long the way between two marks is.
class Journey : public Component {
public:
    float speed = 1;

protected:
    void Begin(const Transform& from, const Transform& to);
    float Gone() const;  // the part of the way that is behind it at that speed

private:
    double startTime = 0;
    float journeyLength = 0;
};

// Throws one object a moment after the start.
class Test2DCannonShot : public Journey {
public:
    Ref<Transform> Target, Projectile, startMarker, endMarker;
    float firingAngle = 45, gravity = 9.8f;

protected:
    void OnStart() override;

private:
    Routine SimulateProjectile();
};

// Goes straight from A to B.
class TestShoot3Script : public Journey {
public:
    Ref<Transform> A, B;

protected:
    void OnStart() override { Begin(*A, *B); }
    void OnFrame() override { transform().SetPosition(Lerp(A->Position(), B->Position(), Gone())); }
};

// Q sends a bullet that bends on its way.
class CannonScriptTest4 : public Component {
public:
    Ref<Transform> Target;
    float duration = 0;
    int angleValue = 0;               // how far it bends
    Ref<SceneObject> bulletTemplate;  // with a WildMover and a QuadraticPath

    void CreateBullet();
    void MoveComplete();
    Routine MoveOverSeconds(Vector3 start, Vector3 end, float seconds);

protected:
    void OnFrame() override;
};

// --- magic tower -------------------------------------------------------------------------------------------

// Guesses where its object will be soon.
class TargetScript : public Component {
public:
    float speed = 0;  // how many of its last steps ahead
    Vector3 preMovePos;

    const Vector3& CachedPosition() const { return cachedPosition; }

protected:
    void OnFrame() override;

private:
    void UpdateCachedPosition();
    Vector3 cachedPosition;
    float timeTrackingUpdateCachePos = 0.1f;
};

class BulletMagic : public Component {
public:
    float deltaTimeStep = 0;  // units that it comes nearer to its target in each frame, beside its flight

    void Init(Ref<TargetScript> newTarget);

protected:
    void OnFrame() override;

private:
    Ref<TargetScript> target;
    bool isReady = false;
};

// Q sends two bullets around both sides.
class MagicTowerTest : public Component {
public:
    Ref<TargetScript> target;
    Ref<BulletMagic> templateBullet;  // with a WildMover and a QuadraticPath
    int throwForce = 0;
    float duration = 0;
    Ref<Transform> firePos;

    void CreateBullet();

protected:
    void OnFrame() override;
};

// --- missile -----------------------------------------------------------------------------------------------

// Hunts the object tagged "Player".
class HomingMissile : public Component {
public:
    float speed = 5, rotatingSpeed = 200;

protected:
    void OnStart() override;
    void OnFixedStep() override;
    void OnTriggerEnter(Collider& other) override;

private:
    void Go() { object().Destroy(); }
    Ref<SceneObject> target;
    Ref<BallisticBody> rb;
};

}  // namespace varnholt
