/*
 * Turns the events of SDL into fingers, a pointer, typed text and keys, and tells the interface
 * and the world about them. Read begins a frame: it clears what counted for the last one, takes
 * the waiting events in order and may add two made-up fingers for a pinch. Dispatch then offers
 * each finger to the interface and, if that doesn't want it, to the collider below. The table of
 * holders ties a finger's id to its device across frames. A finger that went up stays until the
 * next Read, so that Dispatch still sees it.
 */
#include "runtime/input/Input.h"

#include <SDL.h>

#include <algorithm>

#include "runtime/App.h"
#include "runtime/device/Device.h"
#include "runtime/physics/Physics.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Guard.h"

namespace runtime {

static std::function<bool(const Finger&)> interface;

void Input::SetInterface(std::function<bool(const Finger&)> handle) { interface = std::move(handle); }

// By finger ids: which device holds the finger (the touch's own number, or kMouse), and what lay below it when it went
// down.
static constexpr int kMostFingers = 10;
static constexpr long long kNobody = -1, kMouse = -2;
struct Holder {
    long long device = kNobody;
    Ref<Collider> pressed;
};
static Holder holders[kMostFingers];

// Asked for kNobody, it finds the lowest free id.
static int FingerOf(long long device) {
    for (int i = 0; i < kMostFingers; ++i)
        if (holders[i].device == device) return i;
    return -1;
}

// --- fingers -------------------------------------------------------------------------------------

static Finger* Find(std::vector<Finger>& fingers, int id) {
    for (Finger& finger : fingers)
        if (finger.id == id) return &finger;
    return nullptr;
}

static bool IsOver(const Finger& finger) {
    return finger.phase == FingerPhase::Ended || finger.phase == FingerPhase::Cancelled;
}

// Beside it lie black bars, where the world goes on unseen.
static bool IsInPicture(Vector2 point) {
    return Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(point);
}

void Input::Down(long long device, Vector2 point) {
    const int id = FingerOf(kNobody);
    // An eleventh finger, a second press by a device that still holds one and a point in the bars
    // are ignored.
    if (id < 0 || FingerOf(device) >= 0 || !IsInPicture(point)) return;
    holders[id].device = device;
    Finger finger;
    finger.id = id;
    finger.position = point;
    finger.wentDown = true;
    // Keeps the list in the order of ids: with 0 and 2 down, a new finger gets 1 and goes between
    // them.
    fingers.insert(std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.id > id; }),
                   finger);
    if (id != 0) return;
    pointer = point;
    pointerWentDown = pointerHeld = true;
}

void Input::Move(long long device, Vector2 point) {
    const int id = FingerOf(device);
    // The mouse moves the pointer without a pressed button too, unless another device holds finger
    // 0.
    if (id == 0 || (device == kMouse && holders[0].device == kNobody)) pointer = point;
    Finger* finger = Find(fingers, id);
    if (!finger || IsOver(*finger)) return;
    finger->delta += point - finger->position;
    finger->position = point;
    if (finger->phase == FingerPhase::Stationary) finger->phase = FingerPhase::Moved;
}

// The finger and its holder stay until BeginFrame. A cancelled finger is over but doesn't count as
// having gone up, so it makes no click.
void Input::Up(long long device, FingerPhase how) {
    const int id = FingerOf(device);
    Finger* finger = Find(fingers, id);
    if (!finger) return;
    finger->phase = how;
    finger->wentUp = how == FingerPhase::Ended;
    if (id != 0) return;
    pointerHeld = false;
    pointerWentUp = finger->wentUp;
}

void Input::BeginFrame() {
    std::erase_if(fingers, [](const Finger& finger) {
        // Freeing the holder first is what makes the next line drop the finger. The two of a pinch
        // never had a holder and go the same way.
        if (IsOver(finger)) holders[finger.id] = {};
        return holders[finger.id].device == kNobody;  // over, or only there for a pinch
    });
    for (Finger& finger : fingers) {
        finger.phase = FingerPhase::Stationary;
        finger.delta = {};
        finger.wentDown = false;
    }
    pointerWentDown = pointerWentUp = backWentUp = false;
    wheel = 0;
    text.clear();
    keys.clear();
}

bool Input::IsOverInterface(int id) {
    const Finger* finger = Find(fingers, id);
    return finger && finger->overInterface;
}

