// What the runtime knows of a component class: its name in data, its hooks, and what it describes
// of itself (see Describe.h).
#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/scene/Component.h"

namespace runtime {

class Call;
class Field;
class Canvas;
class CanvasGroup;
class Control;
class Graphic;
class Mask;
class RectTransform;
class Renderer;

// What a class is in the trees of the interface, which are walked in every frame.
enum class ElementRole { None, Rect, Graphic, Control, Group, Mask, Canvas, Renderer };

// The class's name with its namespaces, without the outermost one: "HeroCamp::UpgradeButtonController".
template <class T>
constexpr std::string_view NameOf() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, std::min(name.rfind(';'), name.rfind(']')));
    for (std::string_view outer : {"runtime::", "varnholt::", "{anonymous}::", "(anonymous namespace)::"})
        if (name.starts_with(outer)) name.remove_prefix(outer.size());
    return name;
}

class ComponentType {
public:
    std::string name;
    const ComponentType* base = nullptr;  // whose fields and operations this class has, too
    int order = 0;                        // lower ones are created, started and stepped earlier
    bool steps[3] = {};                   // which of fixed, frame and late step it overrides
    ElementRole role = ElementRole::None;
    bool hearsPointer = false;         // overrides a hook for fingers
    Component* (*make)() = nullptr;    // none for abstract classes
    Component* (*single)() = nullptr;  // the one instance that event lists may name by class alone
    std::vector<std::unique_ptr<Field>> fields;
    std::vector<std::unique_ptr<Call>> calls;

    ComponentType();
    ~ComponentType();
    void Add(Field* field);
    void Add(Call* call);
    const Field* FindField(std::string_view name) const;
    const Call* FindCall(std::string_view name) const;

    static const ComponentType* Find(std::string_view name);  // described classes only
    static const std::vector<ComponentType*>& All();
    static void Register(ComponentType& type);

    template <class T>
    static ComponentType& Of() {
        static ComponentType& type = *new ComponentType(Make<T>());
        return type;
    }

private:
    template <class T>
    struct Hooks;
    ComponentType(ComponentType&&) noexcept;

    // A hook counts as overridden if naming it through T gives another type than through Component,
    // or is not allowed (an override is usually protected).
    template <class T>
    static constexpr bool OverridesFixedStep() {
        return !requires { requires std::is_same_v<decltype(&T::OnFixedStep), Method>; };
    }
    template <class T>
    static constexpr bool OverridesFrame() {
        return !requires { requires std::is_same_v<decltype(&T::OnFrame), Method>; };
    }
    template <class T>
    static constexpr bool OverridesLateFrame() {
        return !requires { requires std::is_same_v<decltype(&T::OnLateFrame), Method>; };
    }

    template <class T>
    static constexpr bool HearsPointer() {
        return !requires {
            requires std::is_same_v<decltype(&T::OnPointerDown), Method>;
            requires std::is_same_v<decltype(&T::OnPointerUp), Method>;
            requires std::is_same_v<decltype(&T::OnPointerClick), Method>;
        };
    }
    template <class T>
    static constexpr ElementRole RoleOf() {
        if (std::is_base_of_v<RectTransform, T>) return ElementRole::Rect;
        if (std::is_base_of_v<Graphic, T>) return ElementRole::Graphic;
        if (std::is_base_of_v<Control, T>) return ElementRole::Control;
        if (std::is_base_of_v<CanvasGroup, T>) return ElementRole::Group;
        if (std::is_base_of_v<Mask, T>) return ElementRole::Mask;
        if (std::is_base_of_v<Canvas, T>) return ElementRole::Canvas;
        if (std::is_base_of_v<Renderer, T>) return ElementRole::Renderer;
        return ElementRole::None;
    }

    template <class T>
    static ComponentType Make() {
        ComponentType type;
        type.name = NameOf<T>();
        type.steps[0] = OverridesFixedStep<T>();
        type.steps[1] = OverridesFrame<T>();
        type.steps[2] = OverridesLateFrame<T>();
        type.role = RoleOf<T>();
        type.hearsPointer = HearsPointer<T>();
        if constexpr (!std::is_abstract_v<T>) type.make = []() -> Component* { return new T; };
        return type;
    }
};

template <class T>
T& SceneObject::AddComponent() {
    return static_cast<T&>(AddComponent(ComponentType::Of<T>()));
}

template <class T>
T& SceneObject::Ensure() {
    T* found = GetComponent<T>();
    return found ? *found : AddComponent<T>();
}

}  // namespace runtime
