/*
 * Lets the player earn gold and lives during a battle by watching films. The button looks twice a
 * second whether there is anything to take, and a tap opens the popup. While it runs, the popup
 * copies the two played flags from GameData into its cards, and each card works out from that
 * whether it can be tapped. A tap hands over to the video manager; the flags are only read here,
 * never set.
 */
#include "battle/FreeResources.h"

#include "app/LifetimeCanvas.h"
#include "app/UISoundManager.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "battle/VideoPlayerManager.h"
#include "data/FilmRewards.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"

namespace varnholt {

static Gameplay::VideoPlayerManager& Films() { return Gameplay::VideoPlayerManager::Instance(); }

void GameplayVideoButtonController::OnStart() {
    rewardValueText->text =
        "+" + std::to_string(SceneObject::FindFirst<ReadDataAdsReward>()->GetRewardValue(rewardID));
}

void GameplayVideoButtonController::RefreshStatus() {
    // IsPlayed must be up to date before this runs, as the card doesn't look it up itself.
    constexpr Color kOn, kOff{0.55f, 0.52f, 0.57f};
    const bool isOn = !IsPlayed && Films().CheckIfVideoExits();
    for (const Ref<Button>& button : buttons) button->interactable = isOn;
    card->SetActive(isOn);
    for (const Ref<Graphic>& image : listImages) image->color = isOn ? kOn : kOff;
}

namespace Gameplay {

void FreeResourcesPopupController::OnFrame() {
    DroppingPopup::OnFrame();
    const bool isThanked = LifetimeCanvas::Instance().rewardPopupController->isOpen;
    panel->SetActive(!isThanked);                                              // one ribbon at a time
    // While the player is being thanked, the popup stays open even if no film is left; it closes
    // once the thanks are gone.
    if (isOpen && !isThanked && !Films().CheckIfVideoExits()) return Close();  // nothing more for now
    const GameData& battle = GameData::Instance();
    videoMoney->IsPlayed = battle.PlayedGameplayVideo_ForMoney;
    videoLife->IsPlayed = battle.PlayedGameplayVideo_ForLife;
    videoMoney->RefreshStatus();
    videoLife->RefreshStatus();
}

static void Play(void (VideoPlayerManager::*film)()) {
    UISoundManager::Instance().PlayClick();
    // Asked again at the moment of the tap, as the film may have gone since the last refresh.
    if (Films().CheckIfVideoExits())
        (Films().*film)();
    else
        Tell(Message::NoFilm);
}

void FreeResourcesPopupController::PlayVideo_Money() {
    Play(&VideoPlayerManager::playVideoGameplay_ForMoney);
}
void FreeResourcesPopupController::PlayVideo_Life() { Play(&VideoPlayerManager::playVideoGameplay_ForLife); }

void FreeResourcesButtonController::OnStart() {
    constexpr float kNowAndThen = 0.5f;
    CustomInvokeRepeating(&FreeResourcesButtonController::Refresh, 0, kNowAndThen);
}

void FreeResourcesButtonController::Refresh() {
    const GameData& battle = GameData::Instance();
    button->SetActive(BattleMode::Current().HasFreeResources() && Films().CheckIfVideoExits() &&
                      !(battle.PlayedGameplayVideo_ForMoney && battle.PlayedGameplayVideo_ForLife));
}

void FreeResourcesButtonController::OpenPopup() {
    UISoundManager::Instance().PlayClick();
    // The click is heard even after the end of the battle, but nothing opens then.
    if (!GameData::Instance().IsGameOver) UIRootController::Instance().freeResourcesPopupController().Init();
}

}  // namespace Gameplay

COMPONENT(GameplayVideoButtonController) { FIELDS(rewardID, rewardValueText, buttons, card, listImages); }
COMPONENT(Gameplay::FreeResourcesPopupController, Gameplay::DroppingPopup) {
    FIELDS(videoMoney, videoLife);
    CALLS(PlayVideo_Money, PlayVideo_Life);
}
COMPONENT(Gameplay::FreeResourcesButtonController) {
    FIELDS(button);
    CALLS(OpenPopup);
}

}  // namespace varnholt
