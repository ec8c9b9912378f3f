/*
 * Sets the pace of the battle through the global clock. gameSpeed holds the player's choice and is
 * left alone by a pause, which is how UnPauseGame can bring it back.
 */
#include "battle/GameSpeedController.h"

#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "items/PowerUpTray.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

constexpr float kFixedStep = 0.02f;

void GameSpeedController::SetSpeed(float speed) {
    gameSpeed = speed;
    Clock::SetScale(speed);
}

void GameSpeedController::SetNormalSpeed() {
    // Must come before UnPauseGame, which takes both scale and step from it.
    gameSpeed = 1;
    UnPauseGame();
    speedButtonController->Init(gameSpeed);
}

void GameSpeedController::PauseGame() {
    Clock::SetScale(0.001f);
    // The step shrinks along with the scale. At the usual 0.02, a scale of 0.001 would leave 20
    // real seconds between two steps; this leaves a tenth of a second.
    Clock::SetFixedStep(0.0001f);
    GameData::Instance().IsPause = true;
    if (PowerUpItemPopupController* bag = PowerUpItemPopupController::Existing()) bag->PutAway();
}

void GameSpeedController::UnPauseGame() {
    Clock::SetScale(gameSpeed);
    // Speed 1 gives a step of 0.02, speed 2 one of 0.01.
    Clock::SetFixedStep(kFixedStep / gameSpeed);
    GameData::Instance().IsPause = false;
}

// The next scene may know nothing of battles.
void GameSpeedController::OnDestroy() {
    Clock::SetScale(1);
    Clock::SetFixedStep(kFixedStep);
}

void SpeedButtonController::Init(float gameSpeed) {
    Ensure<Image>().sprite = gameSpeed > 1 ? spriteSpeed : spriteNormal;
}

void SpeedButtonController::OnClick() {
    ButtonController::OnClick();
    if (GameData::Instance().IsGameOver) return;
    GameSpeedController& speed = *GameplayManager::Instance().gameSpeedController;
    speed.SetSpeed(speed.GameSpeed() > 1 ? 1 : 2);
    // Reads the speed back, so the picture shows what was really set.
    Init(speed.GameSpeed());
}

void PauseButtonController::OnClick() {
    ButtonController::OnClick();
    if (!GameData::Instance().IsGameOver)
        Gameplay::UIRootController::Instance().settingPopupController().Open();
}

COMPONENT(GameSpeedController) { FIELDS(speedButtonController); }
COMPONENT(SpeedButtonController, ButtonController) { FIELDS(spriteNormal, spriteSpeed); }
COMPONENT(PauseButtonController, ButtonController) {}

}  // namespace varnholt
