// What goes by days: the daily trial, the daily reward, and the free gems of each day.
#pragma once

#include "save/SaveStore.h"

namespace varnholt {

// The names alone are enough for the reference parameters below; Calendar.cpp includes the full
// records.
struct UserData_DailyReward;
struct UserData_DailyTrial;
struct UserData_FreeResources;

struct DailyTrialData {
    // Starts at -1 so that a fresh day isn't taken for one with tier 0 done.
    int missionDoneTier = -1;  // the highest of that day, 0 to 2
    int playCount = 0;
    STREAMED("Data.DailyTrialData", missionDoneTier, playCount)
};
struct DailyTrialSerializeData {
    int currentDay = 0;
    Dictionary<int, DailyTrialData> listDailyTrialData;
    STREAMED("Data.DailyTrialSerializeData", currentDay, listDailyTrialData)
};

// Days 0 to 6. It also reads the tables of the trial into DailyTrialParameter.
class ReadWriteDataDailyTrial : public SaveStore<ReadWriteDataDailyTrial, DailyTrialSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/dailyTrialData.dat";
    // Mend caps the stored tier at this number and IsDoneMaxTierMission compares with it, so both
    // follow if it changes.
    static constexpr int missionDoneMaxTier = 2;
    static constexpr int minDay = 0, maxDay = 6;

    int GetCurrentDayIndex() { return Reloaded().currentDay; }
    void IncreaseDay();  // stays on the last one
    int GetDoneMissionTier(int day);
    // Replaces the stored tier even with a lower one; to keep the best, compare with
    // GetDoneMissionTier first.
    void SetDoneMissionTier(int day, int currentTier);
    bool IsDoneMaxTierMission(int day) { return GetDoneMissionTier(day) == missionDoneMaxTier; }
    int GetPlayCount(int day);
    void IncreasePlayCount(int day);
    int GetHeroDailyTrialLevel() const { return 9; }

    void RestoreDataFromCloud(const UserData_DailyTrial& restoredData);

protected:
    void OnCreate() override;

private:
    DailyTrialSerializeData NewPlayer() const override { return {}; }
    void Mend() override;
    // The reference points into the store's data, so a change made through it is what the
    // following SaveAll writes. Raises std::out_of_range for a day that isn't there.
    DailyTrialData& Day(int day);  // as the file has it now
    void ReadInputParam();
    void ReadRewardParam();
};

struct DailyRewardData {
    // The entry's place in the list. Mend writes it anew, so a different number in the data
    // doesn't last.
    int day = 0;
    bool isReceivedReward = false, isReceivedBonus = false;
    STREAMED("Data.DailyRewardData", day, isReceivedReward, isReceivedBonus)
};
struct DailyRewardSerializeData {
    int currentDay = 0;
    std::vector<DailyRewardData> listDailyRewardData;
    STREAMED("Data.DailyRewardSerializeData", currentDay, listDailyRewardData)
};

// Days 0 to 13, then it begins again. A day waits until its reward is taken.
class ReadWriteDataDailyReward : public SaveStore<ReadWriteDataDailyReward, DailyRewardSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/dailyRewardData.dat";
    // Mend sizes the list to maxDay + 1, here 14 entries, so a change of maxDay also changes the
    // length of the saved list.
    static constexpr int minDay = 0, maxDay = 13;

    int GetCurrentDay() { return Reloaded().currentDay; }
    // dayIndex is a place in the list. A negative one becomes a huge size_t, so at() raises
    // std::out_of_range for -1 just as for 14.
    bool IsReceivedReward(int dayIndex) {
        return Reloaded().listDailyRewardData.at(size_t(dayIndex)).isReceivedReward;
    }
    bool IsReceivedBonus(int dayIndex) {
        return Reloaded().listDailyRewardData.at(size_t(dayIndex)).isReceivedBonus;
    }
    void SetReceiveRewardStatus(int dayIndex);
    void SetReceiveBonusStatus(int dayIndex);
    void TryIncreaseDay();
    // Clears the marks of all days but leaves currentDay, which TryIncreaseDay sets back itself.
    void ResetData();

    void RestoreDataFromCloud(const UserData_DailyReward& restoredData);

private:
    DailyRewardSerializeData NewPlayer() const override { return {}; }
    void Mend() override;
};

struct FreeResourcesData {
    bool isUserGetRewardLoggedInFacebook = false, isUserGetRewardLikeFanpage = false;
    bool isUserGetRewardJoinGroup = false;
    int currentSharePerDay = 0, currentWatchAdsPerDay = 0;  // that still bring gems today
    // Not a daily count: ResetFreeResourcesDailyData leaves it as it is.
    int currentGemCollectedByInvite = 0;
    STREAMED("Data.FreeResourcesData", isUserGetRewardLoggedInFacebook, isUserGetRewardLikeFanpage,
             isUserGetRewardJoinGroup, currentSharePerDay, currentWatchAdsPerDay, currentGemCollectedByInvite)
};

class ReadWriteDataFreeResources : public SaveStore<ReadWriteDataFreeResources, FreeResourcesData> {
public:
    static constexpr std::string_view DB_NAME = "/freeResourcesInfor.dat";
    // Rewards that are given once.
    static constexpr std::string_view KEY_ONCE_LOGIN = "one_time_login";
    // These texts serve twice, as the rewardID that SetOneTimeRewardStatus compares with and as
    // the keys that NewPlayer reads from KeyValueStore. With another text, a mark kept under the
    // old key would no longer be found.
    static constexpr std::string_view KEY_ONCE_LIKE_FANPAGE = "one_time_like_fanpage";
    static constexpr std::string_view KEY_ONCE_JOIN_GROUP = "one_time_join_group";
    static constexpr int MAX_SHARE_PER_DAY = 1, MAX_WATCH_AD_PER_DAY = 1;
    static constexpr int MAX_INVITE_GEM = 100;

    bool IsUserGetReward_LogInFacebook() { return Reloaded().isUserGetRewardLoggedInFacebook; }
    bool IsUserGetReward_LikeFanpage() { return Reloaded().isUserGetRewardLikeFanpage; }
    bool IsUserGetReward_JoinGroup() { return Reloaded().isUserGetRewardJoinGroup; }
    // An ID other than the three above sets no mark, though the data is still saved.
    void SetOneTimeRewardStatus(std::string_view rewardID);

    int GetCurrentSharePerDay() { return Reloaded().currentSharePerDay; }
    int GetCurrentWatchAdsPerDay() { return Reloaded().currentWatchAdsPerDay; }
    int GetCurrentGemCollectedByInvite() { return Reloaded().currentGemCollectedByInvite; }
    void SetCurrentSharePerDay(int value);
    void SetCurrentWatchAdsPerDay(int value);
    void SetCurrentGemCollectedByInvite(int value);
    void ResetFreeResourcesDailyData();

    // The codes of the house that a player has used, each between blanks.
    static std::string GetUsedGiftCodes(const std::string& userID);
    // Takes the whole text, so to add a code pass the earlier ones along with it.
    static void SetUsedGiftCodes(const std::string& userID, const std::string& codes);

    void RestoreDataFromCloud(const UserData_FreeResources& restoredData);

private:
    FreeResourcesData NewPlayer() const override;
    void Mend() override;
};

}  // namespace varnholt
