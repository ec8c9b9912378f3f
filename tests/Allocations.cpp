#include "Allocations.h"

#include <cstdlib>
#include <new>

#include "runtime/storage/Files.h"
#include "save/WholeStep.h"

static thread_local int count = 0;

#ifdef __SANITIZE_ADDRESS__

// The sanitizer has an allocator of its own, which tells of each block.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onNew)(const volatile void*, size_t),
                                                         void (*onFree)(const volatile void*));
static const int installed = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});

#else

// Where GCC sees inside only one of a pair, it takes them for strangers.
[[gnu::noinline]] void* operator new(size_t size) {
    ++count;
    if (void* block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* block) noexcept { std::free(block); }
[[gnu::noinline]] void operator delete(void* block, size_t) noexcept { std::free(block); }

#endif

int AllocationsDuring(const std::function<void()>& action) {
    // The game notes when the disk has the last step. It shall do so now.
    runtime::Files::WaitForDisk();
    varnholt::WholeStep::End();
    const int before = count;
    action();
    return count - before;
}
