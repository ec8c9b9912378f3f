/*
 * Keeps the event quests in the key-value store. Two byte strings list the ids of the running
 * quests and of those with an unclaimed reward, while progress and end time lie under keys that
 * end in a quest's id. A reader gets the ids first, sets each quest's row, and only then asks for
 * its progress, because the row supplies the key.
 */
#include "app/EventQuests.h"

#include "app/GameTools.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt::GameTools {

constexpr std::string_view EVENT_PREFIX = "evDt_";
constexpr std::string_view EVENT_ENDTIME_PREFIX = "ev_end_";
constexpr std::string_view LISTEVENT = "evList_";
constexpr std::string_view UNCLAIM_EV_LIST = "unclaimEvs";
constexpr std::string_view DAY_OF_YEAR = "dayOYupdateEv";

static std::string KeyOf(std::string_view prefix, const RunningEventData& quest) {
    return std::string(prefix) + std::to_string(quest.configData.eventid);
}

static std::vector<int> ReadIds(std::string_view key) {
    std::vector<int> ids;
    // Without the cast, ids from 128 to 255 would come back negative where char is signed.
    for (const char byte : KeyValueStore::GetBytes(key)) ids.push_back(static_cast<unsigned char>(byte));
    return ids;
}

void SaveListUnclaimedReward(const std::vector<EventConfigData>& quests) {
    std::string ids;
    for (const EventConfigData& quest : quests) ids += char(quest.eventid);
    KeyValueStore::SetBytes(UNCLAIM_EV_LIST, ids);
}
std::vector<int> GetListUnclaimedReward() { return ReadIds(UNCLAIM_EV_LIST); }

void SaveListRunningEvent(const std::vector<RunningEventData>& quests) {
    std::string ids;
    for (const RunningEventData& quest : quests) {
        ids += char(quest.configData.eventid);
        SaveRunningEventProgress(quest);
        WriteTimeStamp(KeyOf(EVENT_ENDTIME_PREFIX, quest), quest.endTime);
    }
    KeyValueStore::SetBytes(LISTEVENT, ids);
}
std::vector<int> GetListRunningEvent() { return ReadIds(LISTEVENT); }

void SaveRunningEventProgress(const RunningEventData& quest) {
    KeyValueStore::SetInt(KeyOf(EVENT_PREFIX, quest), quest.curProgress);
}
// Fills two fields in place; lastSaveTime and subscribeId stay as they were.
void GetRunningEventProgress(RunningEventData& quest) {
    quest.curProgress = KeyValueStore::GetInt(KeyOf(EVENT_PREFIX, quest));
    quest.endTime = ReadTimeStamp(KeyOf(EVENT_ENDTIME_PREFIX, quest));
}

int GetDayOfYearUpdateEvent() { return KeyValueStore::GetInt(DAY_OF_YEAR, -1); }
void SetDayOfYearUpdateEvent(int day) { KeyValueStore::SetInt(DAY_OF_YEAR, day); }
// A day of the year has at most three digits, so years can't overlap: day 60 of 2024 gives
// 2024060.
int DayWithYear(DateTime time) { return time.Year() * 1000 + time.DayOfYear(); }

}  // namespace varnholt::GameTools
