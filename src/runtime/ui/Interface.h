// Fingers on the interface, and its part of a frame. The topmost element under a finger counts; what it does is heard
// by the nearest object, itself or further up, with a component that has hooks for fingers.
#pragma once

#include "runtime/scene/Component.h"

namespace runtime {

struct Finger;

class Interface {
public:
    static SceneObject* TopAt(Vector2 worldPoint);  // none: that point of the world lies open
    static Vector2 FingerPoint() { return point; }  // in the world, of the finger being served

    // Something comes or goes on the screen. Whoever taps now means what was there before, so for so many real seconds
    // fingers that go down are heard by nobody, neither here nor on the battlefield. They can still scroll.
    static void Rest(float seconds);
    static bool IsResting() { return rest > 0; }

private:
    friend class App;
    friend class Canvas;
    static bool Serve(const Finger& finger);  // whether it belongs to the interface
    static void LayOut();                     // after all steps

    struct Press;
    static void Begin(Press& press, SceneObject* top);
    static void Drag(Press& press);
    static void End(Press& press, bool lifted, SceneObject* top);

    static inline Vector2 point;
    static inline float rest = 0;
};

}  // namespace runtime
