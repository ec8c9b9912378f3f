// The main loop, a frame at a time. The shipped program and the tests run the same frames; tests drive the clock.
#pragma once

namespace runtime {

class App {
public:
    // One frame that took `seconds` of real time: input, started hooks, fixed steps, frame steps, delayed
    // calls, routines, tweens, late steps, layout, and the picture if there is a window.
    static void Frame(float seconds);
    static void Quit() { quitting = true; }
    static bool IsQuitting() { return quitting; }
    // The system's notices, handed to all components.
    static void Pause(bool paused);
    static void Focus(bool focused);
    static void End();  // quit hooks, then every object goes

private:
    static void FixedSteps();
    static inline bool quitting = false;
};

}  // namespace runtime
