#include "battle/UIRootController.h"

#include <utility>

#include "app/GameEventCenter.h"
#include "app/Loading.h"
#include "battle/ArmedStrip.h"
#include "battle/EndGamePopup.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/IncomingWavePopup.h"
#include "battle/Lessons.h"
#include "battle/SettingPopup.h"
#include "heroes/HeroesManager.h"
#include "items/PowerUpTray.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"
#include "towers/ui/BuyTowerPopup.h"
#include "towers/ui/NewTowerPopup.h"
#include "towers/ui/UpgradeTowerPopup.h"

namespace varnholt {

void UICinematicEffectController::Play(const std::string& trigger) {
    const Ref<Animator> animator = GetComponent<Animator>();
    animator->SetTrigger(trigger);
}

void UICinematicEffectController::OpenForGood() {
    CustomCancelInvoke(&UICinematicEffectController::CloseCinematic);
    if (!std::exchange(isOpen, true)) Play("Open");
}
void UICinematicEffectController::OpenCinematic() {
    OpenForGood();
    CustomInvoke(&UICinematicEffectController::CloseCinematic, duration);
}
void UICinematicEffectController::CloseCinematic() {
    isOpen = false;
    Play("Close");
}
// Between the bars it is out already: only they go.
void UICinematicEffectController::MoveUIOut() {
    CustomCancelInvoke(&UICinematicEffectController::CloseCinematic);
    Play(std::exchange(isOpen, false) ? "BarsOut" : "Out");
}

namespace Gameplay {

void UIRootController::OnStart() { ShowLateButtons(!Lessons::AreBringingInterface()); }

void UIRootController::ShowLateButtons(bool shown) {
    buttonSpeed->SetActive(shown);
    lateButtons->SetActive(shown);
}

// --- back key and leaving the app -----------------------------------------------------------------------------------

static bool IsCurtainClosed() {
    const Loading* curtain = Loading::Existing();
    return curtain && curtain->IsLoading();
}

// Who or what waits for a tap on the map, and the open bag. In the first battle it comes late.
static bool IsAnythingInHand() {
    const HeroesManager& heroes = HeroesManager::Instance();
    const PowerUpItemPopupController* bag = PowerUpItemPopupController::Existing();
    return heroes.heroIDChoosing >= 0 || heroes.heroSkillIDChoosing >= 0 || (bag && bag->IsInUse()) ||
           GameData::Instance().RecordingPosition;
}

// One press puts away what the player has open on the field, the next one pauses. A menu in which a lesson goes on stays.
void UIRootController::UpdateKeyBack() {
    if (GameData::Instance().IsGameOver) return;
    for (TowerMenu* menu : {static_cast<TowerMenu*>(buyTowerPopupController),
                            static_cast<TowerMenu*>(upgradeTowerPopupController)})
        if (menu->isOpen && !PopupFlags::IsAnyTutorialPopupOpen) return menu->Close();
    if (IsAnythingInHand())
        return GameEventCenter::Instance().Trigger(GameEventType::OnClickButton,
                                                   ClickedObjectData{ClickedObjectType::BackKey});
    settingPopupController().Open();
}

void UIRootController::OnAppPause(bool paused) {
    if (paused) PauseWhileAway();
}
void UIRootController::OnAppFocus(bool focused) {
    if (!focused) PauseWhileAway();
}

// Also behind a panel that is on its way out: the battle would go on when it has left.
void UIRootController::PauseWhileAway() {
    // Without another word a phone ends what waits in the background, and a computer that is shut down its windows.
    GameplayManager::Instance().gameLogicController->KeepWhatCounts();
    const GameData& battle = GameData::Instance();
    const auto* panel = SceneObject::FindFirst<DroppingPopup>();
    const bool staysPaused = battle.IsPause && (!panel || panel->isOpen);
    if (battle.IsGameOver || staysPaused || battle.IsPlayingVideoAds || IsCurtainClosed()) return;
    settingPopupController().Open();
}

}  // namespace Gameplay

COMPONENT(GroupInforController) {}
COMPONENT(UICinematicEffectController) { FIELDS(duration); }

COMPONENT(Gameplay::UIRootController) {
    Single<&Gameplay::UIRootController::Instance>();
    FIELDS(buyTowerPopupController, upgradeTowerPopupController, newTowerInformationUIManager,
           uICinematicEffectController, waveMessageController, buttonSpeed, lateButtons, armedStrip);
    CALLS(UpdateKeyBack, ShowSpeedButton);
}

}  // namespace varnholt
