// Work beside the main thread, so that long work doesn't hold up the frames:
//
//     const Worker worker([data] { data->Unpack(); });
//     co_await worker;
//
// The work must not touch scene objects or anything else that the main thread uses meanwhile. An exception in
// it is logged and ends it.
#pragma once

#include <atomic>
#include <functional>
#include <memory>

namespace runtime {

class Worker {
public:
    enum class Priority { Lowest, Normal, Highest };

    Worker() = default;  // nothing to do, so it is done
    explicit Worker(std::function<void()> work, Priority priority = Priority::Normal);

    // When it answers true, all that the work has written can be read.
    bool IsDone() const { return !done || done->load(std::memory_order_acquire); }

    // The program ends only when all work has; long work asks now and then and stops early.
    static bool IsProgramEnding();

private:
    std::shared_ptr<std::atomic<bool>> done;
};

}  // namespace runtime