// --- a pinch without a touch screen --------------------------------------------------------------

static float wheelLeft = 0;  // pixels that the two fingers still have to part
static bool rightHeld = false;
static Vector2 rightFrom;  // where the right button's finger was in the last frame

void Input::AddPinch() {
    constexpr float kNotch = 40, kDistance = 100;
    wheelLeft += wheel * kNotch;
    const Vector2 rightMove = pointer - rightFrom;
    rightFrom = pointer;
    // Real fingers go first; turns of the wheel wait in wheelLeft meanwhile.
    if (!fingers.empty() || (!rightHeld && wheelLeft == 0)) return;

    Finger first, second;
    second.id = 1;
    first.phase = second.phase = FingerPhase::Moved;
    if (rightHeld) {
        // The other finger mirrors this one about the middle of the picture.
        second.position = pointer;
        second.delta = rightMove;
        // In a picture of 1280 by 720, a pointer at (900, 400) puts the other finger at (380,
        // 320).
        first.position = Vector2{float(Screen::Width()), float(Screen::Height())} - pointer;
        first.delta = -rightMove;
    } else {
        // A notch takes a few frames, so that the view glides.
        const float part = std::abs(wheelLeft) < 1 ? wheelLeft : wheelLeft * 0.3f;
        // One notch is 40 pixels: 12 in the first frame, 8.4 in the second and so on. The last bit
        // below 1 goes whole, so that wheelLeft becomes exactly 0 and the test above ends the
        // pinch.
        wheelLeft -= part;
        second.delta = {part / 2, 0};
        // Both positions include this frame's move: with a part of 12 the fingers went from 100 to
        // 112 pixels apart. With a negative part they come closer.
        second.position = pointer + Vector2{kDistance / 2, 0} + second.delta;
        first.delta = -second.delta;
        first.position = pointer - Vector2{kDistance / 2, 0} + first.delta;
    }
    // They get no holder; by that BeginFrame and Dispatch tell them from real ones.
    fingers = {first, second};
}

// --- events of the system ------------------------------------------------------------------------

static Vector2 TouchPoint(const SDL_TouchFingerEvent& event) {
    // SDL gives touches as fractions of the window, so 0.5 across 1280 is 640. This size serves
    // when the window can't be found.
    int width = 1280, height = 720;
    if (SDL_Window* window = SDL_GetWindowFromID(event.windowID)) SDL_GetWindowSize(window, &width, &height);
    return Screen::FromWindow({event.x * float(width), event.y * float(height)});
}
static Vector2 MousePoint(int x, int y) { return Screen::FromWindow({float(x), float(y)}); }

// Touches also come as mouse events, and the other way round; each counts once.
static bool IsEcho(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION:
            return event.motion.which == SDL_TOUCH_MOUSEID;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return event.button.which == SDL_TOUCH_MOUSEID;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return event.tfinger.touchId == SDL_MOUSE_TOUCHID;
        default:
            return false;
    }
}

void Input::Handle(const SDL_Event& event) {
    if (IsEcho(event)) return;
    switch (event.type) {
        case SDL_FINGERDOWN:
            Down(event.tfinger.fingerId, TouchPoint(event.tfinger));
            break;
        case SDL_FINGERMOTION:
            Move(event.tfinger.fingerId, TouchPoint(event.tfinger));
            break;
        case SDL_FINGERUP:
            // The last stretch of the way comes first, as Move leaves a finger alone once it is
            // over.
            Move(event.tfinger.fingerId, TouchPoint(event.tfinger));
            Up(event.tfinger.fingerId, FingerPhase::Ended);
            break;
        case SDL_MOUSEMOTION:
            Move(kMouse, MousePoint(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            const bool down = event.type == SDL_MOUSEBUTTONDOWN;
            const Vector2 point = MousePoint(event.button.x, event.button.y);
            Move(kMouse, point);
            if (event.button.button == SDL_BUTTON_RIGHT) {
                rightHeld = down;
                // What the mouse did earlier in this frame doesn't count for the pinch.
                rightFrom = pointer;
            } else if (event.button.button == SDL_BUTTON_LEFT) {
                down ? Down(kMouse, point) : Up(kMouse, FingerPhase::Ended);
            }
            break;
        }
        case SDL_MOUSEWHEEL:
            wheel += event.wheel.preciseY;
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            HandleKey(event);
            break;
        case SDL_TEXTINPUT:
            text += event.text.text;
            break;

        case SDL_QUIT:
            App::Quit();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            App::Pause(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            App::Pause(false);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) App::Focus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                // The release may go to another window now, and the finger would stay down.
                CancelAll();
                App::Focus(false);
            }
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) App::Pause(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) App::Pause(false);
            break;
        default:
            break;
    }
}

