/*
 * Runs the popup that offers more levels or a pet for the hero of a bundle just bought. Show
 * stores the bundle's product and leaves one of three groups visible, and the later steps read
 * from these two what is being asked. Purchases go through the till, and TakeGrant closes the
 * popup once the save shows the result. The single level is given here, after a completed film.
 */
#include "store/AskToBuy.h"

#include "app/Localization.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Heroes.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"
#include "store/Till.h"

namespace varnholt {

void AskToBuyPopupController::HideAllGroups() {
    for (const auto& group : {buyHeroMaxLevelGroup, buyHero1LevelGroup, buyHeroPet}) group->SetActive(false);
}

// Reads the bundle stored by Show. An unknown bundle, or one with no hero or several, gives -1,
// and callers then leave the heroes alone.
int AskToBuyPopupController::HeroOfBundle() const {
    const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(currentHeroProductID);
    return bundle && bundle->heroid.size() == 1 ? bundle->heroid[0] : -1;
}

void AskToBuyPopupController::Show(SceneObject& group, const std::string& heroProductID) {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    // Hiding all groups first keeps exactly one visible. TakeGrant relies on that to tell a pet
    // from levels.
    HideAllGroups();
    group.SetActive(true);
    // Must be set before HeroOfBundle is asked below, or the avatars would show the hero of the
    // question before.
    currentHeroProductID = heroProductID;
    if (const int hero = HeroOfBundle(); hero >= 0)
        for (const Ref<Image>& avatar : heroAvatars)
            avatar->sprite = Sprite::Load(Format("HeroesAvatar/avatar_hero_{0}", hero));
}

// Nobody is asked for a film when none is ready, nor for anything else than the two kinds there are.
void AskToBuyPopupController::InitBuyHeroLevel(const std::string& heroProductID) {
    // Option 0 offers all levels for money and option 1 one level for a film. With any other value
    // the popup stays closed.
    const int option = ApplicationEntry::Instance().ReadWriteRemoteSettingData().GetHeroBundleOption();
    if (option == 1 && Services().Ad().IsOfferVideoAvailable()) Show(*buyHero1LevelGroup, heroProductID);
    if (option != 0) return;
    Show(*buyHeroMaxLevelGroup, heroProductID);
    priceBuyHero->text = PriceText(productIDBuyHeroMaxLevel);
}

void AskToBuyPopupController::InitBuyHeroPet(const std::string& heroProductID) {
    Show(*buyHeroPet, heroProductID);
    priceBuyHeroPet->text = PriceText(productIDBuyHeroPet);
}

// Where the purse is too light the question stays, so that it can be filled first. Whoever is at the top is asked about
// his pet next.
void AskToBuyPopupController::PurchaseHeroMaxLevel() {
    Services().InApPurchase().PurchaseHeroMaxLevel(productIDBuyHeroMaxLevel, currentHeroProductID);
    TakeGrant();  // it may have come on another way meanwhile
}
void AskToBuyPopupController::PurchaseHeroPet() {
    Services().InApPurchase().PurchaseHeroPet(productIDBuyHeroPet, currentHeroProductID);
    TakeGrant();
}

void AskToBuyPopupController::OnCreate() {
    GameplayPopupController::OnCreate();
    // Grants are heard as well as checked after each purchase call, so one that arrives later also
    // closes the popup.
    IInappPurchase::OnGranted().Add(*this, &AskToBuyPopupController::TakeGrant);
}
void AskToBuyPopupController::TakeGrant() {
    const int hero = isOpen ? HeroOfBundle() : -1;
    if (hero < 0) return;
    const ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    // The save is asked, not the till, so it doesn't matter how the hero came to the highest
    // level. The group for one level is not closed here; its film callback does that.
    const bool isTop = heroes.GetCurrentHeroLevel(hero) == ReadWriteDataHero::maxLevel;
    const bool isGiven = buyHeroPet->IsActiveSelf() ? heroes.IsPetUnlocked(hero)
                                                    : buyHeroMaxLevelGroup->IsActiveSelf() && isTop;
    if (isGiven) CloseWithScaleAnimation();
}

void AskToBuyPopupController::PurchaseHeroOneLevel() {
    // The popup may be gone when the film ends, so the callback holds a Ref and tests it first.
    Services().Ad().ShowOfferVideo([popup = Ref(this)](bool completed) {
        if (popup) popup->OfferVideoCallback_HeroOneLevel(completed);
    });
}

void AskToBuyPopupController::OfferVideoCallback_HeroOneLevel(bool completed) {
    // After a film without reward the popup stays open, and the player can try again.
    if (!completed) return;
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    if (const int hero = HeroOfBundle(); hero >= 0) {
        heroes.LevelUp(hero);
        heroes.OnLevelChange(true);
    }
    CloseWithScaleAnimation();
    LifetimeCanvas::Instance().notifyPopupController->Init(
        GameTools::GetLocalization("CONFIRMED_BUY_ONE_LEVEL"));
}

COMPONENT(AskToBuyPopupController, GameplayPopupController) {
    FIELDS(productIDBuyHeroMaxLevel, productIDBuyHeroPet, priceBuyHero, priceBuyHeroPet, buyHeroMaxLevelGroup,
           buyHero1LevelGroup, buyHeroPet, heroAvatars);
    CALLS(PurchaseHeroMaxLevel, PurchaseHeroOneLevel, PurchaseHeroPet);
}

}  // namespace varnholt
