/*
 * Turns two taps into one decision. Nothing here disarms the button after OnConfirm, so the
 * subclass or its owner calls DisableConfirm.
 */
#include "battle/GameplayButtonController.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

void GameplayButtonController::OnClick() {
    buttonStatus == ButtonStatus::Confirm ? OnConfirm() : OnClickAvailable();
    // Sent after either tap, so listeners already find the new status.
    GameEventCenter::Instance().Trigger(GameEventType::OnClickButton, ClickedObjectData{type});
}

void GameplayButtonController::OnClickAvailable() {
    buttonStatus = ButtonStatus::Confirm;
    confirmImage->SetActive(true);
}

void GameplayButtonController::DisableConfirm() {
    buttonStatus = ButtonStatus::Available;
    confirmImage->SetActive(false);
}

COMPONENT(GameplayButtonController) {
    FIELDS(confirmImage);
    CALLS(OnClick);
}

}  // namespace varnholt
