// Small helpers of many screens.
#pragma once

#include <string>
#include <string_view>

#include "runtime/base/DateTime.h"

namespace runtime {
class InputField;
}

namespace varnholt::StaticMethod {

bool IsInternetConnectionAvailable();
bool CheckPackageAppIsPresent(std::string_view packageName);
std::string GetDeviceUniqueID();
void ClearInputField(runtime::InputField& inputField);  // and gives it the focus

// Whether a day has passed since the last question; each question counts as the last one.
bool CheckIfDayPassed();
int Today();  // one more each day, for settings that remember one

runtime::TimeSpan getTimeSpanFromSecond(float seconds);       // to the millisecond
std::string GetFormatedTimeSpan(runtime::TimeSpan timeSpan);  // "01:03:07", without whole days

// The values of a skill's three levels, the one of `level` in green: "5/<color=lime>8</color>/12".
std::string GetHighLightTextByLevel(std::string_view text0, std::string_view text1, std::string_view text2,
                                    int level);

}  // namespace varnholt::StaticMethod
