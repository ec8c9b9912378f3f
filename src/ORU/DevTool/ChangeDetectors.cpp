/*
 * Reports the first change of an object after a reset. The derived detectors notice changes in
 * their own ways and call DetectedChanged, which tells the listeners and then keeps quiet until
 * Reset clears the flag and lets OnReset save the present state.
 */
#include "ORU/DevTool/ChangeDetectors.h"

namespace varnholt::ORU::DevTool {

void EditorChangeDetector::AddListenerWithDulicationCheck(Object& owner,
                                                          ChangeDetectedEventHandler listener) {
    ChangeDetected.Remove(owner);
    ChangeDetected.Add(owner, std::move(listener));
}

void EditorChangeDetector::Reset() {
    changed = false;
    OnReset();
}

void EditorChangeDetector::DetectedChanged() {
    if (changed) return;
    // Set before the listeners are called: one of them may call Reset, and the cleared flag must
    // not be overwritten afterwards.
    changed = true;
    ChangeDetected(*this);
}

void ObjectActiveChangeDetector::Compare() {
    if (object().IsActiveSelf() != savedState) DetectedChanged();
}

void LocalTransformChangeDetector::OnReset() {
    savedLocalPosition = transform().LocalPosition();
    savedLocalRotation = transform().LocalAngles();
    savedLocalScale = transform().LocalScale();
}
void LocalTransformChangeDetector::OnFrame() {
    if (transform().LocalPosition() != savedLocalPosition ||
        transform().LocalAngles() != savedLocalRotation || transform().LocalScale() != savedLocalScale)
        DetectedChanged();
}

void NumberOfChildTransformChangeDetector::OnFrame() {
    // Only the number is compared, so children that merely change their order report nothing.
    if (transform().ChildCount() != savedNumberOfChildren) DetectedChanged();
}

COMPONENT(EditorChangeDetector) { CALLS(Reset); }
COMPONENT(ObjectActiveChangeDetector, EditorChangeDetector) {}
COMPONENT(LocalTransformChangeDetector, EditorChangeDetector) {}
COMPONENT(NumberOfChildTransformChangeDetector, EditorChangeDetector) {}
COMPONENT(ParametersTableChangeDetector, EditorChangeDetector) {}

}  // namespace varnholt::ORU::DevTool
