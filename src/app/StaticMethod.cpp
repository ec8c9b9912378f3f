/*
 * Answers small questions for screens from the device and the clock, and builds short texts for
 * display. Nothing is held in variables here. The day check alone remembers something between
 * calls: it stores the time of each question and compares the next one with it.
 */
#include "app/StaticMethod.h"

#include <algorithm>
#include <cmath>

#include "app/WrongClock.h"
#include "runtime/base/Format.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"
#include "runtime/ui/InputField.h"

namespace varnholt::StaticMethod {

using namespace runtime;

bool IsInternetConnectionAvailable() { return Device::IsOnline(); }

bool CheckPackageAppIsPresent(std::string_view packageName) {
    const std::vector<std::string>& packages = Device::InstalledPackages();
    return std::find(packages.begin(), packages.end(), packageName) != packages.end();
}

std::string GetDeviceUniqueID() { return Device::UniqueId(); }

void ClearInputField(InputField& inputField) {
    inputField.Focus();
    inputField.text.clear();
}

// Compares calendar dates, not 24 hours: asked at 23:59 and again at 00:01, it says true. Without
// a readable saved time, now stands in, so the first question says false. A saved time beyond
// today is cut to the end of today and also gives false.
bool CheckIfDayPassed() {
    const DateTime now = DateTime::Now();
    const DateTime saved =
        NotAfter(EndOfToday(), DateTime::Parse(KeyValueStore::GetText("savedDateTime")).value_or(now),
                 "savedDateTime");
    KeyValueStore::SetText("savedDateTime", now.ToText());
    return saved.Date() < now.Date();
}

int Today() { return int(DateTime::Now().ticks / (TimeSpan::kSecond * 86400)); }

// Widened to double before scaling, then rounded to the nearest millisecond: 2.0006 seconds become
// 2000.6 and then 2001 ms.
TimeSpan getTimeSpanFromSecond(float seconds) {
    constexpr auto kMillisecond = TimeSpan::kSecond / 1000;
    return {std::llround(double(seconds) * 1000) * kMillisecond};
}

std::string GetFormatedTimeSpan(TimeSpan timeSpan) {
    return Format("{0:00}:{1:00}:{2:00}", timeSpan.Hours(), timeSpan.Minutes(), timeSpan.Seconds());
}

std::string GetHighLightTextByLevel(std::string_view text0, std::string_view text1, std::string_view text2,
                                    int level) {
    // Levels 0 and 1 both mark the first value; a level outside 0 to 3 gives an empty text.
    switch (level) {
        case 0:
        case 1:
            return Format("<color=lime>{0}</color>/{1}/{2}", text0, text1, text2);
        case 2:
            return Format("{0}/<color=lime>{1}</color>/{2}", text0, text1, text2);
        case 3:
            return Format("{0}/{1}/<color=lime>{2}</color>", text0, text1, text2);
        default:
            return "";
    }
}

}  // namespace varnholt::StaticMethod
