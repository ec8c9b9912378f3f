/*
 * Keeps helper threads waiting and lets them and the caller draw numbers from one shared counter
 * until none is left. Do publishes a job under `mutex`, and `busy` counts the helpers that have
 * joined it. Do returns only when `busy` is back to zero, so no helper still uses the caller's
 * function or meets the counter of the next job.
 */
#include "runtime/base/AllCores.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace runtime {

namespace {

// Threads that stay, since each frame needs them, and to begin them takes long.
class Crew {
public:
    Crew() {
        // The caller works too, so 8 cores give 7 helpers. With 1, or 0 for unknown, the caller
        // does it all.
        for (unsigned i = std::thread::hardware_concurrency(); i > 1; --i)
            helpers.emplace_back([this](const std::stop_token& end) { Help(end); });
    }

    void Do(size_t numbers, const std::function<void(size_t)>& what) {
        const std::scoped_lock alone(caller);
        std::unique_lock lock(mutex);
        work = &what, count = numbers, next = 0;
        lock.unlock();
        wake.notify_all();
        TakeNumbers(what);
        lock.lock();
        work = nullptr;  // whoever wakes only now comes too late
        done.wait(lock, [&] { return busy == 0; });
    }

private:
    void TakeNumbers(const std::function<void(size_t)>& what) {
        for (size_t i; (i = next++) < count;) what(i);
    }
    void Help(const std::stop_token& end) {
        std::unique_lock lock(mutex);
        while (wake.wait(lock, end, [&] { return work != nullptr; })) {
            const std::function<void(size_t)>& what = *work;
            ++busy;
            lock.unlock();
            TakeNumbers(what);
            lock.lock();
            work = nullptr;
            if (--busy == 0) done.notify_one();
        }
    }

    std::mutex caller, mutex;
    std::condition_variable_any wake;
    std::condition_variable done;
    const std::function<void(size_t)>* work = nullptr;  // as long as there are numbers left
    size_t count = 0;
    std::atomic<size_t> next = 0;
    int busy = 0;
    // Declared last and so destroyed first: the threads are stopped and joined while the mutex and
    // conditions still exist.
    std::vector<std::jthread> helpers;
};

}  // namespace

void OnAllCores(size_t count, const std::function<void(size_t)>& work) {
    static Crew crew;
    crew.Do(count, work);
}

}  // namespace runtime
