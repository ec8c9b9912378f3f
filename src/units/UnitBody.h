#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// Fits a unit to its figure: the box that a finger can tap, and the points where effects and health bars
// hang.
class UnitBody : public CustomComponent {
public:
    Ref<Transform> head, middle, underside;

protected:
    void OnCreate() override;
};

}  // namespace varnholt
