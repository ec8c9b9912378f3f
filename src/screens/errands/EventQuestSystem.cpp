/*
 * Keeps two lists, the errands under way and the finished ones that wait for their reward, and
 * moves them between storage and play. Init reads both, fills up the running ones on a new day and
 * subscribes to game events. Each matching event then adds progress, and a finished errand passes
 * to the unclaimed list until ClaimEventReward takes it out. Holidays go by way of the remote
 * settings: the calendar suggests one, and AddHolidayEvent adds whatever the settings then hold.
 */
#include "screens/errands/EventQuestSystem.h"

#include <algorithm>

#include "app/CommonData.h"
#include "app/GameApplication.h"
#include "battle/GameData.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/storage/KeyValueStore.h"
#include "services/ApplicationEntry.h"

namespace varnholt {

static constexpr std::int64_t kDay = TimeSpan::kSecond * 86400;

// Null when the table has no such id. Ids come from storage, settings and the holiday table, so
// callers must check.
static const EventConfigData* RowOf(int id) {
    const auto& rows = CommonData::Instance().eventIdToEventData;
    const auto found = rows.find(id);
    return found == rows.end() ? nullptr : found->second;
}
static TimeSpan DurationOf(const EventConfigData& row) { return {row.durationinday * kDay}; }

// --- holidays ----------------------------------------------------------------------------------------------------

static constexpr std::string_view kHolidayDone = "holiday_errand_done";  // its id and the year

// The year is that of the start, not of today: errand 7 begun on 30 December 2024 gives "7 2024",
// even when it is finished in January.
static std::string DoneMark(int id, DateTime start) {
    return std::to_string(id) + " " + std::to_string(start.Year());
}

// The first match in table order wins; without one the id stays -1. Last year matters for a
// five-day holiday from 30 December, which still runs on 2 January. Next year matters for one on 1
// January announced three days ahead, which is near from 29 December on.
HolidayCalendar::Date HolidayCalendar::Find(DateTime now) const {
    for (const Holiday& holiday : holidays) {
        const EventConfigData* errand = RowOf(holiday.holiday_event_id);
        if (!errand) continue;
        for (const int year : {now.Year() - 1, now.Year(), now.Year() + 1}) {  // it may last into January
            const DateTime start(year, holiday.month, holiday.day);
            const bool isNear = now + TimeSpan{announcedDays * kDay} >= start;
            if (isNear && now < start + DurationOf(*errand)) return {holiday.holiday_event_id, start};
        }
    }
    return {};
}

void HolidayCalendar::Send() const {
    Date date = Find(GameTools::GetNow());
    // A holiday already finished this year is replaced by the empty date, so id -1 and start 0 are
    // sent and AddHolidayEvent adds nothing for them.
    if (date.id > 0 && KeyValueStore::GetText(kHolidayDone) == DoneMark(date.id, date.start)) date = {};
    // Ticks since Unix time 0, divided by the ticks of a millisecond.
    const std::int64_t start =
        date.id > 0 ? (date.start - GameTools::FromUnixTimeToDateTime(0)).ticks / (TimeSpan::kSecond / 1000)
                    : 0;
    RemoteSettings::Suggest(
        {{"holiday_event_id", std::to_string(date.id)}, {"holiday_event_start_day", std::to_string(start)}});
}

void HolidayCalendar::SetDone(int holidayEventId) {
    // The start comes from the settings rather than from the clock, so the mark carries the same
    // year that Send compares with.
    const std::int64_t start = ApplicationEntry::Instance().ReadWriteRemoteSettingData().GetHolidayStartDay();
    KeyValueStore::SetText(kHolidayDone, DoneMark(holidayEventId, GameTools::FromUnixTimeToDateTime(start)));
}

// --- the lists ---------------------------------------------------------------------------------------------------

void EventQuestSystem::OnFirstCreate() { GameData::OnReset.Add(*this, &EventQuestSystem::SaveEvent); }

void EventQuestSystem::OnStart() {
    Init();
    WaitForMorning();
}

// Looks once a minute of real time, but leaves the lists alone while the gameplay scene is active.
Routine EventQuestSystem::WaitForMorning() {
    while (true) {
        co_await RealSeconds{60};
        if (Scenes::Active() != GameApplication::GameplaySceneName) RefreshOnNewDay();
    }
}
void EventQuestSystem::OnAppFocus(bool) { RefreshOnNewDay(); }

// Saving must come first: Init clears the lists and reads them back from storage, so unsaved
// progress would be lost.
void EventQuestSystem::RefreshOnNewDay() {
    SaveEvent();  // some progress may only be in memory
    if (GameTools::GetDayOfYearUpdateEvent() != GameTools::DayWithYear(GameTools::GetNow())) Init();
}

// ReadLists must run before the day is compared, since it may reset the stored day to make new
// errands come at once. Init runs again on later days, so the old subscriptions are dropped before
// new ones are made.
void EventQuestSystem::Init() {
    ReadLists();
    const int today = GameTools::DayWithYear(GameTools::GetNow());
    if (GameTools::GetDayOfYearUpdateEvent() != today) {
        GameTools::SetDayOfYearUpdateEvent(today);
        AddNewEvents();
    }
    GameEventCenter::Instance().UnsubscribeEventQuestEvent();
    for (const GameEventType event :
         {GameEventType::EventKillMonster, GameEventType::EventCampaign, GameEventType::EventUseItem,
          GameEventType::EventUseHero, GameEventType::EventPlayTournament, GameEventType::EventInviteFriend,
          GameEventType::EventEarnGold, GameEventType::EventUseGem})
        Subscribe(event, *this, &EventQuestSystem::OnTriggerEvent);
    SaveEvent();
}

// Ids without a table row are dropped from both lists. Finished errands stay however old they are,
// while running ones go once their end has passed.
void EventQuestSystem::ReadLists() {
    areListsRead = true;
    unclaimedRewardList.clear();
    runningEventList.clear();
    for (const int id : GameTools::GetListUnclaimedReward())
        if (const EventConfigData* row = RowOf(id)) unclaimedRewardList.push_back(*row);
    Log::Info(">>>>>>> num of unclaim event: " + std::to_string(unclaimedRewardList.size()));
    for (const int id : GameTools::GetListRunningEvent()) {
        const EventConfigData* row = RowOf(id);
        if (!row) continue;
        RunningEventData quest{*row};
        // Must come before StartOf, which works from the end time.
        GameTools::GetRunningEventProgress(quest);
        // Only holidays are announced: any other errand of a later day came while the clock stood ahead.
        const bool isAhead =
            row->eventquesttype != EventQuestType::Event && StartOf(quest) > GameTools::GetNow();
        // No day equals -1, so the comparison in Init fails and AddNewEvents runs even if it
        // already ran today.
        if (isAhead) GameTools::SetDayOfYearUpdateEvent(-1);  // others come in their place
        if (GameTools::GetNow() <= quest.endTime && !isAhead) runningEventList.push_back(quest);
    }
    Log::Info(">>>>>>> num of running event: " + std::to_string(runningEventList.size()));
}

// Only fills the gaps: with two easy errands required and one still running, one is added. The
// loop counts attempts, so it ends even when the pool has nothing left to give.
void EventQuestSystem::AddNewEvents() {
    AddHolidayEvent();
    for (const auto& [type, required] :
         {std::pair(EventQuestType::Easy, requiredEasyEvent), {EventQuestType::Hard, requiredHardEvent}})
        for (auto running = std::ranges::count(
                 runningEventList, type, [](const auto& quest) { return quest.configData.eventquesttype; });
             running < required; ++running)
            GetNewRandomEvent(type);
}

// Send goes first so that its suggestion can be in the settings when they are read. A holiday that
// has not begun is added too and shown as upcoming; one that is over or already running is not.
void EventQuestSystem::AddHolidayEvent() {
    holidayCalendar->Send();
    const auto& settings = ApplicationEntry::Instance().ReadWriteRemoteSettingData();
    const int id = settings.GetHolidayEventId();
    const std::int64_t start = settings.GetHolidayStartDay();
    Log::Info(">>>>>>>>>> holiday event Id: " + std::to_string(id) + ", start time " + std::to_string(start));
    const EventConfigData* row = id > 0 ? RowOf(id) : nullptr;
    if (!row || IsEventRunning(id)) return;
    const DateTime end = GameTools::GetMoment0(GameTools::FromUnixTimeToDateTime(start)) + DurationOf(*row);
    if (end > GameTools::GetNow()) runningEventList.push_back({.configData = *row, .endTime = end});
}

void EventQuestSystem::GetNewRandomEvent(EventQuestType type) {
    // A copy, because the running errands are struck from it and the table must stay whole.
    std::vector<const EventConfigData*> pool = CommonData::Instance().eventTypeToEventData[type];
    std::erase_if(pool, [this](const EventConfigData* row) { return IsEventRunning(row->eventid); });
    if (pool.empty()) return;
    const EventConfigData& row = *pool[size_t(Random::Range(0, int(pool.size())))];
    runningEventList.push_back(
        {.configData = row, .endTime = GameTools::GetMoment0(GameTools::GetNow()) + DurationOf(row)});
}

void EventQuestSystem::SaveEvent() {
    if (!areListsRead) return;  // the window may be looked at before the game has begun
    GameTools::SaveListRunningEvent(runningEventList);
    GameTools::SaveListUnclaimedReward(unclaimedRewardList);
}

bool EventQuestSystem::IsEventRunning(int eventID) const {
    return std::ranges::any_of(runningEventList,
                               [&](const auto& quest) { return quest.configData.eventid == eventID; });
}

// The start is worked out from the end: an errand of 3 days ending on 10 June at 0:00 began on 7
// June at 0:00.
DateTime EventQuestSystem::StartOf(const RunningEventData& quest) {
    return DateTime(quest.endTime.ticks - DurationOf(quest.configData).ticks);
}

// The index counts within unclaimedRewardList, as EventQuestPopup::IndexOf gives it. This only
// removes and saves; handing over the reward is up to the caller, who must copy the errand
// beforehand.
void EventQuestSystem::ClaimEventReward(int index) {
    if (index < 0 || index >= int(unclaimedRewardList.size()))
        return Log::Error("try to claim event out of list, error id " + std::to_string(index));
    unclaimedRewardList.erase(unclaimedRewardList.begin() + index);
    GameTools::SaveListUnclaimedReward(unclaimedRewardList);
}

// --- progress ----------------------------------------------------------------------------------------------------

bool EventQuestSystem::IsValidTrigger(const RunningEventData& quest, const EventTriggerData& trigger) {
    const EventConfigData& row = quest.configData;
    const DateTime now = GameTools::GetNow();
    // Both ends count as inside. An announced holiday gathers no progress before its start.
    if (trigger.triggerType != row.eventtriggertype || now < StartOf(quest) || now > quest.endTime)
        return false;
    // With trigger values 5 and 7, a trigger of 7 fails OneToOne, which looks at the first value
    // only, but passes OneAmong. An empty list fails both.
    switch (row.comparevaluemode) {
        case CompareValueMode::None:
            return true;
        case CompareValueMode::OneToOne:
            return !row.triggervalue.empty() && row.triggervalue.front() == trigger.triggerValue;
        case CompareValueMode::OneAmong:
            return std::ranges::count(row.triggervalue, trigger.triggerValue) > 0;
    }
    return false;
}

// Works in two passes, since erasing from runningEventList inside the loop would break the
// iteration. Progress may overshoot: 8 of 10 plus 5 makes 13, which is done.
void EventQuestSystem::OnTriggerEvent(const EventTriggerData* trigger) {
    constexpr TimeSpan kBetweenSaves{4 * TimeSpan::kSecond};
    bool isAnyDone = false;
    for (RunningEventData& quest : runningEventList) {
        if (!IsValidTrigger(quest, *trigger)) continue;
        quest.curProgress += trigger->addedQuantity;
        if (quest.curProgress >= quest.configData.targetquantity) {
            unclaimedRewardList.push_back(quest.configData);
            if (quest.configData.eventquesttype == EventQuestType::Event)
                HolidayCalendar::SetDone(quest.configData.eventid);
            isAnyDone = true;
        } else if (trigger->forceSaveProgress || GameTools::GetNow() - quest.lastSaveTime > kBetweenSaves) {
            // Frequent triggers are written at most about every four seconds per errand unless the
            // trigger forces it. What lies between stays in memory until SaveEvent.
            GameTools::SaveRunningEventProgress(quest);
            quest.lastSaveTime = GameTools::GetNow();
        }
    }
    if (!isAnyDone) return;
    std::erase_if(runningEventList, [](const RunningEventData& quest) {
        return quest.curProgress >= quest.configData.targetquantity;
    });
    // Both lists are final and stored before onDone, because its listeners read
    // unclaimedRewardList. It is raised once, even if one trigger finishes several errands.
    SaveEvent();
    onDone();
}

RECORD(Holiday) { FIELDS(name, holiday_event_id, month, day); }
COMPONENT(HolidayCalendar) { FIELDS(announcedDays, holidays); }
COMPONENT(EventQuestSystem) { FIELDS(requiredEasyEvent, requiredHardEvent, holidayCalendar); }

}  // namespace varnholt
