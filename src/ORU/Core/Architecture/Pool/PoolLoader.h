#pragma once

#include <string_view>

#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"

namespace varnholt::PoolLoader {

// Prepares a pool of the template at that path, for objects taken by name: one copy waits there, and so many
// more if the pool is new.
inline void InitPool(std::string_view objectPath, int instancesToPreallocate) {
    if (!runtime::Template::Exists(objectPath))
        throw runtime::DataError("there is no template \"" + std::string(objectPath) + "\"");
    const runtime::SceneObject& source = runtime::Template::Load(objectPath);
    const bool isNew = !runtime::Pool::Find(source.name);
    runtime::Pool::Register(source, isNew ? instancesToPreallocate + 1 : 1);
}

}  // namespace varnholt::PoolLoader
