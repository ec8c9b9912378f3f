// How often memory is asked for while something runs: in a quiet frame of the game, never.
#pragma once

#include <cstddef>
#include <optional>

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onNew)(const volatile void*, size_t),
                                                         void (*onFree)(const volatile void*))
    __attribute__((weak));

// None if the program was built without the sanitizers, which count.
template <class Action>
std::optional<int> AllocationsDuring(Action action) {
    static int count = 0;
    static const bool counts =
        __sanitizer_install_malloc_and_free_hooks &&
        __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++count; },
                                                  [](const volatile void*) {});
    const int before = count;
    action();
    return counts ? std::optional(count - before) : std::nullopt;
}
