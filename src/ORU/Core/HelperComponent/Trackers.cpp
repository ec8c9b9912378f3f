/*
 * Turns one object towards a place in each frame, and in the late phase sets another as far from
 * its anchor as a source object is from its own. A setter component puts its own transform into
 * that source pair through ChangeSources, which keeps the pair before it. Blend then moves no
 * object: it raises transitionProgress towards 1, and OnLateFrame mixes both offsets by it.
 */
#include "ORU/Core/HelperComponent/Trackers.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::HelperComponent {

void LookAtTartget2D::OnFrame() {
    const Vector2 way = destination->Position() - targetTransform->Position();
    // To aim the y axis, the x axis must point a quarter turn clockwise from the way: for a way of
    // (0, 1) it gets (1, 0).
    targetTransform->PointRightAlong(useRightAxis ? way : Vector2{way.y, -way.x});
}

void DeltaPositionSync::ChangeSources(Ref<Transform> newAnchor, Ref<Transform> newObject,
                                      float transitionTime) {
    oldSourceAnchor = sourceAnchor;
    oldSourceObject = sourceObject;
    sourceAnchor = newAnchor;
    sourceObject = newObject;
    transition.Stop();
    transitionProgress = 1;
    if (transitionTime > 0) transition = Blend(transitionTime);
}

Routine DeltaPositionSync::Blend(float seconds) {
    for (float time = 0; time < seconds;) {
        time = MoveToward(time, seconds, Clock::DeltaTime());
        transitionProgress = time / seconds;
        co_await NextFrame{};
    }
}

void DeltaPositionSync::OnLateFrame() {
    Vector3 way = sourceObject->Position() - sourceAnchor->Position();
    // The old pair is read during a blend alone, so it may be unset before the first change. At a
    // progress of 0.25, offsets of 4 (old) and 0 (new) give 3.
    if (transitionProgress < 1)
        way = Lerp(oldSourceObject->Position() - oldSourceAnchor->Position(), way, transitionProgress);
    Vector3 place = targetAnchor->Position() + way;
    if (ignoreZ) place.z = targetObject->Position().z;
    targetObject->SetPosition(place);
}

void DeltaPositionSync::OnDisable() {
    // The blend is cut short, so that after switching on again the new pair counts in full.
    transition.Stop();
    transitionProgress = 1;
}

void DeltaPositionSourceSetter::Set() {
    if (sourceType == SourceType::sourceAnchor)
        deltaPositionSync->ChangeSources(transform(), deltaPositionSync->sourceObject, transitionTime);
    else
        deltaPositionSync->ChangeSources(deltaPositionSync->sourceAnchor, transform(), transitionTime);
}

void DeltaPositionSourceSetter::OnEnable() {
    if (setWhenEnabled) Set();
}

COMPONENT(LookAtTartget2D, OutsiteTargetTransform) { FIELDS(destination, useRightAxis); }
COMPONENT(DeltaPositionSync) { FIELDS(sourceAnchor, sourceObject, targetAnchor, targetObject, ignoreZ); }
COMPONENT(DeltaPositionSourceSetter) {
    FIELDS(deltaPositionSync, sourceType, transitionTime, setWhenEnabled);
    CALLS(Set);
}

}  // namespace varnholt::ORU::Core::HelperComponent
