#include "battle/GameLogicController.h"

#include "app/UISoundManager.h"
#include "battle/BattleReports.h"
#include "battle/EndGamePopup.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/UIRootController.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Maps.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

static bool IsCampaign() { return ModeManager::Instance().gameMode == GameMode::CampaignMode; }

// --- victory ----------------------------------------------------------------------------------------------------

// Enemies that are still to come count, too: between two of them the field may be empty.
bool GameLogicController::IsWon() const {
    const GameData& battle = GameData::Instance();
    return battle.IsLastEnemyInBattle && battle.TotalEnemy <= 0 && battle.IsNoEnemyLeft() &&
           !SpawnEnemy::Instance().IsAnyoneComing() && battle.CurrentHealth > 0 && !battle.IsGameOver;
}

void GameLogicController::OnFrame() {
    constexpr float kSecondsToRejoice = 2;
    GameData& battle = GameData::Instance();
    if (battle.IsVictory || !IsWon()) return;
    battle.IsVictory = true;
    CustomInvoke(
        IsCampaign() ? &GameLogicController::OnCampaignVictory : &GameLogicController::OnOtherModeEnded,
        kSecondsToRejoice);
}

void GameLogicController::OnCampaignVictory() {
    const GameData& battle = GameData::Instance();
    const int map = battle.MapID();
    ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    Gameplay::UIRootController::Instance().endGamePopupController().Init(BattleStatus::Victory);
    maps.IncreaseMapIdUnlock(map);
    maps.IncreaseModeResult(map);
    maps.IncreaseMapPlaycount(map);
    maps.IncreaseMapPlaycount(map, BattleStatus::Victory);
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(battle.GetActuallyGemAmount(), false);
    UISoundManager::Instance().PlayVictory();
}

// --- lives ------------------------------------------------------------------------------------------------------

void GameLogicController::DecreaseHealth(int lives) {
    if (GameData::Instance().CurrentHealth > 0) IncreaseHealth(-lives);
}

void GameLogicController::IncreaseHealth(int lives) {
    GameData& battle = GameData::Instance();
    battle.CurrentHealth += lives;
    if (battle.CurrentHealth > 0) return;
    IsCampaign() ? Defeated() : OnOtherModeEnded();
}

void GameLogicController::Defeated() {
    GameData& battle = GameData::Instance();
    battle.CurrentHealth = 0;
    Gameplay::UIRootController::Instance().endGamePopupController().Init(BattleStatus::Defeat);
    ReadWriteDataMap::Instance().IncreaseMapPlaycount(battle.MapID(), BattleStatus::Defeat);
    UISoundManager::Instance().PlayDefeat();
}

// --- the end ----------------------------------------------------------------------------------------------------

void GameLogicController::EndGame() {
    GameData::Instance().IsGameOver = true;
    GameplayManager::Instance().gameSpeedController->SetNormalSpeed();
    Gameplay::UIRootController::Instance().uICinematicEffectController->MoveUIOut();
    PlatformSpecificServicesProvider::Services().DataCloudSaver().AutoBackUpData();
}

void GameLogicController::OnOtherModeEnded() {
    GameData& battle = GameData::Instance();
    battle.IsGameOver = true;
    GameplayManager::Instance().gameSpeedController->SetNormalSpeed();
    GameplayManager::Instance().ReturnToWorldMap();
    if (ModeManager::Instance().gameMode == GameMode::DailyTrialMode)
        BattleReports::DailyTrialEnded(battle.IsVictory ? battle.CurrentWave : battle.CurrentWave - 1);
}

COMPONENT(GameLogicController) {}

}  // namespace varnholt
