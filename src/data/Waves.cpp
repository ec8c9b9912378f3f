/*
 * Turns a wave script into the enemies of a battle and brings the scene up, or leads the player
 * back to the world map. OnStart reads a file when the battle names one, and otherwise waits for
 * the tournament script, with OnFrame counting down the time allowed. Both ways run FillBattle,
 * then InitPoolObjects, and only then report the scene as loaded. The two flags for the timeout
 * link the waiting routine with OnFrame.
 */
#include "data/Waves.h"

#include <algorithm>

#include "app/CommonData.h"
#include "app/GameApplication.h"
#include "app/GeneralVariable.h"
#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "app/ModeManager.h"
#include "app/TestConfig.h"
#include "data/MapRules.h"
#include "data/PlayerProgress.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Guard.h"

namespace varnholt {

// When the enemies of a group come, in seconds after the first. Formation 0 is a single enemy.
static const std::vector<float>& TimesOf(int formation) {
    static const std::vector<float> kAlone = {0};
    if (formation == 0) return kAlone;
    const auto found = CommonData::Instance().formationData.find(formation);
    // ReadWaves catches this and adds the place of the row.
    if (found == CommonData::Instance().formationData.end())
        throw std::out_of_range("there is no formation " + std::to_string(formation));
    return found->second.times;
}

static void ReadEntries(const CSVReader::Row& row, BattleLevel level, int waves,
                        std::vector<EnemyData>& entries) {
    const int wave = row.Int("wave"), time = row.Int("time"), enemy = row.Int("enemy_id"),
              gate = row.Int("gate"), formation = row.Int("formation_id"),
              difficulty = row.Int("min_difficulty");
    constexpr int kHour = 3'600'000;
    if (wave < 0 || gate < 0 || enemy < 0 || time < 0 || time > kHour)
        throw std::out_of_range("a number that no battle has");
    // Rows for a higher difficulty add nothing, and they are left out before the check for gaps,
    // so a wave made up only of such rows counts as empty.
    if (int(level) < difficulty) return;
    // Here waves is the number of waves so far, so a row may join an old wave or open the next.
    // After wave 0 alone, waves is 1: wave 1 is fine, wave 2 throws "wave 1 has nobody".
    if (wave > waves) throw std::out_of_range("wave " + std::to_string(waves) + " has nobody");
    // One row becomes one entry for each enemy: time 2000 with formation times 0 and 0.5 gives
    // entries at 2000 and 2500 ms.
    for (float seconds : TimesOf(formation))
        entries.push_back({wave, time + int(seconds * 1000), enemy, false, gate, formation, difficulty});
}

WaveScript ReadWaves(const std::vector<CSVReader::Row>& rows, BattleLevel level) {
    if (rows.empty()) throw DataError("a wave script without waves");
    // Health, money and delta time count from the first row only, even if its enemy is left out
    // for the difficulty.
    const CSVReader::Row& first = rows[0];
    WaveScript script{first.Int("health"), first.Int("money"), first.Int("delta_time"), {}};
    int waves = 0;
    for (const CSVReader::Row& row : rows) {
        try {
            ReadEntries(row, level, waves, script.entries);
        } catch (const std::out_of_range& error) {
            throw DataError(row.Place() + ": " + error.what());
        }
        // The maximum keeps the count when a later row goes back to an earlier wave: waves 0, 1, 0
        // leave it at 2.
        if (!script.entries.empty()) waves = std::max(waves, script.entries.back().wave + 1);
    }
    return script;
}

static void FillBattle(const std::vector<CSVReader::Row>& rows) {
    // The whole script is parsed before the battle is touched, so a bad row throws while the
    // battle is still unchanged.
    const WaveScript script = ReadWaves(rows, MiddleDelivery::Instance().LevelNow());
    BattleStage& battle = BattleStage::Instance();
    battle.SetStart(script.health, script.money, script.deltaTimeWave);
    for (const EnemyData& entry : script.entries)
        battle.AddWavesEnemyData(entry.wave, entry.time, entry.id, entry.gate, entry.formationId,
                                 entry.minDifficulty);
    battle.PostprocessWavesEnemyData();
}

void ReadDataWave::OnStart() {
    std::string path = BattleStage::Instance().WaveScript();
    if (path.empty()) {
        // The routine reports the loaded scene itself once its script has come, hence the return.
        GetStoragedDataTournamentMap();
        return;
    }
    if (TestConfig::Get("TESTcustomCSV") > 0) path = "Parameters/custom";
    try {
        ReadWaveData(path);
    } catch (...) {
        // Else the player would sit behind the closed curtain for ever.
        Guard(this, "ReturnToWorldMap", [this] { ReturnToWorldMap(); });
        throw;
    }
    Loading::Instance().LoadSceneCompleted();
}

void ReadDataWave::ReadWaveData(const std::string& filePath) {
    try {
        // Rows already held are used again instead of reading the file.
        if (data.empty()) data = CSVReader::Read(filePath);
        FillBattle(data);
        InitPoolObjects();
    } catch (...) {
        // Names the file to the user; the error goes on to the caller, and OnStart then starts the
        // way back.
        TableReader::ShowError(filePath);
        throw;
    }
}

void ReadDataWave::InitPoolObjects() {
    BattleStage& battle = BattleStage::Instance();
    battle.InitPoolEnemies();
    battle.InitPoolTowers();
    battle.LoadMap();
    battle.InitPoolHeroes();
    battle.InitHeroesStartPosition();
    battle.InitListButtons();
    battle.ShowListButtonOnStart();
}

void ReadDataWave::GetEditorDataTournamentMap() {
    ReadWaveData("Parameters/MapTournament/map_tournament_" +
                 std::to_string(MapRuleParameter::Instance().GetCurrentSeasonMapID()));
}

// --- tournament --------------------------------------------------------------------------------------------

Routine ReadDataWave::GetStoragedDataTournamentMap() {
    // The countdown is armed before the wait, since OnFrame does nothing while isTrackingTimeOut
    // is false.
    timeOutTracking = GeneralVariable::CONNECTION_TIMEOUT;
    isTrackingTimeOut = true;
    isReceivedWaveData = false;
    const Document script(
        Get(jsonDataTournamentMapString, MapRuleParameter::Instance().GetCurrentSeasonMapID()));
    co_await Until([&] { return script.IsDone(); });
    // Once the time is up, the player is on the way back to the world map.
    if (!isTrackingTimeOut) co_return;
    if (!script.Error().empty()) {
        Log::Error(script.Error());
        // isReceivedWaveData stays false and the countdown goes on, so the player returns to the
        // world map when it ends.
        co_return;
    }
    FillBattle(script.Rows());
    InitPoolObjects();
    Loading::Instance().LoadSceneCompleted();
    BattleStage::Instance().InitEndlessMode();
    // Set last: if a step above throws, the flag is still false and the timeout counts as a
    // failure.
    isReceivedWaveData = true;
}

void ReadDataWave::OnFrame() {
    if (!isTrackingTimeOut) return;
    // Checked before counting, so the end is acted on in the frame after the time reaches 0.
    if (timeOutTracking == 0) CheckLoadingStatus();
    CountDown(timeOutTracking, Clock::DeltaTime());
}

void ReadDataWave::CheckLoadingStatus() {
    if (isReceivedWaveData) {
        Log::Info("Time out, get data completed!");
    } else {
        Log::Info("Time out, get data failed!");
        ReturnToWorldMap();
    }
    // Ends the tracking, so the check runs once for each wait; a routine still waiting sees this
    // and gives up.
    isTrackingTimeOut = isReceivedWaveData = false;
}

void ReadDataWave::ReturnToWorldMap() {
    CustomInvoke(&ReadDataWave::DoLoad, 1);
    Loading::Instance().ShowLoading();
    LifetimeCanvas::NotifyLater(Loading::Instance(), Message::NoAnswer);  // who outlives this scene
}

void ReadDataWave::DoLoad() {
    // Set before the scene loads, so that a failed tournament does not leave its mode on in the
    // world map.
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
    GameApplication::Instance().LoadScene(GameApplication::WorldMapSceneName);
}

COMPONENT(ReadDataWave) { FIELDS(jsonDataTournamentMapString); }

}  // namespace varnholt
