#include "runtime/time/Worker.h"

#include <SDL_thread.h>

#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "runtime/scene/Guard.h"

namespace runtime {

namespace {

std::atomic<bool> ending = false;

// Never destroyed: the last thread may still hold it when the program ends.
struct Running {
    std::mutex mutex;
    std::condition_variable changed;
    int count = 0;

    void Add(int more) {
        const std::lock_guard lock(mutex);
        count += more;
        changed.notify_all();
    }
    void WaitForAll() {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return count == 0; });
    }
};

Running& All() {
    static Running& running = *[] {
        std::atexit([] {
            ending = true;
            All().WaitForAll();
        });
        return new Running;
    }();
    return running;
}

}  // namespace

bool Worker::IsProgramEnding() { return ending; }

Worker::Worker(std::function<void()> work, Priority priority)
    : done(std::make_shared<std::atomic<bool>>(false)) {
    All().Add(1);
    std::thread([work = std::move(work), done = done, priority]() mutable {
        static constexpr SDL_ThreadPriority priorities[] = {
            SDL_THREAD_PRIORITY_LOW, SDL_THREAD_PRIORITY_NORMAL, SDL_THREAD_PRIORITY_HIGH};
        SDL_SetThreadPriority(priorities[int(priority)]);
        Guard(nullptr, "worker", work);
        work = nullptr;    // what it holds goes before it counts as done
        SDL_TLSCleanup();  // as does what SDL noted for this thread, such as a priority that the system refused
        done->store(true, std::memory_order_release);
        All().Add(-1);
    }).detach();
}

}  // namespace runtime
