/*
 * Takes snapshots of components or transforms and puts them back later. A snapshot runs parallel
 * to the list of references, entry by entry, so that list must not be reordered or shortened
 * between saving and resetting. A reset without an earlier save changes nothing, and a new save
 * replaces the old one. The lists can be authored or gathered from the objects below.
 */
#include "ORU/Core/Gameplay/HelperComponent/Resetters.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

void ReadValue(const Data& data, AnyComponent& value, Reading& reading) {
    if (!data.IsText())
        reading.Fail("expected a component such as \"Body: SpriteRenderer\", found " + data.ToText());
    // Every component can be switched, so it is found like the target of such a call.
    const StoredCall call = reading.ReadCall(data.text + ".SetEnabled(true)");
    // The text "Body: SpriteRenderer" has become the call "Body: SpriteRenderer.SetEnabled(true)".
    // That call is not made here; just its target is kept, and a target that is no Component
    // leaves the value empty.
    value = dynamic_cast<Component*>(call.target.Get());
}
void Relink(AnyComponent& value, const Copying& copying) {
    // Passed on as the Ref<Component> beneath it, so that the runtime's own Relink does the work.
    runtime::Relink(static_cast<Ref<Component>&>(value), copying);
}

// --- components ---------------------------------------------------------------------------------------------------

void ComponentsActivationResetter::SaveCurrentState() {
    // If a component fails, the states before it are already stored. The exception is reported and
    // still reaches the caller, but a later reset would put back that first part.
    state.clear();
    try {
        for (const AnyComponent& component : components) state.push_back(component->IsEnabled());
    } catch (...) {
        ReportException(this, "SaveCurrentState");
        throw;
    }
}

void ComponentsActivationResetter::ResetToLastSavedState() {
    // If the list has become shorter since the save, at() throws after the components still
    // present were reset.
    for (size_t i = 0; i < state.size(); ++i) components.at(i)->SetEnabled(state[i]);
}

// Leaves itself out, so that a reset cannot switch the resetter. The stored states still belong to
// the former list, so save again before the next reset.
void ComponentsActivationResetter::GetAllComponents() {
    components.clear();
    for (Component* component : GetComponentsInChildren<Component>(true))
        if (component != this) components.emplace_back(component);
}

// Starts at the children, so the components of its own object, this one among them, are not
// gathered and need no check.
void ComponentsActivationResetter::GetAllComponentsFromChildrenOnly() {
    components.clear();
    for (const SceneObject* child : transform().Children())
        for (Component* component : child->GetComponentsInChildren<Component>(true))
            components.emplace_back(component);
}

void ComponentsActivationResetter::AddComponentToList(Component& component) {
    // A component listed twice would be stored and switched twice. One that is added after a save
    // has no state yet and is left alone until the next save.
    if (std::find(components.begin(), components.end(), &component) == components.end())
        components.emplace_back(&component);
}

// Closes the gaps and so shifts what follows. If A, B and C were saved and B is gone since, C
// moves to the second entry and would get the state of B; save again after this call.
void ComponentsActivationResetter::RemoveNoneElements() {
    std::erase_if(components, [](const AnyComponent& component) { return !component; });
}

// --- transforms ---------------------------------------------------------------------------------------------------

template <class T, class Get>
static void Save(std::vector<T>& saved, const std::vector<Ref<Transform>>& transforms, Get get) {
    saved.clear();
    for (const Ref<Transform>& transform : transforms) saved.push_back(get(*transform));
}

// Counts the saved values, not the transforms: with two saved and three listed, the third stays as
// it is. With fewer transforms than values at() throws.
template <class T, class Set>
static void Reset(const std::vector<T>& saved, const std::vector<Ref<Transform>>& transforms, Set set) {
    for (size_t i = 0; i < saved.size(); ++i) set(*transforms.at(i), saved[i]);
}

// Positions, rotations, scales and activations have separate lists, so each can be saved and reset
// without the others. Being local, a saved position is relative to the parent: if the parent has
// moved, the object returns to its place beside it, not to its old place in the world.
void ObjectLocalResetter::SavePositions() {
    Save(localPositions, transforms, [](const Transform& t) { return t.LocalPosition(); });
}
void ObjectLocalResetter::ResetPositions() {
    Reset(localPositions, transforms, [](Transform& t, const Vector3& saved) { t.SetLocalPosition(saved); });
}
void ObjectLocalResetter::SaveRotations() {
    Save(localRotations, transforms, [](const Transform& t) { return t.LocalAngles(); });
}
void ObjectLocalResetter::ResetRotations() {
    Reset(localRotations, transforms, [](Transform& t, const Vector3& saved) { t.SetLocalAngles(saved); });
}
void ObjectLocalResetter::SaveScales() {
    Save(localScales, transforms, [](const Transform& t) { return t.LocalScale(); });
}
void ObjectLocalResetter::ResetScales() {
    Reset(localScales, transforms, [](Transform& t, const Vector3& saved) { t.SetLocalScale(saved); });
}
void ObjectLocalResetter::SaveActivations() {
    Save(selfActivations, transforms, [](const Transform& t) { return t.object().IsActiveSelf(); });
}
void ObjectLocalResetter::ResetActivations() {
    Reset(selfActivations, transforms, [](Transform& t, bool saved) { t.object().SetActive(saved); });
}

void ObjectLocalResetter::AddNewTransformToList(Ref<Transform> transform) {
    if (std::find(transforms.begin(), transforms.end(), transform.Get()) == transforms.end())
        transforms.push_back(transform);
}

// Takes in all levels below, but not its own transform.
void ObjectLocalResetter::AddAllChildrenTransform() {
    for (SceneObject* child : transform().Children()) AddWithAllBelow(*child);
}

void ObjectLocalResetter::AddWithAllBelow(SceneObject& object) {
    AddNewTransformToList(object);
    // Goes on below an object even if that was listed before, so a second call finds children hung
    // there in the meantime without listing the others twice.
    for (SceneObject* child : object.Children()) AddWithAllBelow(*child);
}

COMPONENT(ComponentsActivationResetter) {
    FIELDS(components);
    CALLS(SaveCurrentState, ResetToLastSavedState, GetAllComponents, GetAllComponentsFromChildrenOnly,
          RemoveNoneElements);
}
COMPONENT(ObjectLocalResetter) {
    FIELDS(transforms);
    CALLS(SaveCurrentState, ResetToLastSavedState, SavePositions, ResetPositions, SaveRotations,
          ResetRotations, SaveScales, ResetScales, SaveActivations, ResetActivations, AddNewTransformToList,
          AddAllChildrenTransform);
}
COMPONENT(LocalPositionResetter, ObjectLocalResetter) {}
COMPONENT(LocalRotationResetter, ObjectLocalResetter) {}
COMPONENT(LocalScaleResetter, ObjectLocalResetter) {}
COMPONENT(SelfActivationResetter, ObjectLocalResetter) {}

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
