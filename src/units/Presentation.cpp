/*
 * Changes how scene objects look and sit while the game runs: scale tweens for buttons, snow,
 * particles, turning, following and a change of parent. The components work independently, driven
 * by lifecycle hooks or outside calls, and share no state. Those that follow something add a
 * stored offset to its position frame by frame; those that wait hand one of their own methods to
 * CustomInvoke. The COMPONENT blocks at the end list fields and calls.
 */
#include "units/Presentation.h"

#include "runtime/animation/Animator.h"
#include "runtime/base/Random.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/render/ParticleSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- animations ------------------------------------------------------------------------------------------------

void AnimationController::ButtonOpen() {
    // Grows past full size to 1.2 in 0.3 seconds, then settles at 1 in another 0.075. After keeps
    // the two tweens from writing the same scale at once.
    const Tween grow = Tween::Scale(transform(), 1.2f, 0.3f).SetEase(Ease::InOutBack);
    Tween::Scale(transform(), 1, 0.075f).SetEase(Ease::InBack).After(grow);
}
void AnimationController::ButtonClose() { Tween::Scale(transform(), 0, 0.3f).SetEase(Ease::InBack); }
void AnimationController::SlotOpen() {
    const Tween grow = Tween::Scale(transform(), 1.1f, 0.5f).SetEase(Ease::InOutBack);
    Tween::Scale(transform(), 1, 0.125f).SetEase(Ease::InBack).After(grow);
}
void AnimationController::Run() {
    // Set before the dispatch, so whoever listens to onStart already finds isRunning true;
    // StopImmediate likewise clears it before onFinish.
    isRunning = true;
    onStart.Dispatch();
}
void AnimationController::StopImmediate() {
    isRunning = false;
    onFinish.Dispatch();
}

void EventAnimation::Play() {
    isRunning = true;
    play.Dispatch();
}
void EventAnimation::Stop() {
    isRunning = false;
    stop.Dispatch();
}

void AnimationSpeedSetter::OnStart() {
    const Ref<Animator> animator = GetComponent<Animator>();
    animator->speed = Random::ForLooks(minSpeed, maxSpeed);
}

// Takes the offset in world space as it is at creation, so the target must be set by then. With an
// offset of (0.5, -1), a target that moves to (2, 3) brings this object to (2.5, 2).
void ShadowController::OnCreate() { offset = transform().Position() - target->Position(); }
void ShadowController::OnLateFrame() {
    if (target) transform().SetPosition(target->Position() + offset);
}

// PlaySnow and StopSnow each schedule the other, so one call keeps the cycle going. With play
// times of 3 to 5 seconds and rests of 10 to 20, a round takes 13 to 25.
void SnowfallEffect::PlaySnow() {
    Ensure<ParticleSystem>().Play();
    CustomInvoke(&SnowfallEffect::StopSnow, Random::Range(playTimeMin, playTimeMax));
}

void SnowfallEffect::StopSnow() {
    Ensure<ParticleSystem>().Stop();
    CustomInvoke(&SnowfallEffect::PlaySnow, Random::Range(restTimeMin, restTimeMax));
}

// Degrees become radians with the opposite sign: a target turned by 90 gives about -1.57. While
// the target is missing or inactive, startRotation keeps its last value.
void ParticleCustomController::OnFrame() {
    if (target && target->object().IsActive() && isRotationFolowTarget)
        Ensure<ParticleSystem>().startRotation = -target->Rotation() * kRadians;
}

void MyParticleScaler::ScaleParticle() {
    if (alsoScaleObject) transform().SetLocalScale(particleScale);
    for (TrailRenderer* trail : GetComponentsInChildren<TrailRenderer>(true))
        trail->startWidth = trail->endWidth = particleScale;
}

// --- turning ---------------------------------------------------------------------------------------------------

static float LowerSideTowards(const Transform& turned, Vector2 point) {
    const Vector2 way = point - Vector2(turned.Position());
    // The 90 is there because the lower side of an unturned object looks along -90: a point
    // straight below gives -90 + 90 = 0, one to the right gives 0 + 90 = 90.
    return std::atan2(way.y, way.x) / kRadians + 90;
}

void MyTween::MyTweenLookAt2D(Transform& turned, Vector2 point) {
    // The remainder lies between -180 and 180 and so picks the shorter way round: from 350 to 10
    // is 20, not -340. A call covers the share of it that the frame time gives, so the turn slows
    // near its end; the clamp keeps a frame longer than a second from overshooting.
    const float left = std::remainder(LowerSideTowards(turned, point) - turned.Rotation(), 360.f);
    turned.SetRotation(turned.Rotation() + left * Clamp01(Clock::DeltaTime()));
}

void MyTween::MyTweenLookAtDirect2D(Transform& turned, Vector2 point) {
    turned.SetLocalAngles({LowerSideTowards(turned, point), 0, 0});
}

Transform& MyTween::MyTweenMoveToPosition(Transform& moved, const Vector3& position, float speed) {
    Tween::Move(moved, position, Distance(moved.Position(), position) / speed);
    return moved;
}

void AutoRotation::Rotate() {
    const Vector3 scale = transform().LocalScale();
    transform().SetLocalScale({-scale.x, scale.y, scale.z});
}

