#include <SDL.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string_view>

#include "Game.h"
#include "runtime/base/Log.h"
#include "runtime/render/Screen.h"
#include "runtime/storage/Files.h"

// Players who opened the game by its icon see no terminal.
static int Refuse(int terminal, const char* why) {
    dprintf(terminal, "Varnholt: %s\n", why);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Varnholt", why, nullptr);
    return 1;
}

constexpr char kUse[] =
    "varnholt         opens the game; its log stands beside the player's progress\n"
    "varnholt check   loads all game data and resolves every name in them; answers 1 if anything is wrong\n";

int main(int argc, char** argv) {
    using namespace varnholt;
    const int terminal = dup(STDERR_FILENO);
    const std::string_view word = argc > 1 ? argv[1] : "";
    if (argc > 1 && word != "check") {
        std::fputs(kUse, stdout);
        return word == "--help" ? 0 : 1;
    }
    try {
        Game::FindResources();
        if (word == "check") return Game::Check() ? 1 : 0;
        Game::TakePrivateFolder();
        runtime::Log::KeepIn(runtime::Files::PrivateFolder() + "/log.txt");
        Game::OpenScreen(runtime::Screen::Kind::Window);
        // Where the display ends first, its library ends the program: at once, since the sound device still plays
        // what would be cleared away.
        std::atexit([] {
            if (runtime::Screen::IsOpen()) _exit(1);
        });
        Game::Start();
        Game::Run();
        Game::End();
        runtime::Screen::Close();
        return 0;
    } catch (const std::exception& error) {
        return Refuse(terminal, error.what());
    }
}
