#pragma once

#include "enemies/EnemyController.h"
#include "runtime/time/Routine.h"

namespace varnholt {

// For a moment everybody looks at a boss, and the interface makes room.
void LookAtBoss(const EnemyModel& boss);

// For a boss's template: everybody looks at him when he comes. Whatever stood on the map in his place until now is
// gone.
class BossEntrance : public EnemyController {
public:
    float figureTime = 0;  // seconds that the figure on the map needs to wake up; 0: it vanishes at once

    void OnAppear() override;

private:
    void WakeUp();
};

// For parts of the interface at the upper edge: a boss who passes behind them shows through.
class ShowsBosses : public Component {
protected:
    void OnFrame() override;
};

// A beaten boss leaves fluff by the armful and a shower of coins.
class BossFarewell : public EnemyController {
public:
    float delay = 0;  // seconds from his end

    void Initialize() override;

private:
    Routine Farewell();
};

}  // namespace varnholt
