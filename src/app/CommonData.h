#pragma once

#include <map>

#include "app/PersistentComponent.h"
#include "app/Sheets.h"

namespace varnholt {

class MultiLanguaguageDataReader;

// A group that one entry of a wave script sends: when each of its enemies comes, in seconds after the first.
class FormationConfigData {
public:
    std::vector<float> times;

    void AddTime(float seconds) { times.push_back(seconds); }
    float GetDuration() const { return times.at(times.size() - 1); }
};

// The configuration sheets and what is derived from them. Set on an object of the first scene, kept to the
// end.
class CommonData : public PersistentComponent<CommonData> {
public:
    PetConfig petConfig;
    TdLocalization tdLocalizationConfig;
    TournamentPrizeConfig tournamentPrizeConfig;  // a download for the season replaces it
    ItemConfig itemConfig;
    DailyRewardConfig dailyRewardConfig;
    SaleBundleConfig saleBundleConfig;
    EventConfig eventConfig;

    Ref<SceneObject> IgnoreDefTemplate;  // shown above an enemy whose armour is ignored
    Ref<MultiLanguaguageDataReader> multiLanguaguageDataReader;  // sets itself

    std::map<int, FormationConfigData> formationData;  // by id
    // Rows of eventConfig that are in use.
    std::map<EventQuestType, std::vector<const EventConfigData*>> eventTypeToEventData;
    std::map<int, const EventConfigData*> eventIdToEventData;  // the later one of two with the same id

protected:
    void OnFirstCreate() override;
    void OnStart() override;

private:
    void InitEventQuestData();
    void ReadFormationData();
};

}  // namespace varnholt
