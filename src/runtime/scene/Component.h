// The base of all behaviour in a scene. A component overrides the hooks it needs; the others cost nothing.
// An exception that leaves a hook is logged with object and component and ends that call only.
#pragma once

#include "runtime/scene/Guard.h"
#include "runtime/scene/SceneObject.h"
#include "runtime/time/Calls.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Routine.h"

namespace runtime {

class Collider;

class Component : public Object {
public:
    SceneObject& object() const { return *owner; }
    Transform& transform() const { return *owner; }
    const ComponentType& Type() const { return *type; }

    void SetEnabled(bool on);
    bool IsEnabled() const { return enabled; }
    bool IsActiveAndEnabled() const { return enabled && owner->IsActive(); }
    void SetActive(bool active) { owner->SetActive(active); }
    void Destroy();  // this component alone

    template <class T>
    T* GetComponent() const {
        return owner->GetComponent<T>();
    }
    template <class T>
    T& Ensure() const {
        return owner->Ensure<T>();
    }
    template <class T>
    T* GetComponentInChildren(bool withInactive = false) const {
        return owner->GetComponentInChildren<T>(withInactive);
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool withInactive = false) const {
        return owner->GetComponentsInChildren<T>(withInactive);
    }

    // Hooks, in the order of a life.
    virtual void OnPlaced() {}     // new here, or below another parent than before; also while inactive
    virtual void OnCreate() {}     // once, when the object first becomes active
    virtual void OnEnable() {}     // each time it becomes active and enabled
    virtual void OnStart() {}      // once, before the first frame step
    virtual void OnFixedStep() {}  // none, one or several in a frame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after the frame steps and tweens of all
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    virtual void OnAppPause(bool /*paused*/) {}
    virtual void OnAppFocus(bool /*focused*/) {}
    virtual void OnAppQuit() {}

    // A collider of this object: what first touched it, and what the finger does with it.
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    virtual void OnPointerDown() {}
    virtual void OnPointerUp() {}     // wherever the finger that went down here is lifted
    virtual void OnPointerClick() {}  // lifted over the same collider

    // Calls `method` once, after `delay` seconds of game time but never in this frame; also while the
    // object is inactive. An override is called in place of the method named.
    template <class T>
    void Invoke(void (T::*method)(), float delay) {
        Calls::Add(*this, static_cast<Method>(method), delay, -1);
    }
    template <class T>
    void InvokeRepeating(void (T::*method)(), float delay, float period) {
        Calls::Add(*this, static_cast<Method>(method), delay, period);
    }
    template <class T>
    void CancelInvoke(void (T::*method)()) {
        Calls::Cancel(*this, static_cast<Method>(method));
    }
    void StopRoutines() { Routine::StopAll(*this); }

protected:
    Component() = default;
    ~Component() override = default;

private:
    friend class SceneObject;
    friend class Schedule;
    friend class Template;
    friend class Calls;
    friend class Scenes;

    void Create();
    void Run();  // enabled hook and its place in the frame
    void Rest();
    void SayGoodbye();

    SceneObject* owner = nullptr;
    const ComponentType* type = nullptr;
    bool enabled = true;
    bool created = false;
    bool complete = false;  // outlived the created hooks of its object
    bool running = false;   // its enabled hook has run, its disabled hook has not
    bool started = false;
    bool ending = false;
    int steps[3] = {-1, -1, -1};  // its places in the lists of the frame
    int calls = 0;                // delayed ones that it waits for
};

template <class T>
T* SceneObject::GetComponent() const {
    for (Component* component : components)
        if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
}

// Calls visit(component) for this object and all below until it answers true.
template <class Visit>
bool SceneObject::Each(bool withInactive, Visit&& visit) const {
    if (!withInactive && !activeInHierarchy) return false;
    for (size_t i = 0; i < components.size(); ++i)
        if (visit(components[i])) return true;
    for (const SceneObject* child : Children())
        if (child->Each(withInactive, visit)) return true;
    return false;
}

template <class T>
T* SceneObject::GetComponentInChildren(bool withInactive) const {
    T* found = nullptr;
    Each(withInactive,
         [&](Component* component) { return (found = dynamic_cast<T*>(component)) != nullptr; });
    return found;
}

template <class T>
T* SceneObject::GetComponentInParent() const {
    for (const Transform* t = this; t; t = t->Parent())
        if (T* found = t->object().GetComponent<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool withInactive) const {
    std::vector<T*> all;
    Each(withInactive, [&](Component* component) {
        if (T* found = dynamic_cast<T*>(component)) all.push_back(found);
        return false;
    });
    return all;
}

template <class... P, class... A>
void SceneObject::Tell(std::string_view hookName, void (Component::*hook)(P...), A&&... arguments) {
    const std::vector<Component*> told = components;  // by copy: the hook may change them
    for (Component* component : told)
        if (!component->IsDestroyed() && component->IsActiveAndEnabled())
            Guard(component, hookName, [&] { (component->*hook)(arguments...); });
}

template <class T>
T* SceneObject::FindFirst() {
    for (SceneObject* root : Roots())
        if (T* found = root->GetComponentInChildren<T>()) return found;
    return nullptr;
}

}  // namespace runtime

#include "runtime/scene/ComponentType.h"
