// Delayed calls of a component's own methods. Components use them through Invoke and CancelInvoke.
#pragma once

namespace runtime {

class Component;
class SceneObject;
using Method = void (Component::*)();

class Calls {
public:
    static void Add(Component& owner, Method method, float delay, float period);  // period below 0: once
    static void Cancel(const Component& owner, Method method);
    static void CancelAll(const Component& owner);
    static void CancelAll(const SceneObject& object);  // of this object and all below

private:
    friend class App;
    static void Frame();
    static void Drop(Component*& owner);
};

}  // namespace runtime
