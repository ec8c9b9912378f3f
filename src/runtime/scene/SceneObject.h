// A thing in a scene: a place in the world with a name, a tag and components.
//
// Objects are made by Create or Copy, never by new. An object made active runs the created and enabled
// hooks of its components, and of all below it, before the call returns: parents before children,
// components in the order in which they stand. Started hooks follow before the next frame step.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "runtime/scene/Transform.h"

namespace runtime {

class Component;
class ComponentType;
class Pool;
class Template;

class SceneObject final : public Transform {
public:
    static SceneObject& Create(std::string name, Transform* parent = nullptr);
    // A copy of an authored object: of a template, or of whatever `source` itself was copied from, so that
    // nothing of its life so far comes along. It is named after its source plus "(Clone)".
    static SceneObject& Copy(const SceneObject& source, Transform* parent = nullptr);
    static SceneObject& Copy(const SceneObject& source, Transform* parent, const Vector3& localPosition);

    std::string name;
    std::string tag;
    std::string layer;

    void SetActive(bool active);
    bool IsActive() const { return activeInHierarchy; }
    bool IsActiveSelf() const { return activeSelf; }

    // The object ends now; its memory is freed when the frame is over.
    void Destroy();
    void KeepAcrossScenes();
    bool IsKeptAcrossScenes() const { return kept; }

    bool IsTemplate() const { return authored != nullptr; }  // it never lives; copies of it do

    // For messages: the names from the root down, with slashes.
    std::string Path() const;

    template <class T>
    T& AddComponent();
    Component& AddComponent(const ComponentType& type);
    const std::vector<Component*>& Components() const { return components; }

    // T may be a component class, a base of one, or an interface.
    template <class T>
    T* GetComponent() const;
    // For a component that the object can't do without. Where a damaged template lacks it, one with its first
    // values takes its place.
    template <class T>
    T& Ensure();
    template <class T>
    T* GetComponentInChildren(bool withInactive = false) const;  // itself first
    template <class T>
    T* GetComponentInParent() const;  // itself first
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool withInactive = false) const;

    // Calls a hook of all its components that are switched on.
    template <class... P, class... A>
    void Tell(std::string_view name, void (Component::*hook)(P...), A&&... arguments);

    // The object below this one with that name; "Arm/Hand" names a way down. None if there is none.
    SceneObject* FindChild(std::string_view path) const;

    // All roots of the loaded scenes, those kept across scenes included.
    static const std::vector<SceneObject*>& Roots();
    template <class T>
    static T* FindFirst();  // the first active component of that type in the scenes
    static SceneObject* FindByName(std::string_view name);
    static SceneObject* FindByTag(std::string_view tag);  // both: active ones only

    struct Authored;  // what only the objects of templates have; they never live

private:
    friend class App;
    friend class Transform;
    friend class Component;
    friend class Template;
    friend struct AuthoredAccess;
    friend class Pool;
    friend class Schedule;
    friend class Scenes;
    friend class Calls;
    friend class Routine;
    friend class Tween;

    explicit SceneObject(std::string name);
    ~SceneObject() override;

    Component& NewComponent(const ComponentType& type);
    void TellPlaced();     // its own components
    void TellAllPlaced();  // and those of all below
    void FollowParentActivity();
    // `byOrder`: components of lower order first, wherever they stand, as when a scene loads.
    static void Activate(std::span<SceneObject* const> objects, bool byOrder = false);
    void Deactivate();
    void MarkActive(bool active, std::vector<Component*>& below);
    bool AnythingWaiting() const;  // here or below
    static void DestroyAll(std::span<SceneObject* const> objects);
    void CollectEnding(std::vector<SceneObject*>& all);
    void End();
    void RequireAlive() const;
    template <class Visit>
    bool Each(bool withInactive, Visit&& visit) const;

    std::vector<Component*> components;
    bool activeSelf = true;
    bool activeInHierarchy = false;
    bool ending = false;
    bool kept = false;
    bool parked = false;  // waits in its pool
    int waiting = 0;      // delayed calls, routines and tweens that belong here
    Pool* pool = nullptr;
    const SceneObject* source = nullptr;  // the authored object that this one is a copy of
    std::unique_ptr<Authored> authored;
};

}  // namespace runtime

#include "runtime/scene/Component.h"
