/*
 * Holds the player's gems, power-up items and the upgrade levels of four towers, along with the
 * tables of upgrade values and star requirements. ChangeGem and ChangeItemQuantity save the new
 * amount first and raise the change event afterwards, so that listeners find it stored. For stars
 * the caller raises the event through OnStarChange. The stars themselves aren't kept here but come
 * from the maps, unless a test value replaces them.
 */
#include "save/Currencies.h"

#include "app/GameEventCenter.h"
#include "app/Table.h"
#include "app/TestConfig.h"
#include "save/CloudRecords.h"
#include "save/Maps.h"

namespace varnholt {

void ReadWriteDataPlayerCurrency::OnCreate() {
    SaveStore::OnCreate();
    LoadTestData();
}
void ReadWriteDataPlayerCurrency::LoadTestData() {
    // Adds to the loaded total and doesn't replace it, so it must follow SaveStore::OnCreate. With
    // 500 gems loaded and 100 configured the total becomes 600, which is saved.
    if (TestConfig::Get("TESTgemNumber") > 0) ChangeGem(TestConfig::Instance().gemNumber, true);
}

// Totals below zero are kept; only their size is limited, in both directions.
void ReadWriteDataPlayerCurrency::Mend() { data.totalGem = std::clamp(data.totalGem, -kMost, kMost); }

void ReadWriteDataPlayerCurrency::DispatchGemChangeEvent(bool isDispatchEventChange) {
    if (isDispatchEventChange) OnGemChangeEvent();
}

void ReadWriteDataPlayerCurrency::ChangeGem(int gemAmount, bool isDispatchEventChange) {
    // Spending is announced as a positive amount, so -30 is sent as 30. This happens before the
    // new total is saved and whatever isDispatchEventChange says.
    if (gemAmount < 0)
        GameEventCenter::Instance().Trigger(
            GameEventType::EventUseGem, EventTriggerData(EventTriggerType::UseGem, -Sum(0, gemAmount), true));
    Save(Sum(data.totalGem, gemAmount));
    DispatchGemChangeEvent(isDispatchEventChange);
}
void ReadWriteDataPlayerCurrency::Save(int gem) {
    data.totalGem = gem;
    SaveAll();
}

int ReadWriteDataPlayerCurrency::GetCurrentStar() const {
    return TestConfig::Get("TESTstarsNumber") > 0 ? TestConfig::Instance().starsNumber
                                                  : ReadWriteDataMap::Instance().GetTotalStarEarned();
}

void ReadWriteDataPlayerCurrency::RestoreDataFromCloud(const UserData_UserProfile& restoredData) {
    data.totalGem = restoredData.totalGem;
    SaveRestored();
    OnGemChangeEvent();
}

void ReadWriteDataPowerUpItem::Mend() {
    // Gives each item a place, with 0 for those missing, so that at() in Save finds it.
    data.itemQuantity.resize(totalPowerupItem);
    for (int& quantity : data.itemQuantity) quantity = std::clamp(quantity, -kMost, kMost);
}

void ReadWriteDataPowerUpItem::ChangeItemQuantity(int itemID, int addedQuantity) {
    Save(itemID, Sum(GetCurrentItemQuantity(itemID), addedQuantity));
    OnItemQuantityChangeEvent();
}
void ReadWriteDataPowerUpItem::Save(int powerUpItemID, int quantity) {
    data.itemQuantity.at(size_t(powerUpItemID)) = quantity;
    SaveAll();
}

void ReadWriteDataPowerUpItem::RestoreDataFromCloud(const UserData_PowerupItem& restoredData) {
    data.itemQuantity.clear();
    for (const UserData_PowerupItem_Unique& item : restoredData.listDataPowerupItems)
        data.itemQuantity.push_back(item.quantity);
    SaveRestored();
}

constexpr int kTowers = 4;
// Tiers run from 0 to 4, which makes five star columns; a level of -1 lies below the first tier.
constexpr int kHighestTier = 4;

void ReadWriteDataGlobalUpgrade::Mend() {
    for (int tower = 0; tower < kTowers; ++tower) {
        GlobalUpgradeData& upgrade = data.listUpgradeData[tower];
        upgrade.towerID = tower;
        upgrade.currentUpgradeLevel = std::clamp(upgrade.currentUpgradeLevel, -1, kHighestTier);
    }
}

// The progress first: a fault in the tables must not keep the player's file from being read.
void ReadWriteDataGlobalUpgrade::OnCreate() {
    SaveStore::OnCreate();
    // Both readers assign a whole table, so reading again replaces the rows and adds none.
    ReadParameterUpgrade();
    ReadDataStarUpgradeRequire();
}

// Rows keep the order of the file, as their place is the index used later. With "tower_" and a
// count of 4 it reads the columns tower_0 to tower_3.
template <size_t count>
static std::vector<std::array<int, count>> ReadNumbers(const char* path, const std::string& column) {
    std::vector<std::array<int, count>> rows;
    for (const CSVReader::Row& row : CSVReader::Read(path)) {
        std::array<int, count>& numbers = rows.emplace_back();
        for (size_t i = 0; i < count; ++i) numbers[i] = row.Int(column + std::to_string(i));
    }
    return rows;
}
void ReadWriteDataGlobalUpgrade::ReadParameterUpgrade() {
    tierParameters = ReadNumbers<kTowers>("Parameters/global_upgrade_parameter", "tower_");
}
void ReadWriteDataGlobalUpgrade::ReadDataStarUpgradeRequire() {
    // The axes differ from the table above: here a row is a tower and a column a tier, there a row
    // is an upgrade and a column a tower.
    starParameters = ReadNumbers<kHighestTier + 1>("Parameters/global_upgrade_star_require", "star_tier_");
}

void ReadWriteDataGlobalUpgrade::OnStarChange(bool isDispatchEventChange) {
    if (isDispatchEventChange) OnStarChangeEvent();
}

static GlobalUpgradeData& Of(Dictionary<int, GlobalUpgradeData>& upgrades, int towerID) {
    // Find is used because the index operator would add an entry for an unknown tower.
    if (GlobalUpgradeData* upgrade = upgrades.Find(towerID)) return *upgrade;
    throw std::out_of_range("there are no upgrades for tower " + std::to_string(towerID));
}
int ReadWriteDataGlobalUpgrade::GetCurrentUpgradeLevel(int towerID) {
    return Of(Reloaded().listUpgradeData, towerID).currentUpgradeLevel;
}
void ReadWriteDataGlobalUpgrade::Save(int towerID, int currentUpgradeLevel) {
    Of(data.listUpgradeData, towerID).currentUpgradeLevel = currentUpgradeLevel;
    SaveAll();
}

int ReadWriteDataGlobalUpgrade::GetUpgradeValue(int upgradeID, int towerID) const {
    return tierParameters.at(size_t(upgradeID)).at(size_t(towerID));
}
int ReadWriteDataGlobalUpgrade::GetStarRequireForUpgrade(int towerID, int tier) const {
    // The order matters: a negative tower gives -1 whatever the tier, and a tier above 4 gives 0
    // before the tower is looked up. A tier below 0 is read as tier 0.
    if (towerID < 0) return -1;
    if (tier > kHighestTier) return 0;
    return starParameters.at(size_t(towerID)).at(size_t(std::max(tier, 0)));
}

void ReadWriteDataGlobalUpgrade::RestoreDataFromCloud(const UserData_GlobalUpgrade& restoredData) {
    data.listUpgradeData.Clear();
    // If a tower comes twice, the later entry wins. IDs outside 0 to 3 are skipped, and Mend adds
    // the towers that the backup lacks.
    for (const UserData_GlobalUpgrade_Unique& tower : restoredData.listUpgradedTower)
        if (tower.towerID >= 0 && tower.towerID < kTowers)
            data.listUpgradeData[tower.towerID].currentUpgradeLevel = tower.towerUpgradedLevel;
    SaveRestored();
}

}  // namespace varnholt
