/*
 * Reads the lists of a dispatcher from data, counts their calls, and passes relinking after a copy
 * on to them.
 */
#include "app/OrderedEventDispatcher.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

int OrderedEventDispatcher::FinalListenersCount() const {
    int count = 0;
    for (const runtime::EventList& list : listeners) count += list.Count();
    return count;
}

void ReadValue(const runtime::Data& data, OrderedEventDispatcher& value, runtime::Reading& reading) {
    value.Listeners().clear();
    // The first item alone decides the form. An empty list leaves no event lists at all, and a
    // value that is no list is read as a single one.
    const bool severalLists = data.IsList() && !data.items.empty() && data.items.front().IsList();
    if (severalLists)
        runtime::ReadValue(data, value.Listeners(), reading);
    else if (!data.IsList() || !data.items.empty())
        runtime::ReadValue(data, value.Listeners().emplace_back(), reading);
}

void Relink(OrderedEventDispatcher& value, const runtime::Copying& copying) {
    runtime::Relink(value.Listeners(), copying);
}

}  // namespace varnholt::ORU::Core::Architecture
