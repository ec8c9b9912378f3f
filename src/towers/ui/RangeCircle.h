// Circles on the ground that show how far something reaches.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// Around a tower, or around the place where one would stand. A battle has one, see
// GameplayManager::CurrentTowerRange.
class TowerRangeController : public Component {
public:
    Ref<Transform> target;  // it follows it

    static TowerRangeController& Current();
    void SetRangeAttackMax(Transform& around, float size);  // shows it; `size` is the radius in world units
    void HideRange();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    float originSize = 1;  // of its picture
};

class RangeCircleController : public Component {
public:
    void SetSize(float size);  // the radius
    float Size() const { return size; }

private:
    float size = 0;
};

}  // namespace varnholt
