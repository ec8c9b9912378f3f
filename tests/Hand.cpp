/*
 * Turns presses, moves, wheel notches and keys into SDL events and pushes them into the queue.
 * Places given in design units or world coordinates first become pixels of the picture, then of
 * the window, and Finger builds the event from those. It also remembers where each finger is, so
 * that Release needs no place.
 */
#include "Hand.h"

#include <SDL.h>

#include <map>
#include <stdexcept>

#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"

using namespace runtime;

namespace hand {

static std::map<int, Vector2> places;  // of the fingers, in pixels

static void Send(SDL_Event event) {
    // Static, so the event subsystem is started with the first event and not again.
    static const int ready = SDL_InitSubSystem(SDL_INIT_EVENTS);
    if (ready != 0 || SDL_PushEvent(&event) != 1) throw std::runtime_error(SDL_GetError());
}

// To pixels of the window, which may be larger than the picture in it.
static Vector2 ToWindow(Vector2 pixel) {
    // Inverts Screen::FromWindow by sampling two points: the offset, and how many picture pixels
    // one window pixel spans. With corner -100 and unit 2, pixel 300 lies at window place 200.
    const Vector2 corner = Screen::FromWindow({0, 0}), unit = Screen::FromWindow({1, 1}) - corner;
    return {(pixel.x - corner.x) / unit.x, (pixel.y - corner.y) / unit.y};
}
// A wider picture shows more at its sides.
static Vector2 FromDesign(float x, float y) {
    // The height sets the scale and x counts from the middle. In a picture 1440 high and 3000
    // wide, x = 740 becomes 1500 + 100 * 2 = 1700.
    const float pixels = float(Screen::Height()) / 720;
    return ToWindow({float(Screen::Width()) / 2 + (x - 640) * pixels, y * pixels});
}
static Vector2 FromWorld(const Vector2& place) { return ToWindow(Camera::WorldToScreen(place)); }

static void Finger(int finger, Vector2 to, Uint32 mouseType, Uint32 touchType) {
    // Noted for presses and moves alike, so a finger is released where it was last moved to.
    places[finger] = to;
    SDL_Event event{};
    if (finger == 0) {
        event.type = mouseType;
        if (mouseType == SDL_MOUSEMOTION) {
            event.motion.x = int(to.x);
            event.motion.y = int(to.y);
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = int(to.x);
            event.button.y = int(to.y);
        }
    } else {
        event.type = touchType;
        event.tfinger.fingerId = finger;
        // SDL gives touches as fractions of the window, unlike the mouse, which it gives in
        // pixels.
        event.tfinger.x = to.x / 1280;
        event.tfinger.y = to.y / 720;
    }
    Send(event);
}

static void PressPixel(Vector2 pixel, int finger) {
    Finger(finger, pixel, SDL_MOUSEBUTTONDOWN, SDL_FINGERDOWN);
}
static void MovePixel(Vector2 pixel, int finger) { Finger(finger, pixel, SDL_MOUSEMOTION, SDL_FINGERMOTION); }

void Press(float x, float y, int finger) { PressPixel(FromDesign(x, y), finger); }
void Press(const Vector2& place) { PressPixel(FromWorld(place), 0); }
void Move(float x, float y, int finger) { MovePixel(FromDesign(x, y), finger); }
void Move(const Vector2& place) { MovePixel(FromWorld(place), 0); }
void Release(int finger) { Finger(finger, places[finger], SDL_MOUSEBUTTONUP, SDL_FINGERUP); }

void Tap(float x, float y) {
    Press(x, y);
    Release();
}
void Tap(const Vector2& place) {
    Press(place);
    Release();
}

void Wheel(float notches) {
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.preciseY = notches;
    Send(event);
}

void Key(int key) {
    SDL_Event event{};
    event.key.keysym.sym = key;
    // Both events are queued at once, so the key isn't held across frames.
    for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
        event.type = type;
        Send(event);
    }
}
void Back() { Key(SDLK_ESCAPE); }

void Type(const std::string& text) {
    for (const char letter : text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // One event for each byte. The zeroed event already holds the zero that ends the text.
        event.text.text[0] = letter;
        Send(event);
    }
}

}  // namespace hand
