// Something goes back along a road and takes along whom it meets: each enemy once, and only so many.
#pragma once

#include <vector>

#include "runtime/base/Math.h"

namespace varnholt {

class EnemyModel;

class Tow {
public:
    void Begin(int newMost, float newReach);                       // with nobody; reach: world units
    void TakeAlong(const runtime::Vector3& place, float seconds);  // whoever is near it, for that long
    void Pull(float way);                                          // all of them, that far back

    static bool CanBeTaken(const EnemyModel& enemy);

private:
    int most = 0;
    float reach = 0;
    std::vector<EnemyModel*> taken;
    std::vector<const EnemyModel*> met;
};

}  // namespace varnholt
