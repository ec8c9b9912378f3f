// How an enemy behaves: it walks its way, rests, waits for who comes to fight it, strikes back, shoots, and
// holds still for its skills.
#pragma once

#include "units/StateMachine.h"

namespace varnholt {

class EnemyFsmController : public EntityFSMController {
public:
    explicit EnemyFsmController(EnemyModel& enemyModel);
};

}  // namespace varnholt
