// The whole program, as main runs it and as tests play it.
#pragma once

#include <string>

#include "runtime/render/Screen.h"

namespace varnholt::Game {

// Finds the resources beside or above the program. Raises std::runtime_error if there are none.
void FindResources();

// Loads all game data and resolves every name in them. Each fault is logged; answers their number.
int Check();

// Raises std::runtime_error if it can't be had, or the game is open already; in the language of the device, since the
// settings can't be asked.
void TakePrivateFolder();

// The system takes long to open a window; the first scene is read meanwhile.
void OpenScreen(runtime::Screen::Kind kind);

// Stores, sound, and the main menu as first scene; the screen is open already, or there is none. Raises
// std::runtime_error if the player's progress can't be read just now.
void Start();
void Run();  // frame by frame on the real clock, until somebody quits
void End();

}  // namespace varnholt::Game
