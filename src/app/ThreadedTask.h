// Work on another thread, and the wait for it in a routine:
//
//     const auto checker = std::make_shared<TaskCompleteChecker>();
//     co_await WaitForThreadedTaskWithChecker([=] { ...; checker->isTaskCompleted = true; }, checker,
//     ThreadPriority::Lowest);
#pragma once

#include <atomic>
#include <functional>
#include <memory>

#include "runtime/time/Routine.h"

namespace varnholt {

// Set by the task or by a callback that the task leaves behind, whatever the outcome: else the routine waits
// for ever.
struct TaskCompleteChecker {
    std::atomic<bool> isTaskCompleted = false;
};

enum class ThreadPriority { Lowest, Normal, Highest };

class WaitForThreadedTaskWithChecker {
public:
    // Starts the task at once. It must not touch scene objects; what it raises is logged.
    WaitForThreadedTaskWithChecker(std::function<void()> task, std::shared_ptr<TaskCompleteChecker> checker,
                                   ThreadPriority priority);

    bool keepWaiting() const { return !checker->isTaskCompleted; }
    operator runtime::Until() const {
        return {[wait = *this] { return !wait.keepWaiting(); }};
    }

private:
    std::shared_ptr<TaskCompleteChecker> checker;
};

}  // namespace varnholt
