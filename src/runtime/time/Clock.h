// The game's clocks. Game time is scaled: a paused battle runs at 0.001, a fast one at 2.
#pragma once

namespace runtime {

class Clock {
public:
    static float DeltaTime() { return delta; }                  // game seconds of this frame
    static float UnscaledDeltaTime() { return unscaledDelta; }  // real seconds of this frame
    static double Time() { return time; }                       // game seconds since the start
    static double RealTime() { return realTime; }
    static int FrameCount() { return frameCount; }

    static float Scale() { return scale; }
    static void SetScale(float factor) { scale = factor < 0 ? 0 : factor; }
    static float FixedStep() { return fixedStep; }  // game seconds between two steps of the physics
    static void SetFixedStep(float seconds) {
        fixedStep = seconds > 0.00001f ? seconds : 0.00001f;
        // What is left of a long step must not become a burst of short ones.
        if (fixedTime + double(fixedStep) < time) fixedTime = time - double(fixedStep);
    }

private:
    friend class App;
    static inline float delta = 0, unscaledDelta = 0, scale = 1, fixedStep = 0.02f;
    static inline double time = 0, realTime = 0, fixedTime = 0;
    static inline int frameCount = 0;
};

}  // namespace runtime
