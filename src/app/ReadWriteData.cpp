/*
 * Keeps the player's settings and a few counters under fixed keys. Reads and writes go straight to
 * the key-value store, without a copy in memory; only isFirstTimeSession lives in the object and
 * is true again with each start. Making the object counts as a start of the program.
 */
#include "app/ReadWriteData.h"

#include <utility>

#include "app/Languages.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "runtime/base/Math.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

using namespace runtime;

constexpr std::string_view KEY_DEFAULT_DATA_0 = "setting";
constexpr std::string_view KEY_SOUND = "sound";
constexpr std::string_view KEY_MUSIC = "music";
constexpr std::string_view KEY_VIBRATE = "vibrate";
constexpr std::string_view KEY_NOTIFIATION = "notification";
constexpr std::string_view KEY_LANGUAGE = "language_";
constexpr std::string_view KEY_SAVED_DATETIME = "savedDateTime";
constexpr std::string_view KEY_RATE = "rate_game";
constexpr std::string_view PLAY_COUNT = "play_count";
constexpr std::string_view TOURNAMENT_PLAY_COUNT = "tournament_play_count";

static void Increase(std::string_view key) { KeyValueStore::SetInt(key, Sum(KeyValueStore::GetInt(key), 1)); }

// A switch that was never written counts as on, even before the defaults are there.
static bool IsOn(std::string_view key) { return KeyValueStore::GetInt(key, 1) > 0; }

ReadWriteData::ReadWriteData() {
    Increase(PLAY_COUNT);
    Log::Info("current play count = " + std::to_string(GetPlayCount()));
}

void ReadWriteData::WriteDefaultSetting() {
    // This key only marks that the defaults were written. Without it each call would undo what the
    // player has switched off.
    if (KeyValueStore::GetInt(KEY_DEFAULT_DATA_0) != 0) return;
    for (const std::string_view key : {KEY_SOUND, KEY_MUSIC, KEY_VIBRATE, KEY_NOTIFIATION})
        KeyValueStore::SetInt(key, 1);
    WriteDateTime();
    WriteDefaultLanguage();
    // The mark comes last: if the program ends before it, the next call writes all defaults again.
    KeyValueStore::SetInt(KEY_DEFAULT_DATA_0, 1);
}

void ReadWriteData::WriteDefaultLanguage() {
    Log::Info("System language = " + Device::Language());
    // Goes through Config, which the game asks for the language, and not straight to
    // WriteLanguage.
    Config::Instance().SetLanguageID(LanguageOfDevice().key);
}

bool ReadWriteData::ReadSound() const { return IsOn(KEY_SOUND); }
bool ReadWriteData::ReadMusic() const { return IsOn(KEY_MUSIC); }
bool ReadWriteData::ReadVibration() const { return IsOn(KEY_VIBRATE); }
bool ReadWriteData::ReadNotification() const { return IsOn(KEY_NOTIFIATION); }
void ReadWriteData::WriteSound(int sound) { KeyValueStore::SetInt(KEY_SOUND, sound); }
void ReadWriteData::WriteMusic(int music) { KeyValueStore::SetInt(KEY_MUSIC, music); }
void ReadWriteData::WriteVibration(int vibration) { KeyValueStore::SetInt(KEY_VIBRATE, vibration); }
void ReadWriteData::WriteNotification(int isAllowPushNoti) {
    KeyValueStore::SetInt(KEY_NOTIFIATION, isAllowPushNoti);
}

std::string ReadWriteData::ReadLanguage() const {
    // The stored text is looked up among the languages, so what comes back is the key of a
    // language and not necessarily the text as stored.
    return std::string(LanguageOf(KeyValueStore::GetText(KEY_LANGUAGE)).key);
}
void ReadWriteData::WriteLanguage(std::string_view value) { KeyValueStore::SetText(KEY_LANGUAGE, value); }

void ReadWriteData::WriteDateTime() {
    KeyValueStore::SetText(KEY_SAVED_DATETIME, DateTime::Now().Date().ToText());
}

void ReadWriteData::SetDataRated() { KeyValueStore::SetInt(KEY_RATE, 1); }
bool ReadWriteData::IsUserRated() const { return KeyValueStore::GetInt(KEY_RATE) == 1; }

int ReadWriteData::GetPlayCount() const { return KeyValueStore::GetInt(PLAY_COUNT); }
int ReadWriteData::GetTournamentPlayCount() const { return KeyValueStore::GetInt(TOURNAMENT_PLAY_COUNT); }
void ReadWriteData::IncreaseTournamentPlayCount() { Increase(TOURNAMENT_PLAY_COUNT); }

// Answers and clears in one step, so only the first caller gets true. Ask once and keep the answer
// if several places need it.
bool ReadWriteData::IsFirstTimeSession() { return std::exchange(isFirstTimeSession, false); }

}  // namespace varnholt
