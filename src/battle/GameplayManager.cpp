/*
 * Runs the course of a battle scene, from loading the map through starting waves to leaving for
 * the world map or a new try. StartWave is the common entry for both kinds of battle: it picks the
 * campaign or the endless way, then hides the start buttons and updates the message. The enemies
 * themselves come from SpawnEnemy, which is given a wave number counted from 0.
 */
#include "battle/GameplayManager.h"

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/ModeManager.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameSpeedController.h"
#include "battle/UIRootController.h"
#include "enemies/SpawnEnemy.h"
#include "enemies/WaveButtons.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "save/Maps.h"

namespace varnholt {

void GameplayManager::OnCreate() {
    // Looked up on creation, as OnStart already needs the speed controller.
    gameSpeedController = GetComponentInChildren<GameSpeedController>();
    gameLogicController = GetComponentInChildren<GameLogicController>();
    endlessModeManager = GetComponentInChildren<EndlessModeManager>();
}

void GameplayManager::OnStart() {
    OnStartEvent.Dispatch();
    gameSpeedController->SetNormalSpeed();
    BattleReports::Started();
}

void GameplayManager::LoadMap() {
    SceneObject::Copy(Template::Load("Maps/map_" + BattleMode::Current().Map()), &transform())
        .SetPosition({});
}

// --- waves ------------------------------------------------------------------------------------------------------

void GameplayManager::StartWave() {
    if (BattleMode::Current().IsEndless())
        StartWave_TournamentMode();
    else
        StartWave_CampaignMode();
    // These steps also run when the campaign had no wave left to start.
    InMapStartWaveButtonsManager::Instance().Hide();
    GameData::Instance().IsGameStart = true;
    Gameplay::UIRootController::Instance().waveMessageController->SetWaveMessage();
}

void GameplayManager::StartWave_CampaignMode() {
    GameData& battle = GameData::Instance();
    if (battle.CurrentWave >= battle.TotalWave) return;
    // CurrentWave counts started waves, so the index is one less: from 2 it goes to 3 and wave 2
    // is spawned. The default customWave of -1 never wins; a 5 would jump to 5 and spawn wave 4.
    battle.CurrentWave = std::max(battle.CurrentWave + 1, customWave);
    SpawnEnemy::Instance().StartWaveNormal(battle.CurrentWave - 1);
}

void GameplayManager::StartWave_TournamentMode() {
    GameData& battle = GameData::Instance();
    endlessModeManager->IncreaseWavePassed();
    // Passes the old count as the index and then raises it, which comes to the same as the
    // campaign's way.
    if (battle.CurrentWave < battle.TotalWave) SpawnEnemy::Instance().StartWaveNormal(battle.CurrentWave++);
    // Until the flag is set, only scripted waves start. After that, each call also starts an
    // endless wave, and its number moves on only afterwards, ready for the next call.
    if (!endlessModeManager->IsLastEnemyInNormalWave) return;
    endlessModeManager->FirstTimeIncreaseLoopAmount();
    SpawnEnemy::Instance().StartWaveNormal(endlessModeManager->CurrentWaveEndless());
    endlessModeManager->IncreaseCurrentWaveEndless();
}

void GameplayManager::ShowStartWaveButton(int wave, const std::vector<int>& gates) {
    InMapStartWaveButtonsManager::Instance().Show(wave, gates,
                                                  float(GameData::Instance().DeltaTimeWave) / 1000);
}

SceneObject& GameplayManager::CurrentTowerRange() {
    // Made when first asked for and then shared, so whoever moves or hides it does so for
    // everyone.
    if (!currentTowerRange) currentTowerRange = SceneObject::Copy(*towerRangeTemplate, &transform());
    return *currentTowerRange;
}

// --- ways out ---------------------------------------------------------------------------------------------------

void GameplayManager::ReturnToWorldMap() {
    Loading::Instance().ShowLoading(ReadWriteDataMap::Instance().NextMap());
    // The delay below runs in game time. Under a pause, at a scale of 0.001, one second would take
    // about 1000 real ones.
    gameSpeedController->UnPauseGame();
    CustomInvoke(&GameplayManager::LoadWorldMap, 1);
}

void GameplayManager::ReloadCurrentScene() {
    Loading::Instance().ShowLoading();
    // Needed for the delay here, too. The mode is left as it is, so the same kind of battle starts
    // again.
    gameSpeedController->UnPauseGame();
    CustomInvoke(&GameplayManager::LoadBattle, 1);
}

void GameplayManager::LoadWorldMap() {
    // Changed only now, so that the battle keeps its own mode while it still runs behind the
    // curtain.
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
    GameApplication::Instance().LoadScene(GameApplication::WorldMapSceneName);
}

void GameplayManager::LoadBattle() { GameApplication::Instance().ReloadCurrentScene(); }

COMPONENT(GameplayManager) {
    FIELDS(OnStartEvent, OnEnemyDieEvent, towerRangeTemplate);
    CALLS(OnEnemyDie);
}

}  // namespace varnholt
