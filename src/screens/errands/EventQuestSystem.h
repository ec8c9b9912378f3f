// Errands: small tasks for some days, which any battle may carry out. New ones come each morning.
#pragma once

#include "app/EventQuests.h"
#include "app/PersistentComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

struct Holiday {
    std::string name;          // for whoever reads the table
    int holiday_event_id = 0;  // its errand
    int month = 0, day = 0;    // on which it begins
    DESCRIBED_RECORD();
};

// Tells the remote settings which holiday it is, as long as no service does.
class HolidayCalendar : public Component {
public:
    int announcedDays = 0;  // before it begins
    std::vector<Holiday> holidays;

    void Send() const;
    static void SetDone(int holidayEventId);  // this year's errand won't come again

private:
    struct Date {
        int id = -1;
        DateTime start;
    };
    Date Find(DateTime now) const;
};

class EventQuestSystem : public PersistentComponent<EventQuestSystem> {
public:
    std::vector<RunningEventData> runningEventList;
    std::vector<EventConfigData> unclaimedRewardList;  // the first to be done is the first here
    int requiredEasyEvent = 2, requiredHardEvent = 1;
    Ref<HolidayCalendar> holidayCalendar;
    Event<> onDone;  // another errand waits for its reward

    void Init();
    void RefreshOnNewDay();
    void SaveEvent();
    void ClaimEventReward(int index);
    bool IsEventRunning(int eventID) const;
    static DateTime StartOf(const RunningEventData& quest);

protected:
    void OnFirstCreate() override;
    void OnStart() override;
    // Some progress may only be in memory, and whoever turns away need not come back.
    void OnAppPause(bool) override { SaveEvent(); }
    void OnAppFocus(bool focused) override;
    void OnAppQuit() override { SaveEvent(); }

private:
    Routine WaitForMorning();
    void ReadLists();
    void AddNewEvents();
    void AddHolidayEvent();
    void GetNewRandomEvent(EventQuestType type);
    void OnTriggerEvent(const EventTriggerData* trigger);
    static bool IsValidTrigger(const RunningEventData& quest, const EventTriggerData& trigger);

    bool areListsRead = false;
};

}  // namespace varnholt
