/*
 * Keeps the player's switches in memory and in ReadWriteData together: the constructor loads them,
 * and each setter changes both. The language has no copy here and is read from the store at each
 * call.
 */
#include "app/Config.h"

#include "app/Localization.h"
#include "app/ReadWriteData.h"

namespace varnholt {

Config::Config() {
    const ReadWriteData& stored = ReadWriteData::Instance();
    isSoundOn = stored.ReadSound();
    isMusicOn = stored.ReadMusic();
    isVibrationOn = stored.ReadVibration();
    isAllowPushNoti = stored.ReadNotification();
}

void Config::SetSound(bool on) {
    isSoundOn = on;
    ReadWriteData::Instance().WriteSound(on);
}
void Config::SetMusic(bool on) {
    isMusicOn = on;
    ReadWriteData::Instance().WriteMusic(on);
}
void Config::SetVibration(bool on) {
    isVibrationOn = on;
    ReadWriteData::Instance().WriteVibration(on);
}
void Config::SetAllowPushNoti(bool on) {
    isAllowPushNoti = on;
    ReadWriteData::Instance().WriteNotification(on);
}

std::string Config::LanguageID() const { return ReadWriteData::Instance().ReadLanguage(); }
void Config::SetLanguageID(std::string_view key) {
    // Stored before the switch, so that whoever asks LanguageID during it already gets the new
    // key.
    ReadWriteData::Instance().WriteLanguage(key);
    GameTools::SetCurrentLanguage(key);
}

}  // namespace varnholt
