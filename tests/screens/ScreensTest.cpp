#include <gtest/gtest.h>

#include "screens/ScreenRules.h"

// Screens that need no game behind them.
static const char* const kScreens[] = {"UI/Settings/screen"};

TEST(Screens, FitInEveryLanguageAndOnEveryPhone) {
    for (const char* screen : kScreens) {
        for (const char* language : {"lg_en", "lg_vi", "lg_french", "lg_spanish", "lg_russian", "lg_brazil",
                                     "lg_german", "lg_polish", "lg_korean", "lg_chinese", "lg_japanese"})
            EXPECT_EQ(screens::Faults(screen, language), "") << language;
        EXPECT_EQ(screens::Faults(screen, "lg_en", 1600), "");
    }
}
