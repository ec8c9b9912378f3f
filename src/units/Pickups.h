#pragma once

#include "app/CustomComponent.h"

namespace runtime {
class WorldText;
}

namespace varnholt {

// "+ 3" floats up where something was won, and goes. It stands on an effect.
class DroppedAmount : public CustomComponent {
public:
    float lifeTime = 1;  // seconds
    Ref<WorldText> amountText;

    void Init(Vector2 place, int amount);
};

// Gems of an enemy.
class GemController : public DroppedAmount {};

// Gold of the fisherman.
class DroppedGoldController : public DroppedAmount {};

}  // namespace varnholt
