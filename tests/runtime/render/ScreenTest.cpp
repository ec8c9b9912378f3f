#include "runtime/render/Screen.h"

#include <gtest/gtest.h>
#include <SDL_video.h>

using namespace runtime;

TEST(Screen, AWindowLeavesRoomForItsFrameOnASmallDisplay) {
    Screen::Open();  // tests have a display of 1024 by 768
    EXPECT_LT(Screen::Width(), 1024);
    EXPECT_GT(Screen::Width(), 960);
    Screen::Close();
}

TEST(Screen, FollowsItsWindow) {
    Screen::Open(Screen::Kind::Window, 800, 450);
    SDL_Window* window = nullptr;
    for (Uint32 id = 1; !window; ++id) window = SDL_GetWindowFromID(id);
    SDL_SetWindowSize(window, 640, 480);  // the player pulls at its corner
    Screen::DrawFrame();
    EXPECT_EQ(Screen::Width(), 640);
    EXPECT_EQ(Screen::Height(), 360);
    Screen::Resize(704, 396);
    EXPECT_EQ(Screen::Width(), 704);
    Screen::Close();
}
