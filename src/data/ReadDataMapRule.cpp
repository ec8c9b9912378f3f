/*
 * Fills MapRuleParameter with the rules of the mode being played. Campaign and daily trial come
 * from tables on creation, while the tournament's rules and prices come on request from documents
 * that coroutines wait for. Once rules or prices are stored, a flag in MapRuleParameter is set,
 * and later requests raise the event without loading again. If either document fails, the error is
 * logged and neither flag nor event follows, so it can be requested again.
 */
#include "data/ReadDataMapRule.h"

#include <charconv>
#include <cmath>

#include "app/CommonData.h"
#include "app/GameEventCenter.h"
#include "app/ModeManager.h"
#include "app/Tournament.h"
#include "data/Documents.h"
#include "data/MapRules.h"
#include "data/PlayerProgress.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// gameMode must be set before this object is created. In the tournament nothing is read here; its
// data wait for ReadTournamentMapRule and ReadTournamentPriceConstants.
void ReadDataMapRule::OnCreate() {
    const GameMode mode = ModeManager::Instance().gameMode;
    if (mode == GameMode::DailyTrialMode) ReadDailyTrialMapRule();
    if (mode == GameMode::CampaignMode) ReadCampaignMapRule();
}

void ReadDataMapRule::ReadCampaignMapRule() {
    ReadTable<CampaignMap>("Parameters/map_rule", [](const CampaignMap& map) {
        MapRuleParameter::Instance().SetMapRuleParameter(map);
    });
}

void ReadDataMapRule::ReadDailyTrialMapRule() {
    // The day can change while the game runs.
    MapRuleParameter::Instance().ClearDailyTrial();
    // The day picks the table: index 4 reads daily_trial_map_rule_4.
    const std::string day = std::to_string(PlayerProgress::Instance().GetCurrentDayIndex());
    ReadTable<DailyTrialMap>(
        "Parameters/MapDailyTrial/daily_trial_map_rule_" + day,
        [](const DailyTrialMap& wave) { MapRuleParameter::Instance().SetMapRuleParameter(wave); });
}

// --- tournament --------------------------------------------------------------------------------------------

void ReadDataMapRule::ReadTournamentMapRule() {
    if (MapRuleParameter::Instance().IsMapRuleRead)
        GameEventCenter::Instance().Trigger(GameEventType::OnTournamentMapRuleReceived);
    else if (Document::IsReachable(jsonDataTournamentMapRuleString))
        GetStoragedDataTournamentMapRule();
}

void ReadDataMapRule::ReadTournamentPriceConstants() {
    if (MapRuleParameter::Instance().IsPriceConstantRead)
        GameEventCenter::Instance().Trigger(GameEventType::OnTournamentPriceConstantsReceived);
    else if (Document::IsReachable(jsonDataTournamentPriceConstantPath))
        GetStoragedDataTournamentPriceConstants();
}

Routine ReadDataMapRule::GetStoragedDataTournamentMapRule() {
    const Document rules(jsonDataTournamentMapRuleString);
    // The lambda holds rules by reference. Both live in the coroutine's frame, so the reference
    // stays good across the wait.
    co_await Until([&] { return rules.IsDone(); });
    if (!rules.Error().empty()) {
        Log::Error(rules.Error());
        co_return;
    }
    MapRuleParameter& store = MapRuleParameter::Instance();
    for (const CSVReader::Row& row : rules.Rows())
        store.SetMapRuleParameter(TournamentMap::kColumns.Read(row, false));
    // Set after the last row, so a reading that breaks off leaves it false and the next request
    // loads again.
    store.IsMapRuleRead = true;
    co_await EndOfFrame{};
    co_await EndOfFrame{};
    co_await Seconds{0.5f};
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentMapRuleReceived);
}

