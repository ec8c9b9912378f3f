// Every call from the runtime into game code goes through here: an exception is logged and ends that call only.
#pragma once

#include <exception>
#include <string_view>

namespace runtime {

class Object;

// Call from inside a catch block. `owner` is a component, a scene object or none; `where` says what was running,
// for example "OnStart".
void ReportException(const Object* owner, std::string_view where);

template <class F>
void Guard(const Object* owner, std::string_view where, F&& call) {
    try {
        call();
    } catch (...) {
        ReportException(owner, where);
    }
}

}  // namespace runtime
