#include "runtime/render/Screen.h"

#include <gtest/gtest.h>

using namespace runtime;

TEST(Screen, AWindowLeavesRoomForItsFrameOnASmallDisplay) {
    Screen::Open();  // tests have a display of 1024 by 768
    EXPECT_LT(Screen::Width(), 1024);
    EXPECT_GT(Screen::Width(), 960);
    Screen::Close();
}
