/*
 * Moves an object along a path that gives a place for each share of the way. WildMover hands the
 * end points to its path, then turns elapsed time into a share through movingPlan, frame by frame.
 * RotateAlongPath is independent of both and goes by the object's position alone.
 */
#include "devtools/Movers.h"

namespace varnholt {

void WildPath::SetPoints(const Vector3& start, const Vector3& finish) {
    startPoint = start;
    finishPoint = finish;
    OnPointsSet();
    pointsSet = true;
}

// From (0, 0) to (4, 0) with direction 1 and magnitude 1 the control point is (2, 1); with -1 it
// is (2, -1).
void QuadraticPath::OnPointsSet() {
    const Vector3 back = startPoint - finishPoint;
    const Vector3 aside = Vector3(back.y * direction, -back.x * direction).Normalized();
    controlPoint = (startPoint + finishPoint) / 2 + aside * controlMagnitude;
}

Vector3 QuadraticPath::GetPosition(float t) const {
    const float left = 1 - t;
    return startPoint * (left * left) + controlPoint * (2 * left * t) + finishPoint * (t * t);
}

void WildMover::StartMoving(const Vector3& start, const Vector3& finish) {
    path->SetPoints(start, finish);
    movingRoutine = Move();
}

Routine WildMover::Move() {
    for (float time = 0; time <= duration; time += Clock::DeltaTime()) {
        transform().SetPosition(path->GetPosition(movingPlan.At(duration > 0 ? time / duration : 1)));
        co_await EndOfFrame{};
    }
    // Cleared before the dispatch, so that a listener calling StartMoving keeps the routine it
    // starts.
    movingRoutine = {};
    onFinish.Dispatch();
}

void WildMover::OnDisable() {
    movingRoutine.Stop();
    movingRoutine = {};
}

void RotateAlongPath::LookAtDirection2D(Vector2 way) {
    transform().SetRotation(std::atan2(way.y, way.x) / kRadians);
}

void RotateAlongPath::OnFrame() {
    const Vector3 position = transform().LocalPosition();
    // Turns before the old position is renewed; afterwards the difference would be zero.
    transform().PointRightAlong(position - myPreviousPosition);
    if (timeTracking == 0) {
        myPreviousPosition = position;
        timeTracking = timeUpdatePosition;
    }
    CountDown(timeTracking, Clock::DeltaTime());
}

COMPONENT(StraightPath) { FIELDS(startPoint, finishPoint); }
COMPONENT(QuadraticPath) { FIELDS(startPoint, finishPoint, controlMagnitude, direction); }
COMPONENT(WildMover) {
    FIELDS(path, movingPlan, duration, onFinish, startPos, finishPos);
    // StartMoving is overloaded, so the cast picks the one without arguments.
    Call("StartMoving", static_cast<void (Self::*)()>(&Self::StartMoving));
    CALLS(SetUniformPlan);
}
COMPONENT(RotateAlongPath) { FIELDS(timeUpdatePosition); }

}  // namespace varnholt
