/*
 * Gives out subscriber ids, parses numbers, converts and stores times, and reads the pet table.
 * Two time scales are in use and must not be mixed. Server times count from 1970 in Greenwich and
 * take the offset of their own moment, while stored times count from 1970 on the local clock with
 * one fixed offset. Both pass through the same limits before they become a DateTime.
 */
#include "app/GameTools.h"

#include <algorithm>
#include <charconv>
#include <ctime>

#include "app/CommonData.h"
#include "app/Localization.h"
#include "runtime/base/Format.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt::GameTools {

int GetUniqueId() {
    static int last = 0;
    // The first id is 1, so 0 can stand for no subscription.
    return ++last;
}

std::optional<std::int64_t> ReadWholeNumber(std::string_view text) {
    constexpr std::string_view kBlanks = " \t\r\n";
    // In " 42 " the first digit is at 1 and the last at 2, which leaves a length of 2. Text of
    // blanks alone becomes empty, and the parser then refuses it.
    const size_t first = std::min(text.find_first_not_of(kBlanks), text.size());
    text = text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Refuses numbers that are too large and those with something behind them, such as "12a".
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

// --- time --------------------------------------------------------------------------------------------------

constexpr auto kMillisecond = TimeSpan::kSecond / 1000;

// Some of the numbers come from outside.
static std::int64_t WithinCalendar(std::int64_t milliseconds) {
    // Leap days are left out, which keeps both limits inside the years 1 to 9999.
    constexpr std::int64_t kYear = 365 * 86'400'000ll;
    return std::clamp(milliseconds, -1900 * kYear, 8000 * kYear);
}

std::int64_t ToUnixTime(DateTime time) {
    std::tm local{};
    local.tm_year = time.Year() - 1900;
    local.tm_mon = time.Month() - 1;
    local.tm_mday = time.Day();
    local.tm_hour = time.Hour();
    local.tm_min = time.Minute();
    local.tm_sec = time.Second();
    local.tm_isdst = -1;  // the calendar knows whether it was summer time
    // mktime knows whole seconds only, so the milliseconds are added from the ticks.
    return std::int64_t(std::mktime(&local)) * 1000 + time.ticks % TimeSpan::kSecond / kMillisecond;
}

DateTime FromUnixTime(std::int64_t milliseconds) {
    milliseconds = WithinCalendar(milliseconds);
    const std::time_t seconds = milliseconds / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one in force at that moment, not today's, so summer time is respected. One
    // hour east of Greenwich in winter, 3600 seconds are added.
    return DateTime(1970, 1, 1) + TimeSpan{milliseconds * kMillisecond + local.tm_gmtoff * TimeSpan::kSecond};
}

// When the first second of 1970 began in Greenwich, the clocks here showed this.
static DateTime LocalEpoch() { return FromUnixTime(0); }

DateTime FromUnixTimeToDateTime(std::int64_t milliseconds) {
    // The offset doesn't vary with the season, so this undoes WriteTimeStamp to the millisecond.
    return LocalEpoch() + TimeSpan{WithinCalendar(milliseconds) * kMillisecond};
}

void WriteTimeStamp(std::string_view key, DateTime time) {
    KeyValueStore::SetText(key, std::to_string((time - LocalEpoch()).ticks / kMillisecond));
}

DateTime ReadTimeStamp(std::string_view key) {
    return FromUnixTimeToDateTime(ReadWholeNumber(KeyValueStore::GetText(key)).value_or(0));
}

// The fraction of a second stays: 14:05:09.250 becomes 00:00:00.250. Two results for the same day
// can therefore differ.
DateTime GetMoment0(DateTime time) { return time.Date() + TimeSpan{time.ticks % TimeSpan::kSecond}; }

static std::string CheckInKey(int boosterID) { return "checksubTime" + std::to_string(boosterID); }
void SetLastTimeCheckInSubscription(int boosterID, DateTime time) {
    WriteTimeStamp(CheckInKey(boosterID), time);
}
DateTime GetLastTimeCheckInSubscription(int boosterID) { return ReadTimeStamp(CheckInKey(boosterID)); }

std::string ConvertIconToText(int spriteID) { return Format("<sprite={0}>", spriteID); }

// --- pets --------------------------------------------------------------------------------------------------

static const PetConfigData& RowOfPet(int petID) {
    // Pet 1003 is in row 3. An id without a row throws.
    return CommonData::Instance().petConfig.dataArray.at(size_t(petID % 1000));
}

std::string GetPetName(int petID) { return RowOfPet(petID).petname; }

std::string GetPetDescription(int petID) {
    const PetConfigData& pet = RowOfPet(petID);
    const std::vector<FormatValue> values(pet.desc_values.begin(), pet.desc_values.end());
    return Format(GetLocalization(pet.desc), std::span(values));
}

bool IsPetAvailable(int petID) {
    // The size is checked first, so that an unknown pet answers false instead of throwing. A
    // negative remainder becomes a huge size_t and fails too.
    return size_t(petID % 1000) < CommonData::Instance().petConfig.dataArray.size() &&
           RowOfPet(petID).is_available > 0;
}

}  // namespace varnholt::GameTools
