// A date with its time of day, as the wall clock of the device shows it. Ticks are 100 ns since the first day
// of year 1.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace runtime {

struct TimeSpan {
    std::int64_t ticks = 0;
    static constexpr std::int64_t kSecond = 10'000'000;

    static constexpr TimeSpan FromSeconds(double seconds) {
        return {std::int64_t(seconds * double(kSecond))};
    }
    constexpr double TotalSeconds() const { return double(ticks) / double(kSecond); }
    // The parts of the span; all are negative for a negative one.
    constexpr int Days() const { return int(ticks / (kSecond * 86400)); }
    constexpr int Hours() const { return int(ticks / (kSecond * 3600) % 24); }
    constexpr int Minutes() const { return int(ticks / (kSecond * 60) % 60); }
    constexpr int Seconds() const { return int(ticks / kSecond % 60); }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

struct DateTime {
    std::int64_t ticks = 0;

    DateTime() = default;
    explicit constexpr DateTime(std::int64_t ticks) : ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static DateTime Now();        // corrected: changes of the device's clock don't count until it starts anew
    static DateTime DeviceNow();  // whatever the device's clock says
    // Goes on with the corrected clock of earlier runs. For the start of the game, when the key-value store is open.
    static void Resume();
    // For tests: both clocks stand there. None lets them go again.
    static void SetNow(std::optional<DateTime> now);

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfYear() const;
    int Hour() const;
    int Minute() const;
    int Second() const;
    DateTime Date() const;  // midnight of that day

    std::string ToText() const;  // "2026-12-25 13:05:09", the one form in which dates are stored
    static std::optional<DateTime> Parse(std::string_view text);

    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return DateTime(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
    constexpr auto operator<=>(const DateTime&) const = default;
};

}  // namespace runtime
