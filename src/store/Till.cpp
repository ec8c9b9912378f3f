/*
 * Sells gem packs, heroes, offers, bundles, full levels and pets, and writes their prices. Except
 * for gem packs, a purchase method looks its product up, leaves quietly if there is nothing to
 * sell, and hands Sell a lambda with the matching grant. Sell finds the price, lets BuyForGems
 * take the gems and run the lambda, and then tells OnGranted; development builds skip the payment.
 * Labels and Sell both ask PriceInGems, so players are charged the price they were shown.
 */
#include "store/Till.h"

#include "app/LastRow.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "app/UISoundManager.h"
#include "data/GameConfig.h"
#include "data/Heroes.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Rewards.h"
#include "save/SaleBundle.h"
#include "services/BuyForGems.h"
#include "services/CloudSaver.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "store/Offers.h"
#include "store/SaleBundles.h"
#include "store/Store.h"

namespace varnholt {

// --- what is for sale ------------------------------------------------------------------------------------------

int ReadDataShopItemAttribute::GetGemPackValue(std::string_view productID) const {
    // -1 keeps an unknown pack apart from one worth 0, and GrantGems refuses only the former.
    const GemPack* pack = LastRow(shopItemAttribute.listGemPack, &GemPack::gemPackID, productID);
    return pack ? pack->gemPackValue : -1;
}
int ReadDataShopItemAttribute::GetHeroID(std::string_view productID) const {
    const HeroItem* item = LastRow(shopItemAttribute.listHeroItem, &HeroItem::heroItemID, productID);
    return item ? item->heroID : -1;
}
std::string ReadDataShopItemAttribute::GetHeroItemID(int heroID) const {
    const HeroItem* item = LastRow(shopItemAttribute.listHeroItem, &HeroItem::heroID, heroID);
    return item ? item->heroItemID : "";
}

// Rounded, not cut off: 4.99f * 100 falls just below 499, and a plain cast would charge 498.
static int InGems(float price) { return int(std::lround(price * 100)); }

// A hero costs the same wherever he is offered, and what he brings along comes on top. Who joins on the road anyway
// costs nothing himself.
int InappPurchaseEditor::PriceInGems(std::string_view productID) const {
    // A bundle is looked for first, and its own price counts, whatever its heroes and items would
    // cost singly.
    if (const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID))
        return InGems(bundle->defaultprice);
    // An empty offerBundleID means that there is no such offer, and the product is then looked up
    // as a single hero.
    const OfferBundleSingleHero offer = readDataOfferBundle->GetOfferBundleSingleHero(productID);
    const int hero =
        offer.offerBundleID.empty() ? readDataShopItemAttribute->GetHeroID(productID) : offer.heroID;
    if (hero < 0) return 0;
    int gems = UnlockHeroParameter::Instance().GetGemAmountToUnlockHero(hero);
    // The place in itemsAmount is the item's ID. With amounts {2, 0, 1} and prices 50, 80 and 100,
    // the items add 2 * 50 + 0 + 1 * 100 = 200, so a hero for 500 costs 700 here.
    for (size_t i = 0; i < offer.itemsAmount.size(); ++i)
        gems += offer.itemsAmount[i] * PowerUpItemParameter::Instance().GetPrice(int(i));
    return gems;
}

// The callers' lambdas hold references to their own locals, so give must not be kept for later
// than this call.
void InappPurchaseEditor::Sell(std::string_view productID, const std::function<void()>& give) const {
    // Comes before the price is looked up, so developers also get products that have no price.
    if (Device::IsDevelopmentBuild()) {
        give();
        // OnGranted() returns something callable, and the second pair of parentheses calls it.
        return OnGranted()();
    }
    const int gems = PriceInGems(productID);
    // 0 means not for sale, not free. Without this check BuyForGems would be asked to sell it for
    // nothing.
    if (gems <= 0) return Log::Error(std::string(productID) + " is not for sale");
    const bool isInShop = SceneObject::FindFirst<StorePopupController>();
    // BuyForGems runs give itself. If it returns false, neither the sound nor OnGranted may
    // follow, as nothing was sold.
    if (!BuyForGems(gems, give, !isInShop)) return;
    UISoundManager::Instance().PlayBuySuccess();
    OnGranted()();
}

// --- what was bought is given ----------------------------------------------------------------------------------

// Somebody who is there already can't be bought again, however fast the second tap comes.
static bool AreHereAlready(const std::vector<int>& heroes) {
    // Development builds say no even for owned heroes, so a purchase can be tried repeatedly
    // there. The grants therefore have to cope with a hero who is owned already.
    return Heroes().IsHeroOwned(heroes) && !Device::IsDevelopmentBuild();
}
// The last field is false for heroes, whom the grants unlock themselves. It is true for items and
// gems, which nothing else here adds to the player's stock.
static RewardItem Hero(int heroID) { return {RewardType::SingleHero, heroID, 1, false}; }
static RewardItem Item(int itemID, int quantity) { return {RewardType::Item, itemID, quantity, true}; }

