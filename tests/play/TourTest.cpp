// A walk through the whole program, from its start. With VARNHOLT_SHOTS set to a folder (./test shots DIR) it leaves a picture
// of all that it sees.
#include "Game.h"
#include "play/RulePlayer.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Scenes.h"
#include "screens/Visit.h"

using namespace varnholt;

class Tour : public testing::Test {
protected:
    Tour() {
        Files::SetPrivateFolder(folder);
        if (pictures) Screen::Open(Screen::Kind::Unseen);
        Game::Start();
    }
    ~Tour() override {
        Game::End();
        Screen::Close();
        std::filesystem::remove_all(folder);
    }

    static void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.04f) App::Frame(0.04f);
    }
    void Tap(float x, float y, float wait = 1) {
        hand::Tap(x, y);
        Wait(wait);
    }
    void Show(const std::string& what) {
        if (!pictures) return;
        const std::string number = std::to_string(100 + ++taken).substr(1);
        Screen::SavePicture(std::string(pictures) + "/" + number + "-" + what + ".png");
    }

private:
    const std::string folder = testing::TempDir() + "varnholt-tour-" + std::to_string(getpid());
    const char* pictures = std::getenv("VARNHOLT_SHOTS");
    int taken = 0;
};

TEST_F(Tour, OfANewPlayer) {
    Wait(3);
    Show("menu");
    Tap(640, 660, 3);
    EXPECT_EQ(Scenes::Active(), "WorldMap");
    Show("world-map");
    Tap(226, 540, 1.5f);
    Show("prepare");
    Tap(461, 300);  // Sir Humbert comes along
    Show("prepared");
    Tap(640, 660, 3.5f);
    EXPECT_EQ(Scenes::Active(), "Gameplay");
    Show("first-battle");
}
