// Does what a player's hand does, through the system's own events; the game sees them in its next frame.
// Where: pixels of the 1280 x 720 design from the upper left corner, or a point of the world.
#pragma once

#include <string>

#include "runtime/base/Math.h"

namespace hand {

// Finger 0 is the left mouse button; the others touch the screen.
void Press(float x, float y, int finger = 0);
void Move(float x, float y, int finger = 0);
void Release(int finger = 0);  // where it is
void Tap(float x, float y);    // goes down and up within one frame

void Press(const runtime::Vector2& place);
void Move(const runtime::Vector2& place);
void Tap(const runtime::Vector2& place);

void Wheel(float notches);
void Key(int key);  // an SDLK_ code, down and up
void Back();
void Type(const std::string& text);

}  // namespace hand
