/*
 * Works out the points that a tier's two options use, and announces changes to the stars spent.
 */
#include "save/GlobalUpgradeProgress.h"

namespace varnholt {

// Adds up 1 + 2 + ... + level: level 3 costs 6, all the points of a tier, and levels 2 and 1
// together cost 3 + 1 = 4.
static int PointsFor(int level) { return level > 0 ? level * (level + 1) / 2 : 0; }

int TierUpgradeStatus::UsedPoints() const { return PointsFor(option1Level) + PointsFor(option2Level); }

void GlobalUpgradeProgressData::StarsSpent(int stars) {
    starsSpent = stars;
    OnStarsSpentChanged();
}

void GlobalUpgradeProgress::ResetData() {
    CopyDefaultDataToCurrentData();
    Data().StarsSpent(0);
}

RECORD(TierUpgradeStatus) { FIELDS(option1Level, option2Level); }
RECORD(GlobalUpgradeProgressData) { FIELDS(tiers, starsSpent); }
RECORD(GlobalUpgradeProgress) { FIELDS(key, defaultData); }
RECORD(UserDataAsset) { FIELDS(globalUpgradeProgress); }

}  // namespace varnholt
