/*
 * Sends purchases to the phone's store and gives out what the store reports as paid. A tap ends in
 * Buy, which marks the product in beingPaid and asks the phone; a reported purchase reaches Take
 * by a separate path, perhaps in a later run. Take puts off level purchases while heroes are lent,
 * otherwise lets Grant find the product, notes the receipt, tells the listeners and confirms once
 * everything is on disk. What links the two paths across runs is the product ID and the saved hero
 * key. Labels come from the phone's product list, or else from the table of bundles.
 */
#include "store/PhoneTill.h"

#include "app/CurrencyFormat.h"
#include "app/GameApplication.h"
#include "app/LifetimeCanvas.h"
#include "app/ModeManager.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Heroes.h"
#include "save/WholeStep.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "store/Offers.h"
#include "store/SaleBundles.h"

namespace varnholt {

static constexpr std::string_view kAllLevels = "vh.sale.hero.max.level", kPet = "vh.sale.hero.pet";

static bool IsOnWorldMap() { return Scenes::Active() == GameApplication::WorldMapSceneName; }

// --- paying ------------------------------------------------------------------------------------------------------

void InappPurchaseAndroid::OnStart() {
    const std::function<void(PhonePurchase)> take = [this](const PhonePurchase& purchase) { Take(purchase); };
    // Purchases may arrive here that no tap of this run began, so Take must not count on an entry
    // in beingPaid; erasing an absent one does nothing.
    Phone::Instance().StartShop(ear.Always(take));
}

bool InappPurchaseAndroid::IsBeingPaid(std::string_view productID) const {
    const auto found = beingPaid.find(productID);
    // An entry past its time counts as none, though it stays in the map until it is erased or
    // overwritten.
    return found != beingPaid.end() && Clock::RealTime() < found->second;
}

// One at a time of each: a second tap comes long before the store has reported what the first one paid.
void InappPurchaseAndroid::Buy(std::string_view productID) {
    constexpr double kPatience = 120;  // seconds
    if (IsBeingPaid(productID)) return;
    const std::string product(productID);
    // Set before the phone is asked, so that even an immediate refusal finds an entry to erase.
    // With the clock at 50 the mark holds until 170; after that a new tap goes through even if no
    // answer ever came.
    beingPaid[product] = Clock::RealTime() + kPatience;
    Analytics().SendEvent_BeginCheckout(GetLocalizedProductPrice(productID).amount,
                                        GetISOCurrencyCode(productID));
    // An answer that is not done frees the product for another try at once. A done one leaves the
    // mark in place, and Take clears it when the goods are given.
    Phone::Instance().Buy(product, ear.Once([this, product](const PhoneAnswer& answer) {
        if (!answer.IsDone()) beingPaid.erase(product);
    }));
}

std::vector<int> InappPurchaseAndroid::HeroesOf(const std::string& productID) const {
    if (const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID))
        return bundle->heroid;
    const OfferBundleSingleHero offer = readDataOfferBundle->GetOfferBundleSingleHero(productID);
    // The braces make a list holding one hero, not a list of that length. The shop table is asked
    // when neither a sale bundle nor an offer has the ID.
    return {offer.offerBundleID.empty() ? readDataShopItemAttribute->GetHeroID(productID) : offer.heroID};
}
void InappPurchaseAndroid::BuyHeroes(std::string_view productID) {
    // Ownership is checked before the store opens, as Take gives whatever was paid without asking
    // whether the hero is already there.
    if (!ReadWriteDataHero::Instance().IsHeroOwned(HeroesOf(std::string(productID)))) Buy(productID);
}

// For whom levels and pets are bought is remembered beyond this run, as the store may report them in the next one.
static std::string KeyOfHero(std::string_view productID) { return "heroOf." + std::string(productID); }

