#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// The base of battle buttons that act on the second tap: the first one only arms them.
class GameplayButtonController : public Component {
public:
    virtual void OnClick() {}
};

}  // namespace varnholt
