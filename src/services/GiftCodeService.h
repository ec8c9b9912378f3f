#pragma once

#include <functional>
#include <string>

#include "runtime/scene/Component.h"

namespace varnholt {

// Says what a gift code brings. Takes the request as JSON and answers in JSON; an answer without a bonus is a failure.
class GiftCodeService : public runtime::Component {
public:
    virtual void Post(const std::string& request, std::function<void(std::string answer)> callback) = 0;
};

}  // namespace varnholt
