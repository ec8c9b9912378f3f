/*
 * Keeps who the player is, the rename counts, the league and the time of the last backup. Setters
 * change the record and save it at once; those for ID, name and country then raise
 * OnUserInforChangeEvent. Names are stored raw and made readable by ToRead. From OnStart on, a
 * tier-up in the tournament updates the league through OnLeagueChange.
 */
#include "save/UserProfile.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "app/Languages.h"
#include "app/Localization.h"
#include "app/Tournament.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "save/CloudRecords.h"

namespace varnholt {

constexpr std::string_view kNameless = "Nameless hero";

UserProfileData ReadWriteDataUserProfile::NewPlayer() const {
    return {"empty", std::string(kNameless), 0, 1, std::string(LanguageOfDevice().region), 0, ""};
}

void ReadWriteDataUserProfile::Mend() {
    constexpr size_t kLongest = 1000;
    // A text that is too long is emptied, not cut: 1000 bytes stay, 1001 leave nothing.
    for (std::string* text : {&data.userID, &data.userName, &data.userCountryCode, &data.lastTimeBackup})
        if (text->size() > kLongest) text->clear();
    for (int* count : {&data.renameCount, &data.renameItemQuantity}) *count = std::clamp(*count, 0, kMost);
    // -1 remains possible, and GetLeagueName answers it with an empty text; -5 becomes -1.
    data.league = std::clamp(data.league, -1, kMost);
}

void ReadWriteDataUserProfile::SetUserID(std::string_view value) {
    data.userID = value;
    // Comes before the event, so that a listener who asks the store gets the new value.
    SaveAll();
    OnUserInforChangeEvent();
}
std::string ReadWriteDataUserProfile::GetStoredName() {
    Log::Info("Get user name " + Reloaded().userName);
    return data.userName;
}
std::string ReadWriteDataUserProfile::ToRead(const std::string& storedName) {
    // The marker is stored untranslated, so the name shown can follow a change of language.
    return storedName == kNameless ? GameTools::GetLocalization("NAMELESS_HERO") : storedName;
}
void ReadWriteDataUserProfile::SetUserName(std::string_view name) {
    data.userName = name;
    SaveAll();
    Log::Info("Set user name " + data.userName);
    OnUserInforChangeEvent();
}
void ReadWriteDataUserProfile::SetRegionCode(std::string_view value) {
    data.userCountryCode = value;
    SaveAll();
    OnUserInforChangeEvent();
}

void ReadWriteDataUserProfile::IncreaseRenameCount() {
    // Counts on from what the file holds now; without the reload, a change made there would be
    // overwritten.
    ++Reloaded().renameCount;
    SaveAll();
}
void ReadWriteDataUserProfile::RenameItemQuantityChange(int value) {
    data.renameItemQuantity = Sum(Reloaded().renameItemQuantity, value);
    SaveAll();
}

void ReadWriteDataUserProfile::SetLeague(int value) {
    data.league = value;
    SaveAll();
}
std::string ReadWriteDataUserProfile::GetLeagueName() {
    const int league = GetLeagueValue();
    return league < 0 ? "" : GameTools::GetLocalization("LEAGUE_" + std::to_string(league));
}

void ReadWriteDataUserProfile::SaveLastTimeBackup() {
    data.lastTimeBackup = DateTime::Now().ToText();
    SaveAll();
}

void ReadWriteDataUserProfile::OnStart() {
    Subscribe(GameEventType::OnTournamentTierUp, *this, &ReadWriteDataUserProfile::OnLeagueChange);
    Log::Info("+++subscribe league");
}
void ReadWriteDataUserProfile::OnLeagueChange() {
    const int tier = GameTools::tourUserSelfInfo.value().curtier;
    // Spares a write when the tier is the one already stored.
    if (tier != GetLeagueValue()) SetLeague(tier);
}

void ReadWriteDataUserProfile::RestoreDataFromCloud(const UserData_UserProfile& restoredData) {
    // Replaces the whole record: a field left out here would fall back to its default instead of
    // keeping its value.
    data = {.userID = restoredData.userID,
            .userName = restoredData.userName,
            .renameCount = restoredData.renameCount,
            .renameItemQuantity = restoredData.renameItemQuantity,
            .userCountryCode = restoredData.countryCode,
            .league = restoredData.league,
            .lastTimeBackup = restoredData.lastTimeBackup};
    SaveRestored();
}

}  // namespace varnholt
