#include <SDL.h>

#include <cstdio>
#include <exception>
#include <string_view>

#include "Game.h"
#include "runtime/render/Screen.h"

// varnholt         opens the game
// varnholt check   loads all game data and resolves every name in them; answers 1 if anything is wrong
int main(int argc, char** argv) {
    using namespace varnholt;
    try {
        Game::FindResources();
        if (argc > 1 && std::string_view(argv[1]) == "check") return Game::Check() ? 1 : 0;
        runtime::Screen::Open();
        Game::Start();
        Game::Run();
        Game::End();
        runtime::Screen::Close();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Varnholt: %s\n", error.what());
        return 1;
    }
}
