/*
 * Checks how dates, numbers and placeholders turn into text and back, and how the game's clock
 * follows the device's. The date and format tests compare plain values. The clock tests work on
 * state that outlives a test: they write entries of KeyValueStore or change the time zone, call
 * DateTime::Resume so that the clock takes the change up, and then compare DateTime::Now with
 * DateTime::DeviceNow.
 */
#include <gtest/gtest.h>
#include <cmath>

#include "runtime/base/DateTime.h"
#include "runtime/base/Format.h"
#include "runtime/storage/KeyValueStore.h"

using namespace runtime;

TEST(DateTime, KnowsTheCalendarAndComesBackFromItsText) {
    const DateTime leapDay(2024, 2, 29, 13, 5, 9);
    EXPECT_EQ(leapDay.ToText(), "2024-02-29 13:05:09");
    EXPECT_EQ(DateTime::Parse("2024-02-29 13:05:09"), leapDay);
    EXPECT_EQ(leapDay.DayOfYear(), 60);
    EXPECT_EQ((leapDay + TimeSpan::FromSeconds(86400)).Date(), DateTime(2024, 3, 1));
    EXPECT_EQ(DateTime(1, 1, 1).ticks, 0);
    // Ticks last 100 ns and count from the first day of year 1: 719,162 days of 864,000,000,000
    // ticks.
    EXPECT_EQ(DateTime(1970, 1, 1).ticks, 621'355'968'000'000'000);

    // The span is minus 2 days, 2 hours and 30 minutes. Its parts are cut towards zero and carry
    // the sign, so Days() is -2 and not -3.
    const TimeSpan overdue = DateTime(2026, 12, 25, 10) - DateTime(2026, 12, 27, 12, 30);
    EXPECT_EQ(overdue.Days(), -2);
    EXPECT_EQ(overdue.Hours(), -2);
    EXPECT_EQ(overdue.Minutes(), -30);
}

TEST(DateTime, TextsOfAnyOtherFormAreNoDates) {
    for (const char* text :
         {"", "2023-02-29 00:00:00", "2024-02-10 24:00:00", "2024-02-10", "10/02/2024 10:00:00",
          "2024-02-10 10:00:00 ", "2024-02-10T10:00:00", "0000-01-01 00:00:00"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
}

TEST(DateTime, BothClocksShowTheLocalTimeUntilATestSetsThem) {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // A leap second gives 60 in tm_sec, hence the limit of 59.
    const DateTime expected(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour,
                            local.tm_min, std::min(local.tm_sec, 59));
    EXPECT_NEAR((DateTime::Now() - expected).TotalSeconds(), 0, 2);
    EXPECT_NEAR((DateTime::DeviceNow() - expected).TotalSeconds(), 0, 2);
    DateTime::SetNow(DateTime(2026, 12, 25));
    EXPECT_EQ(DateTime::Now(), DateTime(2026, 12, 25));
    EXPECT_EQ(DateTime::DeviceNow(), DateTime(2026, 12, 25));
    // An empty DateTime lets the clock run again; without this, later tests would find it standing
    // at the set date.
    DateTime::SetNow({});
    EXPECT_GE(DateTime::Now(), expected);
}

// As if the device's clock had been set back by a day after the first run.
TEST(DateTime, TheClockGoesOnFromRunToRunUntilTheDeviceStartsAnew) {
    const auto ahead = [] { return (DateTime::Now() - DateTime::DeviceNow()).TotalSeconds(); };
    DateTime::Resume();
    const std::int64_t offset = std::stoll(KeyValueStore::GetText("clockOffset"));
    // The offset is kept in nanoseconds, so this adds 86,400 s, one day.
    KeyValueStore::SetText("clockOffset", std::to_string(offset + 86'400'000'000'000));
    DateTime::Resume();
    EXPECT_NEAR(ahead(), 86400, 1);
    KeyValueStore::SetText("clockStart", "another one");
    DateTime::Resume();
    EXPECT_NEAR(ahead(), 0, 1);
    for (const char* damaged : {"17", "9000000000000000000", "-9000000000000000000"}) {
        KeyValueStore::SetText("clockOffset", damaged);
        DateTime::Resume();
        EXPECT_NEAR(ahead(), 0, 1) << damaged;
    }
}

TEST(DateTime, ATimeZoneWithAnotherDateCountsLater) {
    const auto travel = [](int hoursAhead) {
        // TZ counts hours west of Greenwich, hence the turned sign: 12 hours ahead is written
        // "<There>-12".
        setenv("TZ", ("<There>" + std::to_string(-hoursAhead)).c_str(), 1);
        tzset();
        DateTime::Resume();
        return std::lround((DateTime::DeviceNow() - DateTime::Now()).TotalSeconds() / 3600);
    };
    KeyValueStore::Remove("clockZone");
    EXPECT_EQ(travel(0), 0);
    const bool isMorning = DateTime::Now().Hour() < 12;
    // At 09:00, 12 hours less is 21:00 of the day before, and 3 more is noon of the same day. The
    // clock keeps its old zone while the device shows another date, and takes the new zone over
    // once the dates agree.
    const int otherDate = isMorning ? -12 : 12, sameDate = isMorning ? 3 : -3;
    EXPECT_EQ(travel(otherDate), otherDate);
    EXPECT_EQ(travel(sameDate), 0);
    for (const char* damaged : {"360000", "-9000000000000000000"}) {
        KeyValueStore::SetText("clockZone", damaged);
        EXPECT_EQ(travel(otherDate), 0) << damaged;
    }
    unsetenv("TZ");
    tzset();
    KeyValueStore::Remove("clockZone");
    DateTime::Resume();
}

TEST(Format, FillsPlaceholdersAndLeavesAllElseAsItStands) {
    const DateTime date(2026, 3, 7, 8, 5, 9);
    EXPECT_EQ(Format("{0:00} : {1:00}:{2:000}", 5, 123, 7), "05 : 123:007");
    EXPECT_EQ(Format("{1}/{0} {0}", 1.5f, std::string("a")), "a/1.5 1.5");
    // A half rounds away from zero, so 2.5 gives 03, and the minus sign does not count as one of
    // the two digits.
    EXPECT_EQ(Format("{0:00}M {1:00} {2:D2}", 2.5, -4, 7), "03M -04 07");
    EXPECT_EQ(Format("{0:f1}s {1:f1}", 12.345f, 3), "12.3s 3.0");
    EXPECT_EQ(Format("{0:dd.MM.yyyy}, {0:H:mm}", date), "07.03.2026, 8:05");
    // What table texts and names from outside may contain.
    for (const char* text : {"100 % sure %s %n", "{1}", "{", "}", "{}", "{x}", "{0", "{-1}", "{0:q}",
                             "{0:f999}", "{99999999999}"})
        EXPECT_EQ(Format(text, 1), text);
    // The inner {0} gives way to the text "{0}", and the outer braces stay as they are.
    EXPECT_EQ(Format("{{0}}", "{0}"), "{{0}}") << "a value is not read again";
}

TEST(Format, NumbersTakeTheShortestForm) {
    for (const auto& [value, text] : std::initializer_list<std::pair<float, const char*>>{
             {1.5f, "1.5"}, {10, "10"}, {0.1f, "0.1"}, {100000, "100000"}, {-0.f, "0"}, {-2.25f, "-2.25"}})
        EXPECT_EQ(ToText(value), text);
}
