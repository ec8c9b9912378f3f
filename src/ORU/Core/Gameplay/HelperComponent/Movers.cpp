/*
 * Moves objects under their own power, with steps scaled by the time of the frame so that the pace
 * does not depend on the frame rate. MoveTo and FreeFall wait for their start methods, which set a
 * flag before enabling; without it OnEnable switches them off again. Both read the destination
 * anew in each frame and switch themselves off on arrival.
 */
#include "ORU/Core/Gameplay/HelperComponent/Movers.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void LinearMover::OnFrame() { SetTargetPosition(TargetPosition() + velocity * Clock::DeltaTime()); }

void MoveTo::StartMove() {
    currentTime = 0;
    // Six units in 2 seconds make 3 a second. A duration of 0 needs no step, as the first frame
    // goes straight to the goal.
    step = duration > 0 ? Distance(TargetPosition(), destination->Position()) / duration : 0;
    moving = true;
    SetEnabled(true);
}

void MoveTo::OnEnable() {
    if (!moving) SetEnabled(false);
}

void MoveTo::OnFrame() {
    const Vector3 goal = destination->Position();
    currentTime = MoveToward(currentTime, duration, Clock::DeltaTime());
    if (currentTime < duration)
        return SetTargetPosition(MoveToward(TargetPosition(), goal, step * Clock::DeltaTime()));
    // Time decides the end, not nearness: if the goal has moved away since the start, the rest is
    // covered here in one jump.
    SetTargetPosition(goal);
    moving = false;
    SetEnabled(false);
}

void FreeFall::StartFall() {
    currentSpeed = initialSpeed;
    falling = true;
    SetEnabled(true);
}

void FreeFall::StopFalling() {
    falling = false;
    SetEnabled(false);
    // Sent last, so that a listener can call StartFall again and the new fall is kept.
    stopFallingEvent.Dispatch();
}

void FreeFall::OnEnable() {
    if (!falling) SetEnabled(false);
}

void FreeFall::OnFrame() {
    SetTargetPosition(
        MoveToward(TargetPosition(), destination->Position(), currentSpeed * Clock::DeltaTime()));
    if (Coincide(TargetPosition(), destination->Position())) return StopFalling();
    // Raised after the move, so the first frame still uses initialSpeed. With a gravity of 25, a
    // frame of 0.02 seconds adds 0.5.
    currentSpeed += gravity * Clock::DeltaTime();
}

void RandomMove::OnEnable() {
    BeginAt(targetTransform->Position());
    ChooseDestination();
}

COMPONENT(LinearMover, OutsiteTargetTransform) { FIELDS(velocity); }
COMPONENT(MoveTo, OutsiteTargetTransform) {
    FIELDS(duration, destination);
    CALLS(StartMove);
}
COMPONENT(FreeFall, OutsiteTargetTransform) {
    FIELDS(destination, gravity, initialSpeed, stopFallingEvent);
    CALLS(StartFall, StopFalling);
}
COMPONENT(RandomMove, OutsiteTargetTransform) { FIELDS(minPosition, maxPosition, speed, deltaMoving); }
COMPONENT(Rotator, OutsiteTargetTransform) { FIELDS(angularSpeed); }
COMPONENT(Blinker) { FIELDS(targetRenderer, interval); }

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
