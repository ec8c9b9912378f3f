// Work on another thread, and the wait for it in a routine:
//
//     const auto checker = std::make_shared<TaskCompleteChecker>();
//     const auto task = [=] { ...; checker->isTaskCompleted = true; };  // GCC 12 needs the name
//     co_await WaitForThreadedTaskWithChecker(task, checker, ThreadPriority::Lowest);
#pragma once

#include <atomic>
#include <functional>
#include <memory>

#include "runtime/time/Worker.h"

namespace varnholt {

// Set by the task or by a callback that the task leaves behind, whatever the outcome: else the routine waits
// for ever.
struct TaskCompleteChecker {
    std::atomic<bool> isTaskCompleted = false;
};

using ThreadPriority = runtime::Worker::Priority;

class WaitForThreadedTaskWithChecker {
public:
    // Starts the task at once. It must not touch scene objects; what it raises is logged.
    WaitForThreadedTaskWithChecker(std::function<void()> task, std::shared_ptr<TaskCompleteChecker> checker,
                                   ThreadPriority priority);

    bool keepWaiting() const { return !checker->isTaskCompleted; }
    bool IsDone() const { return !keepWaiting(); }  // what a routine asks

private:
    std::shared_ptr<TaskCompleteChecker> checker;
};

}  // namespace varnholt
