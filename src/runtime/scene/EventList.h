// An ordered list of stored calls, filled by authored data: what happens when a button is tapped, when a
// unit dies, when an animation reaches a frame. In data each call is one line:
//
//     "Popup: PopupController.Close"       component and operation of the object named Popup
//     "Popup: SetActive(false)"            operation of the object itself, with a fixed argument
//     "PopupController.Close"              of the object that the list belongs to, else of the next one above that
//                                          has such a component
//     "Close"                              of whatever component of the same object has it
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "runtime/base/Math.h"
#include "runtime/scene/Object.h"

namespace runtime {

class Call;
class ComponentType;

using Argument = std::variant<std::monostate, bool, int, float, std::string, Ref<Object>, Color>;

struct StoredCall {
    Ref<Object> target;                     // a component or a scene object
    const ComponentType* single = nullptr;  // instead: the class whose one instance is called
    const Call* call = nullptr;
    Argument argument;

    void operator()() const;
};

class EventList {
public:
    std::vector<StoredCall> calls;

    // Runs the calls in their order. A target that is gone is skipped; an exception ends the list and
    // reaches the caller.
    void Invoke() const {
        for (size_t i = 0; i < calls.size(); ++i) calls[i]();
    }
    int Count() const { return int(calls.size()); }
};

}  // namespace runtime
