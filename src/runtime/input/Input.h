// Fingers, keys and typed text of this frame. Mouse and touch are one: the left button is finger 0. Points
// are in pixels of the window from its lower left corner, y up.
//
// For a pinch without a touch screen there are the wheel and a drag with the right button. They appear as two
// fingers that only move; nothing feels pressed by them.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/base/Math.h"

namespace runtime {

enum class FingerPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Finger {
    int id = 0;
    FingerPhase phase = FingerPhase::Began;
    Vector2 position;
    Vector2 delta;          // since the last frame
    bool wentDown = false;  // in this frame; a quick tap goes down and up in one
    bool wentUp = false;    // it still counts in this frame
    bool overInterface = false;
};

class Input {
public:
    static const std::vector<Finger>& Fingers() { return fingers; }  // by their ids
    static bool IsOverInterface(int finger);

    // The left button, or the first finger.
    static bool PointerWentDown() { return pointerWentDown; }
    static bool IsPointerHeld() { return pointerHeld; }
    static bool PointerWentUp() { return pointerWentUp; }
    static Vector2 PointerPosition() { return pointer; }

    static bool BackWentUp() { return backWentUp; }  // the back key, Escape on a keyboard
    static bool KeyWentDown(char letter);            // 'A' to 'Z', '0' to '9'
    static float Wheel() { return wheel; }           // notches, up is positive

    // What was typed, in UTF-8; '\b' takes the last letter away, '\n' ends the line. Begin and end show and
    // hide the keyboard of a phone.
    static const std::string& Text() { return text; }
    static void BeginText();
    static void EndText();

    // The interface is asked before the battlefield: each frame `handle` gets every finger, presses and
    // releases its elements, and answers whether the finger is over one of them (or began on one and is still
    // held).
    static void SetInterface(std::function<bool(const Finger&)> handle);

private:
    friend class App;
    static void Read();      // takes this frame's events from the system
    static void Dispatch();  // to the interface, then to colliders

    static inline std::vector<Finger> fingers;
    static inline Vector2 pointer;
    static inline bool pointerWentDown = false, pointerHeld = false, pointerWentUp = false,
                       backWentUp = false;
    static inline float wheel = 0;
    static inline std::string text, keys;
};

}  // namespace runtime
