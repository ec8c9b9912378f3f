/*
 * Steps a 0.3 s countdown through frames of 0.1 s, showing that each frame uses it up and that a
 * hold undoes the frame just stepped.
 */
#include <gtest/gtest.h>

#include "runtime/App.h"
#include "runtime/time/Countdown.h"

using namespace runtime;

TEST(Countdown, PassesWithTheGameAndStandsStillWhileHeld) {
    Countdown rest;
    EXPECT_TRUE(rest.IsOver()) << "before its first start";
    rest.Start(0.3f);
    App::Frame(0.1f);
    EXPECT_NEAR(rest.Left(), 0.2f, 1e-4f);
    // Each pass takes 0.1 in the frame and gets it back from Hold, so 0.2 is left.
    for (int i = 0; i < 3; ++i) {
        App::Frame(0.1f);
        rest.Hold();
    }
    EXPECT_NEAR(rest.Left(), 0.2f, 1e-4f);
    App::Frame(0.1f);
    EXPECT_FALSE(rest.IsOver());
    App::Frame(0.1f);
    EXPECT_TRUE(rest.IsOver());
    rest.Hold();
    EXPECT_TRUE(rest.IsOver()) << "what is over stays over";
}
