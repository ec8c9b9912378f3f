/*
 * Builds the lookups that the game takes from its sheets, once at first creation: events by type
 * and by id, and enemy formations by id.
 */
#include "app/CommonData.h"

#include "app/ReadWriteData.h"
#include "app/Table.h"

namespace varnholt {

void CommonData::OnFirstCreate() {
    InitEventQuestData();
    ReadFormationData();
}

void CommonData::OnStart() { ReadWriteData::Instance().WriteDefaultSetting(); }

void CommonData::InitEventQuestData() {
    // The maps keep the addresses of these rows, so dataArray must not grow or be replaced while
    // they are in use.
    for (const EventConfigData& row : eventConfig.dataArray) {
        if (row.durationinday <= 0) continue;
        eventTypeToEventData[row.eventquesttype].push_back(&row);
        eventIdToEventData[row.eventid] = &row;
    }
}

void CommonData::ReadFormationData() {
    ReadTable("Parameters/MapCampaign/enemy_formation", [this](const CSVReader::Row& row) {
        const int formation = row.Int("formation_id"), time = row.Int("time");
        // The table has milliseconds: 1500 becomes 1.5. GetDuration returns the last time added,
        // so a formation's latest row must come last.
        formationData[formation].AddTime(float(time) / 1000);
    });
}

COMPONENT(CommonData) {
    Order(-100);  // before anything that looks up a text or a sheet
    FIELDS(petConfig, tdLocalizationConfig, tournamentPrizeConfig, itemConfig, dailyRewardConfig,
           saleBundleConfig, eventConfig, IgnoreDefTemplate);
}

}  // namespace varnholt
