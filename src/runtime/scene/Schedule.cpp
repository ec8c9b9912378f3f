#include "runtime/scene/Schedule.h"

#include <algorithm>
#include <map>
#include <vector>

#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"

namespace runtime {

namespace {

// The components of one order number. Each keeps its place for life; `stepping` is empty where one rests.
struct Steps {
    std::vector<Component*> members, stepping;
    size_t gone = 0;
};

std::map<int, Steps> lists[3];  // by order number; a step may add one, and the others stay where they are
std::vector<Component*> joining;

}  // namespace

void Schedule::Join(Component& component) {
    const ComponentType& type = *component.type;
    for (int phase = 0; phase < 3; ++phase) {
        if (!type.steps[phase] || component.steps[phase] >= 0) continue;
        Steps& steps = lists[phase][type.order];
        component.steps[phase] = int(steps.members.size());
        steps.members.push_back(&component);
        steps.stepping.push_back(nullptr);
    }
    if (!component.started || type.steps[Fixed] || type.steps[Frame] || type.steps[Late])
        joining.push_back(&component);
}

void Schedule::Rest(Component& component) {
    for (int phase = 0; phase < 3; ++phase)
        if (component.steps[phase] >= 0)
            lists[phase][component.type->order].stepping[size_t(component.steps[phase])] = nullptr;
}

void Schedule::Forget(Component& component) {
    for (int phase = 0; phase < 3; ++phase) {
        if (component.steps[phase] < 0) continue;
        Steps& steps = lists[phase][component.type->order];
        steps.members[size_t(component.steps[phase])] = nullptr;
        steps.stepping[size_t(component.steps[phase])] = nullptr;
        ++steps.gone;
        component.steps[phase] = -1;
    }
    std::replace(joining.begin(), joining.end(), &component, static_cast<Component*>(nullptr));
}

void Schedule::BeginFrame() {
    // Whoever joins in a started hook has its own in the next frame. `now` stays where Forget finds its entries.
    std::erase(joining, nullptr);
    const auto earlier = [](const Component* a, const Component* b) {
        return a->type->order < b->type->order;
    };
    if (!std::is_sorted(joining.begin(), joining.end(),
                        earlier))  // sorting needs memory, also when it has nothing to do
        std::stable_sort(joining.begin(), joining.end(), earlier);
    const size_t now = joining.size();
    for (size_t i = 0; i < now; ++i) {
        Component* component = joining[i];
        if (!component || !component->running) continue;  // it joins again when it becomes active
        for (int phase = 0; phase < 3; ++phase)
            if (component->steps[phase] >= 0)
                lists[phase][component->type->order].stepping[size_t(component->steps[phase])] = component;
        if (component->started) continue;
        component->started = true;
        Guard(component, "OnStart", [&] { component->OnStart(); });
    }
    joining.erase(joining.begin(), joining.begin() + long(now));
}

void Schedule::Run(Phase phase) {
    static constexpr void (Component::*hooks[])() = {&Component::OnFixedStep, &Component::OnFrame,
                                                     &Component::OnLateFrame};
    static constexpr std::string_view names[] = {"OnFixedStep", "OnFrame", "OnLateFrame"};
    for (auto& [order, steps] : lists[phase]) {
        size_t i = 0;
        Component* current = nullptr;
        // An exception ends one step only; the loop goes on behind it. By index, since a step may add members.
        while (i < steps.stepping.size()) {
            try {
                for (; i < steps.stepping.size(); ++i)
                    if ((current = steps.stepping[i])) (current->*hooks[phase])();
            } catch (...) {
                ReportException(current, names[phase]);
                ++i;
            }
        }
    }
}

void Schedule::EndFrame() {
    for (int phase = 0; phase < 3; ++phase) {
        for (auto& [order, steps] : lists[phase]) {
            if (steps.gone * 4 <= steps.members.size()) continue;
            size_t kept = 0;
            for (size_t i = 0; i < steps.members.size(); ++i) {
                if (!steps.members[i]) continue;
                steps.members[i]->steps[phase] = int(kept);
                steps.members[kept] = steps.members[i];
                steps.stepping[kept++] = steps.stepping[i];
            }
            steps.members.resize(kept);
            steps.stepping.resize(kept);
            steps.gone = 0;
        }
    }
}

}  // namespace runtime
