/*
 * Runs the game for a benchmark in a temporary folder named after the process. The constructor
 * sets that folder before Game::Start opens the stores in it, and the destructor deletes it only
 * after the game has ended and the screen is closed. OwnEverything changes saved progress, so it
 * needs a Program that has started.
 */
#include "Program.h"

#include <SDL_stdinc.h>
#include <unistd.h>

#include <filesystem>

#include "app/CommonData.h"
#include "Game.h"
#include "runtime/App.h"
#include "runtime/render/Screen.h"
#include "runtime/storage/Files.h"
#include "save/Flags.h"
#include "save/Heroes.h"

namespace varnholt {

Program::Program(Picture picture) {
    // The 0 keeps a driver that the environment already names.
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 0);
    const std::string folder =
        std::filesystem::temp_directory_path() / ("varnholt-bench-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    Files::SetPrivateFolder(folder);
    Game::FindResources();
    if (picture == Picture::Drawn) Game::OpenScreen(Screen::Kind::Unseen);
    Game::Start();
    Frames(1);
}

Program::~Program() {
    Game::End();
    Screen::Close();
    std::filesystem::remove_all(Files::PrivateFolder());
}

void Program::OwnEverything() {
    constexpr int kHeroes = 12;
    ReadWriteDataTutorial::Instance().SkipAllTutorials();
    ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
    for (int hero = 0; hero < kHeroes; ++hero) {
        if (!progress.IsHeroOwned(hero)) progress.UnlockHero(hero);
        progress.UnlockPet(hero);
    }
}

void Program::Frames(int count) {
    for (int i = 0; i < count; ++i) App::Frame(1 / 60.f);
}

}  // namespace varnholt
