// What the player can spend: gems, power-up items, and the stars that go into global upgrades.
#pragma once

#include <array>

#include "save/SaveStore.h"

namespace varnholt {

struct UserData_GlobalUpgrade;
struct UserData_PowerupItem;
struct UserData_UserProfile;

struct PlayerCurrencyData {
    int totalGem = 0;
    STREAMED("Data.PlayerCurrencyData", totalGem)
};

class ReadWriteDataPlayerCurrency : public SaveStore<ReadWriteDataPlayerCurrency, PlayerCurrencyData> {
public:
    static constexpr std::string_view DB_NAME = "/playerCurrencyInfor.dat";

    Event<> OnGemChangeEvent;
    Event<> OnTooFewGemsEvent;  // for what the player wanted
    void DispatchGemChangeEvent(bool isDispatchEventChange);

    int GetCurrentGem() { return Reloaded().totalGem; }
    // Ask before spending: the total may fall below 0. Spent gems count for the event quests.
    void ChangeGem(int gemAmount, bool isDispatchEventChange);
    void Save(int gem);
    int GetCurrentStar() const;  // earned in the campaign

    void RestoreDataFromCloud(const UserData_UserProfile& restoredData);

protected:
    void OnCreate() override;

private:
    PlayerCurrencyData NewPlayer() const override { return {20}; }
    void Mend() override;
    void LoadTestData();
};

struct PowerUpItemData {
    Array<int> itemQuantity;
    STREAMED("Data.PowerUpItemData", itemQuantity)
};

// How many the player has of each power-up item, by its id.
class ReadWriteDataPowerUpItem : public SaveStore<ReadWriteDataPowerUpItem, PowerUpItemData> {
public:
    static constexpr std::string_view DB_NAME = "/powerUpItemQuantity.dat";
    static constexpr int totalPowerupItem = 9;

    Event<> OnItemQuantityChangeEvent;

    int GetCurrentItemQuantity(int itemID) const { return data.itemQuantity.at(size_t(itemID)); }
    void ChangeItemQuantity(int itemID, int addedQuantity);
    void Save(int powerUpItemID, int quantity);

    void RestoreDataFromCloud(const UserData_PowerupItem& restoredData);  // its places count, not its ids

private:
    PowerUpItemData NewPlayer() const override { return {}; }
    void Mend() override;
};

struct GlobalUpgradeData {
    int towerID = 0;
    int currentUpgradeLevel = -1;  // the highest tier bought, 0 to 4
    STREAMED("Data.ReadWriteDataGlobalUpgrade+UpgradeData", towerID, currentUpgradeLevel)
};
struct GlobalUpgradeSerializeData {
    Dictionary<int, GlobalUpgradeData> listUpgradeData;
    STREAMED("Data.ReadWriteDataGlobalUpgrade+UpgradeSerializeData", listUpgradeData)
};

// What the player bought for each of the four kinds of tower, what it does and what the next tier costs.
class ReadWriteDataGlobalUpgrade : public SaveStore<ReadWriteDataGlobalUpgrade, GlobalUpgradeSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/upgradeInfor.dat";
    using UpgradeData = GlobalUpgradeData;
    using UpgradeSerializeData = GlobalUpgradeSerializeData;

    Event<> OnStarChangeEvent;  // the stars left to spend
    void OnStarChange(bool isDispatchEventChange);

    int GetCurrentUpgradeLevel(int towerID);  // -1: nothing bought
    void Save(int towerID, int currentUpgradeLevel);

    int GetUpgradeValue(int upgradeID, int towerID) const;      // the upgrades in the order of their table
    int GetStarRequireForUpgrade(int towerID, int tier) const;  // 0 past the last tier, -1 without a tower

    void RestoreDataFromCloud(const UserData_GlobalUpgrade& restoredData);

protected:
    void OnCreate() override;

private:
    GlobalUpgradeSerializeData NewPlayer() const override { return {}; }
    void Mend() override;
    void ReadParameterUpgrade();
    void ReadDataStarUpgradeRequire();

    std::vector<std::array<int, 4>> tierParameters;  // one row for each upgrade, one column for each tower
    std::vector<std::array<int, 5>> starParameters;  // one row for each tower, one column for each tier
};

}  // namespace varnholt
