/*
 * Shows offers and sells the one for a single hero. A hero's number picks a product id from a
 * table, and that id finds the bundle in the ReadDataOfferBundle of the scene. The popup opens
 * only for a bundle that has a price, and it keeps hero and bundle id for the purchase. Whether
 * the hero is owned, not the answer of the shop, decides when it closes; in a daily trial, closing
 * also leads back to the world map.
 */
#include "store/Offers.h"

#include "app/GeneralVariable.h"
#include "app/LastRow.h"
#include "app/ModeManager.h"
#include "app/Products.h"
#include "battle/GameplayManager.h"
#include "data/Rows.h"
#include "data/Texts.h"
#include "modes/TrialResult.h"
#include "runtime/base/Format.h"
#include "save/Heroes.h"
#include "services/Services.h"
#include "store/Till.h"

namespace varnholt {

// Works for each kind of offer that has an offerBundleID. The result is a copy, so callers keep a
// record of their own.
template <class Offer>
static Offer LastOf(const std::vector<Offer>& offers, std::string_view bundleID) {
    return OrEmpty(LastRow(offers, &Offer::offerBundleID, bundleID));
}
OfferBundleSingleHero ReadDataOfferBundle::GetOfferBundleSingleHero(std::string_view bundleID) const {
    return LastOf(offerBundle.bundlesSingleHero, bundleID);
}
OfferBundleGemNItems ReadDataOfferBundle::GetOfferBundleItems(std::string_view bundleID) const {
    return LastOf(offerBundle.bundlesItems, bundleID);
}
OfferComboHeroes ReadDataOfferBundle::GetOfferBundleComboHeroes(std::string_view bundleID) const {
    return LastOf(offerBundle.bundlesComboHeroes, bundleID);
}

// For the groups, which are only used where the scene holds the bundles; OfferOf tests for that
// itself.
static const ReadDataOfferBundle& Bundles() { return *Ref(SceneObject::FindFirst<ReadDataOfferBundle>()); }

// The hero's number is his position in the product table: with 10 products, 9 is the last that is
// looked up and 10 gives an empty offer. Callers tell that by its empty offerBundleID.
static OfferBundleSingleHero OfferOf(int heroID) {
    constexpr auto& products = MarketingConfig::productIDHeroPackOffer;
    const auto* offers = SceneObject::FindFirst<ReadDataOfferBundle>();
    if (!offers || heroID < 0 || heroID >= int(products.size())) return {};
    return offers->GetOfferBundleSingleHero(products[size_t(heroID)]);
}

// The pictures lead: each needs a text and an amount at the same position, or at() throws; amounts
// beyond them are ignored. The position also names the picture, so the third one loads
// lucky_item_pw_2. An empty offer must therefore not get here while there are pictures to fill.
static void ShowItems(const std::vector<int>& amounts, const std::vector<Ref<Image>>& avatars,
                      const std::vector<Ref<Text>>& texts) {
    for (size_t i = 0; i < avatars.size(); ++i) {
        avatars[i]->sprite = Sprite::Load(Format("LuckyChest/Items/lucky_item_pw_{0}", int(i)));
        texts.at(i)->text = std::to_string(amounts.at(i));
    }
}

static void ShowHero(int heroID, Image& avatar) {
    avatar.sprite = Sprite::Load(Format("LuckyChest/Items/lucky_item_hero_{0}", heroID));
}

void ItemsGroupController::InitValue(const std::string& bundleID) {
    const OfferBundleGemNItems bundle = Bundles().GetOfferBundleItems(bundleID);
    gemAmount->text = std::to_string(bundle.gemAmount);
    ShowItems(bundle.itemsAmount, itemsAvatar, itemsAmount);
}

void SingleHeroGroupController::InitValue(const std::string& bundleID) {
    const OfferBundleSingleHero bundle = Bundles().GetOfferBundleSingleHero(bundleID);
    ShowHero(bundle.heroID, *heroAvatar);
    ShowItems(bundle.itemsAmount, itemsAvatar, itemsAmount);
}

void MultiHeroesGroupController::InitValue(const std::string& bundleID) {
    const std::vector<int> heroes = Bundles().GetOfferBundleComboHeroes(bundleID).listHeroesID;
    // The bundle must name at least as many heroes as there are pictures.
    for (size_t i = 0; i < heroesAvatar.size(); ++i) ShowHero(heroes.at(i), *heroesAvatar[i]);
}

// The gate before the popup: without a bundle, or while the shop has no price above 0 for it,
// nothing opens. Init relies on this, since it fills amounts and prices without asking again.
void OfferPopupController::InitSingleHeroOffer(int heroID, OfferType offerType) {
    const std::string product = OfferOf(heroID).offerBundleID;
    const IInappPurchase& till = Services().InApPurchase();
    if (!product.empty() && till.GetLocalizedProductPrice(product).amount > 0)
        singleHeroOfferController->Init(heroID, offerType);
}

// --- the popup -------------------------------------------------------------------------------------------------

void SingleHeroOfferController::Init(int hero, OfferType offerType) {
    // The two notes are used as a pair; if either is missing, the other is left as it is.
    if (timeCountDown && notiOneTime) {
        timeCountDown->SetActive(offerType == OfferType::TimeCountDown);
        notiOneTime->SetActive(offerType == OfferType::OneTime);
    }
    // Set before the two calls below, which read it to find pictures, texts and offer.
    heroID = hero;
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    InitAvatarHero();
    InitBundleInformation();
}

void SingleHeroOfferController::InitAvatarHero() {
    title->text = HeroDescription::Instance().GetHeroName(heroID);
    about->text = HeroDescription::Instance().GetHeroShortDescription(heroID);
    heroAvatar->figure.SetFigure(&Figure::Load("hero_" + std::to_string(heroID)));
    if (auto* animator = heroAvatar->GetComponent<Animator>()) animator->Play("Idle");
    // Skills are numbered from 0: for hero 3 the second picture is hero_3_skill_1.
    for (size_t i = 0; i < heroSkills.size(); ++i)
        heroSkills[i]->sprite =
            Sprite::Load(Format("HeroCamp/SkillIcons/hero_{0}_skill_{1}", heroID, int(i)));
}

void SingleHeroOfferController::InitBundleInformation() {
    const OfferBundleSingleHero offer = OfferOf(heroID);
    // Kept for ProcessBuyItem, so that what is bought is what was shown.
    bundleID = offer.offerBundleID;
    ShowItems(offer.itemsAmount, itemsAvatar, itemsAmount);
    const IInappPurchase& till = Services().InApPurchase();
    const Price price = till.GetLocalizedProductPrice(bundleID);
    newPrice->text = PriceText(bundleID);
    // A rate of 0 means no reduction, and 100 would divide by zero below.
    const bool isCheaper = offer.saleRate > 0 && offer.saleRate < 100;
    oldPrice->object().SetActive(isCheaper);
    // The parent is switched, so that whatever surrounds the number disappears with it.
    saleRate->transform().Parent()->object().SetActive(isCheaper);
    if (!isCheaper) return;
    saleRate->text = "-" + std::to_string(offer.saleRate) + "%";
    // The shop knows only today's price, so the old one is reckoned back from it: 7.50 at a rate
    // of 25 is 7.50 / 0.75, shown with two decimals as 10.00.
    oldPrice->text = Format("{0:f" + std::to_string(price.decimals) + "}",
                            price.amount / (1 - double(offer.saleRate) / 100));
}

void SingleHeroOfferController::OnCreate() {
    GameplayPopupController::OnCreate();
    // A grant can arrive after the purchase call has returned, so the popup listens for it as
    // well.
    IInappPurchase::OnGranted().Add(*this, &SingleHeroOfferController::TakeGrant);
}
void SingleHeroOfferController::ProcessBuyItem() {
    Services().InApPurchase().PurchaseOfferBundle(bundleID);
    TakeGrant();  // he may have come on another way meanwhile
}
// Until the hero is there it stays, so that the player can come back with more gems.
void SingleHeroOfferController::TakeGrant() {
    // The listener stays while the popup is closed, hence isOpen: otherwise a grant from elsewhere
    // could end a trial. A grant that doesn't bring this hero leaves the popup standing.
    if (!isOpen || !ReadWriteDataHero::Instance().IsHeroOwned(heroID)) return;
    NotNow();
    // Not each scene has this button. It is turned off because the hero it offers is now owned.
    if (SceneObject* watchOffer = SceneObject::FindByTag(GeneralVariable::WATCH_OFFER_BUTTON))
        if (auto* button = watchOffer->GetComponent<WatchOfferButtonController>()) button->TurnOffButton();
}

// Used both for declining and after a purchase, as either way the trial is over.
void SingleHeroOfferController::NotNow() {
    CloseWithScaleAnimation();
    LeaveTrial();
}

// Whoever has just joined is greeted first.
void SingleHeroOfferController::LeaveTrial() {
    // Looked up anew at each call, since the battle may have ended during the wait below. Outside
    // a daily trial the popup just closes.
    GameplayManager* battle = GameplayManager::Existing();
    if (!battle || ModeManager::Instance().gameMode != GameMode::DailyTrialMode) return;
    if (LifetimeCanvas::Instance().rewardPopupController->isOpen)
        return CustomInvoke(&SingleHeroOfferController::LeaveTrial, 0.3f);
    battle->ReturnToWorldMap();
}

COMPONENT(ReadDataOfferBundle) { FIELDS(offerBundle); }
RECORD(OfferBundle) { FIELDS(bundlesSingleHero, bundlesItems, bundlesComboHeroes); }
RECORD(OfferBundleSingleHero) { FIELDS(offerBundleName, saleRate, offerBundleID, heroID, itemsAmount); }
RECORD(OfferBundleGemNItems) {
    FIELDS(saleRate, offerType, timeCountDownHours, offerBundleID, gemAmount, itemsAmount);
}
RECORD(OfferComboHeroes) { FIELDS(saleRate, offerType, timeCountDownHours, offerBundleID, listHeroesID); }
// The groups below build on this and add only their own InitValue.
COMPONENT(OfferContent) { CALLS(Show, Hide); }
COMPONENT(ItemsGroupController, OfferContent) {
    FIELDS(gemAmount, itemsAvatar, itemsAmount);
    CALLS(InitValue);
}
COMPONENT(SingleHeroGroupController, OfferContent) {
    FIELDS(heroAvatar, itemsAvatar, itemsAmount);
    CALLS(InitValue);
}
COMPONENT(MultiHeroesGroupController, OfferContent) {
    FIELDS(heroesAvatar);
    CALLS(InitValue);
}
// heroID and bundleID aren't listed, as Init sets them at each opening.
COMPONENT(SingleHeroOfferController, GameplayPopupController) {
    FIELDS(title, about, heroAvatar, heroSkills, itemsAvatar, itemsAmount, timeCountDown, notiOneTime,
           oldPrice, newPrice, saleRate);
    CALLS(ProcessBuyItem, NotNow);
}
COMPONENT(OfferPopupController) { FIELDS(singleHeroOfferController); }

}  // namespace varnholt
