// A walk through the whole program, from its start. With VARNHOLT_SHOTS set to a folder (./test shots DIR) it leaves a picture
// of all that it sees.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "Game.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/render/Screen.h"
#include "runtime/storage/Files.h"

using namespace runtime;
using namespace varnholt;

class Tour : public testing::Test {
protected:
    Tour() {
        Random::Seed(1);
        Files::SetPrivateFolder(folder);
        if (pictures) Screen::Open(Screen::Kind::Unseen);
        Game::Start();
        player.look = [this](const std::string& what) { Show(what); };
    }
    ~Tour() override {
        Game::End();
        Screen::Close();
        std::filesystem::remove_all(folder);
    }

    void Show(const std::string& what) {
        if (!pictures) return;
        const std::string number = std::to_string(1000 + ++taken).substr(1);
        Screen::SavePicture(std::string(pictures) + "/" + number + "-" + what + ".png");
    }

    Player player;

private:
    const std::string folder = testing::TempDir() + "varnholt-tour-" + std::to_string(getpid());
    const char* pictures = std::getenv("VARNHOLT_SHOTS");
    int taken = 0;
};

TEST_F(Tour, OfANewPlayer) {
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.FollowTheHand();
    player.Arrive("Gameplay");
    player.FollowTheHand();
    player.FightOn();
    player.Wait(6);
    Show("result");
}
