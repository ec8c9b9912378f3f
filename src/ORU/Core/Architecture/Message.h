#pragma once

#include <any>
#include <string>

#include "runtime/scene/Object.h"

namespace varnholt::ORU::Core::Architecture {

// What one object has to tell others.
struct MessageCreator {
    std::any content;
    runtime::Ref<runtime::Object> sender;
    std::string subject;
};

}  // namespace varnholt::ORU::Core::Architecture
