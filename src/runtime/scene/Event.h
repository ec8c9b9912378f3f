// Listeners in code: called in the order in which they were added. A listener ends with its owner, and may add or
// remove others, itself included, while it is called. An exception ends that one listener's call only.
#pragma once

#include <functional>
#include <vector>

#include "runtime/scene/Guard.h"
#include "runtime/scene/Object.h"

namespace runtime {

template <class... A>
class Event {
public:
    using Call = std::function<void(A...)>;

    // For owners that are no Objects, such as process-wide tables, leave the owner out; they stay for ever.
    void Add(Object& owner, Call listener) { Join({&owner, true, std::move(listener)}); }
    void Add(Call listener) { Join({nullptr, false, std::move(listener)}); }
    template <class T, class Base>
    void Add(T& owner, void (Base::*method)(A...)) {
        Add(owner, [&owner, method](A... arguments) { (owner.*method)(arguments...); });
    }
    void Remove(const Object& owner) {
        for (auto* all : {&listeners, &added})
            for (Listener& listener : *all)
                if (listener.owner.Get() == &owner) listener.removed = true;
        if (depth == 0) Tidy();
    }

    void operator()(A... arguments) {
        ++depth;
        for (Listener& listener : listeners) {
            if (!listener.IsAlive()) continue;
            try {
                listener.call(arguments...);
            } catch (...) {
                ReportException(listener.owner, "event listener");
            }
        }
        if (--depth == 0) Tidy();
    }

private:
    struct Listener {
        Ref<Object> owner;
        bool owned = false;
        Call call;
        bool removed = false;
        bool IsAlive() const { return !removed && (!owned || owner); }
    };
    // While it is raised the list stays as it is: those who join wait, those who leave are only marked.
    void Join(Listener listener) { (depth ? added : listeners).push_back(std::move(listener)); }
    void Tidy() {
        std::erase_if(listeners, [](const Listener& listener) { return !listener.IsAlive(); });
        for (Listener& listener : added) listeners.push_back(std::move(listener));
        added.clear();
    }

    std::vector<Listener> listeners, added;
    int depth = 0;
};

}  // namespace runtime
