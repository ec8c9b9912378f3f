#include "runtime/scene/SceneObject.h"

#include <algorithm>

#include "runtime/base/Log.h"
#include "runtime/scene/Guard.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Schedule.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"

namespace runtime {

void ReportException(const Component* component, std::string_view where) {
    std::string what;
    if (component)
        what = component->object().Path() + ": " + component->Type().name + "." + std::string(where) + ": ";
    else
        what = std::string(where) + ": ";
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Error(what + error.what());
    } catch (...) {
        Log::Error(what + "unknown exception");
    }
}

// The roots of all scenes. Never released, since objects may go after any static of this file.
static std::vector<SceneObject*>& AllRoots() {
    static auto* roots = new std::vector<SceneObject*>;
    return *roots;
}
const std::vector<SceneObject*>& SceneObject::Roots() { return AllRoots(); }

std::vector<SceneObject*>& Transform::EditableSiblings() { return parent ? parent->children : AllRoots(); }

SceneObject& SceneObject::Create(std::string name, Transform* parent) {
    auto* object = new SceneObject(std::move(name));
    object->parent = parent;
    object->EditableSiblings().push_back(object);
    object->activeInHierarchy = !parent || parent->object().activeInHierarchy;
    return *object;
}

SceneObject& SceneObject::Copy(const SceneObject& source, Transform* parent) {
    return Template::Copy(source, parent, nullptr);
}

SceneObject& SceneObject::Copy(const SceneObject& source, Transform* parent, const Vector3& localPosition) {
    return Template::Copy(source, parent, &localPosition);
}

SceneObject::SceneObject(std::string name) : name(std::move(name)) {}

SceneObject::~SceneObject() {
    for (Component* component : components) delete component;
    for (SceneObject* child : Children()) delete child;
}

std::string SceneObject::Path() const {
    return Parent() ? Parent()->object().Path() + "/" + name : name;
}

Component& SceneObject::AddComponent(const ComponentType& type) {
    if (!type.make) throw std::logic_error(type.name + " is abstract");
    Component* component = type.make();
    component->owner = this;
    component->type = &type;
    components.push_back(component);
    if (activeInHierarchy && !authored) component->Run();
    return *component;
}

// --- activity ---------------------------------------------------------------------------------------------

void SceneObject::SetActive(bool active) {
    if (activeSelf == active) return;
    activeSelf = active;
    if (!authored) FollowParentActivity();
}

void SceneObject::FollowParentActivity() {
    const bool active = activeSelf && (!Parent() || Parent()->object().activeInHierarchy) && !ending;
    if (active == activeInHierarchy) return;
    if (SceneObject* self = this; active)
        Activate({&self, 1});
    else
        Deactivate();
}

void SceneObject::MarkActive(bool active, std::vector<Component*>& below) {
    activeInHierarchy = active;
    below.insert(below.end(), components.begin(), components.end());
    for (SceneObject* child : Children())
        if (child->activeSelf) child->MarkActive(active, below);
}

// The components below the objects being switched at the moment. Hooks may switch more, so it is used as a stack.
static std::vector<Component*> switched;

void SceneObject::Activate(std::span<SceneObject* const> objects, bool byOrder) {
    const size_t first = switched.size();
    for (SceneObject* object : objects)
        if (object->activeSelf) object->MarkActive(true, switched);
    const size_t last = switched.size();
    if (byOrder)
        std::stable_sort(switched.begin() + long(first), switched.end(),
                         [](const Component* a, const Component* b) { return a->type->order < b->type->order; });
    for (size_t i = first; i < last; ++i) {
        Component& component = *switched[i];
        if (component.created || component.IsDestroyed() || !component.owner->activeInHierarchy) continue;
        component.created = true;
        ++component.owner->creating;
        Guard(&component, "OnCreate", [&] { component.OnCreate(); });
        --component.owner->creating;
    }
    for (size_t i = first; i < last; ++i)
        if (!switched[i]->IsDestroyed()) switched[i]->Run();
    switched.resize(first);
}

void SceneObject::Deactivate() {
    const size_t first = switched.size();
    MarkActive(false, switched);
    const size_t last = switched.size();
    for (size_t i = first; i < last; ++i)
        if (!switched[i]->IsDestroyed()) switched[i]->Rest();
    switched.resize(first);
    if (AnythingWaiting()) Routine::StopAll(*this);
}

bool SceneObject::AnythingWaiting() const {
    if (waiting) return true;
    for (const SceneObject* child : Children())
        if (child->AnythingWaiting()) return true;
    return false;
}

void Component::Run() {
    if (!owner->activeInHierarchy) return;
    if (!created) {
        created = true;
        ++owner->creating;
        Guard(this, "OnCreate", [&] { OnCreate(); });
        --owner->creating;
    }
    if (running || !enabled || IsDestroyed() || !owner->activeInHierarchy) return;
    running = true;
    Schedule::Join(*this);
    Guard(this, "OnEnable", [&] { OnEnable(); });
}

void Component::Rest() {
    if (!running) return;
    running = false;
    Schedule::Rest(*this);
    Guard(this, "OnDisable", [&] { OnDisable(); });
}

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    if (owner->authored) return;
    on ? Run() : Rest();
}

// --- end ----------------------------------------------------------------------------------------------------

void Component::Destroy() {
    if (ending) return;
    ending = true;
    Rest();
    if (created) Guard(this, "OnDestroy", [&] { OnDestroy(); });
    Schedule::Forget(*this);
    EndLife();
    std::erase(owner->components, this);
    Scenes::Bury(*this);
}

void SceneObject::Destroy() {
    if (ending) return;
    // Who destroys itself while it is being created hears nothing more, nor does anybody below.
    EndWithAllBelow(creating > 0);
    std::erase(EditableSiblings(), this);
    parent = nullptr;
    Scenes::Bury(*this);
}

void SceneObject::EndWithAllBelow(bool silently) {
    ending = true;
    if (silently) {
        std::vector<Component*> below;
        MarkActive(false, below);
        for (Component* component : below) component->running = false;
    } else if (activeInHierarchy) {
        Deactivate();
    }
    if (waiting) {
        Calls::CancelAll(*this);
        Routine::StopAll(*this);
        Tween::StopAll(*this);
    }
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i];
        if (component->ending) continue;
        component->ending = true;
        if (component->created && !silently) Guard(component, "OnDestroy", [&] { component->OnDestroy(); });
        Schedule::Forget(*component);
        component->EndLife();
    }
    for (size_t i = 0; i < Children().size(); ++i)
        if (!Children()[i]->ending) Children()[i]->EndWithAllBelow(silently);
    if (pool) pool->Forget(*this);
    EndLife();
}

void SceneObject::KeepAcrossScenes() {
    SetParent(nullptr);
    kept = true;
}

// --- searches -----------------------------------------------------------------------------------------------

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (SceneObject* child : Children()) {
        if (child->name != first) continue;
        if (slash == path.npos) return child;
        if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    for (SceneObject* child : Children())
        if (SceneObject* found = child->FindChild(path)) return found;
    return nullptr;
}

template <class Test>
static SceneObject* FindActive(const std::vector<SceneObject*>& objects, const Test& test) {
    for (SceneObject* object : objects) {
        if (!object->IsActive()) continue;
        if (test(*object)) return object;
        if (SceneObject* found = FindActive(object->Children(), test)) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindByName(std::string_view name) {
    return FindActive(Roots(), [&](const SceneObject& object) { return object.name == name; });
}
SceneObject* SceneObject::FindByTag(std::string_view tag) {
    return FindActive(Roots(), [&](const SceneObject& object) { return object.tag == tag; });
}

}  // namespace runtime
