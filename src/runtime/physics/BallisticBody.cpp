/*
 * Launch sets the velocity, OnFrame moves and turns the object while it flies, and OnDisable ends
 * the flight.
 */
#include "runtime/physics/BallisticBody.h"

#include "runtime/scene/Describe.h"

namespace runtime {

void BallisticBody::Launch(const Vector2& newVelocity) {
    velocity = newVelocity;
    if (!flying) launchFrame = Clock::FrameCount();
    flying = true;
}

void BallisticBody::OnFrame() {
    if (!flying || launchFrame == Clock::FrameCount()) return;
    // Exact for a constant acceleration, however long the frame.
    const float seconds = Clock::DeltaTime();
    const Vector2 fall{0, gravity * seconds};
    // Half the fall gives the mean velocity: rising at 5 with gravity -10, a 0.1 s frame climbs
    // 4.5 * 0.1 = 0.45 and leaves 4.
    transform().SetPosition(transform().Position() + Vector3((velocity + fall / 2) * seconds));
    velocity += fall;
    if (angularVelocity != 0) transform().SetRotation(transform().Rotation() + angularVelocity * seconds);
}

void BallisticBody::OnDisable() {
    velocity = {};
    flying = false;
}

COMPONENT(BallisticBody) { FIELDS(gravity, angularVelocity); }

}  // namespace runtime
