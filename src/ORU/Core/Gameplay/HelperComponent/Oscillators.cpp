/*
 * Swings objects to and fro by means of state kept between frames: a curve time, a direction or a
 * speed. The two vertical ones take their bounds from the height at ResetState, so call it again
 * after putting the object at another height. They change y alone and leave x and z to others.
 * PositionOffsetAnimator measures from its place at StartAnimate, so its offsets do not add up
 * from frame to frame.
 */
#include "ORU/Core/Gameplay/HelperComponent/Oscillators.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void GeneralOscillator::OnFrame() {
    const Vector3 now = TargetPosition(), place = positionCurve.Evaluate(timeTracking / periodDuration);
    SetTargetPosition({ignoreX ? now.x : place.x, ignoreY ? now.y : place.y, ignoreZ ? now.z : place.z});
    // The time stops exactly at the period, so the end of the curve is shown before it begins
    // again. A period of 1 with frames of 0.4 seconds gives 0, 0.4, 0.8, 1, 0.
    timeTracking =
        timeTracking == periodDuration ? 0 : MoveToward(timeTracking, periodDuration, Clock::DeltaTime());
}

void VerticalLinearOscillator::ResetState() {
    const float y = TargetPosition().y;
    upward = upwardFirst;
    // A full way covers both distances: 1 up and 1 down in 1 second make 2 units a second. The
    // first way starts in between and is therefore shorter.
    speed = (upDistance + downDistance) / duration;
    maxY = y + upDistance;
    minY = y - downDistance;
}

void VerticalLinearOscillator::OnFrame() {
    Vector3 place = TargetPosition();
    const float goal = upward ? maxY : minY;
    place.y = MoveToward(place.y, goal, speed * Clock::DeltaTime());
    SetTargetPosition(place);
    // Exact comparison works because MoveToward ends on the goal itself.
    if (place.y == goal) upward = !upward;
}

void VerticalBouncing::ResetState() {
    currentSpeedY = 0;
    inward = true;
    initialY = TargetPosition().y;
}

void VerticalBouncing::OnFrame() {
    Vector3 place = TargetPosition();
    const float change = gravityMagnitude * Clock::DeltaTime();
    // Falling adds speed before the move, rising takes it off after the move, so the way up
    // repeats the speeds of the fall backwards. With a change of 1 a frame it falls at 1, 2, 3 and
    // rises at 3, 2, 1. The speed is kept at the ground; just the direction changes, and it turns
    // again when the speed is used up.
    if (inward) {
        currentSpeedY += change;
        place.y = MoveToward(place.y, groundY, currentSpeedY * Clock::DeltaTime());
        inward = place.y != groundY;
    } else {
        place.y = MoveToward(place.y, initialY, currentSpeedY * Clock::DeltaTime());
        currentSpeedY = MoveToward(currentSpeedY, 0, change);
        inward = currentSpeedY == 0;
    }
    SetTargetPosition(place);
}

void PositionOffsetAnimator::StartAnimate() {
    currentTime = 0;
    // Starting again in the middle of an animation makes the shifted place the new origin.
    originalPosition = TargetPosition();
    animating = true;
    SetEnabled(true);
}

void PositionOffsetAnimator::StopAnimate() {
    animating = false;
    SetEnabled(false);
}

void PositionOffsetAnimator::OnEnable() {
    if (!animating) SetEnabled(false);
}

void PositionOffsetAnimator::OnFrame() {
    SetTargetPosition(originalPosition + Vector3{GetOffset(offsetXCurve, currentTime, amplitudeX),
                                                 GetOffset(offsetYCurve, currentTime, amplitudeY),
                                                 GetOffset(offsetZCurve, currentTime, amplitudeZ)});
    // The time moves on after placing, so the last place comes from a time at or past the
    // duration: with 1 second and frames of 0.4 these are 0, 0.4, 0.8, 1.2.
    if (currentTime < duration)
        currentTime += Clock::DeltaTime();
    else if (loop)
        currentTime = 0;
    else
        StopAnimate();
}

COMPONENT(GeneralOscillator, OutsiteTargetTransform) {
    FIELDS(periodDuration, positionCurve, ignoreX, ignoreY, ignoreZ);
}
COMPONENT(VerticalLinearOscillator, OutsiteTargetTransform) {
    FIELDS(upDistance, downDistance, duration, upwardFirst);
    CALLS(ResetState);
}
COMPONENT(VerticalBouncing, OutsiteTargetTransform) {
    FIELDS(gravityMagnitude, groundY);
    CALLS(ResetState);
}
COMPONENT(PositionOffsetAnimator, OutsiteTargetTransform) {
    FIELDS(offsetXCurve, amplitudeX, offsetYCurve, amplitudeY, offsetZCurve, amplitudeZ, duration, loop);
    CALLS(StartAnimate, StopAnimate);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
