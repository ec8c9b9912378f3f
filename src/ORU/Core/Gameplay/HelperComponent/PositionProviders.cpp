/*
 * Works out places at the moment they are asked for. The random ones may answer differently at
 * every call, so a caller that needs one fixed place must keep the answer.
 * JetPackRidePositionProvider carries a height and a speed from frame to frame, and Initialize has
 * to run first to give it a starting place and speed.
 */
#include "ORU/Core/Gameplay/HelperComponent/PositionProviders.h"

#include <algorithm>

#include "runtime/base/Random.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

Vector3 TransformPositionProvider::Position() {
    return modifier.GetModified(useLocal ? targetTransform->LocalPosition() : targetTransform->Position());
}

Vector3 TransformRandomPositionProvider::Position() {
    // With an empty list at() throws, whatever number is drawn.
    return transforms.at(size_t(Random::Range(0, int(transforms.size()))))->Position();
}

Vector3 YCurveRandomPositionProvider::Position() {
    const Vector3 reference = originalPositionProvider->Position();
    const float left = originalPositionProvider->Position().x - leftDistance;  // a random one gives another x
    const float width = leftDistance + rightDistance;
    const float x = Random::Range(left, left + width);
    // The x is turned back into a curve time. With a reference at 10, 2 to the left and 6 to the
    // right, the range is 8 to 16, and an x of 12 reads the curve at 0.5.
    return {x, reference.y + yCurve.At((x - left) / width), reference.z};
}

Vector3 QuadStretcherLeftPositionProvider::Position() {
    // Half the world width to the left of the middle: at x 10 with a width of 4 it is 8.
    return transform().Position() - Vector3{transform().WorldScale().x / 2, 0};
}

void JetPackRidePositionProvider::Initialize() {
    // Must come before the switch below, which sets the first speed; the other way round that
    // speed would be wiped to 0.
    ySpeedModel.OnInitialize();
    position = referencePositionProvider->Position();
    if (initialState == State::Rise)
        SwitchToRise();
    else
        SwitchToFall();
}

// Each switch starts from the model's initial speed again, even if the state stays the same.
void JetPackRidePositionProvider::SwitchToFall() {
    state = State::Fall;
    ySpeedModel.OnStartFall();
}

void JetPackRidePositionProvider::SwitchToRise() {
    state = State::Rise;
    ySpeedModel.OnStartRise();
}

Vector3 JetPackRidePositionProvider::Position() {
    // Several followers may ask within one frame. Without this check each of them would move it by
    // a further step.
    if (lastUpdatedFrame != Clock::FrameCount()) Move();
    lastUpdatedFrame = Clock::FrameCount();
    return position;
}

void JetPackRidePositionProvider::Move() {
    const Vector3 reference = referencePositionProvider->Position();
    const float y = position.y + ySpeedModel.CurrentSpeed() * Clock::DeltaTime();
    // Clamping gives the bound itself, so the exact comparisons below notice a hit.
    position = {reference.x, std::max(minY, std::min(y, maxY)), reference.z};
    if (position.y == minY) ySpeedModel.OnHitGround();
    if (position.y == maxY) ySpeedModel.OnHitCeil();
    // Speeds up after a hit has set the speed to 0, so no speed piles up while it rests on a
    // bound. On the ground a fall of -2 and a frame of 0.02 seconds leave -0.04, which the next
    // step clamps and clears again.
    if (state == State::Rise)
        ySpeedModel.UpdateRise();
    else
        ySpeedModel.UpdateFall();
}

COMPONENT(ConstantPositionProvider) { FIELDS(position); }
COMPONENT(TransformPositionProvider) { FIELDS(targetTransform, useLocal, modifier); }
COMPONENT(TransformRandomPositionProvider) { FIELDS(transforms); }
COMPONENT(YCurveRandomPositionProvider) {
    FIELDS(originalPositionProvider, leftDistance, rightDistance, yCurve);
}
COMPONENT(QuadStretcherLeftPositionProvider) {}
RECORD(JetPackRideYSpeedModel) {
    FIELDS(initialFallSpeed, fallAcceleration, initialRiseSpeed, riseAcceleration);
}
COMPONENT(JetPackRidePositionProvider) {
    FIELDS(referencePositionProvider, maxY, minY, initialState, ySpeedModel);
    CALLS(Initialize, SwitchToFall, SwitchToRise);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
