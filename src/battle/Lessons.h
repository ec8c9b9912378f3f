#pragma once

#include "app/Provided.h"

namespace varnholt {

// What the battle asks the lessons of the first maps. The tutorial answers.
class Lessons : public Provided<Lessons> {
public:
    virtual bool BringInterface() = 0;  // hero bar, speed and wave buttons wait for them
    virtual bool LeaveCameraFree() = 0;

    static bool AreBringingInterface() { return Existing() && Existing()->BringInterface(); }
    static bool AreHoldingCamera() { return Existing() && !Existing()->LeaveCameraFree(); }
};

}  // namespace varnholt
