#include "app/ThreadedTask.h"

#include <SDL_thread.h>

#include <thread>

#include "runtime/scene/Guard.h"

namespace varnholt {

WaitForThreadedTaskWithChecker::WaitForThreadedTaskWithChecker(std::function<void()> task,
                                                               std::shared_ptr<TaskCompleteChecker> checker,
                                                               ThreadPriority priority)
    : checker(std::move(checker)) {
    std::thread([task = std::move(task), priority] {
        static constexpr SDL_ThreadPriority priorities[] = {
            SDL_THREAD_PRIORITY_LOW, SDL_THREAD_PRIORITY_NORMAL, SDL_THREAD_PRIORITY_HIGH};
        SDL_SetThreadPriority(priorities[int(priority)]);
        runtime::Guard(nullptr, "threaded task", task);
    }).detach();
}

}  // namespace varnholt
