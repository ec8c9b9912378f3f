#include "ORU/Core/Gameplay/HelperComponent/ParentSetters.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void TransformParentSetter::SetParent(int index) {
    targetTransform->SetParent(&*parentsList.at(size_t(index)));
}

void TransformParentSetter::SetParentWithoutChangingTransform(int index) {
    targetTransform->SetParent(&*parentsList.at(size_t(index)), false);
}

void TransformRootSetter::OnPlaced() {
    if (!targetTransform) targetTransform = transform();
}

void TransformRootSetter::OnCreate() {
    if (setAtCreation) Set();
}

COMPONENT(TransformParentSetter) {
    Field("targetTransform", &Self::targetTransform);
    Field("parentsList", &Self::parentsList);
    Call("SetToRoot", &Self::SetToRoot);
    Call("SetParent", &Self::SetParent);
    Call("SetParentWithoutChangingTransform", &Self::SetParentWithoutChangingTransform);
}
COMPONENT(TransformRootSetter) {
    Field("targetTransform", &Self::targetTransform);
    Field("setAtCreation", &Self::setAtCreation);
    Call("Set", &Self::Set);
}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
