/*
 * Holds the rules of battle maps for three modes and works out what starting a tournament run
 * costs. Campaign rows are found by map id and daily trial rows by wave, both as positions in a
 * list, while tournament rows are searched by map or season id. The questions about towers all end
 * in TowerCaps::Of, where a negative cap means that the tower is not allowed. The price of a run
 * also needs the constants of the player's league, which are handed in separately.
 */
#include "data/MapRules.h"

#include <algorithm>
#include <cmath>

#include "app/LastRow.h"
#include "app/Tournament.h"
#include "data/Towers.h"

namespace varnholt {

const Columns<CampaignMap> CampaignMap::kColumns = {
    {"map_id", &CampaignMap::mapID},
    {"tower_0_level", &CampaignMap::tower_0_level},
    {"tower_1_level", &CampaignMap::tower_1_level},
    {"tower_2_level", &CampaignMap::tower_2_level},
    {"tower_3_level", &CampaignMap::tower_3_level},
    {"tower_4_level", &CampaignMap::tower_4_level},
    {"hero_allowed_max", &CampaignMap::hero_allowed_max},
    {"have_tower_preview", &CampaignMap::have_tower_preview},
    {"param_0", &CampaignMap::tutorial_param_0},
    {"param_1", &CampaignMap::tutorial_param_1},
    {"param_2", &CampaignMap::tutorial_param_2},
    {"tip_infor_id", &CampaignMap::tip_infor_id},
};

const Columns<DailyTrialMap> DailyTrialMap::kColumns = {
    {"wave", &DailyTrialMap::wave},
    {"tower_0_level", &DailyTrialMap::tower_0_level},
    {"tower_1_level", &DailyTrialMap::tower_1_level},
    {"tower_2_level", &DailyTrialMap::tower_2_level},
    {"tower_3_level", &DailyTrialMap::tower_3_level},
    {"tower_4_level", &DailyTrialMap::tower_4_level},
    {"bonus_gold", &DailyTrialMap::bonus_gold},
    {"bonus_health", &DailyTrialMap::bonus_health},
    {"new_tower_event", &DailyTrialMap::new_tower_event},
    {"new_tower_id_slot0", &DailyTrialMap::new_tower_id_slot_0},
    {"new_tower_id_slot1", &DailyTrialMap::new_tower_id_slot_1},
    {"new_tower_id_slot2", &DailyTrialMap::new_tower_id_slot_2},
};

const Columns<TournamentMap> TournamentMap::kColumns = {
    {"seasonID", &TournamentMap::seasonID},
    {"mapID", &TournamentMap::mapID},
    {"hero_blessed_id", &TournamentMap::blessedHeroID},
    {"powerup_item_limit", &TournamentMap::powerupItemLimit},
    {"tower_0_level", &TournamentMap::tower_0_level},
    {"tower_1_level", &TournamentMap::tower_1_level},
    {"tower_2_level", &TournamentMap::tower_2_level},
    {"tower_3_level", &TournamentMap::tower_3_level},
    {"tower_4_level", &TournamentMap::tower_4_level},
    {"wave_loop_begin", &TournamentMap::wave_loop_begin},
    {"wave_loop_end", &TournamentMap::wave_loop_end},
    {"health_increase_percentage_per_loop", &TournamentMap::health_increase_percentage_per_loop},
    {"damage_increase_percentage_per_loop", &TournamentMap::damage_increase_percentage_per_loop},
};

// Gives the highest level that the tower may reach, 0 being a tower that can be built but not
// upgraded. A tower id outside 0 to 4 gets -1, the same answer as a tower that is not allowed.
int TowerCaps::Of(int towerID) const {
    const int caps[] = {tower_0_level, tower_1_level, tower_2_level, tower_3_level, tower_4_level};
    return towerID >= 0 && towerID < int(std::size(caps)) ? caps[towerID] : -1;
}

// --- campaign ----------------------------------------------------------------------------------------------

void MapRuleParameter::SetMapRuleParameter(const CampaignMap& row) {
    // A row below the present size is ignored, so the sheet must be in ascending order of map id,
    // and reading it again keeps the rows that are there.
    if (row.mapID >= int(listMapRuleCampaign.size())) Insert(listMapRuleCampaign, row.mapID, row);
}

int MapRuleParameter::GetMaxLevelTowerCanUpgrade_Campaign(int mapID, int towerID) const {
    return GetCampaignMapRuleParameter(mapID).Of(towerID);
}

bool MapRuleParameter::IsTowerAllowed_Campaign(int mapID, int towerID) const {
    return GetMaxLevelTowerCanUpgrade_Campaign(mapID, towerID) >= 0;
}

// Returns the position of the first row whose cap reaches `level`, or -1 if there is none. With
// caps of -1, 0 and 2 for a tower, level 1 gives 2. The position serves as map id or wave, which
// holds as long as the list has a row for each number from 0.
static int FirstAllowing(const auto& rules, int towerID, int level) {
    const auto first =
        std::ranges::find_if(rules, [&](const TowerCaps& caps) { return caps.Of(towerID) >= level; });
    return first == rules.end() ? -1 : int(first - rules.begin());
}

int MapRuleParameter::FirstMapAllowing(int towerID, int level) const {
    return FirstAllowing(listMapRuleCampaign, towerID, level);
}

// The result is indexed by tower id; towers that are not allowed keep their place with a negative
// cap.
std::vector<int> MapRuleParameter::GetMaxTowerLevelByMapID(int mapID) const {
    std::vector<int> caps;
    for (int tower = 0; tower < 5; ++tower) caps.push_back(GetMaxLevelTowerCanUpgrade_Campaign(mapID, tower));
    return caps;
}

std::vector<TowerTutorial> MapRuleParameter::getListTowerTutorialInMap(int mapID) const {
    std::vector<TowerTutorial> towers;
    const CampaignMap* map = Find(listMapRuleCampaign, mapID);
    if (!map) return towers;
    for (const std::string& text : {map->tutorial_param_0, map->tutorial_param_1, map->tutorial_param_2}) {
        const auto parts = Split(text, '_');
        // A parameter such as "2_3" gives the pair 2 and 3, the second number being the level.
        // Text that does not split into exactly two parts is passed over, so a map can use fewer
        // than three.
        if (parts.size() == 2) towers.push_back({ToInt(parts[0]), ToInt(parts[1])});
    }
    return towers;
}

// True if at least one tower introduced on this map is shown at a level that TowerParameter counts
// as a branch.
bool MapRuleParameter::HaveUltimateInfor(int mapID) const {
    const auto towers = getListTowerTutorialInMap(mapID);
    return std::any_of(towers.begin(), towers.end(),
                       [](const TowerTutorial& tower) { return TowerParameter::IsBranch(tower.level); });
}

// --- daily trial -------------------------------------------------------------------------------------------

void MapRuleParameter::SetMapRuleParameter(const DailyTrialMap& row) {
    // Works as for the campaign, with the wave as the position: rows must come in ascending order,
    // and a wave that is there already is kept.
    if (row.wave >= int(listMapRuleDaily.size())) Insert(listMapRuleDaily, row.wave, row);
}

int MapRuleParameter::GetMaxLevelTowerCanUpgrade_Daily(int wave, int towerID) const {
    return GetDailyTrialMapRuleParameter(wave).Of(towerID);
}

bool MapRuleParameter::IsTowerAllowed_Daily(int wave, int towerID) const {
    return GetMaxLevelTowerCanUpgrade_Daily(wave, towerID) >= 0;
}

int MapRuleParameter::FirstWaveAllowing(int towerID, int level) const {
    return FirstAllowing(listMapRuleDaily, towerID, level);
}

std::vector<int> MapRuleParameter::GetListTowerIDForPopup(int wave) const {
    const DailyTrialMap& row = GetDailyTrialMapRuleParameter(wave);
    std::vector<int> towers;
    // A negative id marks an empty slot. Tower 0 is a real tower, so the test must not be for
    // zero.
    for (int tower : {row.new_tower_id_slot_0, row.new_tower_id_slot_1, row.new_tower_id_slot_2})
        if (tower >= 0) towers.push_back(tower);
    return towers;
}

// --- tournament --------------------------------------------------------------------------------------------

void MapRuleParameter::SetMapRuleParameter(const TournamentMap& row) {
    // The number is read after the first two characters, and substr(2) would raise
    // std::out_of_range on a shorter id.
    if (row.seasonID.size() < 2) throw DataError("a season without its id");
    // For "ss4" the number is 4, and the row is added only while the list holds at most 4 rows.
    // Seasons therefore have to come in order from "ss0", and a second reading adds nothing.
    if (ToInt(row.seasonID.substr(2)) >= int(listMapRuleTournament.size()))
        listMapRuleTournament.push_back(row);
}

const TournamentMap& MapRuleParameter::GetTournamentMapRuleParameter(int mapID) const {
    return OrEmpty(LastRow(listMapRuleTournament, &TournamentMap::mapID, mapID));
}

// Compares the id as text, so it must be spelled as in the sheet, "ss" included.
const TournamentMap& MapRuleParameter::Season(std::string_view seasonID) const {
    return OrEmpty(LastRow(listMapRuleTournament, &TournamentMap::seasonID, seasonID));
}

int MapRuleParameter::GetMaxLevelTowerCanUpgrade_Tournament(std::string_view seasonID, int towerID) const {
    return Season(seasonID).Of(towerID);
}

bool MapRuleParameter::IsTowerAllowed_Tournament(std::string_view seasonID, int towerID) const {
    return GetMaxLevelTowerCanUpgrade_Tournament(seasonID, towerID) >= 0;
}

// The rules repeat after six seasons: season 13 uses those of "ss1".
void MapRuleParameter::SetCurrentSeasonID(int seasonNumber) {
    curSeasonID = "ss" + std::to_string(seasonNumber % 6);
}

// Constants given again for a league replace the earlier ones.
void MapRuleParameter::AddTournamentConstants(int leagueIndex, const TournamentPriceConstant& constants) {
    leagueIndexToPriceConstants[leagueIndex] = constants;
}

// The first run is free; after that the price is initGemQuantity times jFactor to the power of
// count - 1, rounded up. With 10 gems and a factor of 1.5, a count of 1 costs 10 and a count of 3
// costs 22.5, so 23.
int GameTools::GetGemQuantityTostartTour(bool increasePlayCount) {
    const int count = GetNumOfPlayTourCount();
    // Returns before the league's constants are needed, so a free run works without them.
    if (count == 0) return 0;
    // at() throws if the league has no constants. That happens before the count is saved, so a
    // failed call does not use up a run.
    const TournamentPriceConstant& price =
        MapRuleParameter::Instance().leagueIndexToPriceConstants.at(tourUserSelfInfo.value().curtier);
    // The price below still uses the old count, so asking with or without the increase gives the
    // same number.
    if (increasePlayCount) SaveNumOfPlayTourCount(count + 1);
    const float gems = std::ceil(float(price.initGemQuantity) * std::pow(price.jFactor, float(count - 1)));
    // The factor is downloaded, and the price grows with its power.
    constexpr float kMost = 2147483520;  // the greatest int that a float can hold
    // Converting a float beyond the range of int is undefined, hence the limit before the cast. An
    // infinite price ends at kMost, and a NaN fails the comparison and gives 0.
    return gems > 0 ? int(std::min(gems, kMost)) : 0;
}

}  // namespace varnholt
