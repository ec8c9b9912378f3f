// Another way to keep what stars have bought: two options for each tier, and six points to share between them. The star
// upgrades of today have a store of their own, ReadWriteDataGlobalUpgrade.
#pragma once

#include "ORU/Core/Architecture/Singleton.h"
#include "ORU/Core/Architecture/WritableData/WritableData.h"
#include "runtime/scene/Event.h"

namespace varnholt {

// The first level of an option costs one point, the next one two, and so on.
struct TierUpgradeStatus {
    static constexpr int kPoints = 6;
    int option1Level = 0, option2Level = 0;

    int GetLevel(int option) const { return option == 1 ? option1Level : option2Level; }
    bool IsMaxed() const { return UsedPoints() == kPoints; }
    bool IsUpgradable(int option) const { return UsedPoints() + GetLevel(option) + 1 <= kPoints; }

    STREAMED("Data.TierUpgradeStatus", option1Level, option2Level)
    DESCRIBED_RECORD();

private:
    int UsedPoints() const;
};

struct GlobalUpgradeProgressData {
    static inline runtime::Event<> OnStarsSpentChanged;  // of any of them
    std::vector<TierUpgradeStatus> tiers;
    int starsSpent = 0;

    int StarsSpent() const { return starsSpent; }
    void StarsSpent(int stars);

    STREAMED("Data.GlobalUpgradeProgressData", tiers, starsSpent)
    DESCRIBED_RECORD();
};

class GlobalUpgradeProgress
    : public ORU::Core::Architecture::WritableData::WritableDataAsset<GlobalUpgradeProgressData> {
public:
    void ResetData();
    DESCRIBED_RECORD();
};

class UserDataAsset : public ORU::Core::Architecture::AssetSingleton<UserDataAsset> {
public:
    static constexpr std::string_view assetName = "UserData";
    varnholt::GlobalUpgradeProgress globalUpgradeProgress;

    varnholt::GlobalUpgradeProgress& GlobalUpgradeProgress() { return globalUpgradeProgress; }
    DESCRIBED_RECORD();
};

}  // namespace varnholt