static TournamentPrizeConfig ReadPrizes(const std::vector<CSVReader::Row>& rows) {
    TournamentPrizeConfig prizes;
    for (const CSVReader::Row& row : rows) {
        TournamentPrizeConfigData& prize = prizes.dataArray.emplace_back();
        prize.leagueindex = row.Int("LeagueIndex");
        prize.rankrangelower = row.Int("RankRangeLower");
        prize.rankrangeupper = row.Int("RankRangeUpper");
        prize.itemtypes = row.Text("ItemTypes");
        prize.itemquantities = GameTools::DecodeStringToIntArray(row.Text("ItemQuantities"));
    }
    return prizes;
}

// A number, or a text that holds one; 0 for anything else.
static float ReadFactor(const CSVReader::Row& row) {
    // A cell holds a whole number, a float or a text, so each kind is tried in turn.
    const Cell* cell = row.Find("Jfactor");
    if (!cell) return 0;
    if (const int* whole = std::get_if<int>(cell)) return float(*whole);
    if (const float* number = std::get_if<float>(cell)) return *number;
    const std::string& text = std::get<std::string>(*cell);
    float factor = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), factor);
    // The whole text must be used up: "1.5" gives 1.5, but "1.5x" stops before the x and gives 0.
    // "inf" parses and is turned down by isfinite.
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(factor) ? factor : 0;
}

// All or nothing: a list that breaks off must not stand in the way of a later one.
static void ReadPrices(const std::vector<CSVReader::Row>& rows) {
    std::map<int, TournamentPriceConstant> prices;
    for (const CSVReader::Row& row : rows) {
        // A missing column counts as 0, so without LeagueIndex a second row would be league 0
        // again and be reported as a duplicate.
        const int league = row.Find("LeagueIndex") ? row.Int("LeagueIndex") : 0;
        const int firstPrice = row.Find("InitGemQuantity") ? row.Int("InitGemQuantity") : 0;
        if (!prices.emplace(league, TournamentPriceConstant{ReadFactor(row), firstPrice}).second)
            row.Fail("LeagueIndex", "stands twice");
    }
    // The store is first touched here, after all rows have been gathered.
    for (const auto& [league, price] : prices)
        MapRuleParameter::Instance().AddTournamentConstants(league, price);
}

// Prizes and prices load one after the other. Failed prizes are logged and the prices still go on,
// while failed prices end the routine before the flag and the event.
Routine ReadDataMapRule::GetStoragedDataTournamentPriceConstants() {
    if (!jsonDataTournamentRewardPath.empty()) {
        const Document prizes(jsonDataTournamentRewardPath);
        co_await Until([&] { return prizes.IsDone(); });
        if (prizes.Error().empty()) {
            CommonData::Instance().tournamentPrizeConfig = ReadPrizes(prizes.Rows());
            Log::Info("read prize data successfully");
        } else {
            Log::Error(prizes.Error());
        }
    }
    const Document prices(jsonDataTournamentPriceConstantPath);
    co_await Until([&] { return prices.IsDone(); });
    if (!prices.Error().empty()) {
        Log::Error(prices.Error());
        co_return;
    }
    ReadPrices(prices.Rows());
    MapRuleParameter::Instance().IsPriceConstantRead = true;
    for (int i = 0; i < 3; ++i) co_await EndOfFrame{};
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentPriceConstantsReceived);
}

// Works without a document or a wait: the event is raised before the call returns, and
// IsMapRuleRead stays as it was.
void ReadDataMapRule::GetEditorDataTournamentMapRule() {
    for (const CSVReader::Row& row : CSVReader::Read("Parameters/MapTournament/map_tournament_rule"))
        MapRuleParameter::Instance().SetMapRuleParameter(TournamentMap::kColumns.Read(row));
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentMapRuleReceived);
}

// The first one created stays the instance; a later one destroys its own object and leaves
// instance alone.
void WorldMapData::OnCreate() {
    if (instance)
        object().Destroy();
    else
        instance = this;
}

COMPONENT(ReadDataMapRule) {
    FIELDS(jsonDataTournamentMapRuleString, jsonDataTournamentRewardPath,
           jsonDataTournamentPriceConstantPath);
}

COMPONENT(WorldMapData) { Field("readDataMapRule", &Self::ReadDataMapRule); }

}  // namespace varnholt
