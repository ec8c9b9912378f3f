#pragma once

#include "app/Buttons.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

// The base of buttons that take gems, stars or points. Whoever taps twice pays once, even where the second tap meets
// another of them in the same place.
class PayingButton : public ButtonController {
protected:
    static bool HasJustPaid() { return !rest.IsOver(); }
    static void Paid() { rest.Start(kSeconds); }

private:
    static constexpr float kSeconds = 0.3f;
    static inline Countdown rest;
};

}  // namespace varnholt
