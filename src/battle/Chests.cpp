#include "battle/Chests.h"

#include "app/LifetimeCanvas.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "data/LuckyChests.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"

namespace varnholt {

void PrizeSizes::Show(const std::string& prize, Image& image) const {
    image.sprite = Sprite::Load("LuckyChest/Items/lucky_item_" + prize);
    image.scale = prize == "gem" ? gem : prize.starts_with("pw_") ? item : hero;
}

// --- chests -------------------------------------------------------------------------------------------------------

void ChestItem::OnClick() {
    ButtonController::OnClick();
    GameData& battle = GameData::Instance();
    if (!battle.isAvailableOpenChestTurn())
        return LifetimeCanvas::Instance().notifyPopupController->Init(Message::NoKeyLeft);
    IsOpened = true;
    button->interactable = false;
    animatorChest->SetTrigger("Anim");
    DisplayReward(battle.Result.OpenChest());
    battle.ChangeOpenChestTurn(-1);
}

Routine ChestItem::DisplayReward(Prize prize) {
    co_await Seconds{timeToOpen};
    sizes.Show(prize.picture, *rewardImage);
    rewardImage->object().SetActive(true);
    rewardValueText->object().SetActive(prize.value > 0);
    rewardValueText->text = std::to_string(prize.value);
    ReadWriteDataPlayerCurrency::Instance().DispatchGemChangeEvent(true);
    UISoundManager::Instance().PlayluckyChestSound();
    StoreDoor* store = StoreDoor::Existing();
    if (store && prize.offeredHero >= 0) store->OfferHero(prize.offeredHero);
}

ChestItem* ChestGroupController::FirstClosed() const {
    for (const Ref<ChestItem>& chest : listChestItems)
        if (!chest->IsOpened) return chest;
    return nullptr;
}

void ChestGroupController::AutoOpenChest() {
    for (int keys = GameData::Instance().CurrentOpenChestTurn; keys > 0; --keys)
        if (ChestItem* chest = FirstClosed()) chest->OnClick();
}

// --- what may be inside -------------------------------------------------------------------------------------------

void PreviewRewardGroupController::InitListPreviewItems() {
    const std::vector<int> kinds = LuckyChestParameter::Instance().GetListItemsPreview();
    for (size_t i = 0; i < listItem.size(); ++i) SetItemAvatar(i, kinds.at(i));
}

void PreviewRewardGroupController::SetItemAvatar(size_t slot, int kind) {
    static constexpr const char* pictures[] = {
        "",     "hero_offer", "hero_1_max", "hero_2_max", "gem",    "gem",    "gem",       "pw_0",
        "pw_1", "pw_2",       "pw_3",       "pw_1",       "hero_0", "hero_1", "hero_offer"};
    std::string picture = pictures[kind];
    if (kind == 0) {
        const int hero = BattleResult::AnyOtherHero();
        picture = hero < 0 ? "gem" : "hero_" + std::to_string(hero);
    }
    sizes.Show(picture, *listItem[slot]);
    Text& quantity = *listItemQuantity.at(slot);
    quantity.object().SetActive(!picture.starts_with("hero"));
    quantity.text = std::to_string(LuckyChestParameter::Instance().GetChestValue(kind, 0));
}

// --- the introduction ---------------------------------------------------------------------------------------------

void LuckyChestIntroPopupController::Init() {
    SetActive(true);
    description->text = ScreenTexts::Shown(Message(descriptionsKey.at(currentStep)));
    for (size_t i = 0; i < turns.size(); ++i) turns[i]->SetActive(i == currentStep);
}

void LuckyChestIntroPopupController::OnClickButtonNext() {
    if (currentStep >= descriptionsKey.size()) return;
    if (++currentStep < descriptionsKey.size())
        Init();
    else
        OnShowDescriptionComplete.Dispatch();
}

// --- the popup ----------------------------------------------------------------------------------------------------

void EndGameRewardPopupController::OnCreate() {
    GameData::Instance().OnOpenChestTurnChange.Add(*this,
                                                   &EndGameRewardPopupController::OnOpenChestTurnChange);
}

void EndGameRewardPopupController::Init() {
    constexpr float kSecondsToGrow = 0.6f;
    OpenWithScaleAnimation();
    previewRewardGroupController->InitListPreviewItems();
    OnOpenChestTurnChange();
    continueGroup->SetActive(false);
    CustomInvoke(&EndGameRewardPopupController::GiveLesson, kSecondsToGrow);
}

void EndGameRewardPopupController::GiveLesson() {
    tutorialOpenLuckyChest->CheckCondition();
    if (!tutorialOpenLuckyChest->showed) EnableContinueGroup();
}

static void Beckon(Animator& animator, bool on) { animator.Play(on ? "Beckon" : "Rest"); }

void EndGameRewardPopupController::OnOpenChestTurnChange() {
    constexpr float kSecondsToLook = 1.2f;  // at the last prize
    GameData& battle = GameData::Instance();
    battle.Result.FillChests();
    for (size_t i = 0; i < listCountObject.size(); ++i)
        listCountObject[i]->color = int(i) < battle.CurrentOpenChestTurn ? Color() : usedKey;
    const bool canOpen = battle.isAvailableOpenChestTurn() && chestGroupController->FirstClosed();
    autoOpenChestButton->interactable = canOpen;
    Beckon(*autoOpenAnimator, canOpen);
    Beckon(*continueAnimator, !canOpen);

    CustomCancelInvoke(&EndGameRewardPopupController::ShowOffer);
    if (battle.isAvailableOpenChestTurn())
        chestOfferController->Close();
    else if (battle.isAvailableOpenChestOffer())
        CustomInvoke(&EndGameRewardPopupController::ShowOffer, kSecondsToLook);
}

void EndGameRewardPopupController::ShowOffer() {
    EnableContinueGroup();
    chestOfferController->Init();
}

void EndGameRewardPopupController::Continue() {
    constexpr float kSecondsToLook = 1;
    if (!autoOpenChestButton->interactable) return DoContinue();
    AutoOpen();
    CustomInvoke(&EndGameRewardPopupController::DoContinue, kSecondsToLook);
}

// An offer that has just come out of a chest is not taken away from under the player's finger.
void EndGameRewardPopupController::DoContinue() {
    CustomCancelInvoke(&EndGameRewardPopupController::DoContinue);
    if (StoreDoor* store = StoreDoor::Existing(); store && store->IsOffering())
        return CustomInvoke(&EndGameRewardPopupController::DoContinue, 0.3f);
    CustomCancelInvoke(&EndGameRewardPopupController::ShowOffer);
    onContinue.Invoke();
}

RECORD(PrizeSizes) { FIELDS(hero, gem, item); }
COMPONENT(ChestItem, ButtonController) {
    FIELDS(button, animatorChest, rewardImage, rewardValueText, sizes, timeToOpen);
}
COMPONENT(ChestGroupController) { FIELDS(listChestItems); }
COMPONENT(PreviewRewardGroupController) { FIELDS(listItem, listItemQuantity, sizes); }
COMPONENT(LuckyChestIntroPopupController) {
    FIELDS(OnShowDescriptionComplete, descriptionsKey, description, turns);
    CALLS(Init, OnClickButtonNext, Close);
}
COMPONENT(EndGameRewardPopupController, GameplayPopupController) {
    FIELDS(chestGroupController, chestOfferController, previewRewardGroupController, listCountObject, usedKey,
           continueGroup, autoOpenChestButton, continueAnimator, autoOpenAnimator, tutorialOpenLuckyChest,
           onContinue);
    CALLS(EnableContinueGroup, AutoOpen, Continue);
}

}  // namespace varnholt
