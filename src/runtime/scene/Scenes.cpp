/*
 * Replaces one scene by another in two stages. Load only checks a name and keeps it in `next`;
 * ChangeIfAsked later destroys the old objects, copies the scene's template, makes its children
 * the roots, runs their hooks and then calls the listeners. Objects handed to Bury wait in a list
 * until FreeBuried deletes them, which UnloadAll also does before the new objects are made.
 */
#include "runtime/scene/Scenes.h"

#include <algorithm>
#include <utility>

#include "runtime/base/Log.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"

namespace runtime {

struct Listener {
    Ref<Object> owner;
    std::function<void()> loaded;
};
static std::vector<Listener> listeners;
static std::vector<Object*> buried;

bool Scenes::Load(std::string name) {
    if (IsLoading()) return false;
    if (!Template::Exists("Scenes/" + name)) {
        Log::Error("there is no scene \"" + name + "\"");
        return false;
    }
    // `next` is also the mark that a change is waiting: IsLoading stays true until ChangeIfAsked
    // empties it.
    next = std::move(name);
    return true;
}

void Scenes::OnLoaded(Object& owner, std::function<void()> loaded) {
    listeners.push_back({&owner, std::move(loaded)});
}

void Scenes::UnloadAll() {
    unloading = true;
    // Again for what the last hooks made, within reason.
    for (int i = 0; i < 10; ++i) {
        std::vector<SceneObject*> roots = SceneObject::Roots();
        std::erase_if(roots, [](const SceneObject* root) { return root->kept; });
        SceneObject::DestroyAll(roots);
    }
    Pool::DropEmpty();
    FreeBuried();
    unloading = false;
}

void Scenes::ChangeIfAsked() {
    if (next.empty()) return;
    UnloadAll();
    active = std::exchange(next, {});  // the created hooks may ask for yet another scene
    ++count;

    // All objects exist before the first hook runs, so that each finds the others.
    try {
        SceneObject& whole = Template::DormantCopy(Template::Load("Scenes/" + active));
        std::vector<SceneObject*> roots;
        // The children leave the outer copy before it is deleted, and lose it as their parent
        // below, so that no root keeps a pointer to it.
        roots.swap(whole.children);
        delete &whole;
        for (SceneObject* root : roots) {
            root->parent = nullptr;
            root->EditableSiblings().push_back(root);
        }
        for (SceneObject* root : roots) root->TellAllPlaced();
        SceneObject::Activate(roots, true);
    } catch (const std::exception& error) {
        Log::Error("scene \"" + active + "\": " + error.what());
    }
    std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
    // By index and with a copy of the function, since a listener may call OnLoaded, and a growing
    // vector moves its entries.
    for (size_t i = 0; i < listeners.size(); ++i)
        if (listeners[i].owner) Guard(listeners[i].owner, "scene loaded", std::function(listeners[i].loaded));
}

void Scenes::Bury(Object& object) { buried.push_back(&object); }

void Scenes::FreeBuried() {
    if (buried.empty()) return;
    Routine::DropStopped();
    std::vector<Object*> now;
    // Taken out first, so that a Bury during the deletions adds to another list than the one being
    // walked.
    now.swap(buried);
    for (Object* object : now) {
        if (auto* component = dynamic_cast<Component*>(object))
            delete component;
        else
            delete static_cast<SceneObject*>(object);
    }
}

}  // namespace runtime
