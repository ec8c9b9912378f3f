#include "battle/Chests.h"

#include <array>

#include "app/LifetimeCanvas.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "data/LuckyChests.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Heroes.h"

namespace varnholt {

// --- prizes -------------------------------------------------------------------------------------------------------

namespace {

constexpr int kKinds = 15;

// As it is shown: the name of its picture, and a number unless that is 0.
struct Prize {
    std::string picture;
    int value = 0;
};

Prize GiveGems(int value) {
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(value, false);
    return {"gem", value};
}

Prize GiveItem(int item, int value) {
    ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(item, value);
    return {"pw_" + std::to_string(item), value};
}

Prize GiveLevel(int hero) {
    ReadWriteDataHero::Instance().LevelUp(hero);
    return {"hero_" + std::to_string(hero) + "_max"};
}

Prize GiveHero(int hero, int gemsInstead) {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    if (heroes.IsHeroOwned(hero)) return GiveGems(gemsInstead);
    heroes.UnlockHero(hero);
    return {"hero_" + std::to_string(hero)};
}

// Pip and Wren have chests of their own. -1: the player has everybody.
int AnyOtherHero() {
    std::vector<int> heroes = ReadWriteDataHero::Instance().GetListHeroIDNotOwned();
    std::erase_if(heroes, [](int hero) { return hero < 2; });
    return heroes.empty() ? -1 : heroes[size_t(Random::Range(0, int(heroes.size())))];
}

Prize Give(int kind, int value) {
    switch (kind) {
        case 0: {
            const int hero = AnyOtherHero();
            return hero < 0 ? GiveGems(value) : GiveHero(hero, value);
        }
        case 2:
            return GiveLevel(1);
        case 3:
            return GiveLevel(2);
        case 7:
            return GiveItem(0, value);
        case 8:
        case 11:
            return GiveItem(1, value);
        case 9:
            return GiveItem(2, value);
        case 10:
            return GiveItem(3, value);
        case 12:
            return GiveHero(0, value);
        case 13:
            return GiveHero(1, value);
        default:
            return GiveGems(value);
    }
}

}  // namespace

void PrizeSizes::Show(const std::string& prize, Image& image) const {
    image.sprite = Sprite::Load("LuckyChest/Items/lucky_item_" + prize);
    image.scale = prize == "gem" ? gem : prize.starts_with("pw_") ? item : hero;
}

// --- chests -------------------------------------------------------------------------------------------------------

int ChestItem::GetRewardByRate(std::span<const int> rates, int draw) {
    int kind = draw < rates[0] ? 0 : -1;
    for (size_t i = 1; i < rates.size(); ++i)
        if (rates[i - 1] <= draw && draw <= rates[i]) kind = int(i);
    return kind;
}

void ChestItem::OnClick() {
    constexpr int kNoKeyLeft = 17;
    ButtonController::OnClick();
    GameData& battle = GameData::Instance();
    if (!battle.isAvailableOpenChestTurn())
        return LifetimeCanvas::Instance().notifyPopupController->Init(kNoKeyLeft);
    const LuckyChestParameter& table = LuckyChestParameter::Instance();
    const int stage = 2 - battle.CurrentOpenChestOffer;
    std::array<int, kKinds> rates;
    for (int i = 0; i < kKinds; ++i) rates[size_t(i)] = table.GetChestRate(i, stage);
    const int kind = GetRewardByRate(rates, Random::Range(0, 100));
    IsOpened = true;
    button->interactable = false;
    animatorChest->SetTrigger("Anim");
    if (kind >= 0) {
        Prize prize = Give(kind, table.GetChestValue(kind, stage));
        DisplayReward(std::move(prize.picture), prize.value);
    }
    battle.ChangeOpenChestTurn(-1);
}

Routine ChestItem::DisplayReward(std::string picture, int value) {
    co_await Seconds{timeToOpen};
    sizes.Show(picture, *rewardImage);
    rewardImage->object().SetActive(true);
    rewardValueText->object().SetActive(value > 0);
    rewardValueText->text = std::to_string(value);
    ReadWriteDataPlayerCurrency::Instance().DispatchGemChangeEvent(true);
    UISoundManager::Instance().PlayluckyChestSound();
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
    static constexpr const char* pictures[kKinds] = {
        "",     "hero_offer", "hero_1_max", "hero_2_max", "gem",    "gem",    "gem",       "pw_0",
        "pw_1", "pw_2",       "pw_3",       "pw_1",       "hero_0", "hero_1", "hero_offer"};
    std::string picture = pictures[kind];
    if (kind == 0) {
        const int hero = AnyOtherHero();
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
    description->text =
        ScreenTexts::WithoutMarks(ScreenTexts::Instance().GetNotiContent(descriptionsKey.at(currentStep)));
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
    const GameData& battle = GameData::Instance();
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

void EndGameRewardPopupController::DoContinue() {
    CustomCancelInvoke(&EndGameRewardPopupController::DoContinue);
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
