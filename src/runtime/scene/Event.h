// Listeners in code: called in the order in which they were added. A listener ends with its owner, and may add or remove
// others, itself included, while it is called.
#pragma once

#include <functional>
#include <vector>

#include "runtime/scene/Object.h"

namespace runtime {

template <class... A>
class Event {
public:
    // For owners that are no Objects, such as process-wide tables, leave the owner out; they stay for ever.
    void Add(Object& owner, std::function<void(A...)> listener) { listeners.push_back({&owner, true, std::move(listener)}); }
    void Add(std::function<void(A...)> listener) { listeners.push_back({nullptr, false, std::move(listener)}); }
    template <class T, class Base>
    void Add(T& owner, void (Base::*method)(A...)) {
        Add(owner, [&owner, method](A... arguments) { (owner.*method)(arguments...); });
    }
    void Remove(const Object& owner) {
        for (Listener& listener : listeners)
            if (listener.owner.Get() == &owner) listener.call = nullptr;
    }

    void operator()(A... arguments) {
        // Those added during the call are not called by it.
        const size_t count = listeners.size();
        ++depth;
        struct Leave {
            Event& event;
            ~Leave() {
                if (--event.depth == 0) std::erase_if(event.listeners, [](const Listener& l) { return !l.IsAlive(); });
            }
        } leave{*this};
        for (size_t i = 0; i < count; ++i) {
            if (!listeners[i].IsAlive()) continue;
            const auto call = listeners[i].call;  // it may remove itself
            call(arguments...);
        }
    }

private:
    struct Listener {
        Ref<Object> owner;
        bool owned = false;
        std::function<void(A...)> call;
        bool IsAlive() const { return call && (!owned || owner); }
    };
    std::vector<Listener> listeners;
    int depth = 0;
};

}  // namespace runtime
