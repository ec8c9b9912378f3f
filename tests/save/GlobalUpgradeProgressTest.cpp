/*
 * Checks when a tier of upgrades is full and which option may still rise, and that a reset reports
 * itself.
 */
#include "save/GlobalUpgradeProgress.h"

#include <gtest/gtest.h>

using namespace varnholt;

TEST(GlobalUpgradeProgress, ATierHasSixPointsForItsTwoOptions) {
    // The rows fit a price of n points for the nth level: 2 and 2 make 3 + 3, 3 and 0 make 1 + 2 +
    // 3, both six. 1 and 2 make 4, so a second level still fits and a third doesn't.
    struct {
        int option1, option2;
        bool full, first, second;  // whether either could rise
    } const cases[] = {{0, 0, false, true, true},  {1, 2, false, true, false}, {2, 2, true, false, false},
                       {3, 0, true, false, false}, {2, 1, false, false, true}, {-1, 0, false, true, true}};
    for (const auto& [option1, option2, full, first, second] : cases) {
        const TierUpgradeStatus tier{option1, option2};
        SCOPED_TRACE(std::to_string(option1) + ", " + std::to_string(option2));
        EXPECT_EQ(tier.IsMaxed(), full);
        EXPECT_EQ(tier.IsUpgradable(1), first);
        EXPECT_EQ(tier.IsUpgradable(2), second);
        EXPECT_EQ(tier.GetLevel(5), option2);
    }
}

TEST(GlobalUpgradeProgress, BeginsAnewAndSaysSo) {
    GlobalUpgradeProgress& progress = UserDataAsset::Instance()->GlobalUpgradeProgress();
    // Static, since the handler isn't removed when the test ends. It counts StarsSpent(3) and the
    // reset.
    static int changes = 0;
    GlobalUpgradeProgressData::OnStarsSpentChanged.Add([] { ++changes; });
    progress.Data().tiers.at(0).option1Level = 2;
    progress.Data().StarsSpent(3);
    progress.ResetData();
    EXPECT_EQ(progress.Data().tiers.at(0).option1Level, 0);
    EXPECT_EQ(progress.Data().StarsSpent(), 0);
    EXPECT_EQ(changes, 2);
}
