// The standard hook field of components: lists of calls that scenes and templates fill. In data:
//
//     "onClick": ["Popup: Close", "Sounds: PlayClick"]       one list of two calls
//     "steps": [["Hand: Show"], ["Hand: Hide", "Next: Show"]]  two lists
#pragma once

#include "runtime/base/Data.h"
#include "runtime/scene/EventList.h"

namespace runtime {
class Copying;
class Reading;
}  // namespace runtime

namespace varnholt::ORU::Core::Architecture {

class OrderedEventDispatcher {
public:
    std::vector<runtime::EventList>& Listeners() { return listeners; }
    int EventListsCount() const { return int(listeners.size()); }  // empty lists included
    int FinalListenersCount() const;                               // all calls of all lists

    // Each list completes before the next one begins. An exception ends all and reaches the caller.
    void Dispatch() const {
        for (size_t i = 0; i < listeners.size(); ++i) listeners[i].Invoke();
    }

private:
    std::vector<runtime::EventList> listeners;
};

void ReadValue(const runtime::Data& data, OrderedEventDispatcher& value, runtime::Reading& reading);
void Relink(OrderedEventDispatcher& value, const runtime::Copying& copying);

}  // namespace varnholt::ORU::Core::Architecture
