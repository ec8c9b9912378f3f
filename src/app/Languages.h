#pragma once

#include "app/Config.h"
#include "app/Sheets.h"

namespace varnholt {

// A language of the game. A new one needs a row here, a column in the sheet of short texts, its own file of each
// table of longer ones, a flag, and an entry in the settings.
struct Language {
    std::string_view key;     // in the settings and in the names of files
    std::string_view system;  // as systems call it
    std::string_view region;  // where a new player with that language is taken to live
    std::string TdLocalizationData::*text;
};

inline constexpr Language kLanguages[] = {
    {Config::LANGUAGE_KEY_ENGLISH, "en", "gb", &TdLocalizationData::en},
    {Config::LANGUAGE_KEY_GERMAN, "de", "de", &TdLocalizationData::german},
    {Config::LANGUAGE_KEY_FRENCH, "fr", "fr", &TdLocalizationData::french},
    {Config::LANGUAGE_KEY_SPANISH, "es", "es", &TdLocalizationData::spanish},
    {Config::LANGUAGE_KEY_POLISH, "pl", "pl", &TdLocalizationData::polish},
    {Config::LANGUAGE_KEY_BRAZIL, "pt", "br", &TdLocalizationData::brazil},
    {Config::LANGUAGE_KEY_VIETNAMESE, "vi", "vn", &TdLocalizationData::vi},
    {Config::LANGUAGE_KEY_RUSSIAN, "ru", "ru", &TdLocalizationData::russian},
    {Config::LANGUAGE_KEY_KOREAN, "ko", "kr", &TdLocalizationData::korean},
    {Config::LANGUAGE_KEY_CHINESE, "zh", "cn", &TdLocalizationData::chinese},
    {Config::LANGUAGE_KEY_JAPANESE, "ja", "jp", &TdLocalizationData::japanese},
};

// English in place of one that the game doesn't have.
constexpr const Language& LanguageOf(std::string_view key) {
    for (const Language& language : kLanguages)
        if (language.key == key) return language;
    return kLanguages[0];
}
const Language& LanguageOfDevice();

}  // namespace varnholt
