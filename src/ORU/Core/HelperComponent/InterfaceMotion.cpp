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
    if (deltaMoving) stablePosition = targetRect->AnchoredPosition();
    currentDestination = NewDestination();
}

void UIRandomMove::OnEnable() {
    if (deltaMoving) stablePosition = targetRect->AnchoredPosition();
}

void UIRandomMove::OnFrame() {
    const Vector2 place = targetRect->AnchoredPosition();
    if (Coincide(place, currentDestination)) currentDestination = NewDestination();
    targetRect->SetAnchoredPosition(MoveToward(place, currentDestination, speed * Clock::DeltaTime()));
}

Vector2 UIRandomMove::NewDestination() const {
    const Vector2 point = RandomPoint(minPosition, maxPosition);
    return deltaMoving ? point + stablePosition : point;
}

COMPONENT(OutsiteTargetRect) { Field("targetRect", &Self::targetRect); }
COMPONENT(UIMoveBy, OutsiteTargetRect) {
    Field("distance", &Self::distance);
    Field("duration", &Self::duration);
    Call("Move", &Self::Move);
    Call("MoveReverse", &Self::MoveReverse);
}
COMPONENT(UIMoveTo, OutsiteTargetRect) {
    Field("onFinishMoving", &Self::onFinishMoving);
    Field("desireTargetPosition", &Self::desireTargetPosition);
    Field("duration", &Self::duration);
    Field("useX", &Self::useX);
    Field("useY", &Self::useY);
    Field("useZ", &Self::useZ);
    Call("Move", &Self::Move);
}
COMPONENT(UIScaleTo, OutsiteTargetRect) {
    Field("onFinishScaling", &Self::onFinishScaling);
    Field("desireTargetScale", &Self::desireTargetScale);
    Field("duration", &Self::duration);
    Field("useX", &Self::useX);
    Field("useY", &Self::useY);
    Field("useZ", &Self::useZ);
    Call("Scale", &Self::Scale);
}
COMPONENT(UIRandomMove, OutsiteTargetRect) {
    Field("minPosition", &Self::minPosition);
    Field("maxPosition", &Self::maxPosition);
    Field("speed", &Self::speed);
    Field("deltaMoving", &Self::deltaMoving);
}
COMPONENT(UIBlinker) {
    Field("targetRenderer", &Self::targetRenderer);
    Field("interval", &Self::interval);
}

}  // namespace varnholt::ORU::Core::HelperComponent