void InappPurchaseAndroid::BuyFor(std::string_view productID, std::string_view heroItemID) {
    if (IsBeingPaid(productID)) return;  // for another hero, maybe
    // There is one key for each product, not for each hero: a pet's buyer is kept under
    // "heroOf.vh.sale.hero.pet". A second choice would replace the first, hence the check above.
    // The write comes before Buy, so that Grant finds the hero however soon the store reports.
    KeyValueStore::SetText(KeyOfHero(productID), heroItemID);
    Buy(productID);
}
void InappPurchaseAndroid::PurchaseHeroMaxLevel(std::string_view productID, std::string_view heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    // A negative number means that the item does not lead to one single hero; then there is nobody
    // to raise and nothing is bought.
    if (hero >= 0 && ReadWriteDataHero::Instance().GetCurrentHeroLevel(hero) < ReadWriteDataHero::maxLevel)
        BuyFor(productID, heroItemID);
}
void InappPurchaseAndroid::PurchaseHeroPet(std::string_view productID, std::string_view heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    if (hero >= 0 && !ReadWriteDataHero::Instance().IsPetUnlocked(hero)) BuyFor(productID, heroItemID);
}

void InappPurchaseAndroid::OnFrame() {
    // Must stay above the early return: the store has to be heard while nothing is waiting, too.
    ear.Listen();
    if (waiting.empty() || ModeManager::Instance().AreHeroesLent()) return;
    // The list is emptied before the loop, because Take may push a purchase back into waiting, and
    // growing a vector while walking through it would break the loop.
    for (const PhonePurchase& purchase : std::exchange(waiting, {})) Take(purchase);
}

static bool BringsLevels(const std::string& productID) {
    const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID);
    // Levels count from 0, so a bundle with herolevel 0 brings a hero without raising him and need
    // not wait.
    return productID == kAllLevels || (bundle && bundle->herolevel > 0);
}

// A trial lends all heroes at their best, so that nobody could be given a level there.
void InappPurchaseAndroid::Take(const PhonePurchase& purchase) {
    // Neither marked as paid nor confirmed yet. The list lives in memory alone, so if the game
    // ends during the trial, the purchase depends on the store reporting it again. Purchases
    // without levels pass through even in a trial.
    if (ModeManager::Instance().AreHeroesLent() && BringsLevels(purchase.productID))
        return waiting.push_back(purchase);
    const std::string key = "paid." + purchase.receipt;
    // The receipt, not the product, is the key: gems can be bought many times, yet each receipt
    // gives once. One that is reported again skips the giving and goes straight to the
    // confirmation below.
    if (!KeyValueStore::Has(key)) {
        // Leaves before the receipt is marked or confirmed, so an unknown product stays open with
        // the store and can still be given when it is reported again.
        if (!Grant(purchase.productID)) return Log::Error(purchase.productID + " was paid, but is not known");
        KeyValueStore::SetInt(key, 1);
        WholeStep::End();
        beingPaid.erase(purchase.productID);
        // Comes after the goods are given, so that listeners such as SaleBundleItem::RefreshStatus
        // see the new owner.
        OnGranted()();
    }
    // The phone forgets the receipt then. On a full disk it shall report it again in the next run.
    Files::WaitForDisk();
    // Both stores have to be written, the mark and what was given. Confirming earlier could lose a
    // paid purchase if the game stopped in between.
    if (KeyValueStore::IsSaved(key) && Files::IsAllOnDisk()) Phone::Instance().Confirm(purchase.receipt);
}

// --- what was paid is given ----------------------------------------------------------------------------------------

