// Reads the map rules; in the world map also the documents of the tournament.
#pragma once

#include "app/Table.h"

namespace varnholt {

class ReadDataMapRule : public TableReader {
public:
    // Addresses, see Document.
    std::string jsonDataTournamentMapRuleString;
    std::string jsonDataTournamentRewardPath;  // without one, the prizes of the common data hold
    std::string jsonDataTournamentPriceConstantPath;

    void ReadCampaignMapRule();
    void ReadDailyTrialMapRule();

    // These raise OnTournamentMapRuleReceived and OnTournamentPriceConstantsReceived, at once if the documents came
    // earlier in this run. Nothing happens without a connection.
    void ReadTournamentMapRule();
    void ReadTournamentPriceConstants();
    Routine GetStoragedDataTournamentMapRule();
    Routine GetStoragedDataTournamentPriceConstants();
    void GetEditorDataTournamentMapRule();  // from the game's own table

protected:
    void OnCreate() override;
};

// The way to the world map's reader.
class WorldMapData : public CustomComponent {
public:
    static WorldMapData& Instance() { return *instance; }
    Ref<varnholt::ReadDataMapRule> ReadDataMapRule;

protected:
    void OnCreate() override;

private:
    static inline Ref<WorldMapData> instance;
};

}  // namespace varnholt
