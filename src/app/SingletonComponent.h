// The base of managers that a scene has once: the battle state, the spawners, the interface roots.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Scenes.h"

namespace varnholt {

template <class T>
class SingletonComponent : public CustomComponent {
public:
    // The scene's manager: the first active one, else a new one. It goes with its scene.
    static T& Instance() {
        if (T* existing = Existing()) return *existing;
        if (Scenes::IsUnloading())
            throw std::logic_error(std::string(NameOf<T>()) +
                                   " asked for while its scene is being torn down");
        instance = &SceneObject::Create(std::string(NameOf<T>())).AddComponent<T>();
        return *instance;
    }
    // Never makes one. For destroyed hooks and for questions that should leave no trace.
    static T* Existing() {
        if (!instance && !Scenes::IsUnloading()) instance = SceneObject::FindFirst<T>();
        return instance;
    }

private:
    static inline Ref<T> instance;
};

}  // namespace varnholt
