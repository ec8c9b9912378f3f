#include "app/Localization.h"

#include <unordered_map>

#include "app/CommonData.h"
#include "app/Config.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

using namespace runtime;

namespace GameTools {

using Language = std::string TdLocalizationData::*;
static Language curLanguage = &TdLocalizationData::en;
static std::unordered_map<std::string_view, const TdLocalizationData*> keyToLocalization;

void SetCurrentLanguage(std::string_view code) {
    static constexpr std::pair<std::string_view, Language> kLanguages[] = {
        {Config::LANGUAGE_KEY_BRAZIL, &TdLocalizationData::brazil},
        {Config::LANGUAGE_KEY_FRENCH, &TdLocalizationData::french},
        {Config::LANGUAGE_KEY_GERMAN, &TdLocalizationData::german},
        {Config::LANGUAGE_KEY_KOREAN, &TdLocalizationData::korean},
        {Config::LANGUAGE_KEY_POLISH, &TdLocalizationData::polish},
        {Config::LANGUAGE_KEY_RUSSIAN, &TdLocalizationData::russian},
        {Config::LANGUAGE_KEY_SPANISH, &TdLocalizationData::spanish},
        {Config::LANGUAGE_KEY_CHINESE, &TdLocalizationData::chinese},
        {Config::LANGUAGE_KEY_VIETNAMESE, &TdLocalizationData::vi},
        {Config::LANGUAGE_KEY_JAPANESE, &TdLocalizationData::japanese},
    };
    curLanguage = &TdLocalizationData::en;
    for (const auto& [key, language] : kLanguages)
        if (key == code) curLanguage = language;
}

// The rows belong to the common data; of two with one key, the later counts.
static void BuildOnce(const CommonData& common) {
    static int builtFrom = 0;
    if (builtFrom == common.InstanceId()) return;
    builtFrom = common.InstanceId();
    SetCurrentLanguage(Config::Instance().LanguageID());
    keyToLocalization.clear();
    for (const TdLocalizationData& row : common.tdLocalizationConfig.dataArray)
        if (!row.key.empty()) keyToLocalization[row.key] = &row;
}

const std::string& GetLocalization(std::string_view key) {
    static const std::string kUnknown;
    BuildOnce(CommonData::Instance());
    const auto found = keyToLocalization.find(key);
    return found == keyToLocalization.end() ? kUnknown : found->second->*curLanguage;
}

}  // namespace GameTools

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
