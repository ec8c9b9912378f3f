#include <gtest/gtest.h>
#include <SDL_stdinc.h>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);  // tests are silent
    return RUN_ALL_TESTS();
}
