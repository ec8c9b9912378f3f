/*
 * Decides when a battle is won or lost, and has the result kept and shown by the current
 * BattleMode. Victory is looked for in every frame, while defeat follows from a change of lives:
 * once they are down to 0 or less, the player is either offered a film or defeated. Both read and
 * write the lives and flags in GameData, which keep an outcome from being reached twice.
 */
#include "battle/GameLogicController.h"

#include "battle/BattleMode.h"
#include "battle/EndGameVideo.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/UIRootController.h"
#include "battle/VideoPlayerManager.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/scene/Describe.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

// --- victory ----------------------------------------------------------------------------------------------------

bool GameLogicController::IsWon() const {
    const GameData& battle = GameData::Instance();
    // An empty field is not enough: if the last enemy takes the last life, the battle is not won,
    // even while a film is still on offer.
    return battle.IsLastEnemyInBattle && SpawnEnemy::Instance().IsFieldClear() && battle.CurrentHealth > 0 &&
           !battle.IsGameOver;
}

void GameLogicController::OnFrame() {
    GameData& battle = GameData::Instance();
    // IsVictory acts as a latch. Without it the result would be kept again in each frame until the
    // end is shown.
    if (battle.IsVictory || !IsWon()) return;
    battle.IsVictory = true;
    BattleMode::Current().Keep(BattleStatus::Victory);
    CustomInvoke(&GameLogicController::ShowVictory, secondsToRejoice);
}

void GameLogicController::ShowVictory() { BattleMode::Current().ShowEnd(BattleStatus::Victory); }

// --- lives ------------------------------------------------------------------------------------------------------

void GameLogicController::DecreaseHealth(int lives) {
    // Further enemies may get in while the film is on offer. Their toll is dropped here, or each
    // would bring up the offer or the defeat again.
    if (GameData::Instance().CurrentHealth > 0) IncreaseHealth(-lives);
}

void GameLogicController::LetIn(int enemy, int lives) {
    // Counts the full toll, even if fewer lives were left: an enemy that takes 3 adds 3 when only
    // 1 remained.
    livesTakenBy[enemy] += lives;
    DecreaseHealth(lives);
}

void GameLogicController::IncreaseHealth(int lives) {
    GameData& battle = GameData::Instance();
    // The debt is kept for MayGoOn: 2 lives less 5 leaves -3, and then a film giving 3 lives is
    // not enough, but one giving 4 is.
    battle.CurrentHealth += lives;
    if (battle.CurrentHealth > 0) return;
    if (MayGoOn())
        Gameplay::UIRootController::Instance().endGameVideoController().Init();
    else
        Defeated();
}

// Nobody watches a film whose lives would not be enough.
bool GameLogicController::MayGoOn() const {
    const GameData& battle = GameData::Instance();
    return BattleMode::Current().MayGoOnAfterDefeat() && !battle.PlayedVideoEndGame &&
           battle.CurrentHealth + EndGameVideoController::Lives() > 0 &&
           Gameplay::VideoPlayerManager::Instance().CheckIfVideoExits();
}

void GameLogicController::Defeated() {
    // Clears a debt, so that whoever reads the lives from here on finds 0.
    GameData::Instance().CurrentHealth = 0;
    BattleMode::Current().Keep(BattleStatus::Defeat);
    BattleMode::Current().ShowEnd(BattleStatus::Defeat);
}

void GameLogicController::KeepWhatCounts() const {
    const BattleMode& mode = BattleMode::Current();
    // After EndGame there is nothing more to keep, so leaving then adds no defeat.
    if (!GameData::Instance().IsGameOver && mode.CountsWhenLeft()) mode.Keep(BattleStatus::Defeat);
}

// --- the end ----------------------------------------------------------------------------------------------------

void GameLogicController::EndGame() {
    // Set first, so that the speed and pause buttons already ignore taps while the interface
    // leaves.
    GameData::Instance().IsGameOver = true;
    GameplayManager::Instance().gameSpeedController->SetNormalSpeed();
    Gameplay::UIRootController::Instance().uICinematicEffectController->MoveUIOut();
    Services().DataCloudSaver().AutoBackUpData();
}

COMPONENT(GameLogicController) {}

}  // namespace varnholt
