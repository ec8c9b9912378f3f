#include <gtest/gtest.h>

#include "app/GeneralVariable.h"
#include "app/StaticMethod.h"
#include "runtime/storage/KeyValueStore.h"

using namespace varnholt;
using runtime::DateTime;
using runtime::TimeSpan;

TEST(StaticMethod, ADayHasPassedWhenYearMonthOrDayWasLower) {
    const char* const key = "savedDateTime";
    for (const auto& [saved, now, passed] :
         {std::tuple("2026-12-31 23:00:00", DateTime(2027, 1, 1), true),
          {"2026-12-25 00:00:00", DateTime(2026, 12, 25, 23), false},
          {"2026-02-10 12:00:00", DateTime(2026, 1, 15), true},  // clock set back
          {"2026-02-10 12:00:00", DateTime(2026, 1, 5), false},
          {"10.2.26", DateTime(2026, 12, 25), false}}) {
        runtime::KeyValueStore::SetText(key, saved);
        DateTime::SetNow(now);
        EXPECT_EQ(StaticMethod::CheckIfDayPassed(), passed) << saved;
        EXPECT_EQ(runtime::KeyValueStore::GetText(key), now.ToText());
        EXPECT_FALSE(StaticMethod::CheckIfDayPassed()) << saved;
    }
    runtime::KeyValueStore::Remove(key);
    EXPECT_FALSE(StaticMethod::CheckIfDayPassed()) << "the very first question";
    DateTime::SetNow({});
}

TEST(StaticMethod, TextsOfSpansAndSkillLevels) {
    EXPECT_EQ(StaticMethod::GetFormatedTimeSpan(TimeSpan::FromSeconds(25 * 3600 + 3 * 60 + 7)), "01:03:07");
    EXPECT_EQ(StaticMethod::getTimeSpanFromSecond(1.0004f).ticks, TimeSpan::kSecond);
    for (const auto& [level, text] : {std::pair(0, "<color=lime>5</color>/8/12"),
                                      {1, "<color=lime>5</color>/8/12"},
                                      {2, "5/<color=lime>8</color>/12"},
                                      {3, "5/8/<color=lime>12</color>"},
                                      {4, ""},
                                      {-1, ""}})
        EXPECT_EQ(StaticMethod::GetHighLightTextByLevel("5", "8", "12", level), text) << level;
}

TEST(ResourcePathNames, BuildsPathsFromIds) {
    const auto& names = GeneralVariable::ResourcePathNames::Instance();
    EXPECT_EQ(names.GetTowerTemplateName(2, 1), "Towers/tower_2_1");
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(0), "AudioSources/Background/gameplay_theme1");
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(3), "");
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(-1), "");
}
