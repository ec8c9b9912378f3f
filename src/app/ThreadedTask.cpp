/*
 * Starts a task on a worker thread and keeps the checker, whose flag alone tells a routine when to
 * go on.
 */
#include "app/ThreadedTask.h"

namespace varnholt {

WaitForThreadedTaskWithChecker::WaitForThreadedTaskWithChecker(std::function<void()> task,
                                                               std::shared_ptr<TaskCompleteChecker> checker,
                                                               ThreadPriority priority)
    : checker(std::move(checker)) {
    runtime::Worker(std::move(task), priority);
}

}  // namespace varnholt
