/*
 * Moves an object in relation to a destination whose place is read anew at every step. In the late
 * frame UpdateFollower lets the subclass place the object and then turns it if asked;
 * MoveToWardFollower moves in the ordinary frame instead. SemiHardFollower and CurvyChaser have to
 * be started: their start methods set a flag before switching the component on, because OnEnable
 * switches it off again without that flag.
 */
#include "ORU/Core/Gameplay/HelperComponent/Followers.h"

#include <algorithm>

#include "runtime/base/Random.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

// A destination given in code wins over the authored one. One of the two must be set before a step
// is made.
IPositionProvider& Follower::Destination() const {
    if (IPositionProvider* given = internalDestination) return *given;
    return *destination;
}

void Follower::SetDestination(IPositionProvider& component) {
    internalDestination = component;
    destination = nullptr;
}

void Follower::FollowImmediate() { SetTargetPosition(Destination().Position() + offset); }

void Follower::UpdateFollower() {
    // Moves first, so that the angle is then taken from the new place.
    OnUpdatePositionFollow();
    if (lookAtDestination) LookAtDestination();
}

void Follower::LookAtDestination() {
    const Vector3 way = Destination().Position() - transform().Position();
    // The level distance is never negative, so the angle stays within a quarter turn up or down: 3
    // across and 3 up give an eighth of a turn, whether the destination is to the left or the
    // right. A negative x scale turns the sign around.
    const float rise = std::atan2(way.y, std::hypot(way.x, way.z)) / kRadians;
    transform().SetLocalAngles({});
    transform().SetRotation(transform().LocalScale().x < 0 ? -rise : rise);
}

void Follower::PutOnFollowedAxes(const Vector3& place) {
    const Vector3 now = TargetPosition();
    SetTargetPosition({followX ? place.x : now.x, followY ? place.y : now.y, followZ ? place.z : now.z});
}

void SmoothFollower::OnUpdatePositionFollow() {
    const Vector3 now = TargetPosition(), wanted = Destination().Position() + offset;
    // With a factor of 5 and a frame of 0.02 seconds the part is 0.1: from 10 units away it moves
    // 1, then 0.9, and so slows down as it comes near.
    const Vector3 part = smoothFactor * Clock::DeltaTime();
    PutOnFollowedAxes({part.x == 0 ? wanted.x : Lerp(now.x, wanted.x, part.x),
                       part.y == 0 ? wanted.y : Lerp(now.y, wanted.y, part.y),
                       Lerp(now.z, wanted.z, part.z)});
}

// Offset and followed axes play no part here. The late step has nothing to move, but still turns
// the object if asked.
void MoveToWardFollower::OnFrame() {
    SetTargetPosition(MoveToward(TargetPosition(), Destination().Position(), speed * Clock::DeltaTime()));
}

// --- those that are started ---------------------------------------------------------------------------------------

void SemiHardFollower::StartFollow() {
    constexpr float kAtOnce = 0.0001f;
    // Begins with the gap as it is, so the first step causes no jump. A gap 4 units from the
    // wanted offset, closed in 2 seconds, changes by 2 units a second; a time of 0 is raised to
    // kAtOnce to avoid dividing by zero.
    currentOffset = TargetPosition() - Destination().Position();
    offsetChangingStep = Distance(offset, currentOffset) / std::max(reachDestinationTime, kAtOnce);
    following = inFirstStage = true;
    SetEnabled(true);
}

void SemiHardFollower::OnEnable() {
    if (!following) SetEnabled(false);
}

void SemiHardFollower::OnUpdatePositionFollow() {
    PutOnFollowedAxes(Destination().Position() + currentOffset);
    if (!inFirstStage) return;
    currentOffset = MoveToward(currentOffset, offset, offsetChangingStep * Clock::DeltaTime());
    if (!Coincide(currentOffset, offset)) return;
    // Cleared before the event goes out, so that a listener may call StartFollow again without
    // having its new first stage undone.
    inFirstStage = false;
    onReachTarget.Dispatch();
}

// A change while the gap is closing moves the goal but not the speed. Once it is closed, the steps
// take up a new offset at the next StartFollow.
void SemiHardFollowerRE::OnParametersTableChanged(
    const Architecture::ParametersTable::IParametersTable& table) {
    offset = {offsetXParameter.GetValue(table), offsetYParameter.GetValue(table),
              offsetZParameter.GetValue(table)};
}

void CurvyChaser::StartChase() {
    timeTracker = 0;
    startPosition = TargetPosition();
    currentCurve = Random::Range(0, int(distubingCurves.size()));
    chasing = true;
    SetEnabled(true);
}

void CurvyChaser::OnEnable() {
    if (!chasing) SetEnabled(false);
}

void CurvyChaser::OnUpdatePositionFollow() {
    const float progress = timeTracker / duration;
    // After 0.5 of 2 seconds the progress is 0.25. Start and destination are blended anew each
    // time, so a destination that moves is still met at the end.
    Vector3 place = Lerp(startPosition, Destination().Position(), progress);
    if (!distubingCurves.empty()) place += distubingCurves.at(size_t(currentCurve)).Evaluate(progress);
    SetTargetPosition(place);
    // Checked after placing, so the end of the way is shown too. Switching off clears `chasing`
    // through OnDisable, and the next chase needs StartChase again.
    if (timeTracker >= duration) FinishChase();
    timeTracker += Clock::DeltaTime();
}

COMPONENT(Follower, OutsiteTargetTransform) {
    FIELDS(destination, lookAtDestination, offset, followX, followY, followZ);
    CALLS(FollowImmediate, UpdateFollower);
}
COMPONENT(HardFollower, Follower) {}
COMPONENT(SmoothFollower, Follower) { FIELDS(smoothFactor); }
COMPONENT(MoveToWardFollower, Follower) { FIELDS(speed); }
COMPONENT(SemiHardFollower, Follower) {
    FIELDS(reachDestinationTime, onReachTarget);
    CALLS(StartFollow);
}
COMPONENT(SemiHardFollowerRE, SemiHardFollower) {
    FIELDS(offsetXParameter, offsetYParameter, offsetZParameter);
}
COMPONENT(CurvyChaser, Follower) {
    FIELDS(duration, distubingCurves);
    CALLS(StartChase, FinishChase);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
