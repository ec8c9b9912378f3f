/*
 * Fills and shows the baskets and presents of the store and hides those that no longer apply. Init
 * looks a product up in the table, writes its labels and shows it; RefreshStatus can only hide it,
 * so it has to run after Init. The group decides which special pack is on show and hides the
 * basket with the same heroes. A pack for a limited time counts itself down frame by frame, and
 * when it runs out it marks itself expired and has the group choose anew.
 */
#include "store/SaleBundles.h"

#include "app/Localization.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "save/Heroes.h"
#include "save/SaleBundle.h"
#include "services/Services.h"
#include "store/DailyCheckin.h"
#include "store/Store.h"
#include "store/Till.h"

namespace varnholt {

// Templates may lack a label, so a missing one is passed over.
static void Write(const Ref<Text>& place, const std::string& text) {
    if (place) place->text = text;
}

// --- one basket ------------------------------------------------------------------------------------------------

void SaleBundleItem::Init() {
    bundleParam = StoreBundleData::GetDataSaleBundle(productID);
    // An unknown product leaves the item as it is, neither filled nor shown. The setters below use
    // bundleParam unchecked and rely on this return.
    if (!bundleParam) return;
    Write(title, GameTools::GetLocalization(titleID));
    SetListHero();
    SetListItem();
    SetListPrice();
    if (bundleParam->bundletype == "TimeLimited")
        currentTimeCount = ReadWriteDataSaleBundle::Instance().getCountdownTime(productID);
    Show();
}

void SaleBundleItem::SetListHero() {
    // The hero labels speak of one hero; with none or several they keep the text they have.
    if (bundleParam->heroid.size() != 1) return;
    Write(heroName, HeroDescription::Instance().GetHeroName(bundleParam->heroid[0]));
    Write(heroAbout, HeroDescription::Instance().GetHeroShortDescription(bundleParam->heroid[0]));
    // Levels count from 0 inside and from 1 on the label: herolevel 4 reads as 5.
    Write(heroLevel, GameTools::GetLocalization("LEVEL") + " " + std::to_string(bundleParam->herolevel + 1));
}

std::vector<RewardItem> SaleBundleItem::Items() const {
    std::vector<RewardItem> items;
    // Two parallel lists: ids {3, 7} with quantities {2, 5} mean two of item 3 and five of item 7.
    // Too few quantities make at() throw.
    for (size_t i = 0; i < bundleParam->itemids.size(); ++i)
        items.emplace_back(RewardType::Item, bundleParam->itemids[i], bundleParam->itemquatities.at(i), true);
    return items;
}

void SaleBundleItem::SetListItem() {
    if (!itemGroup) return;
    // The group is filled only for a bundle with both gems and items; the gems are then put in
    // front.
    if (bundleParam->gembonus <= 0 || bundleParam->itemids.empty()) return itemGroup->HideAllItems();
    std::vector<RewardItem> items = Items();
    items.insert(items.begin(), RewardItem(RewardType::Gem, bundleParam->gembonus, true));
    itemGroup->InitListItems(items);
}

void SaleBundleItem::SetListPrice() {
    Write(currentPrice, PriceText(productID));
    if (!saleOffRate) return;
    saleOffRate->text = "-" + std::to_string(bundleParam->saleoffpercent) + "%";
    // The parent goes as well, so a bundle without a reduction shows no empty badge instead of
    // "-0%".
    saleOffRate->transform().Parent()->object().SetActive(bundleParam->saleoffpercent > 0);
}

void SaleBundleItem::Show() {
    SetActive(true);
    onShow.Dispatch();
}
void SaleBundleItem::Hide() {
    SetActive(false);
    onHide.Dispatch();
}

void SaleBundleItem::RefreshStatus() {
    // Looks the bundle up anew instead of using bundleParam, so that it also works before Init,
    // for instance when OnGranted calls it.
    const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(productID);
    if (bundle && ReadWriteDataHero::Instance().IsHeroOwned(bundle->heroid)) Hide();
}

void SaleBundleItem::OnCreate() {
    ButtonController::OnCreate();
    IInappPurchase::OnGranted().Add(*this, &SaleBundleItem::RefreshStatus);
}
void SaleBundleItem::OnClick() {
    ButtonController::OnClick();
    // Virtual: the two presents override it with nothing, so a tap on them buys nothing.
    ProcessPurchase();
}
void SaleBundleItem::ProcessPurchase() {
    Services().InApPurchase().PurchaseSaleBundle(productID);
    // Hides the basket at once if the till has already given the goods. The phone's till gives
    // later; then the listener added in OnCreate does it.
    RefreshStatus();
}

void SaleBundleItem::UpdateTimeCountdown() {
    if (!bundleParam || bundleParam->bundletype != "TimeLimited" || !timeCountdown ||
        currentTimeCount.ticks <= 0)
        return;
    // Ticks are whole numbers, kSecond of them to a second, so a frame of half a second takes away
    // half of kSecond.
    currentTimeCount.ticks -= std::int64_t(double(Clock::DeltaTime()) * TimeSpan::kSecond);
    if (currentTimeCount.ticks >= 0) {
        // 3725 seconds become 01:02:05: 3725 / 3600 is 1, 3725 / 60 % 60 is 2 and 3725 % 60 is 5.
        const std::int64_t seconds = currentTimeCount.ticks / TimeSpan::kSecond;
        timeCountdown->text =
            Format("{0:00}:{1:00}:{2:00}", long(seconds / 3600), long(seconds / 60 % 60), long(seconds % 60));
        return;
    }
    Log::Info("out of time!");
    Hide();
    // Has to be saved before RefreshItemStatus, which asks the save again which pack is on offer.
    // The time left is now below zero, so the check at the top keeps this from running on each
    // further frame.
    ReadWriteDataSaleBundle::Instance().SetSpecialPackExpired(productID);
    ReadWriteDataSaleBundle::Instance().SetLastTimePlay();
    LifetimeCanvas::Instance().storePopupController().saleBundleGroupController->RefreshItemStatus();
}

// --- presents --------------------------------------------------------------------------------------------------

void DailyBoosterStoreItem::Init() {
    SaleBundleItem::Init();
    // Comes after the base Init, which writes the text of titleID into the same label.
    Write(title, GameTools::GetLocalization("dailyBooster"));
}
void DailyBoosterStoreItem::SetListItem() {
    // Reached through the base Init, when bundleParam is known to be there. The basket comes from
    // the daily check-in, not from Items().
    if (bundleParam->subcribedur > 0 && !bundleParam->itemids.empty())
        itemGroup->InitListItems(DailyCheckinManager::Basket(*bundleParam, 1));
}

void AttackBoosterStoreItem::Init() {
    SaleBundleItem::Init();
    Write(title, GameTools::GetLocalization(subTypeEnum == 1 ? "doubleAttack" : "fiftyPercentAtkBoost"));
    std::string text = GameTools::GetLocalization("ATTACK_BOOSTER_DESC");
    const size_t number = text.find("{1}"), sign = text.find('%', number);  // perhaps behind a space
    // Colours everything from the number to its percent sign: "{1} %" becomes "<color=#3c8b33>{1}
    // %</color>". The closing tag goes in first, as the opening one would shift its place. Without
    // "{1}" the second search starts at npos and finds nothing, so the text stays plain.
    if (sign != text.npos) text.insert(sign + 1, "</color>").insert(number, "<color=#3c8b33>");
    Write(boosterDesc, Format(text, bundleParam->subcribedur, bundleParam->itemquatities.at(0)));
}

// --- the whole tab ---------------------------------------------------------------------------------------------

void SaleBundleGroupController::InitItemsInformation() {
    for (const auto& item : listSaleBundleItem) item->Init();
    // Must follow the baskets' Init, which sets the bundleParam compared there and would show
    // again a basket that was hidden.
    InitSpecialItem();
    for (const auto& item : boosters) item->Init();
}

// Nobody is offered at two prices: his special pack hides his basket.
void SaleBundleGroupController::InitSpecialItem() {
    const int index = ReadWriteDataSaleBundle::Instance().GetCurrentAvailableSpeciakPackIndex();
    for (size_t i = 0; i < listSpecialItem.size(); ++i)
        int(i) == index ? listSpecialItem[i]->Init() : listSpecialItem[i]->Hide();
    // With no pack on offer all of them are hidden by now, and no basket has to give way.
    if (index < 0 || index >= int(listSpecialItem.size())) return;
    const SaleBundleConfigData* special = listSpecialItem[size_t(index)]->bundleParam;
    for (const auto& item : listSaleBundleItem)
        if (special && item->bundleParam && item->bundleParam->heroid == special->heroid) item->Hide();
}

void SaleBundleGroupController::RefreshItemStatus() {
    for (const auto& item : listSaleBundleItem) item->RefreshStatus();
    InitSpecialItem();
    // Repeated after InitSpecialItem, because Init has just shown the current pack even if its
    // heroes are owned.
    for (const auto& item : listSpecialItem) item->RefreshStatus();
}

COMPONENT(SaleBundleItem, ButtonController) {
    FIELDS(onShow, onHide, productID, titleID, title, currentPrice, saleOffRate, heroName, heroLevel,
           heroAbout, timeCountdown, itemGroup);
    CALLS(ProcessPurchase);
}
COMPONENT(DailyBoosterStoreItem, SaleBundleItem) {}
COMPONENT(AttackBoosterStoreItem, SaleBundleItem) { FIELDS(subTypeEnum, boosterDesc); }
COMPONENT(SaleBundleGroupController) { FIELDS(listSpecialItem, listSaleBundleItem, boosters); }

}  // namespace varnholt
