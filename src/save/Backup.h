// All progress in twelve records, as it is kept in the cloud, and the way back into the stores.
#pragma once

#include <optional>

#include "save/CloudRecords.h"

namespace varnholt {

// A record that the backup lacks leaves its store as it is.
struct DataRestoreDeliver {
    std::optional<UserData_Hero> userData_Hero;
    std::optional<UserData_GlobalUpgrade> userData_GlobalUpgrade;
    std::optional<UserData_Map> userData_Map;
    std::optional<UserData_Theme> userData_Theme;
    std::optional<UserData_PowerupItem> userData_PowerupItem;
    std::optional<UserData_UserProfile> userData_UserProfile;
    std::optional<UserData_Tutorial> userData_Tutorial;
    std::optional<UserData_DailyTrial> userData_DailyTrial;
    std::optional<UserData_Offer> userData_Offer;
    std::optional<UserData_FreeResources> userData_FreeResources;
    std::optional<UserData_SaleBundle> userData_SaleBundle;
    std::optional<UserData_DailyReward> userData_DailyReward;

    static void DispatchToAllDataWriter(const DataRestoreDeliver& data);
};

namespace Backup {

DataRestoreDeliver Collect();  // what the stores hold now

// By the names of the cloud's nodes.
runtime::Data ToNodes(const DataRestoreDeliver& records);
// Raises DataError, with a line in the log for each record, if any of them can't be read.
DataRestoreDeliver FromNodes(const runtime::Data& nodes);

// Into the stores, all of it or nothing. Where heroes are paid with gems, only those of the backup stay: the gems for the
// others come back. Whoever was paid with money never leaves.
void Restore(const runtime::Data& nodes, bool heroesCostGems);

}  // namespace Backup
}  // namespace varnholt
