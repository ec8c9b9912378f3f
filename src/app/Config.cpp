#include "app/Config.h"

namespace varnholt {

static std::string language(Config::LANGUAGE_KEY_ENGLISH);

Config::Config() = default;

void Config::SetSound(bool on) { isSoundOn = on; }
void Config::SetMusic(bool on) { isMusicOn = on; }
void Config::SetVibration(bool on) { isVibrationOn = on; }
void Config::SetAllowPushNoti(bool on) { isAllowPushNoti = on; }

std::string Config::LanguageID() const { return language; }
void Config::SetLanguageID(std::string_view key) { language = key; }

}  // namespace varnholt
