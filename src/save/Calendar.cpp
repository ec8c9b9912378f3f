/*
 * Keeps the day-bound progress of three stores: trials of seven days, a reward cycle of fourteen,
 * and gifts that are free once or daily. Setters change the store's data and then call SaveAll,
 * while a cloud record replaces the data and ends in SaveRestored. Each Mend brings days, counts
 * and lists into the ranges that the lookups rely on. Gift codes already used lie outside this
 * data, in KeyValueStore, and the trial's tables go into the shared DailyTrialParameter.
 */
#include "save/Calendar.h"

#include <stdexcept>

#include "app/StaticMethod.h"
#include "app/Tournament.h"
#include "data/DailyTrials.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/CloudRecords.h"

namespace varnholt {

// Goes through all seven days by index, so a day that the dictionary lacks is added with its
// defaults, tier -1 and no plays. Day() counts on this, as it throws for a day it can't find.
void ReadWriteDataDailyTrial::Mend() {
    data.currentDay = std::clamp(data.currentDay, minDay, maxDay);
    for (int day = minDay; day <= maxDay; ++day) {
        DailyTrialData& trial = data.listDailyTrialData[day];
        // -1 stays allowed, since it marks a day without a tier done; a stored 5 becomes 2.
        trial.missionDoneTier = std::clamp(trial.missionDoneTier, -1, missionDoneMaxTier);
        trial.playCount = std::clamp(trial.playCount, 0, kMost);
    }
}

// The progress first: a fault in the tables must not keep the player's file from being read.
void ReadWriteDataDailyTrial::OnCreate() {
    SaveStore::OnCreate();
    if (DailyTrialParameter::Instance().GetNumberOfParam() > 0) return;  // rows read again would add up
    ReadInputParam();
    ReadRewardParam();
}
void ReadWriteDataDailyTrial::ReadInputParam() {
    ReadTable<DailyTrialParam>("Parameters/MapDailyTrial/map_daily_param", [](const DailyTrialParam& row) {
        DailyTrialParameter::Instance().SetParameter(row);
    });
}
void ReadWriteDataDailyTrial::ReadRewardParam() {
    ReadTable<DailyTrialRewardParam>(
        "Parameters/MapDailyTrial/map_daily_reward",
        [](const DailyTrialRewardParam& row) { DailyTrialParameter::Instance().SetRewardParameter(row); });
}

void ReadWriteDataDailyTrial::IncreaseDay() {
    // Day 5 gives 6, and day 6 gives min(7, 6) = 6, so a call on the last day leaves the day
    // unchanged.
    data.currentDay = std::min(Reloaded().currentDay + 1, maxDay);
    SaveAll();
}

DailyTrialData& ReadWriteDataDailyTrial::Day(int day) {
    if (DailyTrialData* trial = Reloaded().listDailyTrialData.Find(day)) return *trial;
    throw std::out_of_range("there is no daily trial on day " + std::to_string(day));
}
int ReadWriteDataDailyTrial::GetDoneMissionTier(int day) { return Day(day).missionDoneTier; }
void ReadWriteDataDailyTrial::SetDoneMissionTier(int day, int currentTier) {
    Day(day).missionDoneTier = currentTier;
    SaveAll();
}
int ReadWriteDataDailyTrial::GetPlayCount(int day) { return Day(day).playCount; }
void ReadWriteDataDailyTrial::IncreasePlayCount(int day) {
    ++Day(day).playCount;
    SaveAll();
}

void ReadWriteDataDailyTrial::RestoreDataFromCloud(const UserData_DailyTrial& restoredData) {
    data.currentDay = restoredData.currentDay;
    data.listDailyTrialData.Clear();
    int day = minDay;  // their places count
    // The record's own day isn't read: the first entry becomes day 0, the seventh day 6, and an
    // eighth is dropped because day is then 7.
    for (const UserData_DailyTrial_Unique& trial : restoredData.listDataDailyTrial)
        if (day <= maxDay) data.listDailyTrialData[day++] = {trial.missionDoneTier, trial.playCount};
    SaveRestored();
}

void ReadWriteDataDailyReward::Mend() {
    data.currentDay = std::clamp(data.currentDay, minDay, maxDay);
    // Cuts a longer list and fills a shorter one with days not yet taken. The numbering below must
    // come after it, as it indexes days 0 to 13 without a check.
    data.listDailyRewardData.resize(maxDay + 1);
    for (int day = minDay; day <= maxDay; ++day) data.listDailyRewardData[size_t(day)].day = day;
}

void ReadWriteDataDailyReward::SetReceiveRewardStatus(int dayIndex) {
    data.listDailyRewardData.at(size_t(dayIndex)).isReceivedReward = true;
    SaveAll();
}
void ReadWriteDataDailyReward::SetReceiveBonusStatus(int dayIndex) {
    data.listDailyRewardData.at(size_t(dayIndex)).isReceivedBonus = true;
    SaveAll();
}

void ReadWriteDataDailyReward::TryIncreaseDay() {
    // Only the reward holds the day back; a bonus not yet taken is no obstacle.
    if (!IsReceivedReward(GetCurrentDay())) {
        Log::Info("chưa nhận reward, chưa tăng ngày!");
        return;
    }
    Log::Info("đã nhận reward, tăng ngày!");
    // After day 13 the count reaches 14, which starts the cycle again at day 0 with the marks
    // cleared. If they stayed, day 0 would still count as taken and the next call would move on at
    // once.
    if (++data.currentDay > maxDay) {
        Log::Info("reset ngày nhận dailyreward");
        data.currentDay = minDay;
        ResetData();
    }
    SaveAll();
}
void ReadWriteDataDailyReward::ResetData() {
    for (DailyRewardData& day : data.listDailyRewardData) day.isReceivedReward = day.isReceivedBonus = false;
    SaveAll();
}

void ReadWriteDataDailyReward::RestoreDataFromCloud(const UserData_DailyReward& restoredData) {
    data.currentDay = restoredData.currentDay;
    // The day numbers go in as 0 below, because Mend writes each entry's place into them.
    data.listDailyRewardData.clear();
    for (const UserData_DailyReward_Unique& day : restoredData.listDailyRewardData)  // their places count
        data.listDailyRewardData.push_back({0, day.isReceivedReward, day.isReceivedBonus});
    SaveRestored();
}

// The starting values come from KeyValueStore and aren't simply blank: a one-time reward counts as
// taken only where its key holds 1, and shares and ads have the daily maximum as their fallback.
FreeResourcesData ReadWriteDataFreeResources::NewPlayer() const {
    return {KeyValueStore::GetInt(KEY_ONCE_LOGIN) == 1,
            KeyValueStore::GetInt(KEY_ONCE_LIKE_FANPAGE) == 1,
            KeyValueStore::GetInt(KEY_ONCE_JOIN_GROUP) == 1,
            KeyValueStore::GetInt("key_share_friend", MAX_SHARE_PER_DAY),
            KeyValueStore::GetInt("key_watch_ad", MAX_WATCH_AD_PER_DAY),
            KeyValueStore::GetInt("key_current_gem_invite_friend")};
}
void ReadWriteDataFreeResources::Mend() {
    for (int* count :
         {&data.currentSharePerDay, &data.currentWatchAdsPerDay, &data.currentGemCollectedByInvite})
        *count = std::clamp(*count, 0, kMost);
}

void ReadWriteDataFreeResources::SetOneTimeRewardStatus(std::string_view rewardID) {
    if (rewardID == KEY_ONCE_LOGIN) data.isUserGetRewardLoggedInFacebook = true;
    if (rewardID == KEY_ONCE_LIKE_FANPAGE) data.isUserGetRewardLikeFanpage = true;
    if (rewardID == KEY_ONCE_JOIN_GROUP) data.isUserGetRewardJoinGroup = true;
    SaveAll();
}

void ReadWriteDataFreeResources::SetCurrentSharePerDay(int value) {
    data.currentSharePerDay = value;
    SaveAll();
}
void ReadWriteDataFreeResources::SetCurrentWatchAdsPerDay(int value) {
    data.currentWatchAdsPerDay = value;
    SaveAll();
}
void ReadWriteDataFreeResources::SetCurrentGemCollectedByInvite(int value) {
    data.currentGemCollectedByInvite = value;
    SaveAll();
}
// Gives back the day's shares and ads through their setters, each of which saves. The one-time
// rewards and the gems from invitations stay.
void ReadWriteDataFreeResources::ResetFreeResourcesDailyData() {
    SetCurrentSharePerDay(MAX_SHARE_PER_DAY);
    SetCurrentWatchAdsPerDay(MAX_WATCH_AD_PER_DAY);
    Log::Info("Reset daily data!");
}

static std::string KeyOfUsedCodes(const std::string& userID) { return "used_gift_codes " + userID; }
std::string ReadWriteDataFreeResources::GetUsedGiftCodes(const std::string& userID) {
    return KeyValueStore::GetText(KeyOfUsedCodes(userID));
}
void ReadWriteDataFreeResources::SetUsedGiftCodes(const std::string& userID, const std::string& codes) {
    KeyValueStore::SetText(KeyOfUsedCodes(userID), codes);
}

void ReadWriteDataFreeResources::RestoreDataFromCloud(const UserData_FreeResources& restoredData) {
    data = {.isUserGetRewardLoggedInFacebook = restoredData.isUserGetRewardLoggedInFacebook,
            .isUserGetRewardLikeFanpage = restoredData.isUserGetRewardLikeFanpage,
            .isUserGetRewardJoinGroup = restoredData.isUserGetRewardJoinGroup,
            .currentSharePerDay = restoredData.currentSharePerDay,
            .currentWatchAdsPerDay = restoredData.currentWatchAdsPerDay,
            .currentGemCollectedByInvite = restoredData.currentGemCollectedByInvite};
    // These two aren't fields of FreeResourcesData, so the assignment above doesn't cover them.
    // The codes are filed under this device's ID, which a reader must then pass to
    // GetUsedGiftCodes.
    SetUsedGiftCodes(StaticMethod::GetDeviceUniqueID(), restoredData.usedGiftCodes);
    GameTools::SetTourEntryPaid(restoredData.hasPaidTourEntry);
    SaveRestored();
}

}  // namespace varnholt
