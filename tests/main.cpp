#include <gtest/gtest.h>
#include <SDL_stdinc.h>

#include "runtime/App.h"
#include "runtime/device/Device.h"
#include "runtime/ui/Interface.h"

// When a popup has just come or gone, taps are heard by nobody. The next test begins after that.
struct RestAfterPopups : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        while (runtime::Interface::IsResting()) runtime::App::Frame(0.1f);
        runtime::App::Frame(0);  // the next popup adds the last frame to its rest
    }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);  // tests are silent
    // Nor do they need a graphics card, except to take pictures of the game.
    if (!SDL_getenv("VARNHOLT_SHOTS")) SDL_setenv("SDL_VIDEODRIVER", "dummy", 0);
    SDL_setenv("VARNHOLT_DEVELOPER", "", 1);
    runtime::Device::SetLinkOpener([](const std::string&) {});  // nor a browser
    testing::UnitTest::GetInstance()->listeners().Append(new RestAfterPopups);
    const int failed = RUN_ALL_TESTS();
    runtime::App::End();  // what the last ones left is no leak
    return failed;
}
