#pragma once

#include "units/StateMachine.h"

namespace varnholt {

class HeroModel;

// A pet stays around its owner, trots from one spot beside him to another, and may fight whoever comes near. As soon as
// he walks, it follows.
class PetFSMController : public EntityFSMController {
public:
    explicit PetFSMController(HeroModel& petModel);
};

}  // namespace varnholt
