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
    Component* (*make)() = nullptr;       // none for abstract classes
    Component* (*single)() = nullptr;     // the one instance that event lists may name by class alone
    std::vector<std::unique_ptr<Field>> fields;
    std::vector<std::unique_ptr<Call>> calls;

    ComponentType();
    ~ComponentType();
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
    static ComponentType Make() {
        ComponentType type;
        type.name = NameOf<T>();
        type.steps[0] = OverridesFixedStep<T>();
        type.steps[1] = OverridesFrame<T>();
        type.steps[2] = OverridesLateFrame<T>();
        if constexpr (!std::is_abstract_v<T>) type.make = []() -> Component* { return new T; };
        return type;
    }
};

template <class T>
T& SceneObject::AddComponent() {
    return static_cast<T&>(AddComponent(ComponentType::Of<T>()));
}

}  // namespace runtime
