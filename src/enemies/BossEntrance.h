#pragma once

#include "enemies/EnemyController.h"

namespace varnholt {

// For a boss's template: everybody looks at him when he comes. Whatever stood on the map in his place until now is gone.
class BossEntrance : public EnemyController {
public:
    float figureTime = 0;  // seconds that the figure on the map needs to wake up; 0: it vanishes at once

    void OnAppear() override;

private:
    void LookAtHim();
    void LookAway();
};

}  // namespace varnholt
