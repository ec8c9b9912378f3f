#include "battle/SettingPopup.h"

#include "app/ScreenTexts.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void ConfirmGroup::Init(CancelGameType type) {
    cancelGameType = type;
    const bool quits = type == CancelGameType::Quit;
    warning->text = ScreenTexts::WithoutMarks(
        ScreenTexts::Instance().GetNotiContent(quits ? warningQuitID : warningRestartID));
    title->localizeKey = quits ? "LEAVE_THE_TABLE" : "RESTART";
    yes->localizeKey = quits ? "LEAVE" : "RESTART";
    title->SetLocalizeContent();
    yes->SetLocalizeContent();
}

void ConfirmGroup::Click_YES() {
    GameplayManager& battle = GameplayManager::Instance();
    if (cancelGameType == CancelGameType::Quit) return battle.ReturnToWorldMap();
    battle.ReloadCurrentScene();
    BattleReports::RestartedFromPause();
}

namespace Gameplay {

constexpr float kAbove = 800;  // where the panel waits, over the middle of the screen

static std::string WhereTheBattleStands() {
    constexpr int kTheyWait = 43;
    const std::string waiting = ScreenTexts::Instance().GetNotiContent(kTheyWait);
    return BattleMode::Current().WhereItStands() + waiting;
}

void SettingPopupController::Open() {
    tween.Stop();  // it may still be on its way out
    GameplayPopupController::Open();
    SetActive(true);
    settingPanel->SetActive(true);
    confirmGroup->SetActive(false);
    message->text = WhereTheBattleStands();
    restartButton->interactable = BattleMode::Current().MayBeRestarted();
    settingPanel->SetLocalPosition({0, kAbove});
    const Tween fall = Tween::LocalMoveY(*settingPanel, -10, timeToOpen).SetUnscaled();
    Tween::LocalMoveY(*settingPanel, 0, 0.1f).SetUnscaled().After(fall);
    GameplayManager::Instance().gameSpeedController->PauseGame();
}

void SettingPopupController::Close() {
    Tween::StopAll(object());
    GameplayPopupController::Close();
    confirmGroup->SetActive(false);
    tween = Tween::LocalMoveY(*settingPanel, kAbove, timeToClose)
                .SetUnscaled()
                .OnComplete(*this, &SettingPopupController::FinishClosing);
}

void SettingPopupController::FinishClosing() {
    SetActive(false);
    GameplayManager::Instance().gameSpeedController->UnPauseGame();
}

void SettingPopupController::InitConfirmGroup(CancelGameType type) {
    settingPanel->SetActive(false);
    confirmGroup->SetActive(true);
    confirmGroup->Init(type);
}

}  // namespace Gameplay

COMPONENT(ConfirmGroup) {
    FIELDS(warning, warningQuitID, warningRestartID, title, yes);
    CALLS(Click_YES);
}

COMPONENT(Gameplay::SettingPopupController, GameplayPopupController) {
    FIELDS(settingPanel, confirmGroup, restartButton, message);
    CALLS(InitConfirmGroup);
}

}  // namespace varnholt
