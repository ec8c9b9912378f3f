#pragma once

#include "runtime/time/Clock.h"

namespace runtime {

// Game time until something may happen again. It passes by itself, also while nobody looks:
//
//     Countdown rest;
//     rest.Start(4);
//     if (rest.IsOver()) Cast();
//
// One that was never started is over.
class Countdown {
public:
    void Start(float seconds) { end = Clock::Time() + double(seconds); }
    void Finish() { end = 0; }
    bool IsOver() const { return Clock::Time() > end - kTolerance; }
    float Left() const { return IsOver() ? 0 : float(end - Clock::Time()); }
    // Called in a frame that shall not count: whoever sleeps doesn't rest.
    void Hold() {
        if (Left() > 0) end += double(Clock::DeltaTime());
    }

private:
    static constexpr double kTolerance = 1e-5;  // sums of frames are no round numbers
    double end = 0;
};

}  // namespace runtime
