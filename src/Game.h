// The whole program, as main runs it and as tests play it.
#pragma once

#include <string>

namespace varnholt::Game {

// Finds the resources beside or above the program. Raises std::runtime_error if there are none.
void FindResources();

// Loads all game data and resolves every name in them. Each fault is logged; answers their number.
int Check();

// For whoever starts a second copy, in the language of the device: the settings are in use.
std::string IsOpenAlready();

void Start();  // stores, sound, and the main menu as first scene; the screen is open already, or there is none
void Run();    // frame by frame on the real clock, until somebody quits
void End();

}  // namespace varnholt::Game
