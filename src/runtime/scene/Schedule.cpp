#include "runtime/scene/Schedule.h"

#include <algorithm>

#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"

namespace runtime {

namespace {

// The components of one order number, in the order in which they joined. Who leaves leaves a hole.
struct Steps {
    int order;
    std::vector<Component*> components;
    size_t takingPart = 0;
    int holes = 0;
};

std::vector<Steps> lists[3];
std::vector<Component*> starting;

Steps& ListFor(int phase, int order) {
    auto& all = lists[phase];
    auto at = std::lower_bound(all.begin(), all.end(), order, [](const Steps& s, int o) { return s.order < o; });
    if (at == all.end() || at->order != order) at = all.insert(at, Steps{order, {}, 0, 0});
    return *at;
}

}  // namespace

void Schedule::Add(Component& component) {
    const ComponentType& type = *component.type;
    for (int phase = 0; phase < 3; ++phase) {
        if (!type.steps[phase]) continue;
        Steps& steps = ListFor(phase, type.order);
        component.steps[phase] = int(steps.components.size());
        steps.components.push_back(&component);
    }
    if (!component.started) starting.push_back(&component);
}

void Schedule::Remove(Component& component) {
    for (int phase = 0; phase < 3; ++phase) {
        int& index = component.steps[phase];
        if (index < 0) continue;
        Steps& steps = ListFor(phase, component.type->order);
        steps.components[size_t(index)] = nullptr;
        ++steps.holes;
        index = -1;
    }
    if (!component.started) std::replace(starting.begin(), starting.end(), &component, static_cast<Component*>(nullptr));
}

void Schedule::BeginFrame() {
    // Whoever joins in a started hook has its own in the next frame.
    static std::vector<Component*> now;
    now.swap(starting);
    std::stable_sort(now.begin(), now.end(), [](const Component* a, const Component* b) {
        return (a ? a->type->order : 0) < (b ? b->type->order : 0);
    });
    for (auto& all : lists)
        for (Steps& steps : all) steps.takingPart = steps.components.size();
    for (size_t i = 0; i < now.size(); ++i) {
        Component* component = now[i];
        if (!component || component->IsDestroyed() || component->started) continue;
        if (!component->running) continue;  // it joins again when it becomes active
        component->started = true;
        Guard(component, "OnStart", [&] { component->OnStart(); });
    }
    now.clear();
}

void Schedule::Run(Phase phase) {
    // By index: a step may add an order number and so move the lists.
    for (size_t k = 0; k < lists[phase].size(); ++k) {
        size_t i = 0;
        const auto run = [&](auto step) {
            for (; i < lists[phase][k].takingPart; ++i)
                if ((current = lists[phase][k].components[i])) (current->*step)();
        };
        // An exception ends one step only; the loop goes on behind it.
        while (i < lists[phase][k].takingPart) {
            try {
                run(phase == Fixed ? &Component::OnFixedStep : phase == Frame ? &Component::OnFrame : &Component::OnLateFrame);
            } catch (...) {
                ReportException(current, phase == Fixed ? "OnFixedStep" : phase == Frame ? "OnFrame" : "OnLateFrame");
                ++i;
            }
        }
    }
    current = nullptr;
}

void Schedule::EndFrame() {
    for (int phase = 0; phase < 3; ++phase) {
        for (Steps& steps : lists[phase]) {
            if (steps.holes * 4 <= int(steps.components.size())) continue;
            size_t kept = 0;
            for (Component* component : steps.components) {
                if (!component) continue;
                component->steps[phase] = int(kept);
                steps.components[kept++] = component;
            }
            steps.components.resize(kept);
            steps.holes = 0;
        }
    }
}

}  // namespace runtime
