// What a backup holds of the player's progress: one record for each of its twelve nodes. The names of the
// fields are those of the stored text.
#pragma once

#include <string>
#include <vector>

#include "runtime/storage/JsonRecord.h"

namespace varnholt {

struct UserData_Hero_Unique {
    int id = 0, level = 0, exp = 0;
    bool isOwned = false, ownedPet = false;
    std::vector<int> skillUpgraded;
    // Renaming a field changes its name in the stored text too, and a backup written before would
    // no longer match it.
    JSON_RECORD(id, level, exp, isOwned, ownedPet, skillUpgraded)
};
// The list is wrapped in a record of its own, because a node holds a record and not a bare list.
struct UserData_Hero {
    std::vector<UserData_Hero_Unique> listHeroData;
    JSON_RECORD(listHeroData)
};

// On restoring, towerID decides where a level goes, so the order of the list is free and a tower
// may be missing.
struct UserData_GlobalUpgrade_Unique {
    int towerID = 0, towerUpgradedLevel = 0;
    JSON_RECORD(towerID, towerUpgradedLevel)
};
struct UserData_GlobalUpgrade {
    std::vector<UserData_GlobalUpgrade_Unique> listUpgradedTower;
    JSON_RECORD(listUpgradedTower)
};

struct UserData_Map_Unique {
    int mapID = 0, starEarned = 0, playCount = 0, playCount_victory = 0, playCount_defeat = 0;
    int modePassed = 0;  // which older backups lack
    JSON_RECORD(mapID, starEarned, playCount, playCount_victory, playCount_defeat, modePassed)
};
struct UserData_Map {
    int mapIDUnlocked = 0, lastMapIDPlayed = 0, lastMapModeChoose = 0;
    std::vector<UserData_Map_Unique> listDataMap;
    JSON_RECORD(mapIDUnlocked, lastMapIDPlayed, lastMapModeChoose, listDataMap)
};

struct UserData_Theme {
    int lastThemeIDPlayed = 0;
    std::vector<int> listThemeIDUnlocked;
    JSON_RECORD(lastThemeIDPlayed, listThemeIDUnlocked)
};

struct UserData_UserProfile {
    std::string userID, userName;
    int renameCount = 0, renameItemQuantity = 0;
    std::string rank;
    int league = 0, exp = 0;
    std::string countryCode;
    // The gems have no node of their own: ReadWriteDataPlayerCurrency takes this one field out of
    // the profile.
    int totalGem = 0;
    std::string lastTimeBackup;
    JSON_RECORD(userID, userName, renameCount, renameItemQuantity, rank, league, exp, countryCode, totalGem,
                lastTimeBackup)
};

// On the way back the place in the list decides the item and itemID isn't read, so the list must
// be whole and in the order of the items.
struct UserData_PowerupItem_Unique {
    int itemID = 0, quantity = 0;
    JSON_RECORD(itemID, quantity)
};
struct UserData_PowerupItem {
    std::vector<UserData_PowerupItem_Unique> listDataPowerupItems;
    JSON_RECORD(listDataPowerupItems)
};

struct UserData_Tutorial {
    runtime::Dictionary<std::string, bool> ListTutorialData;
    JSON_RECORD(ListTutorialData)
};

struct UserData_DailyTrial_Unique {
    // Restoring goes by the place in the list, so the first entry must be day 0 whatever day says.
    // The tier defaults to 0 here, while a day in the store starts at -1, so whoever fills a
    // record must set it.
    int day = 0, missionDoneTier = 0, playCount = 0;
    JSON_RECORD(day, missionDoneTier, playCount)
};
struct UserData_DailyTrial {
    std::vector<UserData_DailyTrial_Unique> listDataDailyTrial;
    int currentDay = 0;
    JSON_RECORD(listDataDailyTrial, currentDay)
};

struct UserData_Offer {
    runtime::Dictionary<std::string, bool> ListOfferData;
    JSON_RECORD(ListOfferData)
};

struct UserData_FreeResources {
    bool isUserGetRewardLoggedInFacebook = false, isUserGetRewardLikeFanpage = false;
    bool isUserGetRewardJoinGroup = false;
    int currentSharePerDay = 0, currentWatchAdsPerDay = 0, currentGemCollectedByInvite = 0;
    // Older backups lack these.
    std::string usedGiftCodes;
    // Neither this nor the codes belong to the store's own data: on restoring they go to GameTools
    // and KeyValueStore.
    bool hasPaidTourEntry = false;
    JSON_RECORD(isUserGetRewardLoggedInFacebook, isUserGetRewardLikeFanpage, isUserGetRewardJoinGroup,
                currentSharePerDay, currentWatchAdsPerDay, currentGemCollectedByInvite, usedGiftCodes,
                hasPaidTourEntry)
};

struct UserData_SaleBundle_Unique {
    std::string bundleID;
    bool isExpired = false, isBought = false;
    JSON_RECORD(bundleID, isExpired, isBought)
};
struct UserData_SaleBundle {
    std::vector<UserData_SaleBundle_Unique> ListSaleBundleData;
    JSON_RECORD(ListSaleBundleData)
};

struct UserData_DailyReward_Unique {
    // Not read on restoring: the entry at place 3 becomes day 3. Mend cuts entries past the
    // fourteenth and adds absent ones as not taken.
    int day = 0;
    bool isReceivedReward = false, isReceivedBonus = false;
    JSON_RECORD(day, isReceivedReward, isReceivedBonus)
};
struct UserData_DailyReward {
    int currentDay = 0;
    std::vector<UserData_DailyReward_Unique> listDailyRewardData;
    JSON_RECORD(currentDay, listDailyRewardData)
};

}  // namespace varnholt
