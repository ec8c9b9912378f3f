// Objects that are used again instead of being made anew: enemies, shots, effects. One facility serves all;
// an object finds its pool by itself, whoever took it.
#pragma once

#include <string_view>

#include "runtime/scene/SceneObject.h"

namespace runtime {

class Pool {
public:
    // Prepares `count` parked copies of an authored object, or of what `source` is a copy of. A known
    // name keeps its pool, which then holds so many more. Pools end with their scene.
    static Pool& Register(const SceneObject& source, int count);
    // The same for whoever may ask again and again: those that are parked already count.
    static Pool& Prepare(const SceneObject& source, int count);
    // By the name of its objects: "arrow(Clone)", or "arrow". None if there is no such pool.
    static Pool* Find(std::string_view name);
    // The pool of just this object, whatever others are called like it; made if there is none.
    static Pool& For(const SceneObject& source);

    // An active object whose created hook has run; it stands at `position` before its enabled hook does.
    SceneObject& Take(const Vector3& position);
    SceneObject& Take() { return Take({}); }
    // The same, but left inactive.
    SceneObject& TakeInactive();

    // Parks the object and drops its delayed calls, routines and tweens, and those of all below it.
    // Does nothing for one that is parked already; one that came from no pool is destroyed.
    static void GiveBack(SceneObject& object);
    static bool IsParked(const SceneObject& object) { return object.parked; }

    int FreeCount() const { return int(free.size()); }

private:
    friend class Scenes;
    friend class SceneObject;
    explicit Pool(const SceneObject& source) : source(source) {}
    static Pool& Make(const SceneObject& source);
    void Add();
    void Forget(SceneObject& object);  // it was destroyed
    static void DropEmpty();           // when a scene has ended

    const SceneObject& source;
    std::vector<SceneObject*> free;
    int members = 0;
};

}  // namespace runtime
