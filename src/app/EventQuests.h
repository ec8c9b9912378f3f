// How the timed event quests are kept between two runs of the program.
#pragma once

#include <vector>

#include "app/Sheets.h"
#include "runtime/base/DateTime.h"

namespace varnholt {

struct RunningEventData {
    EventConfigData configData;
    int curProgress = 0;
    DateTime endTime = {};
    DateTime lastSaveTime = {};
    int subscribeId = 0;
};

namespace GameTools {

// Ids are kept as one byte each.
void SaveListUnclaimedReward(const std::vector<EventConfigData>& quests);
std::vector<int> GetListUnclaimedReward();
void SaveListRunningEvent(const std::vector<RunningEventData>& quests);  // with progress and end of each
std::vector<int> GetListRunningEvent();

void SaveRunningEventProgress(const RunningEventData& quest);
void GetRunningEventProgress(RunningEventData& quest);  // and its end; the quest's row must be set

// The day on which quests were last chosen, with its year: whoever comes back a year later finds new ones. -1: never.
int GetDayOfYearUpdateEvent();
void SetDayOfYearUpdateEvent(int day);
int DayWithYear(runtime::DateTime time);

}  // namespace GameTools
}  // namespace varnholt
