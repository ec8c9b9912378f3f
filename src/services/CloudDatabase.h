// What the cloud must be able to do: it keeps one tree of values, wherever that is. Requests reach it beside the main
// thread, one after the other in the order in which they were made. It answers each of them once, at once or later, on
// any thread; or never, if it is such a cloud.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "runtime/base/Data.h"

namespace varnholt {

// Of a single place. Some texts that shall become one come from other players, and could lead elsewhere.
inline bool IsCloudKey(std::string_view text) {
    return !text.empty() && text.find_first_of("/.#$[]") == text.npos;
}

struct CloudAnswer {
    bool isFaulted = false;
    std::string json;  // of what was read; empty where there is nothing
};

class CloudDatabase {
public:
    using Answer = std::function<void(CloudAnswer)>;
    using Change = std::function<void(runtime::Data& value)>;  // of what stands there, or of none

    virtual ~CloudDatabase() = default;
    // Paths such as "Tournament/Groupinfo/7" begin at the root, which is the empty one.
    virtual void Read(const std::string& path, const Answer& answer) = 0;
    virtual void Write(const std::string& path, const runtime::Data& value, const Answer& answer) = 0;
    // Several values at once, or none of them, each by its path below `path`.
    virtual void Update(const std::string& path, const std::map<std::string, runtime::Data>& values,
                        const Answer& answer) = 0;
    // Nobody else changes the value meanwhile. May be tried more than once.
    virtual void Transact(const std::string& path, const Change& change, const Answer& answer) = 0;
};

}  // namespace varnholt