bool InappPurchaseEditor::HasGemPacks() const { return Device::IsDevelopmentBuild(); }
void InappPurchaseEditor::PurchaseGem(std::string_view productID) {
    if (HasGemPacks()) GrantGems(productID);
}
void InappPurchaseEditor::GrantGems(std::string_view productID) {
    const int gems = readDataShopItemAttribute->GetGemPackValue(productID);
    if (gems < 0) return;
    Log::Info("Test Mode IAP: Buy " + std::to_string(gems) + " Gem Success!");
    Analytics().SendEvent_BuyItem(productID);
    GiveAndShow({RewardItem(RewardType::Gem, gems, true)});
    // Backed up last, so that the new gems are in the copy.
    Services().DataCloudSaver().AutoBackUpData();
}

void InappPurchaseEditor::PurchaseOfferBundle(std::string_view productID) {
    const OfferBundleSingleHero offer = readDataOfferBundle->GetOfferBundleSingleHero(productID);
    if (offer.offerBundleID.empty() || AreHereAlready({offer.heroID})) return;
    Sell(productID, [&] { GrantOfferBundle(offer); });
}
void InappPurchaseEditor::GrantOfferBundle(const OfferBundleSingleHero& offer) {
    // An owned hero gets here in development builds, and he isn't unlocked a second time.
    if (!Heroes().IsHeroOwned(offer.heroID)) Heroes().UnlockHero(offer.heroID);
    std::vector<RewardItem> rewards = {Hero(offer.heroID)};
    // The place is the item's ID, just as in PriceInGems, so what is given matches what was
    // priced.
    for (size_t i = 0; i < offer.itemsAmount.size(); ++i)
        rewards.push_back(Item(int(i), offer.itemsAmount[i]));
    Log::Info("Test Mode IAP: Buy Hero Bundle " + offer.offerBundleID + " Success!");
    GiveAndShow(rewards);
    Services().DataCloudSaver().AutoBackUpData();
}

void InappPurchaseEditor::PurchaseHero(std::string_view productID) {
    const int hero = readDataShopItemAttribute->GetHeroID(productID);
    // Only negative IDs mean unknown; 0 is a hero like the others.
    if (hero < 0 || AreHereAlready({hero})) return;
    Sell(productID, [&] { GrantHero(hero); });
}
void InappPurchaseEditor::GrantHero(int hero) {
    if (!Heroes().IsHeroOwned(hero)) Heroes().UnlockHero(hero);  // whoever shows heroes hears of it
    GiveAndShow({Hero(hero)});
    Services().DataCloudSaver().AutoBackUpData();
}

void InappPurchaseEditor::PurchaseSaleBundle(std::string_view productID) {
    const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID);
    if (!bundle || AreHereAlready(bundle->heroid)) return;
    Sell(productID, [&] {
        GrantSaleBundle(*bundle);
        // Starts a chain of further offers: a single hero sold at level 0 leads to the offer of
        // all levels, and buying that leads to the offer of his pet. Bundles with several heroes,
        // or with levels included, end here.
        if (bundle->heroid.size() == 1 && bundle->herolevel == 0)
            LifetimeCanvas::Instance().askToBuyPopupController().InitBuyHeroLevel(bundle->productid);
    });
}

void InappPurchaseEditor::GrantSaleBundle(const SaleBundleConfigData& bundle) {
    std::vector<RewardItem> rewards;
    for (const int hero : bundle.heroid) {
        // Listed before the check for ownership, so a hero who is owned already still appears
        // among the rewards, while his level and pet stay as they are.
        rewards.push_back(Hero(hero));
        if (Heroes().IsHeroOwned(hero)) continue;
        if (bundle.havepet) Heroes().UnlockPet(hero);
        Heroes().LevelUpTo(hero, bundle.herolevel);
        Heroes().UnlockHero(hero);  // the last, as whoever shows heroes hears of it
    }
    if (bundle.gembonus > 0) rewards.emplace_back(RewardType::Gem, bundle.gembonus, true);
    // Here the IDs are written out, unlike in offers: itemids {3, 1} with itemquatities {2, 5}
    // gives two of item 3 and five of item 1. A shorter list of quantities throws at at().
    for (size_t i = 0; i < bundle.itemids.size(); ++i)
        rewards.push_back(Item(bundle.itemids[i], bundle.itemquatities.at(i)));
    GiveAndShow(rewards);
    // Only these two types are recorded as bought; others leave no mark in the save.
    if (bundle.bundletype == "Starter" || bundle.bundletype == "TimeLimited") {
        Log::Info(bundle.bundletype == "Starter" ? "mua thành công bundle starter!"
                                                 : "mua thành công bundle limited!");
        ReadWriteDataSaleBundle::Instance().SetSpecialPackBought(bundle.productid);
        ReadWriteDataSaleBundle::Instance().SetLastTimePlay();
    }
    // Comes after the purchase is recorded, so the shop's list is refreshed from the new state.
    LifetimeCanvas::Instance().storePopupController().saleBundleGroupController->RefreshItemStatus();
}

