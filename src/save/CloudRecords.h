// What a backup holds of the player's progress: one record for each of its twelve nodes. The words of the
// fields are those of the stored text.
#pragma once

#include <string>
#include <vector>

#include "runtime/storage/ObjectStream.h"

namespace varnholt {

struct UserData_Hero_Unique {
    int id = 0, level = 0, exp = 0;
    bool isOwned = false, ownedPet = false;
    std::vector<int> skillUpgraded;
};
struct UserData_Hero {
    std::vector<UserData_Hero_Unique> listHeroData;
};

struct UserData_GlobalUpgrade_Unique {
    int towerID = 0, towerUpgradedLevel = 0;
};
struct UserData_GlobalUpgrade {
    std::vector<UserData_GlobalUpgrade_Unique> listUpgradedTower;
};

struct UserData_Map_Unique {
    int mapID = 0, starEarned = 0, playCount = 0, playCount_victory = 0, playCount_defeat = 0;
};
struct UserData_Map {
    int mapIDUnlocked = 0, lastMapIDPlayed = 0, lastMapModeChoose = 0;
    std::vector<UserData_Map_Unique> listDataMap;
};

struct UserData_Theme {
    int lastThemeIDPlayed = 0;
    std::vector<int> listThemeIDUnlocked;
};

struct UserData_UserProfile {
    std::string userID, userName;
    int renameCount = 0, renameItemQuantity = 0;
    std::string rank;
    int league = 0, exp = 0;
    std::string countryCode;
    int totalGem = 0;
    std::string lastTimeBackup;
};

struct UserData_PowerupItem_Unique {
    int itemID = 0, quantity = 0;
};
struct UserData_PowerupItem {
    std::vector<UserData_PowerupItem_Unique> listDataPowerupItems;
};

struct UserData_Tutorial {
    runtime::Dictionary<std::string, bool> ListTutorialData;
};

struct UserData_DailyTrial_Unique {
    int day = 0, missionDoneTier = 0, playCount = 0;
};
struct UserData_DailyTrial {
    std::vector<UserData_DailyTrial_Unique> listDataDailyTrial;
    int currentDay = 0;
};

struct UserData_Offer {
    runtime::Dictionary<std::string, bool> ListOfferData;
};

struct UserData_FreeResources {
    bool isUserGetRewardLoggedInFacebook = false, isUserGetRewardLikeFanpage = false;
    bool isUserGetRewardJoinGroup = false;
    int currentSharePerDay = 0, currentWatchAdsPerDay = 0, currentGemCollectedByInvite = 0;
};

struct UserData_SaleBundle_Unique {
    std::string bundleID;
    bool isExpired = false, isBought = false;
};
struct UserData_SaleBundle {
    std::vector<UserData_SaleBundle_Unique> ListSaleBundleData;
};

struct UserData_DailyReward_Unique {
    int day = 0;
    bool isReceivedReward = false, isReceivedBonus = false;
};
struct UserData_DailyReward {
    int currentDay = 0;
    std::vector<UserData_DailyReward_Unique> listDailyRewardData;
};

}  // namespace varnholt
