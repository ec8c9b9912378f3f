// Wave scripts, map rules, daily trials, cups, lucky chests.
#include <algorithm>
#include <map>

#include "app/CommonData.h"
#include "app/Config.h"
#include "data/check/Checking.h"
#include "data/DailyTrials.h"
#include "data/Enemies.h"
#include "data/LuckyChests.h"
#include "data/MapLayout.h"
#include "data/MapRules.h"
#include "data/Waves.h"
#include "runtime/base/Format.h"

namespace varnholt::Checking {

// Reads the battle scripts and rule tables of campaign, daily trials and cups, and reports what
// would spoil a battle. CheckMaps runs the groups one after another. A plain defect goes to Fault
// and the check carries on, while Fail raises DataError and ends the work on that script or table.
// Scripts of all three kinds pass through CheckScript: CheckRows looks at the raw rows, then
// ReadWaves builds the battle for three difficulties and CheckWave looks at its waves. The enemies
// and the wave count that it answers feed the checks of the tables around it.
static constexpr int kMaps = 18, kTowers = 5, kMint = 4, kLanes = 3;

// --- wave scripts --------------------------------------------------------------------------------------------

static std::map<int, Row<Enemy>> EasyEnemies() {
    std::map<int, Row<Enemy>> enemies;
    // The table holds enemies on several levels. Only level 0 is kept, so there is one row for
    // each id, and of two rows with the same id the later one wins.
    for (const auto& enemy : ReadRows<Enemy>("Parameters/enemy_parameter"))
        if (enemy.level == 0) enemies[enemy.id] = enemy;
    return enemies;
}

// What the preview of a wave and its boss ask for.
static void CheckWave(const std::vector<EnemyData>& wave, const std::map<int, Row<Enemy>>& enemies,
                      const std::string& place) {
    std::set<int> bosses, others;
    // Looking up with at() would raise out_of_range, which CheckScript does not catch. CheckRows
    // has to run first, since it refuses ids that are not in this map.
    for (const EnemyData& entry : wave) (enemies.at(entry.id).isBoss ? bosses : others).insert(entry.id);
    // Needs a wave with at least one entry. CheckScript opens a wave only when it has an entry to
    // put in.
    const EnemyData& latest = *std::ranges::max_element(wave, {}, &EnemyData::time);
    constexpr size_t kPreviewPlaces = 4;
    // Times are compared, not rows, so a tie is allowed: 10, 30, 30 passes although max_element
    // finds the first 30, while 10, 30, 20 is reported.
    if (wave.back().time != latest.time)
        Fault(place, Format("the last row must also end last: enemy {0} in formation {1} comes until {2}, "
                            "and the last row ends at {3}",
                            latest.id, latest.formationId, latest.time, wave.back().time));
    // The sets hold kinds, so three rows of the same boss count as one. A wave without a boss
    // passes; with one, the last row must be his.
    if (bosses.size() > 1 || (bosses.size() == 1 && !bosses.contains(wave.back().id)))
        Fault(place, "one kind of boss at most, and it comes last");
    // The boss has no part in this count: four ordinary kinds and a boss still fit.
    if (others.size() > kPreviewPlaces) Fault(place, "more kinds of enemies than the preview shows");
}

// Stops at the first bad row by raising DataError. The later steps of CheckScript rely on what is
// proved here: known enemies and waves that never fall.
static void CheckRows(const std::vector<CSVReader::Row>& rows, const std::map<int, Row<Enemy>>& enemies,
                      const std::vector<MapGate>* gates) {
    // Starting at 0 also refuses a negative number in the first row, since -1 < 0.
    int wave = 0;
    for (const CSVReader::Row& row : rows) {
        if (row.Int("wave") < wave) row.Fail("wave", "waves are out of order");
        wave = row.Int("wave");
        const auto enemy = enemies.find(row.Int("enemy_id"));
        if (enemy == enemies.end()) row.Fail("enemy_id", "there is no such enemy");
        if (row.Int("min_difficulty") < 0 || row.Int("min_difficulty") > 2)
            row.Fail("min_difficulty", "goes from 0 to 2");
        // Without gates the last two tests are skipped. That happens for the script that has no
        // map and for a map that could not be loaded.
        if (!gates) continue;
        // Must come before the next test, which uses the number as an index. A map with 2 gates
        // accepts 0 and 1.
        if (row.Int("gate") < 0 || row.Int("gate") >= int(gates->size()))
            row.Fail("gate", "the map has " + std::to_string(gates->size()) + " gates");
        // The rule works one way only: fliers may also come through a gate on the ground.
        if ((*gates)[size_t(row.Int("gate"))].IsAir() && !enemy->second.isAir)
            row.Fail("enemy_id", "somebody on foot at the gate for fliers");
    }
}

// What the callers need to know about a script. If the script turns out to be unplayable, this
// holds whatever was gathered up to then, so waves may still be 0.
struct Script {
    std::set<int> enemies;  // that come on any difficulty
    int waves = 0;          // on the easiest
};

// `gates` are those of its map, if it has one.
static Script CheckScript(const std::string& path, const std::vector<MapGate>* gates, int mostWaves = 30) {
    Script script;
    const auto rows = ReadLines(path);
    const auto enemies = EasyEnemies();
    // Whatever CheckRows, ReadWaves or Fail raises in here ends in one Fault, and the checks of
    // the other scripts go on.
    try {
        CheckRows(rows, enemies, gates);
        // The raw rows are looked at once, but the battle is built for three difficulties, because
        // a wave that is fine on one may break a rule on another.
        for (BattleLevel level : {BattleLevel::Easy, BattleLevel::Normal, BattleLevel::Hard}) {
            const WaveScript read = ReadWaves(rows, level);
            // The starting values belong to the whole battle, so their faults are pinned to the
            // first row.
            if (read.health < 1 || read.health > 100)
                rows[0].Fail("health", "a battle starts with 1 to 100 lives");
            if (read.money <= 0) rows[0].Fail("money", "must be above 0");
            if (read.deltaTimeWave <= 0) rows[0].Fail("delta_time", "must be above 0");
            std::vector<std::vector<EnemyData>> waves;
            for (const EnemyData& entry : read.entries) {
                if (entry.wave == int(waves.size())) waves.emplace_back();
                waves[size_t(entry.wave)].push_back(entry);
                // Gathered over all three difficulties: an enemy that comes only on the hardest
                // counts as met.
                script.enemies.insert(entry.id);
            }
            for (size_t i = 0; i < waves.size(); ++i)
                CheckWave(waves[i], enemies, path + ".csv, wave " + std::to_string(i));
            if (int(waves.size()) > mostWaves)
                Fault(path + ".csv", "more than " + std::to_string(mostWaves) + " waves");
            // Easy is the first in the loop, so the count is there even if a harder level raises
            // an error afterwards.
            if (level == BattleLevel::Easy) script.waves = int(waves.size());
        }
    } catch (const DataError& error) {
        Fault(error.what(), "this battle can't be played");
    }
    return script;
}

// Null means that the map could not be loaded and that this has been reported. Callers then pass
// no gates, so the script is still checked apart from those. The pointer refers to what Load hands
// out and must not be deleted.
static const MapLayout* FindMap(int id) {
    try {
        return &MapLayout::Load(id);
    } catch (const DataError& error) {
        Fault("map " + std::to_string(id), error.what());
        return nullptr;
    }
}

// --- campaign ------------------------------------------------------------------------------------------------

static void CheckGameConfig() {
    const std::string path = "Parameters/game_config";
    const auto rows = ReadLines(path);
    if (rows.size() != 1) return Fault(path + ".csv", "needs one row");
    try {
        if (rows[0].Int("line_count") != kLanes) rows[0].Fail("line_count", "every road has three lanes");
        const int two = rows[0].Int("life_2_star"), three = rows[0].Int("life_3_star");
        // 50 and 80 pass, while 80 and 80 do not: with equal percentages no result would earn
        // exactly two stars.
        if (two >= three || three > 100)
            rows[0].Fail("life_3_star", "lies above the percentage for two stars, up to 100");
    } catch (const DataError& error) {
        Fault(error.what(), "needed by every battle");
    }
}

static void CheckFormations() {
    const std::string path = "Parameters/MapCampaign/enemy_formation.csv";
    int next = 1;
    for (const auto& [id, formation] : CommonData::Instance().formationData) {
        const std::string place = path + ", formation " + std::to_string(id);
        // The counter goes up with each formation, not to the id found, so one gap is reported for
        // all that follow: 1, 2, 4, 5 gives faults for 4 and 5.
        if (id != next++) Fault(place, "ids run from 1 without gaps");
        // Equal times may stand next to each other: 0, 500, 500 passes.
        if (formation.times[0] != 0 || !std::is_sorted(formation.times.begin(), formation.times.end()))
            Fault(place, "times rise from 0");
    }
    ReadLines("Parameters/MapCampaign/enemy_formation");
}

static void CheckRule(const Row<CampaignMap>& rule, const CampaignMap* before) {
    // Pointers to members, so that one loop can compare the caps of two maps and still tell Fault
    // which column is wrong.
    static constexpr int TowerCaps::*kCaps[] = {&TowerCaps::tower_0_level, &TowerCaps::tower_1_level,
                                                &TowerCaps::tower_2_level, &TowerCaps::tower_3_level,
                                                &TowerCaps::tower_4_level};
    // The first map has none before it and is measured against -1, the value of a tower that may
    // not be built. Later, 2 on one map and 1 on the next is a fault, as the player would lose a
    // level.
    for (int TowerCaps::*cap : kCaps)
        if (rule.*cap > 4 || rule.*cap < (before ? before->*cap : -1))
            Fault(rule, cap, "goes up to 4 and never below the map before");
    if (rule.hero_allowed_max < 1 || rule.hero_allowed_max > 3)
        Fault(rule, &CampaignMap::hero_allowed_max, "one to three heroes");
    if (rule.tip_infor_id > 6) Fault(rule, &CampaignMap::tip_infor_id, "tips 1 to 6");
    for (auto param :
         {&CampaignMap::tutorial_param_0, &CampaignMap::tutorial_param_1, &CampaignMap::tutorial_param_2}) {
        const std::string& tower = rule.*param;
        if (tower.empty()) continue;
        // The form is tested before the digits are used. 1_3 means tower 1 at level 3; it passes
        // if this map allows tower 1 level 3 or more, and is reported if the cap is 2.
        if (tower.size() != 3 || tower[1] != '_' || tower.find_first_not_of("01234_") != tower.npos)
            Fault(rule, param, "expected a tower and its level, such as 1_3");
        else if (tower[2] - '0' > rule.Of(tower[0] - '0'))
            Fault(rule, param, "this tower is new, but may not be built");
    }
}

// Answers who comes.
static std::set<int> CheckCampaignMap(int id) {
    const std::string path = "Parameters/MapCampaign/map_" + std::to_string(id);
    const MapLayout* map = FindMap(id);
    const std::set<int> enemies = CheckScript(path, map ? &map->gates : nullptr).enemies;
    // A map that could not be loaded counts as one without the place, so a boss there is reported
    // as well.
    const bool hasPlace = map && std::any_of(map->markers.begin(), map->markers.end(),
                                             [](const MapThing& marker) { return marker.name == "boss"; });
    for (int boss : {7, 16, 25})
        if (enemies.contains(boss) && !hasPlace) Fault(path + ".csv", "a boss without his place on the map");
    // With 18 maps counted from 0, the last one is 17.
    if (enemies.contains(25) && id != kMaps - 1)
        Fault(path + ".csv", "the statue of enemy 25 stands on the last map only");
    return enemies;
}

static void CheckCampaign() {
    const std::string path = "Parameters/map_rule";
    const auto rules = ReadRows<CampaignMap>(path);
    // Neighbours are compared only if the rows are complete and in order; otherwise "the map
    // before" would be the wrong one.
    if (InOrder(rules, path, {{&CampaignMap::mapID, kMaps}}))
        for (size_t i = 0; i < rules.size(); ++i) CheckRule(rules[i], i ? &rules[i - 1] : nullptr);
    std::set<int> met;
    // Each map answers a set of its own. Merging them here gives the enemies of the whole
    // campaign, which the next loop holds against the enemy table.
    for (int id = 0; id < kMaps; ++id) met.merge(CheckCampaignMap(id));
    for (const auto& [id, enemy] : EasyEnemies())
        if (!met.contains(id)) Fault(enemy, &Enemy::id, "appears on no map");
    // Comes with no gates, and its enemies are not added to those met: an enemy that appears only
    // in this script still counts as appearing on no map.
    CheckScript("Parameters/custom", nullptr);
}

// --- daily trials --------------------------------------------------------------------------------------------

static void CheckTrialRules(const Row<DailyTrialParam>& day, int waves) {
    const std::string path = "Parameters/MapDailyTrial/daily_trial_map_rule_" + std::to_string(day.day);
    const auto rules = ReadRows<DailyTrialMap>(path);
    // One row more than there are waves: ten for nine.
    InOrder(rules, path, {{&DailyTrialMap::wave, waves + 1}});
    const int caps[kTowers] = {day.tower_level_max_0, day.tower_level_max_1, day.tower_level_max_2,
                               day.tower_level_max_3, day.tower_level_max_4};
    for (const auto& rule : rules) {
        // A wave may stay below the cap of the day or reach it. With a cap of 2, levels -1 to 2
        // pass and 3 is reported.
        for (int tower = 0; tower < kTowers; ++tower)
            if (rule.Of(tower) > caps[tower])
                Fault(rule.place + ", column tower_" + std::to_string(tower) + "_level",
                      "above the cap of that day");
        if (rule.Of(kMint) >= 0)
            Fault(rule, &DailyTrialMap::tower_4_level,
                  "waves wait for the player, so a gold tower would coin for ever");
        // A negative slot is empty. It is tested first because the number then serves to look up a
        // tower.
        for (auto slot : {&DailyTrialMap::new_tower_id_slot_0, &DailyTrialMap::new_tower_id_slot_1,
                          &DailyTrialMap::new_tower_id_slot_2})
            if (rule.*slot >= 0 && rule.Of(rule.*slot) < 0)
                Fault(rule, slot, "shows a tower that may not be built");
    }
}

static void CheckMissions() {
    const std::string path = "Parameters/MapDailyTrial/map_daily_reward";
    const auto missions = ReadRows<DailyTrialRewardParam>(path);
    InOrder(missions, path, {{&DailyTrialRewardParam::day, 7}, {&DailyTrialRewardParam::reward_level, 3}});
    for (const auto& mission : missions) {
        // Reward levels 0, 1 and 2 give 3, 6 and 9 waves.
        if (mission.wave_require != 3 * mission.reward_level + 3)
            Fault(mission, &DailyTrialRewardParam::wave_require, "missions stand at 3, 6 and 9 waves");
        // Each comparison adds 0 or 1. Gems together with a freezing item make 2, a row without
        // any prize makes 0, and both are reported.
        const int kinds = (mission.gem_bonus > 0) + (mission.item_freezing_bonus > 0) +
                          (mission.item_meteor_bonus > 0) + (mission.item_healing_bonus > 0) +
                          (mission.item_goldchest_bonus > 0);
        if (kinds != 1)
            Fault(mission, &DailyTrialRewardParam::gem_bonus,
                  "one kind of prize for each mission: only one is shown");
    }
}

static void CheckTrials() {
    constexpr int kLastDay = 6, kWaves = 9;
    CheckMissions();
    const std::string path = "Parameters/MapDailyTrial/map_daily_param";
    const auto days = ReadRows<DailyTrialParam>(path);
    // The day picks the file names and the special rules below, so nothing more is checked if the
    // days themselves are wrong.
    if (!InOrder(days, path, {{&DailyTrialParam::day, kLastDay + 1}})) return;
    for (const auto& day : days) {
        const int heroes[] = {day.input_hero_id_slot_0, day.input_hero_id_slot_1, day.input_hero_id_slot_2};
        // The second and third slot may be negative, which leaves them empty; only the last day
        // needs all three.
        if (heroes[0] < 0 || *std::max_element(heroes, heroes + 3) > 11)
            Fault(day, &DailyTrialParam::input_hero_id_slot_0, "heroes 0 to 11, the first slot filled");
        // The day's offer sells its first hero; the first and the last day have none.
        const bool sold = heroes[0] == 0 || (heroes[0] >= 3 && heroes[0] <= 9);
        if (day.day != 0 && day.day != kLastDay && !sold)
            Fault(day, &DailyTrialParam::input_hero_id_slot_0, "no offer exists for this hero");
        if (day.day == kLastDay && *std::min_element(heroes, heroes + 3) < 0)
            Fault(day, &DailyTrialParam::input_hero_id_slot_2, "the last day lends three heroes");
        const MapLayout* map = FindMap(day.map_id);
        const std::string script = "Parameters/MapDailyTrial/map_daily_" + std::to_string(day.day);
        // CheckScript reports more than nine waves on any difficulty. The exact comparison that
        // follows also catches fewer, counted on the easiest.
        const int waves = CheckScript(script, map ? &map->gates : nullptr, kWaves).waves;
        if (waves != kWaves) Fault(script + ".csv", "needs nine waves");
        CheckTrialRules(day, kWaves);
    }
}

// --- cups ----------------------------------------------------------------------------------------------------

static void CheckCups() {
    constexpr int kLayouts[] = {3, 8, 11, 13, 15, 17};  // the campaign map whose roads a season uses
    const std::string path = "Parameters/MapTournament/map_tournament_rule";
    const auto seasons = ReadRows<TournamentMap>(path);
    // Leaves here because the loop takes its layout from the list by the same index.
    if (seasons.size() != std::size(kLayouts)) return Fault(path + ".csv", "needs six seasons");
    for (size_t i = 0; i < seasons.size(); ++i) {
        const auto& season = seasons[i];
        if (season.seasonID != "ss" + std::to_string(i))
            Fault(season, &TournamentMap::seasonID, "ss0 to ss5, in order");
        if (season.mapID < 0 || season.mapID >= kMaps)
            Fault(season, &TournamentMap::mapID, "there is no chest table for this map");
        if (season.blessedHeroID < 0 || season.blessedHeroID > 11)
            Fault(season, &TournamentMap::blessedHeroID, "there is no such hero");
        for (int tower = 0; tower < kTowers; ++tower)
            if (season.Of(tower) < -1 || season.Of(tower) > 4)
                Fault(season.place + ", column tower_" + std::to_string(tower) + "_level",
                      "goes from -1 to 4");
        // The roads come from the list above, while mapID only picks the script: season 2 is held
        // against the gates of map 11, whatever its mapID says.
        const MapLayout* map = FindMap(kLayouts[i]);
        const Script script =
            CheckScript("Parameters/MapTournament/map_tournament_" + std::to_string(season.mapID),
                        map ? &map->gates : nullptr);
        // Waves count from 0, so a script of 20 waves allows 19 as the last of the loop. A script
        // that failed early has 0 waves and is reported here too.
        if (season.wave_loop_begin < 0 || season.wave_loop_begin > season.wave_loop_end ||
            season.wave_loop_end >= script.waves)
            Fault(season, &TournamentMap::wave_loop_end, "loops over waves that do not exist");
    }
}

void CheckMaps() {
    CheckGameConfig();
    CheckFormations();
    CheckCampaign();
    CheckTrials();
    CheckCups();
}

}  // namespace varnholt::Checking
