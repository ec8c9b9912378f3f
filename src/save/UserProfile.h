#pragma once

#include "save/SaveStore.h"

namespace varnholt {

struct UserData_UserProfile;

struct UserProfileData {
    std::string userID;  // "empty" for a new player, nothing after signing out
    std::string userName;
    int renameCount = 0, renameItemQuantity = 0;
    std::string userCountryCode;
    int league = 0;
    std::string lastTimeBackup;
    STREAMED("Data.UserProfileData", userID, userName, renameCount, renameItemQuantity, userCountryCode,
             league, lastTimeBackup)
};

// Who the player is to others. The league follows the tournament.
class ReadWriteDataUserProfile : public SaveStore<ReadWriteDataUserProfile, UserProfileData> {
public:
    static constexpr std::string_view DB_NAME = "/userProfile.dat";

    Event<> OnUserInforChangeEvent;  // the id, the name or the region

    std::string GetUserID() { return Reloaded().userID; }
    void SetUserID(std::string_view value);
    void ClearUserID() { SetUserID(""); }
    std::string GetUserName() { return ToRead(GetStoredName()); }
    std::string GetStoredName();
    // Whoever has no name yet is called so in the language of the game, in lists of others, too.
    static std::string ToRead(const std::string& storedName);
    void SetUserName(std::string_view name);
    std::string GetUserRegionCode() { return Reloaded().userCountryCode; }
    void SetRegionCode(std::string_view value);

    int GetRenameCount() { return Reloaded().renameCount; }
    void IncreaseRenameCount();
    int GetRenameItemQuantity() { return Reloaded().renameItemQuantity; }
    void RenameItemQuantityChange(int value);
    int GetRenameCost() const { return 50; }  // gems

    int GetLeagueValue() { return Reloaded().league; }
    void SetLeague(int value);
    std::string GetLeagueName();  // empty below league 0

    // Empty until something was saved.
    std::string GetLastTimeBackup() { return Reloaded().lastTimeBackup; }
    void SaveLastTimeBackup();

    void RestoreDataFromCloud(const UserData_UserProfile& restoredData);

protected:
    void OnStart() override;

private:
    UserProfileData NewPlayer() const override;
    void Mend() override;
    void OnLeagueChange();
};

}  // namespace varnholt
