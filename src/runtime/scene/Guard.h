// Every call from the runtime into game code goes through here: an exception is logged and ends that call only.
#pragma once

#include <exception>
#include <string_view>

namespace runtime {

class Component;
class Object;

// Call from inside a catch block. `where` says what was running, for example "OnStart".
void ReportException(const Component* component, std::string_view where);
void ReportListener(const Object* owner);  // the same for a listener of an event

template <class F>
void Guard(const Component* component, std::string_view where, F&& call) {
    try {
        call();
    } catch (...) {
        ReportException(component, where);
    }
}

}  // namespace runtime
