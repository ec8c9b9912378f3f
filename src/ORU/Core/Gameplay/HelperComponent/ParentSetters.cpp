/*
 * Rehangs an object in the scene tree, on request by index or by itself at creation.
 */
#include "ORU/Core/Gameplay/HelperComponent/ParentSetters.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void TransformParentSetter::SetParent(int index) {
    // A negative index becomes a huge size_t, so at() throws for it just as for one past the end,
    // and the object keeps its parent.
    targetTransform->SetParent(&*parentsList.at(size_t(index)));
}

void TransformParentSetter::SetParentWithoutChangingTransform(int index) {
    targetTransform->SetParent(&*parentsList.at(size_t(index)), false);
}

void TransformRootSetter::OnPlaced() {
    // Fills in an open target alone, so that an authored one stays.
    if (!targetTransform) targetTransform = transform();
}

void TransformRootSetter::OnCreate() {
    if (setAtCreation) Set();
}

COMPONENT(TransformParentSetter) {
    FIELDS(targetTransform, parentsList);
    CALLS(SetToRoot, SetParent, SetParentWithoutChangingTransform);
}
COMPONENT(TransformRootSetter) {
    FIELDS(targetTransform, setAtCreation);
    CALLS(Set);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
