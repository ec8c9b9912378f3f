#include "battle/UIRootController.h"

#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "battle/EndGamePopup.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/IncomingWavePopup.h"
#include "battle/Lessons.h"
#include "battle/SettingPopup.h"
#include "runtime/animation/Animator.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"
#include "towers/ui/BuyTowerPopup.h"
#include "towers/ui/NewTowerPopup.h"
#include "towers/ui/UpgradeTowerPopup.h"

namespace varnholt {

void UICinematicEffectController::Play(const std::string& trigger) {
    const Ref<Animator> animator = GetComponent<Animator>();
    animator->SetTrigger(trigger);
}

void UICinematicEffectController::OpenCinematic() {
    Play("Open");
    CustomCancelInvoke(&UICinematicEffectController::CloseCinematic);
    CustomInvoke(&UICinematicEffectController::CloseCinematic, duration / 1000);
}
void UICinematicEffectController::CloseCinematic() { Play("Close"); }
void UICinematicEffectController::MoveUIOut() {
    CustomCancelInvoke(&UICinematicEffectController::CloseCinematic);
    Play("Out");
}

namespace Gameplay {

template <class Popup>
static Popup& Made(Ref<Popup>& popup, const Ref<SceneObject>& source, Transform* parent) {
    if (!popup) popup = SceneObject::Copy(*source, parent).GetComponent<Popup>();
    return *popup;
}

SettingPopupController& UIRootController::settingPopupController() {
    return Made(settingPopup, settingTemplate, popupParent);
}
EndGamePopupController& UIRootController::endGamePopupController() {
    return Made(endGamePopup, endgameTemplate, popupParent);
}
IncomingWavePopupController& UIRootController::incomingWavePopupController() {
    return Made(incomingWavePopup, incomingWavePopupTemplate, incomingWavePopupParent);
}

void UIRootController::OnStart() { buttonSpeed->SetActive(!Lessons::AreBringingInterface()); }

// --- back key and leaving the app -----------------------------------------------------------------------------------

void UIRootController::OnFrame() {
    if (Input::BackWentUp()) UpdateKeyBack();
}

static bool IsCurtainClosed() {
    const Loading* curtain = Loading::Existing();
    return curtain && curtain->IsLoading();
}

template <class Popup>
static bool CloseIfOpen(const Ref<Popup>& popup) {
    if (!popup || !popup->isOpen) return false;
    popup->Close();
    return true;
}

void UIRootController::UpdateKeyBack() {
    const GameData& battle = GameData::Instance();
    if (battle.IsPlayingVideoAds || IsCurtainClosed()) return;
    if (const LifetimeCanvas* over = LifetimeCanvas::Existing())
        if (CloseIfOpen(over->notifyPopupController) || CloseIfOpen(over->rewardPopupController)) return;
    if (battle.IsGameOver || newTowerInformationUIManager->CloseIfOpen() || CloseIfOpen(settingPopup)) return;
    settingPopupController().Open();
}

void UIRootController::OnAppPause(bool paused) {
    if (paused) PauseWhileAway();
}
void UIRootController::OnAppFocus(bool focused) {
    if (!focused) PauseWhileAway();
}

void UIRootController::PauseWhileAway() {
    const GameData& battle = GameData::Instance();
    if (battle.IsGameOver || battle.IsPause || battle.IsPlayingVideoAds || IsCurtainClosed()) return;
    settingPopupController().Open();
}

}  // namespace Gameplay

COMPONENT(UICinematicEffectController) { FIELDS(duration); }

COMPONENT(Gameplay::UIRootController) {
    Single<&Gameplay::UIRootController::Instance>();
    FIELDS(popupParent, incomingWavePopupParent, settingTemplate, endgameTemplate, incomingWavePopupTemplate,
           buyTowerPopupController, upgradeTowerPopupController, newTowerInformationUIManager,
           uICinematicEffectController, waveMessageController, buttonSpeed);
    CALLS(ShowSpeedButton);
}

}  // namespace varnholt
