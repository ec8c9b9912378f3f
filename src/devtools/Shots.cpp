/*
 * Tries out several ways of bringing a shot to its target. Some work out a starting speed from
 * distance, angle and gravity and then move the object themselves, frame by frame; one launches a
 * physics body and times its end; others send copies along a bent path from the movers. The
 * missile instead steers anew at each physics step. The sign of gravity differs between them:
 * where it is added it has to be negative to pull down, where it is subtracted, positive.
 */
#include "devtools/Shots.h"

#include "devtools/Talk.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/input/Input.h"

namespace varnholt {

// The speed with which a shot at that angle comes down `distance` away.
static float SpeedFor(float distance, float angle, float gravity) {
    // The range on level ground is speed squared times sin(2 * angle) / gravity, solved here for
    // the square. Distance 10, 45 degrees and gravity 10 give 100, so a speed of 10. The angle
    // must lie between 0 and 90, as the sine vanishes at both ends; the sign of gravity is dropped
    // below.
    const float squared = distance / (std::sin(2 * angle * kRadians) / gravity);
    Log::Info(" target velocity " + ToText(std::abs(squared)));
    return std::sqrt(std::abs(squared));
}

// --- cannon -------------------------------------------------------------------------------------------------------

void CannonBehavior::CreateCannonBall() {
    // The copy is placed at the cannon before Init, which measures the distance from the ball's
    // own position.
    SceneObject::Copy(cannonBallTemplate->object(), nullptr, transform().Position())
        .Ensure<CannonBallBehavior>()
        .Init(GetTargetPosition());
}

void CannonBallBehavior::Init(const Vector3& targetPoint) {
    target = targetPoint;
    CalculateParameter();
}

void CannonBallBehavior::CalculateParameter() {
    const float distance = Distance(transform().Position(), target);
    Log::Info("distance = " + ToText(distance));
    const float speed = SpeedFor(distance, firingAngle, gravity);
    shotDirection = GetFiringDirection(target);
    Log::Info("shot direction = " + Words(shotDirection));
    vX = speed * std::cos(firingAngle * kRadians) * shotDirection.x;
    vY = speed * std::sin(firingAngle * kRadians) * shotDirection.y;
    Log::Info(ToText(vX) + " " + ToText(vY));
    // Set last, because OnFrame starts moving the ball as soon as it is true.
    isReady = true;
}

Vector2 CannonBallBehavior::GetFiringDirection(const Vector3& targetPoint) const {
    const Vector3 way = targetPoint - transform().Position();
    // Signs alone, no unit vector, since the firing angle already splits the speed: a way of (3,
    // -2) gives (1, -1). A difference of 0 counts as -1.
    return {way.x > 0 ? 1.f : -1.f, way.y > 0 ? 1.f : -1.f};
}

void CannonBallBehavior::OnFrame() {
    if (!isReady) return;
    const float seconds = Clock::DeltaTime();
    // Counts the whole flight, as the fall is added to the starting speed: vY 7 and gravity -10
    // leave 5 after 0.2 seconds.
    timeCount += seconds;
    transform().SetPosition(transform().Position() +
                            Vector3(vX * seconds, (vY + gravity * timeCount) * seconds));
}

void CannonBallBehavior::AutoDestroy() {
    // Halts the ball at once, while Go follows after a delay.
    isReady = false;
    Invoke(&CannonBallBehavior::Go, 1);
}

// --- thrown ball ----------------------------------------------------------------------------------------------------

void Projectile::OnFrame() {
    if (Input::KeyWentDown('Q')) Throw();
}

void Projectile::Throw() {
    const Vector3 from = throwPoint->Position(), to = target->Position();
    // Chosen so that the ball arrives after one second: a target 2 higher with gravity -10 needs 2
    // + 5 = 7 upward, of which the fall takes 5. This holds if the body falls with the same
    // gravity as this field.
    const Vector2 velocity{to.x - from.x, to.y - from.y - gravity / 2};
    Log::Info("Góc bắn = " + ToText(std::atan(velocity.y / velocity.x)));
    // Straight above it there is no way to the side that could tell the time.
    const float seconds = velocity.x != 0 ? std::abs((to.x - transform().Position().x) / velocity.x) : 1;
    Log::Info("Thời gian bắn = " + ToText(seconds));
    SceneObject& thrown = SceneObject::Copy(ball->object(), nullptr, from);
    thrown.Ensure<BulletScript>().Init(seconds);
    thrown.Ensure<BallisticBody>().Launch(velocity);
}

void BulletScript::Init(float flightTime) {
    // offsetTime lets the ball outlast its reckoned flight: 1 plus an offset of 0.2 ends it after
    // 1.2.
    duration = offsetTime + flightTime;
    CustomInvoke(&BulletScript::AutoDestroy, duration);
}
void BulletScript::AutoDestroy() {
    Log::Info("dan den dich, tu huy!");
    object().Destroy();
}

// --- shots without bodies ----------------------------------------------------------------------------------

void Journey::Begin(const Transform& from, const Transform& to) {
    startTime = Clock::Time();
    journeyLength = Distance(from.Position(), to.Position());
}
// The share of the way covered at constant speed: 3 seconds at speed 2 over a length of 10 give
// 0.6. It isn't capped, so it goes beyond 1 later on; a journey without length counts as done.
float Journey::Gone() const {
    return journeyLength > 0 ? float(Clock::Time() - startTime) * speed / journeyLength : 1;
}

void Test2DCannonShot::OnStart() {
    Begin(*startMarker, *endMarker);
    SimulateProjectile();
}
Routine Test2DCannonShot::SimulateProjectile() {
    co_await Seconds{1.5f};
    // Measured once, after the wait; a target that moves later isn't followed.
    const Vector2 way = Target->Position() - Projectile->Position();
    const float distance = way.Length();
    Log::Info("distance = " + ToText(distance));
    const float speed = SpeedFor(distance, firingAngle, gravity);
    const float ahead = speed * std::cos(firingAngle * kRadians),
                up = speed * std::sin(firingAngle * kRadians);
    Log::Info(ToText(ahead) + " " + ToText(up));
    Projectile->PointRightAlong(way);
    const Vector2 forward = way.Normalized();
    // Of the two directions square to the way, the one that doesn't point down is taken. Without
    // the choice, a shot to the left would bow downward.
    const Vector2 upward = forward.x < 0 ? Vector2{forward.y, -forward.x} : Vector2{-forward.y, forward.x};
    // Lasts as long as the forward part needs for the distance. For 10 units at 45 degrees and
    // gravity 10 that is about 1.41 seconds, just when the upward part has come back to zero
    // height.
    for (float time = 0; time < distance / ahead;) {
        const Vector2 velocity = forward * ahead + upward * (up - gravity * time);
        Projectile->SetPosition(Projectile->Position() + Vector3(velocity * Clock::DeltaTime()));
        time += Clock::DeltaTime();
        co_await NextFrame{};
    }
}

// Lets a copy of the bullet fly in a bow, whose side is 1 or -1.
static SceneObject& Send(const SceneObject& bullet, const Vector3& from, const Vector3& to, float duration,
                         int bend, float side) {
    SceneObject& sent = SceneObject::Copy(bullet, nullptr, from);
    QuadraticPath& path = sent.Ensure<QuadraticPath>();
    // QuadraticPath works out its control point from these two when its end points are set, so
    // both have to be in place by then.
    path.controlMagnitude = float(bend);
    path.direction = side;
    WildMover& mover = sent.Ensure<WildMover>();
    // StartMoving without arguments reads these two, so they are filled in first.
    mover.startPos = from;
    mover.finishPos = to;
    mover.duration = duration;
    mover.StartMoving();
    return sent;
}

void CannonScriptTest4::OnFrame() {
    if (Input::KeyWentDown('Q')) CreateBullet();
}
void CannonScriptTest4::CreateBullet() {
    const Vector3 from = transform().Position(), to = Target->Position();
    // The side follows the way to the target, so that the bow rises whether the shot goes right or
    // left. angleValue serves as the control point's distance from the middle, not as an angle.
    Send(*bulletTemplate, from, to, duration, angleValue, to.x > from.x ? 1 : -1);
}
void CannonScriptTest4::MoveComplete() { Log::Info("move complete!"); }

Routine CannonScriptTest4::MoveOverSeconds(Vector3 start, Vector3 end, float seconds) {
    for (float time = 0; time < seconds; time += Clock::DeltaTime()) {
        transform().SetPosition(Lerp(start, end, time / seconds));
        co_await EndOfFrame{};
    }
    // The loop ends before its share reaches 1, so the end is set outright. With no seconds at all
    // the loop is skipped, and with it the division.
    transform().SetPosition(end);
    Log::Info("da den dich!");
}

// --- magic tower -------------------------------------------------------------------------------------------

void MagicTowerTest::OnFrame() {
    if (Input::KeyWentDown('Q')) CreateBullet();
}
void MagicTowerTest::CreateBullet() {
    // Two bullets leave together, bowed to opposite sides, toward the place foretold at this
    // moment.
    for (const float side : {1.f, -1.f})
        Send(templateBullet->object(), firePos->Position(), target->preMovePos, duration, throwForce, side)
            .Ensure<BulletMagic>()
            .Init(target);
}

void BulletMagic::Init(Ref<TargetScript> newTarget) {
    target = newTarget;
    isReady = true;
}
void BulletMagic::OnFrame() {
    if (isReady && target)
        transform().SetPosition(
            MoveToward(transform().Position(), target->transform().Position(), deltaTimeStep));
}

void TargetScript::OnFrame() {
    const Vector3 position = transform().Position(), way = position - cachedPosition;
    Log::Info("Vector di chuyen = " + Words(way));
    // Foretells by lengthening the latest way: from (0, 0) to (1, 0) with speed 2 gives (3, 0). So
    // speed is a factor here, not units per second.
    preMovePos = position + way * speed;
    Log::Info("Vi tri sap di chuyen toi = " + Words(preMovePos));
    // Renewed after the forecast, which would otherwise find no way at all in this frame.
    if (timeTrackingUpdateCachePos == 0) UpdateCachedPosition();
    CountDown(timeTrackingUpdateCachePos, Clock::DeltaTime());
}
void TargetScript::UpdateCachedPosition() {
    cachedPosition = transform().Position();
    timeTrackingUpdateCachePos = 0.5f;
}

// --- missile -----------------------------------------------------------------------------------------------

void HomingMissile::OnStart() {
    target = SceneObject::FindByTag("Player");
    rb = GetComponent<BallisticBody>();
}

void HomingMissile::OnFixedStep() {
    if (!target) return;
    const Vector2 back = Vector2(transform().Position() - target->Position()).Normalized();
    const float angle = transform().Rotation() * kRadians;
    const Vector2 right{std::cos(angle), std::sin(angle)};
    // The cross product is the sine of the angle between the two directions: heading right with
    // the target straight above gives 1, a turn to the left at full rate. It is 0 with the target
    // dead ahead, and also dead behind.
    rb->angularVelocity = (back.x * right.y - back.y * right.x) * rotatingSpeed;
    rb->Launch(right * speed);
}

void HomingMissile::OnTriggerEnter(Collider& other) {
    // Touching something tagged "deadly" doesn't end the flight; anything else does, after a short
    // delay.
    if (other.object().tag != "deadly") Invoke(&HomingMissile::Go, 0.02f);
}

COMPONENT(CannonBallBehavior) {
    FIELDS(gravity, firingAngle, lifeTime, target);
    CALLS(ButtonGetReady);
}
COMPONENT(CannonBehavior) { FIELDS(cannonBallTemplate, target); }
COMPONENT(BulletScript) { FIELDS(offsetTime); }
COMPONENT(Projectile) {
    FIELDS(target, throwPoint, ball, gravity);
    CALLS(Throw);
}
COMPONENT(Test2DCannonShot) {
    FIELDS(Target, Projectile, startMarker, endMarker, speed, firingAngle, gravity);
}
COMPONENT(TestShoot3Script) { FIELDS(A, B, speed); }
COMPONENT(CannonScriptTest4) {
    FIELDS(Target, duration, angleValue, bulletTemplate);
    CALLS(CreateBullet, MoveComplete);
}
COMPONENT(TargetScript) { FIELDS(speed); }
COMPONENT(BulletMagic) { FIELDS(deltaTimeStep); }
COMPONENT(MagicTowerTest) {
    FIELDS(target, templateBullet, throwForce, duration, firePos);
    CALLS(CreateBullet);
}
// The target and the body are not listed, as OnStart finds both.
COMPONENT(HomingMissile) { FIELDS(speed, rotatingSpeed); }

}  // namespace varnholt
