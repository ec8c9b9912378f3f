#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// Counts the power-ups used in a tournament battle, which allows only so many.
class PowerupItemData : public CustomComponent {
public:
    int totalPowerupItemUsed = 0;

    void InitValue() { totalPowerupItemUsed = 0; }
    int Left() const;  // that may still be used
};

}  // namespace varnholt