static void Turn(Transform& turned, const Vector3& degrees) {
    turned.SetLocalAngles(turned.LocalAngles() + degrees);
}

void AutoRotationZ::OnFrame() { Turn(transform(), {0, 0, rotateSpd * Clock::DeltaTime()}); }
void Rotate::OnFrame() { Turn(transform(), {0, 100 * Clock::DeltaTime(), 0}); }
void RotationOverPivot::OnFrame() { Turn(transform(), {0, 0, -speed * float(RotateDirection)}); }
void RandomRotationAtStart::OnStart() {
    transform().SetLocalAngles({0, 0, Random::ForLooks(minValue, maxValue)});
}
void RandomRotationOnAppear::OnEnable() {
    transform().SetLocalAngles({0, 0, Random::ForLooks(minDegree, maxDegree)});
}

// --- where -----------------------------------------------------------------------------------------------------

void TransformParentSwitcher::SwitchToTemporayParent(int delay) {
    if (delay <= 0) return Switch();
    CustomInvoke(&TransformParentSwitcher::Switch, InSeconds(delay));
}

void TransformParentSwitcher::Switch() {
    // A second switch must stop here, or temporaryParent would be stored as the original and the
    // way back lost.
    if (transform().Parent() == temporaryParent.Get()) return;
    originalParent = transform().Parent();
    // Read before SetParent, after which the index would count among other children.
    orginalSiblingIndex = transform().SiblingIndex();
    transform().SetParent(temporaryParent);
}

void TransformParentSwitcher::SwitchBackToOriginalParent() {
    if (!originalParent) return;
    transform().SetParent(originalParent);
    // The index counts among the original parent's children, so the object has to be back there
    // first. It then lands on that parent's origin, wherever it stood before.
    transform().SetSiblingIndex(orginalSiblingIndex);
    transform().SetLocalPosition({});
}

// Null for other amounts; both callers turn that into an empty list or the zero point.
PointPattern* PointPatternsGroup::Find(int pointAmount) const {
    return pointAmount == 3   ? _3pointPattern.Get()
           : pointAmount == 4 ? _4pointPattern.Get()
           : pointAmount == 5 ? _5pointPattern.Get()
                              : nullptr;
}
std::vector<Ref<Transform>> PointPatternsGroup::getPoints(int pointAmount) const {
    const PointPattern* pattern = Find(pointAmount);
    return pattern ? pattern->points : std::vector<Ref<Transform>>{};
}
Vector2 PointPatternsGroup::getParentPointsPosition(int pointAmount) const {
    const PointPattern* pattern = Find(pointAmount);
    return pattern ? Vector2(pattern->transform().Position()) : Vector2{};
}

void FollowerManager::Init(Transform& newTarget, const Vector3& newOffset) {
    target = &newTarget;
    offset = newOffset;
}
void FollowerManager::OnFrame() {
    if (target) transform().SetPosition(target->Position() + offset);
}

COMPONENT(AnimationController) {
    FIELDS(target, onStart, onFinish);
    CALLS(ButtonOpen, ButtonClose, SlotOpen, Run, Stop, StopImmediate, OnStop);
}
COMPONENT(EventAnimation) {
    FIELDS(play, stop);
    CALLS(Play, Stop);
}
COMPONENT(AnimationSpeedSetter) { FIELDS(minSpeed, maxSpeed); }
COMPONENT(ShadowController) { FIELDS(target); }
COMPONENT(SnowfallEffect) { FIELDS(playTimeMin, playTimeMax, restTimeMin, restTimeMax); }
COMPONENT(ParticleCustomController) {
    FIELDS(target, isRotationFolowTarget);
    CALLS(Init);
}
COMPONENT(MyParticleScaler) {
    FIELDS(particleScale, alsoScaleObject);
    CALLS(ScaleParticle);
}
COMPONENT(SortingLayerSetterForRenderer) {
    FIELDS(layer_name);
    CALLS(SetSortingLayer);
}
COMPONENT(SortingLayerSetterForParticle, SortingLayerSetterForRenderer) {}
COMPONENT(AutoRotation) {
    // Both the first delay and the interval, read once in OnStart.
    FIELDS(timeRepeat);
    CALLS(Rotate);
}
COMPONENT(AutoRotationZ) { FIELDS(rotateSpd); }
COMPONENT(Rotate) {}
COMPONENT(RotateFollowObject) {}
COMPONENT(RotationOverPivot) { FIELDS(speed, RotateDirection); }
COMPONENT(RandomRotationAtStart) { FIELDS(minValue, maxValue); }
COMPONENT(RandomRotationOnAppear) { FIELDS(minDegree, maxDegree); }
COMPONENT(AutoDestroy) { FIELDS(lifeTime); }
COMPONENT(TransformParentSwitcher) {
    FIELDS(temporaryParent);
    CALLS(SwitchToTemporayParent, SwitchBackToOriginalParent);
}
COMPONENT(PointPattern) { FIELDS(points); }
COMPONENT(PointPatternsGroup) { FIELDS(_3pointPattern, _4pointPattern, _5pointPattern); }
COMPONENT(FollowerManager) { FIELDS(target, offset); }

}  // namespace varnholt
