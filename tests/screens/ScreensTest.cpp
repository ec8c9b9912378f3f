/*
 * Runs the screen rules over each listed template, in each language at the default width of 1280
 * and once more in lg_en at 1600.
 */
#include <gtest/gtest.h>

#include "app/Languages.h"
#include "screens/ScreenRules.h"

using namespace varnholt;

// Screens that need no game behind them.
static const char* const kScreens[] = {"UI/Settings/screen"};

TEST(Screens, FitInEveryLanguageAndOnEveryPhone) {
    for (const char* screen : kScreens) {
        for (const Language& language : kLanguages)
            EXPECT_EQ(screens::Faults(screen, language.key), "") << language.key;
        EXPECT_EQ(screens::Faults(screen, "lg_en", 1600), "");
    }
}