void Input::HandleKey(const SDL_Event& event) {
    const int key = event.key.keysym.sym;
    const bool control = event.key.keysym.mod & KMOD_CTRL;
    if (event.type == SDL_KEYUP) {
        if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) backWentUp = true;
        return;
    }
    // SDL's text events don't bring these keys, so they join the text as control characters, in
    // the order typed.
    if (key == SDLK_BACKSPACE) text += '\b';
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) text += '\n';
    if (control && key == SDLK_v) {
        text += Device::Clipboard();
    }
    if (event.key.repeat) return;  // held down: it types on, but is pressed once
    if (key >= 'a' && key <= 'z') keys += char(key - 'a' + 'A');
    if (key >= '0' && key <= '9') keys += char(key);
}

void Input::CancelAll() {
    rightHeld = false;
    for (const Holder& holder : holders)
        if (holder.device != kNobody) Up(holder.device, FingerPhase::Cancelled);
}

void Input::BeginText() { SDL_StartTextInput(); }
void Input::EndText() { SDL_StopTextInput(); }

void Input::Read() {
    BeginFrame();
    SDL_PumpEvents();
    SDL_Event event;
    const auto take = [&](SDL_eventaction action) {
        return SDL_PeepEvents(&event, 1, action, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;
    };
    while (take(SDL_PEEKEVENT)) {
        // A finger that went up in this frame goes down again in the next one.
        const bool mouse = event.type == SDL_MOUSEBUTTONDOWN && event.button.button == SDL_BUTTON_LEFT;
        if (mouse || event.type == SDL_FINGERDOWN) {
            const Finger* finger = Find(fingers, FingerOf(mouse ? kMouse : event.tfinger.fingerId));
            // A quick double tap can put down, up and down into one frame. Taken now, the second
            // down would be ignored, since its device still holds the finger. It stays in the
            // queue with all that follows and comes first in the next Read.
            if (finger && IsOver(*finger)) break;
        }
        take(SDL_GETEVENT);
        Handle(event);
    }
    AddPinch();
}

// --- to those who wait for a finger --------------------------------------------------------------

void Input::Dispatch() {
    for (size_t i = 0; i < fingers.size(); ++i) {
        // This reference needs the list to stay as it is: what is called below must not add or
        // remove fingers.
        Finger& finger = fingers[i];
        Guard(nullptr, "interface", [&] { finger.overInterface = interface && interface(finger); });
        if (holders[finger.id].device == kNobody) continue;

        Ref<Collider>& pressed = holders[finger.id].pressed;
        const Camera* camera = Camera::Main();
        const bool worldHears = !finger.overInterface && (!camera || camera->taps);
        const auto below = [&] {
            return worldHears ? Physics::At(Camera::ScreenToWorld(finger.position)).collider.Get() : nullptr;
        };
        if (finger.wentDown) {
            // Kept until the release, so that the same collider hears of it wherever the finger
            // has gone.
            pressed = below();
            if (pressed) pressed->object().Tell("OnPointerDown", &Component::OnPointerDown);
        }
        if (!IsOver(finger) || !pressed) continue;
        // Looked up before OnPointerUp, whose handlers may move or remove what lies there; pressed
        // is tested again below for the same reason. A finger that slid off, was cancelled or
        // ended over the interface gives no click.
        const bool click = finger.wentUp && below() == pressed;
        pressed->object().Tell("OnPointerUp", &Component::OnPointerUp);
        if (click && pressed) pressed->object().Tell("OnPointerClick", &Component::OnPointerClick);
    }
    // What lies over the interface moves its lists, not the view.
    const auto standsIn = [](const Finger& finger) { return holders[finger.id].device == kNobody; };
    // One of the two over the interface is enough to drop both, after the interface has seen them.
    if (std::any_of(fingers.begin(), fingers.end(),
                    [&](const Finger& f) { return standsIn(f) && f.overInterface; }))
        std::erase_if(fingers, standsIn);
}

}  // namespace runtime
