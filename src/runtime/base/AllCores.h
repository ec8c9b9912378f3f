// Spreads work over all cores of the processor.
#pragma once

#include <cstddef>
#include <functional>

namespace runtime {

// Calls `work` with each number below `count`, in no certain order, and returns when all is done. `work` itself can't
// spread anything: it would wait for itself.
void OnAllCores(size_t count, const std::function<void(size_t)>& work);

}  // namespace runtime
