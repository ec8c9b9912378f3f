// What lets an object that is used again begin like the first time: the state of things at one moment, brought back
// later.
#pragma once

#include "app/CustomComponent.h"
#include "ORU/Core/Architecture/Pool/IResetableObject.h"

namespace runtime {
struct Data;
class Copying;
class Reading;
}  // namespace runtime

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

using Architecture::Pool::IResetableObject;

// In data an object and one of its classes: "Body: SpriteRenderer".
struct AnyComponent : Ref<Component> {
    using Ref::Ref;
};
void ReadValue(const Data& data, AnyComponent& value, Reading& reading);
void Relink(AnyComponent& value, const Copying& copying);

// Which components are switched on.
class ComponentsActivationResetter : public Component, public IResetableObject {
public:
    std::vector<AnyComponent> components;

    void SaveCurrentState() override;
    void ResetToLastSavedState() override;

    // To fill the list by code or calls: with all of this object and below, or only with those below.
    void GetAllComponents();
    void GetAllComponentsFromChildrenOnly();
    void AddComponentToList(Component& component);
    void RemoveNoneElements();

private:
    std::vector<bool> state;
};

// One kind of value of some objects. What joins the list after the saving stays as it is.
class ObjectLocalResetter : public Component, public IResetableObject {
public:
    std::vector<Ref<Transform>> transforms;

    void SaveCurrentState() override = 0;
    void ResetToLastSavedState() override = 0;

    void SavePositions();
    void ResetPositions();
    void SaveRotations();
    void ResetRotations();
    void SaveScales();
    void ResetScales();
    void SaveActivations();  // whether they are switched on themselves, whatever those above are
    void ResetActivations();

    void AddNewTransformToList(Ref<Transform> transform);
    void AddAllChildrenTransform();  // and all below them

private:
    void AddWithAllBelow(SceneObject& object);

    std::vector<Vector3> localPositions, localRotations, localScales;
    std::vector<bool> selfActivations;
};

class LocalPositionResetter : public ObjectLocalResetter {
public:
    void SaveCurrentState() override { SavePositions(); }
    void ResetToLastSavedState() override { ResetPositions(); }
};
class LocalRotationResetter : public ObjectLocalResetter {
public:
    void SaveCurrentState() override { SaveRotations(); }
    void ResetToLastSavedState() override { ResetRotations(); }
};
class LocalScaleResetter : public ObjectLocalResetter {
public:
    void SaveCurrentState() override { SaveScales(); }
    void ResetToLastSavedState() override { ResetScales(); }
};
class SelfActivationResetter : public ObjectLocalResetter {
public:
    void SaveCurrentState() override { SaveActivations(); }
    void ResetToLastSavedState() override { ResetActivations(); }
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
