#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

namespace varnholt {

// The base of managers that live from the first scene to the end of the program. The first one stays; copies
// that later scenes bring along destroy their own objects.
template <class T>
class PersistentComponent : public CustomComponent {
public:
    // Raises MissingReference before there is one, unless the class names its template: `kTemplate`.
    static T& Instance() {
        if constexpr (requires { T::kTemplate; })
            if (!instance && !Scenes::IsUnloading()) SceneObject::Copy(Template::Load(T::kTemplate));
        return *instance;
    }
    static T* Existing() { return instance; }

protected:
    virtual void OnFirstCreate() {}  // in place of OnCreate: never runs for a copy

private:
    void OnCreate() final {
        if (instance) {
            object().Destroy();
            return;
        }
        instance = static_cast<T*>(this);
        object().KeepAcrossScenes();
        OnFirstCreate();
    }

    static inline Ref<T> instance;
};

}  // namespace varnholt
