/*
 * Sizes a quad by the distances of its four edges from an anchor. It is enough to set the edges,
 * since the late frame turns them into position and scale. QuadStretchTo drives them to a target,
 * at once or through a routine that takes one step a frame.
 */
#include "ORU/Core/Gameplay/HelperComponent/QuadStretcher.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void QuadStretcher::OnPlaced() {
    // NaN is unequal even to itself, so an open value can be found with isnan alone. A quad placed
    // with a width of 4 gets 2 to the left and 2 to the right, and so keeps its look.
    if (std::isnan(originalLocalPosition.x)) originalLocalPosition = transform().LocalPosition();
    const Vector3 half = transform().LocalScale() / 2;
    for (float* side : {&left, &right})
        if (std::isnan(*side)) *side = half.x;
    for (float* side : {&top, &bottom})
        if (std::isnan(*side)) *side = half.y;
}

void QuadStretcher::SetStretch(const Extents& extents) {
    left = extents.left;
    right = extents.right;
    top = extents.top;
    bottom = extents.bottom;
}

void QuadStretcher::UpdateTransform() {
    // The middle moves by half the difference of the edges: 1 to the left and 3 to the right shift
    // it by 1 and make it 4 wide, from -1 to 3.
    transform().SetLocalPosition(originalLocalPosition + Vector3{(right - left) / 2, (top - bottom) / 2});
    transform().SetLocalScale({left + right, top + bottom, 1});
}

void QuadStretchTo::OnPlaced() {
    if (!quadStretcher) quadStretcher = GetComponent<QuadStretcher>();
}

void QuadStretchTo::Stretch() {
    if (duration > 0)
        StretchInTime();
    else
        quadStretcher->SetStretch(targetStretch);
}

void QuadStretchTo::StopStretching() {
    // A stop with nothing running must leave no flag behind, or the next stretch would end before
    // its first step.
    if (stretching) stopFlag = true;
}

static Extents Lerp(const Extents& a, const Extents& b, float t) {
    return {runtime::Lerp(a.left, b.left, t), runtime::Lerp(a.right, b.right, t),
            runtime::Lerp(a.top, b.top, t), runtime::Lerp(a.bottom, b.bottom, t)};
}

Routine QuadStretchTo::StretchInTime() {
    stretching = true;
    const Extents start = quadStretcher->Stretch();
    for (float time = 0; time <= duration && !stopFlag; time += Clock::DeltaTime()) {
        quadStretcher->SetStretch(Lerp(start, targetStretch, time / duration));
        co_await NextFrame{};
    }
    // The steps seldom hit the duration exactly: with 1 second and frames of 0.4 the last is at
    // 0.8. This sets the full target, while a stopped stretch stays where it is.
    if (!stopFlag) quadStretcher->SetStretch(targetStretch);
    stopFlag = stretching = false;
}

RECORD(Extents) { FIELDS(left, right, top, bottom); }
COMPONENT(QuadStretcher) {
    FIELDS(originalLocalPosition, left, right, top, bottom);
    CALLS(SetToZero, UpdateTransform);
}
COMPONENT(QuadStretchTo) {
    FIELDS(quadStretcher, targetStretch, duration);
    CALLS(Stretch, StopStretching);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
