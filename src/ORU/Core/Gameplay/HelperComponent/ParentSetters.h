// Objects that are hung below another one.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

// Puts an object below one of several parents, or below none.
class TransformParentSetter : public Component {
public:
    Ref<Transform> targetTransform;
    std::vector<Ref<Transform>> parentsList;

    void SetToRoot() { targetTransform->SetParent(nullptr); }
    void SetParent(int index);                          // it stays where it is in the world
    void SetParentWithoutChangingTransform(int index);  // it stands below the new one as it did below the old
};

// Lifts an object out of the one that it was placed in: by itself when it comes into being, unless that is switched
// off.
class TransformRootSetter : public Component {
public:
    Ref<Transform> targetTransform;  // its own object if left open
    bool setAtCreation = true;

    void Set() { targetTransform->SetParent(nullptr); }

protected:
    void OnPlaced() override;
    void OnCreate() override;
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
