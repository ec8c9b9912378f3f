// Loading scenes, one in place of the other. A scene is a template below Resources/Scenes whose children become
// the roots of the scene.
#pragma once

#include <functional>
#include <string>

#include "runtime/scene/SceneObject.h"

namespace runtime {

class Scenes {
public:
    // The scene changes between two frames. All objects go, except those kept across scenes; then the
    // created and enabled hooks of the new ones run, then the listeners of Loaded, and started hooks in the
    // next frame. A request made while another waits is ignored and answered with false.
    static bool Load(std::string name);
    static bool IsLoading() { return !next.empty(); }
    static const std::string& Active() { return active; }  // the new one already while it is being created
    static int Count() { return count; }                   // how many there have been, repeated ones included
    static bool IsUnloading() { return unloading; }        // then nothing may be created

    // `loaded` is called after each scene's created hooks while `owner` lives.
    static void OnLoaded(Object& owner, std::function<void()> loaded);

private:
    friend class App;
    friend class Component;
    friend class SceneObject;
    static void ChangeIfAsked();
    static void UnloadAll();
    static void Bury(Object& object);  // frees it when the frame is over
    static void FreeBuried();

    static inline std::string next, active;
    static inline int count = 0;
    static inline bool unloading = false;
};

}  // namespace runtime
