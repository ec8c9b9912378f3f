// The common base of the game's components. It adds the game's own names for delayed calls.
#pragma once

#include "app/OrderedEventDispatcher.h"
#include "runtime/scene/Component.h"

namespace varnholt {

using namespace runtime;
using ORU::Core::Architecture::OrderedEventDispatcher;

class CustomComponent : public Component {
public:
    // Runs a method of this component after `delay` seconds of game time, in a later frame at the earliest.
    template <class T>
    void CustomInvoke(void (T::*method)(), float delay) {
        Invoke(method, delay);
    }
    template <class T>
    void CustomInvokeRepeating(void (T::*method)(), float delay, float period) {
        InvokeRepeating(method, delay, period);
    }
    // Drops all runs of that method that are still to come.
    template <class T>
    void CustomCancelInvoke(void (T::*method)()) {
        CancelInvoke(method);
    }
};

}  // namespace varnholt
