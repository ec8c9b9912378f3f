/*
 * Checks the saved daily progress: the trial, the daily rewards and the free resources. The tests
 * step days and flags through the live instances, restore them from cloud records with some
 * numbers out of range, or call Start and look again. After Start they fetch Instance anew and
 * leave the fixture's references alone.
 */
#include "save/Calendar.h"

#include <gmock/gmock.h>

#include "data/DailyTrials.h"
#include "Fixture.h"
#include "save/CloudRecords.h"

using namespace varnholt;

namespace {

class Calendar : public ProgressTest {
protected:
    ReadWriteDataDailyTrial& trial = ReadWriteDataDailyTrial::Instance();
    ReadWriteDataDailyReward& reward = ReadWriteDataDailyReward::Instance();
    ReadWriteDataFreeResources& free = ReadWriteDataFreeResources::Instance();
};

}  // namespace

TEST_F(Calendar, TheTrialStaysOnItsLastDay) {
    for (int day = 0; day < 7; ++day) {
        // A tier of -1 stands for a day not done. The seventh IncreaseDay finds the last index, 6,
        // and leaves it there.
        EXPECT_EQ(trial.GetCurrentDayIndex(), day);
        EXPECT_EQ(trial.GetDoneMissionTier(day), -1);
        trial.IncreaseDay();
    }
    EXPECT_EQ(trial.GetCurrentDayIndex(), 6);
    trial.SetDoneMissionTier(3, 2);
    EXPECT_TRUE(trial.IsDoneMaxTierMission(3));
    trial.SetDoneMissionTier(3, 1);
    EXPECT_EQ(trial.GetDoneMissionTier(3), 1) << "also a lower one";
    EXPECT_THROW(trial.GetDoneMissionTier(7), std::out_of_range);
}

TEST_F(Calendar, TheTrialsTablesAreReadOnce) {
    EXPECT_EQ(DailyTrialParameter::Instance().GetNumberOfParam(), 7);
    // Rows added a second time by this Start would show as a count above 3.
    Start();
    EXPECT_EQ(DailyTrialParameter::Instance().GetNumberOfLevelReward(), 3);
}

TEST_F(Calendar, ABackupOfFiveDaysResetsTheRest) {
    trial.SetDoneMissionTier(6, 2);
    // A day goes by its place in the list and not by the 9 that each entry carries. The tier 7 is
    // cut to 2, and day 6, set above but absent here, falls back to -1.
    trial.RestoreDataFromCloud({{{9, 2, 1}, {9, 1, 0}, {9, 0, 0}, {9, 7, 0}, {9, 2, 0}}, 4});
    EXPECT_EQ(trial.GetCurrentDayIndex(), 4);
    std::vector<int> tiers;
    for (int day = 0; day < 7; ++day) tiers.push_back(trial.GetDoneMissionTier(day));
    EXPECT_THAT(tiers, testing::ElementsAre(2, 1, 0, 2, 2, -1, -1));
    EXPECT_EQ(trial.GetPlayCount(0), 1);
}

TEST_F(Calendar, ARewardWaitsUntilItIsTaken) {
    // Nothing was taken yet, so the day stays. Once day 13 is taken, the count goes round to 0 and
    // the marks are cleared.
    reward.TryIncreaseDay();
    EXPECT_EQ(reward.GetCurrentDay(), 0);
    for (int day = 0; day < 14; ++day) {
        EXPECT_EQ(reward.GetCurrentDay(), day);
        reward.SetReceiveRewardStatus(day);
        reward.SetReceiveBonusStatus(day);
        reward.TryIncreaseDay();
    }
    EXPECT_EQ(reward.GetCurrentDay(), 0);
    for (int day = 0; day < 14; ++day)
        EXPECT_FALSE(reward.IsReceivedReward(day) || reward.IsReceivedBonus(day));
    // Day 99 is cut to 13, and the entry numbered 5 lands on day 0, its place in the list.
    reward.RestoreDataFromCloud({99, {{5, true, false}}});
    EXPECT_EQ(reward.GetCurrentDay(), 13);
    EXPECT_TRUE(reward.IsReceivedReward(0));
    EXPECT_FALSE(reward.IsReceivedReward(1));
}

TEST_F(Calendar, FreeGemsComeBackEachDayAndSomeOnlyOnce) {
    EXPECT_EQ(free.GetCurrentSharePerDay() + free.GetCurrentWatchAdsPerDay(), 2);
    free.SetCurrentSharePerDay(0);
    free.SetCurrentWatchAdsPerDay(0);
    free.SetCurrentGemCollectedByInvite(30);
    free.ResetFreeResourcesDailyData();
    EXPECT_EQ(free.GetCurrentSharePerDay() + free.GetCurrentWatchAdsPerDay(), 2);
    EXPECT_EQ(free.GetCurrentGemCollectedByInvite(), 30);

    // A key that matches no reward marks none of them.
    free.SetOneTimeRewardStatus("something else");
    EXPECT_FALSE(free.IsUserGetReward_LogInFacebook() || free.IsUserGetReward_LikeFanpage() ||
                 free.IsUserGetReward_JoinGroup());
    free.SetOneTimeRewardStatus(free.KEY_ONCE_LIKE_FANPAGE);
    EXPECT_TRUE(free.IsUserGetReward_LikeFanpage());
}

TEST_F(Calendar, WhatOnceStoodAmongTheSettingsIsTakenOver) {
    KeyValueStore::SetInt("one_time_login", 1);
    KeyValueStore::SetInt("one_time_join_group", 2);
    KeyValueStore::SetInt("key_watch_ad", 0);
    // The file is removed so that Start has just the old settings to go by. An old 1 counts as
    // taken and a 2 does not; the share counter, with no old setting here, begins at 1.
    std::filesystem::remove(File(free.DB_NAME));
    Start();
    ReadWriteDataFreeResources& again = ReadWriteDataFreeResources::Instance();
    EXPECT_TRUE(again.IsUserGetReward_LogInFacebook());
    EXPECT_FALSE(again.IsUserGetReward_JoinGroup());
    EXPECT_EQ(again.GetCurrentWatchAdsPerDay(), 0);
    EXPECT_EQ(again.GetCurrentSharePerDay(), 1);
}
