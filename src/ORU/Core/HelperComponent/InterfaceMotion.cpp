#include "ORU/Core/HelperComponent/InterfaceMotion.h"

namespace varnholt::ORU::Core::HelperComponent {

void OutsiteTargetRect::OnPlaced() {
    if (!targetRect) targetRect = RectTransform::Ensure(object());
}

static Vector3 Replace(const Vector3& value, const Vector3& wanted, bool x, bool y, bool z) {
    return {x ? wanted.x : value.x, y ? wanted.y : value.y, z ? wanted.z : value.z};
}

Routine UIMoveBy::MoveAlong(Vector2 way) {
    const Vector2 start = targetRect->AnchoredPosition();
    for (float time = 0; time < duration; time += Clock::DeltaTime()) {
        targetRect->SetAnchoredPosition(start + way * (time / duration));
        co_await NextFrame{};
    }
    targetRect->SetAnchoredPosition(start + way);
}

Vector3 UIMoveTo::GetFinalTargetPosition(const Vector3& start) const {
    return Replace(start, desireTargetPosition, useX, useY, useZ);
}

void UIMoveTo::Move() {
    if (duration > 0) {
        MoveInTime();
        return;
    }
    targetRect->SetAnchoredPosition(GetFinalTargetPosition(targetRect->AnchoredPosition()));
    onFinishMoving.Dispatch();
}

Routine UIMoveTo::MoveInTime() {
    const Vector3 start = targetRect->AnchoredPosition(), target = GetFinalTargetPosition(start);
    for (float time = Clock::UnscaledDeltaTime(); time < duration; time += Clock::UnscaledDeltaTime()) {
        targetRect->SetAnchoredPosition(Lerp(start, target, time / duration));
        co_await NextFrame{};
    }
    targetRect->SetAnchoredPosition(target);
    onFinishMoving.Dispatch();
}

Vector3 UIScaleTo::GetTargetScale() const {
    return Replace(targetRect->transform().LocalScale(), desireTargetScale, useX, useY, useZ);
}

void UIScaleTo::Scale() {
    if (duration > 0)
        ScaleInTime();
    else
        targetRect->transform().SetLocalScale(GetTargetScale());
}

Routine UIScaleTo::ScaleInTime() {
    const Vector3 start = targetRect->transform().LocalScale(), target = GetTargetScale();
    for (float time = 0; time < duration;) {
        time = MoveToward(time, duration, Clock::DeltaTime());
        targetRect->transform().SetLocalScale(Lerp(start, target, time / duration));
        co_await NextFrame{};
    }
    onFinishScaling.Dispatch();
}

void UIRandomMove::OnCreate() {
    BeginAt(targetRect->AnchoredPosition());
    ChooseDestination();
}

COMPONENT(OutsiteTargetRect) { FIELDS(targetRect); }
COMPONENT(UIMoveBy, OutsiteTargetRect) {
    FIELDS(distance, duration);
    CALLS(Move, MoveReverse);
}
COMPONENT(UIMoveTo, OutsiteTargetRect) {
    FIELDS(onFinishMoving, desireTargetPosition, duration, useX, useY, useZ);
    CALLS(Move);
}
COMPONENT(UIScaleTo, OutsiteTargetRect) {
    FIELDS(onFinishScaling, desireTargetScale, duration, useX, useY, useZ);
    CALLS(Scale);
}
COMPONENT(UIRandomMove, OutsiteTargetRect) { FIELDS(minPosition, maxPosition, speed, deltaMoving); }
COMPONENT(UIBlinker) { FIELDS(targetRenderer, interval); }

}  // namespace varnholt::ORU::Core::HelperComponent
