/*
 * Runs the life of scene objects and their components: making, switching on and off, ending and
 * searching. A change of activity first marks the whole branch and gathers its components, and
 * only then calls hooks, so that hooks see the final state. Each component keeps flags for
 * created, running and ending, which are set before the matching hook runs; this pairs enabled
 * with disabled hooks and makes repeated calls harmless. Destruction goes in rounds: disabled
 * hooks, destroy hooks, the end of all references, and last the handing over to Scenes::Bury.
 */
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

// Builds the message from the inside out: "OnEnable: " becomes "Menu/Popup:
// PopupController.OnEnable: " and then gets the text of the exception. The bare throw raises the
// current exception again to learn its type; with none in flight it would end the program.
void ReportException(const Object* owner, std::string_view where) {
    std::string what = std::string(where) + ": ";
    if (const auto* component = dynamic_cast<const Component*>(owner))
        what = component->object().Path() + ": " + component->Type().name + "." + what;
    else if (const auto* object = dynamic_cast<const SceneObject*>(owner))
        what = object->Path() + ": " + what;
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

// What hangs below a dying object would never hear of its end.
void SceneObject::RequireAlive() const {
    if (ending) throw std::logic_error("\"" + Path() + "\" is being destroyed");
}

SceneObject& SceneObject::Create(std::string name, Transform* parent) {
    if (parent) parent->object().RequireAlive();
    auto* object = new SceneObject(std::move(name));
    // Set before the next line, because EditableSiblings picks the parent's children or the roots
    // by it.
    object->parent = parent;
    object->EditableSiblings().push_back(object);
    // No hooks are due here, as the object has no components yet; AddComponent runs them for each
    // one that joins an active object.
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

std::string SceneObject::Path() const { return Parent() ? Parent()->object().Path() + "/" + name : name; }

Component& SceneObject::AddComponent(const ComponentType& type) {
    Component& component = NewComponent(type);
    if (authored) return component;
    Guard(&component, "OnPlaced", [&] { component.OnPlaced(); });
    if (activeInHierarchy) component.Run();
    return component;
}

Component& SceneObject::NewComponent(const ComponentType& type) {
    if (!type.make) throw std::logic_error(type.name + " is abstract");
    Component* component = type.make();
    component->owner = this;
    component->type = &type;
    components.push_back(component);
    return *component;
}

void SceneObject::TellPlaced() {
    // Goes by index, since a hook may add components and so move the vector; those added are told
    // too.
    for (size_t i = 0; i < components.size(); ++i)
        Guard(components[i], "OnPlaced", [&] { components[i]->OnPlaced(); });
}

void SceneObject::TellAllPlaced() {
    TellPlaced();
    for (size_t i = 0; i < Children().size(); ++i) Children()[i]->TellAllPlaced();
}

// --- activity ---------------------------------------------------------------------------------------------

void SceneObject::SetActive(bool active) {
    if (activeSelf == active) return;
    activeSelf = active;
    if (!authored) FollowParentActivity();
}

void SceneObject::FollowParentActivity() {
    // Below an inactive parent SetActive(true) changes only activeSelf; the object becomes active
    // when MarkActive comes down from the parent. One that is ending can't become active again.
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
    // A child that is switched off itself is left out with all below it, as that branch is
    // inactive whatever its parent does.
    for (SceneObject* child : Children())
        if (child->activeSelf && !(active && child->ending)) child->MarkActive(active, below);
}

// The components below the objects being switched at the moment. Hooks may switch more, so it is used as a
// stack.
static std::vector<Component*> switched;

void SceneObject::Activate(std::span<SceneObject* const> objects, bool byOrder) {
    const size_t first = switched.size();
    for (SceneObject* object : objects)
        if (object->activeSelf) object->MarkActive(true, switched);
    const size_t last = switched.size();
    if (byOrder)
        std::stable_sort(
            switched.begin() + long(first), switched.end(),
            [](const Component* a, const Component* b) { return a->type->order < b->type->order; });
    // Two passes, so that the created hooks of the whole group have run before its first enabled
    // hook does.
    for (size_t i = first; i < last; ++i) switched[i]->Create();
    for (size_t i = first; i < last; ++i) switched[i]->Run();
    // Cut back, not cleared: if the third of 3 components switches on an object with 2, those take
    // places 3 and 4 and are gone again when the outer loop goes on. Growth may move the vector,
    // so the loops use indices.
    switched.resize(first);
}

void SceneObject::Deactivate() {
    const size_t first = switched.size();
    MarkActive(false, switched);
    const size_t last = switched.size();
    for (size_t i = first; i < last; ++i)
        if (!switched[i]->owner->activeInHierarchy)
            switched[i]->Rest();  // unless a hook switched it on again
    switched.resize(first);
    // Asked again after the hooks, since one of them may have switched the object back on. Only
    // routines are stopped here.
    if (!activeInHierarchy && AnythingWaiting()) Routine::StopAll(*this);
}

bool SceneObject::AnythingWaiting() const {
    if (waiting) return true;
    for (const SceneObject* child : Children())
        if (child->AnythingWaiting()) return true;
    return false;
}

void Component::Create() {
    if (created || ending || !owner->activeInHierarchy) return;
    // Set before the hook, so that a hook that leads back here doesn't run twice.
    created = true;
    Guard(this, "OnCreate", [&] { OnCreate(); });
}

void Component::Run() {
    Create();
    if (ending) return;
    // Reached even when the component is switched off, so it then has its created hook but no
    // enabled one. A component destroyed after its created hook but before this line stays
    // incomplete and gets no OnDestroy.
    complete = created;
    if (running || !complete || !enabled || !owner->activeInHierarchy) return;
    // Set before OnEnable, so that a component that switches itself off in that hook still gets
    // its OnDisable.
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

// --- end ---------------------------------------------------------------------------------------------------

// Who goes while it is still being created hears nothing more.
void Component::SayGoodbye() {
    Rest();  // where another's disabled hook ends it, its own is still to come
    if (ending) return;
    // Set before OnDestroy, so that a call of Destroy from within that hook goes no further.
    ending = true;
    if (complete) Guard(this, "OnDestroy", [&] { OnDestroy(); });
}

void Component::Destroy() {
    Rest();
    if (ending) return;  // already, or by its own hook
    SayGoodbye();
    if (owner->waiting) {
        Calls::CancelAll(*this);
        Routine::StopAll(*this);
        Tween::StopAll(*this);
    }
    Schedule::Forget(*this);
    EndLife();
    // Taken off the list, or the destructor of its owner would delete it as well.
    std::erase(owner->components, this);
    Scenes::Bury(*this);
}

void SceneObject::Destroy() {
    SceneObject* self = this;
    DestroyAll({&self, 1});
}

void SceneObject::DestroyAll(std::span<SceneObject* const> objects) {
    std::vector<SceneObject*> all;
    for (SceneObject* object : objects) {
        if (object->ending) continue;
        // Marked before any hook runs: a hook that destroys the object again is passed over here,
        // and none can switch it on.
        object->ending = true;
        if (object->activeInHierarchy) object->Deactivate();
        if (!object->IsDestroyed())
            object->CollectEnding(all);  // unless a hook destroyed what it hangs below
    }
    // First the hooks of all, so that each still finds the others.
    for (SceneObject* object : all)
        for (size_t i = 0; i < object->components.size(); ++i) object->components[i]->SayGoodbye();
    for (SceneObject* object : all) object->End();
    for (SceneObject* object : all) {
        // An object whose parent ended too stays attached and is deleted by the parent's
        // destructor. With A above B, only A is unhooked and buried; B goes with it.
        if (object->parent && object->parent->IsDestroyed()) continue;
        std::erase(object->EditableSiblings(), object);
        object->parent = nullptr;
        Scenes::Bury(*object);
    }
}

void SceneObject::CollectEnding(std::vector<SceneObject*>& all) {
    ending = true;
    all.push_back(this);
    // Children are taken without a look at their own marks, so one whose end had begun is finished
    // along with its parent.
    for (SceneObject* child : Children()) child->CollectEnding(all);
}

void SceneObject::End() {
    if (waiting) {
        Calls::CancelAll(*this);
        Routine::StopAll(*this);
        Tween::StopAll(*this);
    }
    for (Component* component : components) {
        Schedule::Forget(*component);
        component->EndLife();
    }
    // Leaves the pool's free list, so that Take can't hand out a dead object.
    if (pool) pool->Forget(*this);
    EndLife();
}

void SceneObject::KeepAcrossScenes() {
    // Made a root first, because the end of a parent takes all its children along, kept or not.
    SetParent(nullptr);
    kept = true;
}

// --- searches ----------------------------------------------------------------------------------------------

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (SceneObject* child : Children()) {
        if (child->name != first) continue;
        if (slash == path.npos) return child;
        // For "Arm/Hand" the first part is "Arm", and "Hand" is then sought at any depth below it,
        // so Arm/Lower/Hand is found too. If this Arm has no Hand, the next child called Arm is
        // tried.
        if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    // Direct children go first; only then is the whole path tried below each of them. Inactive
    // objects are found as well.
    for (SceneObject* child : Children())
        if (SceneObject* found = child->FindChild(path)) return found;
    return nullptr;
}

template <class Test>
static SceneObject* FindActive(const std::vector<SceneObject*>& objects, const Test& test) {
    for (SceneObject* object : objects) {
        // Skips the whole branch, as nothing below an inactive object is active.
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