int InappPurchaseEditor::OnlyHeroOf(std::string_view heroItemID) {
    const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(heroItemID);
    return bundle && bundle->heroid.size() == 1 ? bundle->heroid[0] : -1;
}

void InappPurchaseEditor::PurchaseHeroMaxLevel(std::string_view productID, std::string_view heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    // This holds for developers too, unlike AreHereAlready: a hero at the highest level can't buy
    // levels in any build.
    if (hero < 0 || Heroes().GetCurrentHeroLevel(hero) == ReadWriteDataHero::maxLevel) return;
    Sell(productID, [&] {
        GrantAllLevels(hero);
        // The same heroItemID goes along, so the offer of the pet finds the same hero through
        // OnlyHeroOf.
        LifetimeCanvas::Instance().askToBuyPopupController().InitBuyHeroPet(std::string(heroItemID));
    });
}

void InappPurchaseEditor::GrantAllLevels(int hero) {
    Heroes().LevelUpTo(hero, ReadWriteDataHero::maxLevel);
    // Called once the levels are set, so whoever reacts reads the new ones.
    Heroes().OnLevelChange(true);
}

void InappPurchaseEditor::PurchaseHeroPet(std::string_view productID, std::string_view heroItemID) {
    const int hero = OnlyHeroOf(heroItemID);
    if (hero < 0 || Heroes().IsPetUnlocked(hero)) return;
    Sell(productID, [&] { GrantPet(hero); });
}
void InappPurchaseEditor::GrantPet(int hero) {
    Heroes().UnlockPet(hero);
    // A pet isn't a reward item here, so a notice takes the place of GiveAndShow.
    LifetimeCanvas::Instance().notifyPopupController->Init(
        GameTools::GetLocalization("CONFIRMED_BUY_PET_HERO"));
}

// --- what the labels say ---------------------------------------------------------------------------------------

std::string InappPurchaseEditor::GetLocalizedProductTitle(std::string_view productID) const {
    return readDataShopItemAttribute->GetGemPackTitle(productID);
}
std::string InappPurchaseEditor::GetLocalizedProductDescription(std::string_view productID) const {
    return readDataShopItemAttribute->GetGemPackDescription(productID);
}
bool InappPurchaseEditor::IsWithinReach(std::string_view productID) const {
    // Exactly enough counts: 499 gems reach a product for 499.
    return Device::IsDevelopmentBuild() ||
           PriceInGems(productID) <= ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
}
Price InappPurchaseEditor::GetLocalizedProductPrice(std::string_view productID) const {
    // The second number is the count of decimals, so GetFormatedProductPrice writes this as $0.01.
    if (Device::IsDevelopmentBuild()) return {0.01, 2};
    return {double(PriceInGems(productID)), 0};
}
std::string InappPurchaseEditor::GetLocalizedProductPriceString(std::string_view productID) const {
    return readDataShopItemAttribute->GetGemPackPriceString(productID);
}
std::string InappPurchaseEditor::GetISOCurrencyCode(std::string_view) const { return "$"; }

// The currency passed in isn't used; the build decides the sign. An amount of 499 with 0 decimals
// becomes the gem icon and 499, while 0.01 with 2 decimals goes through the format {0:f2}.
std::string InappPurchaseEditor::GetFormatedProductPrice(std::string_view, double amount,
                                                         int decimals) const {
    constexpr int kGem = 11;
    const std::string sign = Device::IsDevelopmentBuild() ? "$" : GameTools::ConvertIconToText(kGem);
    if (decimals <= 0) return sign + std::to_string(std::lround(amount));
    return sign + Format("{0:f" + std::to_string(decimals) + "}", amount);
}

// Amount and decimals have to come from the same Price, as the decimals decide whether the amount
// is rounded to a whole number.
std::string PriceText(std::string_view productID) {
    const IInappPurchase& till = Services().InApPurchase();
    const Price price = till.GetLocalizedProductPrice(productID);
    return till.GetFormatedProductPrice(till.GetISOCurrencyCode(productID), price.amount, price.decimals);
}

RECORD(GemPack) { FIELDS(name, gemPackID, gemPackValue); }
RECORD(HeroItem) { FIELDS(name, heroID, heroItemID); }
RECORD(ShopItemAttribute) { FIELDS(listGemPack, listHeroItem); }
COMPONENT(ReadDataShopItemAttribute) { FIELDS(shopItemAttribute); }
// Both references must be set before the first lookup, which follows them unchecked.
COMPONENT(InappPurchaseEditor) { FIELDS(readDataShopItemAttribute, readDataOfferBundle); }

}  // namespace varnholt
