// Fingers, keys and typed text of this frame. Mouse and touch are one: the left button is finger 0. Points
// are pixels of the picture from its upper left corner, as Camera::ScreenToWorld takes them.
//
// Without a touch screen, the wheel and a drag with the right button stand in for a pinch: they appear as two
// fingers that only move. Nothing feels pressed by them.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/base/Math.h"

union SDL_Event;

namespace runtime {

enum class FingerPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Finger {
    int id = 0;
    FingerPhase phase = FingerPhase::Began;
    Vector2 position;
    Vector2 delta;               // since the last frame
    bool wentDown = false;       // in this frame. A quick tap goes down and up in one:
    bool wentUp = false;         // it is Ended then, and still counts
    bool overInterface = false;  // what SetInterface's function answered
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

    static bool BackWentUp() { return backWentUp; }  // the back key; Escape on a keyboard
    static bool KeyWentDown(char key) { return keys.find(key) != keys.npos; }  // 'A' to 'Z', '0' to '9'
    static float Wheel() { return wheel; }                                     // notches, up is positive

    // What was typed, in UTF-8: '\b' takes the last letter away, '\n' ends the line. Begin and end show and
    // hide the keyboard of a phone.
    static const std::string& Text() { return text; }
    static void BeginText();
    static void EndText();

    // The interface is asked before the battlefield: `handle` gets every finger once a frame, presses and
    // releases its elements, and answers whether the finger belongs to it.
    static void SetInterface(std::function<bool(const Finger&)> handle);

private:
    friend class App;
    static void Read();      // the system's events since the last frame
    static void Dispatch();  // to the interface, then to colliders

    static void BeginFrame();
    static void Handle(const SDL_Event& event);
    static void HandleKey(const SDL_Event& event);
    static void Down(long long device, Vector2 point);
    static void Move(long long device, Vector2 point);
    static void Up(long long device, FingerPhase how);
    static void CancelAll();
    static void AddPinch();

    static inline std::vector<Finger> fingers;
    static inline Vector2 pointer;
    static inline bool pointerWentDown = false, pointerHeld = false, pointerWentUp = false,
                       backWentUp = false;
    static inline float wheel = 0;
    static inline std::string text, keys;
};

}  // namespace runtime
