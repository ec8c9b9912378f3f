/*
 * Keeps two clocks and turns their ticks into calendar parts and text. The corrected one is a
 * steady clock, which setting the device's time doesn't shift, plus an offset that is taken once
 * per start of the device and kept in the key-value store. The other reads the device's time as it
 * stands. Resume restores the offset and then the time zone, so that Now goes on as in earlier
 * runs. The calendar parts come from whole days and the seconds within the day, both rounded down.
 */
#include "runtime/base/DateTime.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <chrono>
#include <ctime>
#include <fstream>
#include <stdexcept>

#include "runtime/storage/KeyValueStore.h"

namespace runtime {

namespace chrono = std::chrono;

static constexpr std::int64_t kDay = TimeSpan::kSecond * 86400;
static constexpr std::int64_t kUnixEpoch = 719162 * kDay;
static std::optional<DateTime> fixedNow;

// Rounds down before year 1 too, where plain division would round toward zero: -1 tick gives 0 /
// kDay - 1, so day -1 and not 0. SecondsOf relies on this to stay within 0 and 86399.
static std::int64_t DaysOf(DateTime time) {
    return time.ticks >= 0 ? time.ticks / kDay : (time.ticks + 1) / kDay - 1;
}
static std::int64_t SecondsOf(DateTime time) {
    return (time.ticks - DaysOf(time) * kDay) / TimeSpan::kSecond;
}

static chrono::year_month_day CalendarOf(DateTime time) {
    return chrono::sys_days(chrono::days(DaysOf(time) - kUnixEpoch / kDay));
}

// How far the device's time zone is ahead, in seconds.
static std::int64_t ZoneAt(std::int64_t unixNanoseconds) {
    const std::time_t seconds = std::time_t(unixNanoseconds / 1'000'000'000);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff;
}

static DateTime LocalTime(std::int64_t unixNanoseconds, std::int64_t zone) {
    return DateTime(kUnixEpoch + unixNanoseconds / 100 + zone * TimeSpan::kSecond);
}

static std::int64_t Read(clockid_t clock) {
    std::timespec time{};
    clock_gettime(clock, &time);
    return std::int64_t(time.tv_sec) * 1'000'000'000 + time.tv_nsec;
}

#ifdef CLOCK_BOOTTIME
static constexpr clockid_t kSteadyClock = CLOCK_BOOTTIME;  // counts on while the device sleeps
#else
static constexpr clockid_t kSteadyClock = CLOCK_MONOTONIC;
#endif

// What to add to the steady clock to get nanoseconds since 1970. Until Resume has run, it is the
// one measured when this program started.
static std::int64_t offset = Read(CLOCK_REALTIME) - Read(kSteadyClock);
static std::optional<std::int64_t> oldZone;  // that of an earlier run, as long as it counts

DateTime DateTime::Now() {
    if (fixedNow) return *fixedNow;
    const std::int64_t now = Read(kSteadyClock) + offset;
    return LocalTime(now, oldZone.value_or(ZoneAt(now)));
}

static std::int64_t Stored(std::string_view key, std::int64_t missing) {
    const std::string text = KeyValueStore::GetText(key);
    // from_chars leaves the number alone when it can't read one, so a text without a number gives
    // back what came in as missing.
    std::from_chars(text.data(), text.data() + text.size(), missing);
    return missing;
}

// Settings may be damaged: whoever plays does so between 2020 and 2100.
static bool IsPlausible(std::int64_t since1970) {
    constexpr std::int64_t kYear = 31'556'952'000'000'000;  // nanoseconds
    return since1970 > 50 * kYear && since1970 < 130 * kYear;
}

static void ResumeClock() {
    constexpr std::string_view kStart = "clockStart", kOffset = "clockOffset";
    std::ifstream source("/proc/sys/kernel/random/boot_id");  // another one with each start of the device
    std::string start;
    std::getline(source, start);
    const std::int64_t known = Stored(kOffset, offset);
    // The steady clock begins again with each start of the device, so a kept offset fits only the
    // same boot_id. If that can't be read, start is empty and the offset is measured anew in every
    // run.
    if (!start.empty() && start == KeyValueStore::GetText(kStart) && IsPlausible(known)) {
        offset = known;
        return;
    }
    offset = Read(CLOCK_REALTIME) - Read(kSteadyClock);
    KeyValueStore::SetText(kStart, start);
    KeyValueStore::SetText(kOffset, std::to_string(offset));
}

// Who travels gets no other day by that: a new time zone counts from a start on which both have the same date.
static void ResumeZone() {
    constexpr std::string_view kZone = "clockZone";
    constexpr std::int64_t kFarthest = 14 * 3600;  // of all zones there are; settings may be damaged
    const std::int64_t now = Read(kSteadyClock) + offset, here = ZoneAt(now);
    std::int64_t known = Stored(kZone, here);
    if (known < -kFarthest || known > kFarthest) known = here;
    oldZone.reset();
    // At 22:30 UTC a known zone of +1 hour shows 23:30 and a new one of +9 shows 7:30 of the next
    // day: the old one counts on and stays in the store. At 12:00 UTC both show the same date, and
    // the new one replaces it.
    if (LocalTime(now, here).Date() == LocalTime(now, known).Date())
        KeyValueStore::SetText(kZone, std::to_string(here));
    else
        oldZone = known;
}

void DateTime::Resume() {
    // The zone is judged by the corrected time, so the offset must be in place first.
    ResumeClock();
    ResumeZone();
}

DateTime DateTime::DeviceNow() {
    const std::int64_t now = Read(CLOCK_REALTIME);
    return fixedNow ? *fixedNow : LocalTime(now, ZoneAt(now));
}

void DateTime::SetNow(std::optional<DateTime> now) { fixedNow = now; }

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    const chrono::year_month_day date{chrono::year(year), chrono::month(unsigned(month)),
                                      chrono::day(unsigned(day))};
    if (year < 1 || year > 9999 || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
        second < 0 || second > 59)
        throw std::range_error("there is no such date or time of day");
    ticks = kUnixEpoch + chrono::sys_days(date).time_since_epoch().count() * kDay +
            (hour * 3600 + minute * 60 + second) * TimeSpan::kSecond;
}

int DateTime::Year() const { return int(CalendarOf(*this).year()); }
int DateTime::Month() const { return int(unsigned(CalendarOf(*this).month())); }
int DateTime::Day() const { return int(unsigned(CalendarOf(*this).day())); }
int DateTime::DayOfYear() const {
    const chrono::sys_days newYear = CalendarOf(*this).year() / chrono::January / 1;
    return int(DaysOf(*this) - kUnixEpoch / kDay - newYear.time_since_epoch().count()) + 1;
}
int DateTime::Hour() const { return int(SecondsOf(*this) / 3600); }
int DateTime::Minute() const { return int(SecondsOf(*this) / 60 % 60); }
int DateTime::Second() const { return int(SecondsOf(*this) % 60); }
DateTime DateTime::Date() const { return DateTime(DaysOf(*this) * kDay); }

static constexpr std::string_view kForm = "0000-00-00 00:00:00";

std::string DateTime::ToText() const {
    std::string text(kForm);
    const auto write = [&](size_t end, int number) {
        // Fills in digits from the right and leaves the zeros of kForm in front: write(7, 3) turns
        // the month "00" into "03".
        for (; number > 0; number /= 10) text[--end] = char('0' + number % 10);
    };
    // The form has room for four digits and none for a sign.
    write(4, std::clamp(Year(), 0, 9999));
    write(7, Month());
    write(10, Day());
    write(13, Hour());
    write(16, Minute());
    write(19, Second());
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    if (text.size() != kForm.size()) return {};
    // Once the form fits, every field consists of digits, and only the constructor can still
    // refuse the date, as it does with 2026-02-30.
    for (size_t i = 0; i < text.size(); ++i)
        if (kForm[i] == '0' ? !std::isdigit(static_cast<unsigned char>(text[i])) : text[i] != kForm[i])
            return {};
    const auto read = [&](size_t begin, size_t length) {
        int number = 0;
        std::from_chars(text.data() + begin, text.data() + begin + length, number);
        return number;
    };
    try {
        return DateTime(read(0, 4), read(5, 2), read(8, 2), read(11, 2), read(14, 2), read(17, 2));
    } catch (const std::range_error&) {
        return {};
    }
}

}  // namespace runtime
