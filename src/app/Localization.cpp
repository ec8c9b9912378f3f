/*
 * Finds short texts by key and language, and names times and the device's language. The first
 * lookup builds an index into the rows of the common data, and a new instance of that data has it
 * rebuilt. The language is a choice of column, so changing it leaves the index alone; a
 * LocalizeComponent already on screen follows only if it sets its text each frame.
 */
#include "app/Localization.h"

#include <unordered_map>

#include "app/CommonData.h"
#include "app/Languages.h"
#include "app/Outside.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

using namespace runtime;

namespace GameTools {

static std::string TdLocalizationData::*curLanguage = &TdLocalizationData::en;
// Keys and values both point into the common data's rows and are good only as long as those stay
// in place.
static std::unordered_map<std::string_view, const TdLocalizationData*> keyToLocalization;

void SetCurrentLanguage(std::string_view code) { curLanguage = LanguageOf(code).text; }

// The rows belong to the common data; of two with one key, the later counts.
static void BuildOnce(const CommonData& common) {
    static int builtFrom = 0;
    if (builtFrom == common.InstanceId()) return;
    builtFrom = common.InstanceId();
    // Each build takes the language from Config again, so one set before the first lookup gives
    // way to it.
    SetCurrentLanguage(Config::Instance().LanguageID());
    keyToLocalization.clear();
    for (const TdLocalizationData& row : common.tdLocalizationConfig.dataArray)
        if (!row.key.empty()) keyToLocalization[row.key] = &row;
}

const std::string& GetLocalization(std::string_view key) {
    static const std::string kUnknown;
    BuildOnce(CommonData::Instance());
    // TrueText may swap the key for the one that suits these surroundings.
    const auto found = keyToLocalization.find(TrueText(key));
    return found == keyToLocalization.end() ? kUnknown : found->second->*curLanguage;
}

// Names at most the two largest units and drops the rest: 1 day, 0 hours and 50 minutes gives the
// day alone, and 3 hours, 5 minutes and 40 seconds gives hours and minutes.
std::string GetTimeText(TimeSpan time) {
    const auto with = [](int number, std::string_view unit) {
        return std::to_string(number) + GetLocalization(unit);
    };
    const int days = int(time.Days()), hours = int(time.Hours()), minutes = int(time.Minutes());
    if (days > 0) return with(days, "UNIT_DAYS") + (hours > 0 ? " " + with(hours, "UNIT_HOURS") : "");
    if (hours > 0)
        return with(hours, "UNIT_HOURS") + (minutes > 0 ? " " + with(minutes, "UNIT_MINUTES") : "");
    if (minutes > 0) return with(minutes, "UNIT_MINUTES");
    return with(int(time.Seconds()), "UNIT_SECONDS");
}

}  // namespace GameTools

// Our Chinese is written in the simplified script, as in those countries.
static bool IsOurChinese(std::string_view system) {
    return system == "zh" || system.starts_with("zh_CN") || system.starts_with("zh_SG");
}
const Language& LanguageOfDevice() {
    const std::string system = Device::Language();
    // "pt_BR" becomes "pt"; without an underscore the whole name is kept.
    const std::string_view name = std::string_view(system).substr(0, system.find('_'));
    // "zh_TW" is cut to "zh" but fails IsOurChinese, so it ends at the first language of the
    // table.
    for (const Language& language : kLanguages)
        if (language.system == name && (name != "zh" || IsOurChinese(system))) return language;
    return kLanguages[0];
}

void LocalizeComponent::SetLocalizeContent() {
    if (!localText) localText = GetComponent<Text>();
    localText->text = GameTools::GetLocalization(localizeKey);
}

void LocalizeComponent::OnFrame() {
    if (setOnUpdate) SetLocalizeContent();
}

COMPONENT(LocalizeComponent) {
    FIELDS(localText, localizeKey, setOnUpdate);
    CALLS(SetLocalizeContent);
}

}  // namespace varnholt