bool InappPurchaseAndroid::Grant(const std::string& productID) {
    // Levels and pets go first, since their product IDs do not say which hero is meant; that comes
    // from the key BuyFor wrote. The other products are looked up table by table, and the first
    // match wins.
    if (productID == kAllLevels)
        return ProcessDataAfterPurchaseHeroMaxLevel(KeyValueStore::GetText(KeyOfHero(productID)));
    if (productID == kPet)
        return ProcessDataAfterPurchaseHeroPet(KeyValueStore::GetText(KeyOfHero(productID)));
    const OfferBundleSingleHero offer = readDataOfferBundle->GetOfferBundleSingleHero(productID);
    const int hero = readDataShopItemAttribute->GetHeroID(productID);
    // Zero or more tells that the product is a gem pack; a negative value sends the search on to
    // the next table.
    if (readDataShopItemAttribute->GetGemPackValue(productID) >= 0)
        GrantGems(productID);
    else if (!offer.offerBundleID.empty())
        GrantOfferBundle(offer);
    else if (const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID))
        ProcessDataAfterPurchase(*bundle);
    else if (hero >= 0)
        GrantHero(hero);
    else
        return false;
    return true;
}

void InappPurchaseAndroid::ProcessDataAfterPurchase(const SaleBundleConfigData& bundle) {
    GrantSaleBundle(bundle);
    // One purchase leads to the next question: a single hero without levels to his levels, and
    // those to his pet. Away from the world map nothing is asked.
    if (bundle.heroid.size() == 1 && bundle.herolevel == 0 && IsOnWorldMap())
        LifetimeCanvas::Instance().askToBuyPopupController().InitBuyHeroLevel(bundle.productid);
    Log::Info("ProcessPurchase: PASS. Product: '" + bundle.productid + "'");
    Analytics().SendEvent_BuyItem(bundle.productid);
}

bool InappPurchaseAndroid::ProcessDataAfterPurchaseHeroMaxLevel(const std::string& heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    // False travels through Grant to Take, which then leaves the receipt unmarked and unconfirmed.
    if (hero < 0) return false;
    GrantAllLevels(hero);
    if (IsOnWorldMap()) LifetimeCanvas::Instance().askToBuyPopupController().InitBuyHeroPet(heroItemID);
    // Reports the hero's item, not the product ID that all heroes share.
    Analytics().SendEvent_BuyItem(heroItemID);
    return true;
}
bool InappPurchaseAndroid::ProcessDataAfterPurchaseHeroPet(const std::string& heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    if (hero < 0) return false;
    GrantPet(hero);
    Analytics().SendEvent_BuyItem(heroItemID);
    return true;
}

// --- what the labels say -------------------------------------------------------------------------------------------

static PhoneProduct Find(std::string_view productID) {
    // Without a connection, or when the phone does not know the product, the code falls through to
    // the stand-by below.
    if (StaticMethod::IsInternetConnectionAvailable())
        if (const auto product = Phone::Instance().Product(productID)) return *product;
    PhoneProduct unknown;
    unknown.currency = "USD";  // what the table of bundles counts in
    // Gives a price to sale bundles alone. For other products the price, and for all of them the
    // title, description and price text, stay as a new PhoneProduct has them, so callers must cope
    // with those.
    if (const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID))
        unknown.price = {double(bundle->defaultprice), 2};
    return unknown;
}
std::string InappPurchaseAndroid::GetLocalizedProductTitle(std::string_view productID) const {
    return Find(productID).title;
}
std::string InappPurchaseAndroid::GetLocalizedProductDescription(std::string_view productID) const {
    return Find(productID).description;
}
Price InappPurchaseAndroid::GetLocalizedProductPrice(std::string_view productID) const {
    return Find(productID).price;
}
std::string InappPurchaseAndroid::GetLocalizedProductPriceString(std::string_view productID) const {
    return Find(productID).priceText;
}
std::string InappPurchaseAndroid::GetISOCurrencyCode(std::string_view productID) const {
    return Find(productID).currency;
}
std::string InappPurchaseAndroid::GetFormatedProductPrice(std::string_view currency, double amount,
                                                          int decimals) const {
    // The pattern is put together first: 2 decimals give "{0:f2}", so the number has its places
    // before the currency is added.
    return CurrencyFormat::GetFormatCurrency(currency,
                                             Format("{0:f" + std::to_string(decimals) + "}", amount));
}

COMPONENT(InappPurchaseAndroid) { FIELDS(readDataShopItemAttribute, readDataOfferBundle); }

}  // namespace varnholt
