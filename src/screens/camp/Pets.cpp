/*
 * Shows the pet of the chosen hero, on the camp's podium and in a popup of its own, where it can
 * be had for gems. The popup's Init takes the hero from the camp's currentHeroID and hands him to
 * the upgrade button, which keeps its own copy. A tap on that button checks the hero's state and
 * then goes through BuyForGems, whose callback unlocks the pet and redraws both popup and camp.
 */
#include "screens/camp/Pets.h"

#include "app/GameTools.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/UISoundManager.h"
#include "data/Heroes.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Heroes.h"
#include "save/Prices.h"
#include "screens/camp/HeroCamp.h"
#include "services/BuyForGems.h"
#include "services/Services.h"

namespace varnholt {

void HeroCampPopupController::TryToShowPetInfor() {
    const bool isThere = Heroes().IsPetUnlocked(currentHeroID);
    // Passing -1 leaves the podium empty, as HideAll does.
    petActionAvatarGroupController->ShowSelectedHeroActionAvatar(
        isThere ? HeroParameter::GetPetID(currentHeroID) : -1);
}

void UltimateUpgradeButtonController::OnClick() {
    ButtonController::OnClick();
    HeroCampPopupController::Instance().ultimateUpgradePopupController->Init();
}

// --- the pet ---------------------------------------------------------------------------------------------------------

void UltimateUpgradePopupController::Open() {
    GeneralPopupController::Open();
    // Switched off at opening and closing alike, so that the effect of one unlocking is not still
    // there for the next pet, and CastEffectUpgrade can switch it on anew.
    effectUpgrade->SetActive(false);
}

void UltimateUpgradePopupController::Close() {
    GeneralPopupController::Close();
    effectUpgrade->SetActive(false);
}

void UltimateUpgradePopupController::Init() {
    Open();
    // Both IDs must be set before the calls below, which read them from the fields. The button
    // gets the hero handed over, as it has a field of its own.
    heroID = HeroCampPopupController::Instance().currentHeroID;
    petID = HeroParameter::GetPetID(heroID);
    upgradeButtonController->Init(heroID);
    InitHeroPetInformation();
    UpdateUpgradeButtonState();
}

void UltimateUpgradePopupController::InitHeroPetInformation() {
    for (const Ref<Image>& avatar : heroAvatars)
        avatar->sprite = Sprite::Load(Format("HeroesAvatar/avatar_hero_{0}", heroID));
    // Here the pet is seen even while it is locked, unlike on the camp's podium.
    petActionAvatarGroupController->ShowSelectedHeroActionAvatar(petID);
    petName->text = GameTools::GetLocalization(Format("PET_NAME_ID_{0}", petID));
    petDescription->text = GameTools::GetPetDescription(petID);
    // The message depends only on whether the hero is owned. It is set before SetDescription,
    // which takes no argument.
    note->notiID = int(Heroes().IsHeroOwned(heroID) ? Message::WhenPetsCome : Message::FirstTheHero);
    note->SetDescription();
}

void UltimateUpgradePopupController::UpdateUpgradeButtonState() {
    // Being available is asked of the pet, being unlocked of the hero. Exactly one of the two
    // buttons is shown, so doneButton also stands there for a pet that is not available.
    const bool canCome = Heroes().IsPetAvailable(petID) && !Heroes().IsPetUnlocked(heroID);
    upgradeButtonController->SetActive(canCome);
    doneButton->SetActive(!canCome);
}

void UltimateUpgradePopupController::CastEffectUpgrade() {
    effectUpgrade->SetActive(true);
    // The Animator is looked up at each call, because avatars are made only when they first come.
    Ref(petActionAvatarGroupController->GetComponentInChildren<Animator>())->SetTrigger("Effect");
    UISoundManager::Instance().PlayUpgradeSuccess();
}

// --- taking it in ----------------------------------------------------------------------------------------------------

namespace HeroCamp::UltimateUpgrade {

void UpgradeButtonController::Init(int newHeroID) {
    heroID = newHeroID;
    upgradeValue->text = std::to_string(HeroesLevelGemCalculator::GetGemAmountToUnlockPet(heroID));
    // The same two conditions as in TryToUnlockPet, so that colour and answer agree. Grey changes
    // the look only.
    const bool isReady = Heroes().IsHeroOwned(heroID) && Heroes().IsReachMaxLevel(heroID);
    auto& colours = Ensure<RGBToGrayscale>();
    isReady ? colours.SwitchToRGB() : colours.SwitchToGrayscale();  // a tap still says what is missing
}

void UpgradeButtonController::OnClick() {
    ButtonController::OnClick();
    TryToUnlockPet();
}

void UpgradeButtonController::TryToUnlockPet() {
    NotifyPopupController& message = *LifetimeCanvas::Instance().notifyPopupController;
    // A pet already there ends the tap without a word or a price. Owning the hero is asked before
    // his level, so the player hears first of what comes first.
    if (Heroes().IsPetUnlocked(heroID)) return;
    if (!Heroes().IsHeroOwned(heroID)) return message.Init(Message::FirstTheHero);
    if (!Heroes().IsReachMaxLevel(heroID)) return message.Init(Message::PetAtTopLevel);
    // UnlockPet is left to BuyForGems to call, and nothing is unlocked in this method itself.
    BuyForGems(HeroesLevelGemCalculator::GetGemAmountToUnlockPet(heroID), [this] { UnlockPet(); });
}

void UpgradeButtonController::UnlockPet() {
    // The save changes first, since the button's state and the camp are read from it. The event
    // goes out last, so its count of pets is taken after the unlocking.
    Heroes().UnlockPet(heroID);
    ultimateUpgradePopupController->UpdateUpgradeButtonState();
    ultimateUpgradePopupController->CastEffectUpgrade();
    HeroCampPopupController::Instance().RefreshHeroInformation();
    SendEvent_UnlockPet();
}

void UpgradeButtonController::SendEvent_UnlockPet() const {
    Analytics().SendEvent_UnlockPet(Heroes().GetHeroOwnedAmount(), Heroes().GetHeroOwnPetAmount(),
                                    GameTools::GetPetName(HeroParameter::GetPetID(heroID)));
}

}  // namespace HeroCamp::UltimateUpgrade

COMPONENT(UltimateUpgradeButtonController, ButtonController) {}
COMPONENT(UltimateUpgradePopupController, GeneralPopupController) {
    FIELDS(heroAvatars, petName, petDescription, note, petActionAvatarGroupController,
           upgradeButtonController, doneButton, effectUpgrade);
}
COMPONENT(HeroCamp::UltimateUpgrade::UpgradeButtonController, ButtonController) {
    FIELDS(upgradeValue, ultimateUpgradePopupController);
}

}  // namespace varnholt
