// What may be built and taken along: by map in the campaign, by wave in the daily trial, by season in the
// tournament.
#pragma once

#include <map>

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

// How far each tower may go. Negative: not at all; 0 to 2: highest normal level; 3: also the first ultimate
// branch; 4: both.
struct TowerCaps {
    int tower_0_level = 0, tower_1_level = 0, tower_2_level = 0, tower_3_level = 0, tower_4_level = 0;
    int Of(int towerID) const;  // -1 for an unknown tower
};

struct CampaignMap : TowerCaps {
    int mapID = 0;
    int hero_allowed_max = 0;
    int have_tower_preview = 0;
    // Towers that are new on this map, such as "1_3" for tower 1, level 3.
    std::string tutorial_param_0, tutorial_param_1, tutorial_param_2;
    int tip_infor_id = 0;  // 0 or less: the ultimate branches of the new tower are shown instead of a tip

    static const Columns<CampaignMap> kColumns;
};

// Row k holds while k waves have been started.
struct DailyTrialMap : TowerCaps {
    int wave = 0;
    int bonus_gold = 0, bonus_health = 0;  // for calling the next wave
    int new_tower_event = 0;               // 1: the towers in the slots are announced
    int new_tower_id_slot_0 = 0, new_tower_id_slot_1 = 0, new_tower_id_slot_2 = 0;  // negative: empty

    static const Columns<DailyTrialMap> kColumns;
};

struct TournamentMap : TowerCaps {
    std::string seasonID;  // "ss0"
    int mapID = 0;
    int blessedHeroID = 0;     // hits twice as hard
    int powerupItemLimit = 0;  // uses in one battle
    int wave_loop_begin = 0, wave_loop_end = 0;
    int health_increase_percentage_per_loop = 0, damage_increase_percentage_per_loop = 0;

    static const Columns<TournamentMap> kColumns;
};

// What repeated entries cost in a league: initGemQuantity x jFactor ^ (entries - 1).
struct TournamentPriceConstant {
    float jFactor = 0;
    int initGemQuantity = 0;
};

struct TowerTutorial {
    int id, level;
};

// Of each list, the rows read first stay; later ones of the same number are ignored.
class MapRuleParameter : public Singleton<MapRuleParameter> {
public:
    // Campaign. The map must be one of the table.
    void SetMapRuleParameter(const CampaignMap& row);
    const CampaignMap& GetCampaignMapRuleParameter(int mapID) const {
        return Get(listMapRuleCampaign, mapID);
    }
    int GetMaxLevelTowerCanUpgrade_Campaign(int mapID, int towerID) const;
    bool IsTowerAllowed_Campaign(int mapID, int towerID) const;
    int FirstMapAllowing(int towerID, int level) const;  // -1: none
    std::vector<int> GetMaxTowerLevelByMapID(int mapID) const;
    int GetMaxHeroAllowed(int mapID) const { return GetCampaignMapRuleParameter(mapID).hero_allowed_max; }
    std::vector<TowerTutorial> getListTowerTutorialInMap(int mapID) const;
    bool HaveTutorialTowerInMap(int mapID) const { return !getListTowerTutorialInMap(mapID).empty(); }
    bool HaveUltimateInfor(int mapID) const;
    int getTipInforID(int mapID) const { return GetCampaignMapRuleParameter(mapID).tip_infor_id; }
    bool HaveNormalInfor(int mapID) const { return getTipInforID(mapID) > 0; }

    // Daily trial, by the number of waves started. The wave must be one of the table.
    void SetMapRuleParameter(const DailyTrialMap& row);
    void ClearDailyTrial() { listMapRuleDaily.clear(); }  // before the rules of another day
    const DailyTrialMap& GetDailyTrialMapRuleParameter(int wave) const { return Get(listMapRuleDaily, wave); }
    int GetMaxLevelTowerCanUpgrade_Daily(int wave, int towerID) const;
    bool IsTowerAllowed_Daily(int wave, int towerID) const;
    int FirstWaveAllowing(int towerID, int level) const;  // -1: none
    int GetGoldBonusForCallEnemy(int wave) const { return GetDailyTrialMapRuleParameter(wave).bonus_gold; }
    int GetHealthBonusForCallEnemy(int wave) const {
        return GetDailyTrialMapRuleParameter(wave).bonus_health;
    }
    bool HaveEventNewTower(int wave) const {
        return GetDailyTrialMapRuleParameter(wave).new_tower_event == 1;
    }
    std::vector<int> GetListTowerIDForPopup(int wave) const;

    // Tournament. Without a rule for the season, all answers are 0.
    void SetMapRuleParameter(const TournamentMap& row);
    const TournamentMap& GetTournamentMapRuleParameter(int mapID) const;
    int GetMaxLevelTowerCanUpgrade_Tournament(std::string_view seasonID, int towerID) const;
    bool IsTowerAllowed_Tournament(std::string_view seasonID, int towerID) const;
    const std::string& GetCurrentSeasonID() const { return curSeasonID; }
    void SetCurrentSeasonID(int seasonNumber);  // six rules in turn
    int GetCurrentSeasonMapID() const { return CurrentSeason().mapID; }
    int GetBlessedHeroID() const { return CurrentSeason().blessedHeroID; }
    int GetPowerupItemLimit() const { return CurrentSeason().powerupItemLimit; }
    int GetEndlessWaveLoopBegin() const { return CurrentSeason().wave_loop_begin; }
    int GetEndlessWaveLoopEnd() const { return CurrentSeason().wave_loop_end; }
    int GetEndlessHealthIncreasePercentage() const {
        return CurrentSeason().health_increase_percentage_per_loop;
    }
    int GetEndlessDamageIncreasePercentage() const {
        return CurrentSeason().damage_increase_percentage_per_loop;
    }
    void AddTournamentConstants(int leagueIndex, const TournamentPriceConstant& constants);

    std::map<int, TournamentPriceConstant> leagueIndexToPriceConstants;
    bool IsMapRuleRead = false, IsPriceConstantRead = false;  // downloaded in this run

private:
    const TournamentMap& Season(std::string_view seasonID) const;
    const TournamentMap& CurrentSeason() const { return Season(curSeasonID); }

    std::vector<CampaignMap> listMapRuleCampaign;
    std::vector<DailyTrialMap> listMapRuleDaily;
    std::vector<TournamentMap> listMapRuleTournament;
    std::string curSeasonID = "ss0";
};

namespace GameTools {
// What the next entry costs in the player's league. The first one after a while is free.
int GetGemQuantityTostartTour(bool increasePlayCount);
}  // namespace GameTools

}  // namespace varnholt
