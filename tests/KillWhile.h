#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>

#include "runtime/storage/Files.h"

// Whether the other process has written something, or has ended.
inline bool HasBegun(pid_t child, const std::atomic<int>& done) {
    constexpr int kPatience = 100'000;  // tenths of a millisecond
    for (int i = 0; i < kPatience; ++i, usleep(100))
        if (done > 0 || waitpid(child, nullptr, WNOHANG) != 0) return true;
    return false;
}

// Runs `write(1)`, `write(2)` and so on in a process of its own, kills it at some moment, and answers the
// number of the last write that was complete.
template <class Write>
int KillWhile(Write write) {
    runtime::Files::WaitForDisk();  // its thread would be missing in the other process
    void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto& done = *new (shared) std::atomic<int>(0);
    const auto begin = [&] {
        const pid_t child = fork();
        if (child != 0) return child;
        try {
            for (int i = 1;; ++i) {
                write(i);
                done = i;
            }
        } catch (...) {
            _exit(1);
        }
    };
    pid_t child = begin();
    // Another thread may have held the allocator's lock just then: that process waits for it for ever.
    while (!HasBegun(child, done)) {
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        child = begin();
    }
    static useconds_t wait = 0;
    usleep(wait = (wait + 137) % 3000);
    EXPECT_EQ(kill(child, SIGKILL), 0) << "it ended by itself";
    waitpid(child, nullptr, 0);
    const int last = done;
    munmap(shared, sizeof(int));
    return last;
}
