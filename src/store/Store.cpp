/*
 * Fills the village shop's popup, switches its tabs and passes each tap on to whoever sells. A
 * shop button calls OpenAt, which runs Init to open the popup and rewrite its contents, and then
 * picks the tab. Gem packs go to the purchase service, while items for battle are paid through
 * BuyForGems and booked here. Two events keep an open shop up to date: a change of item quantities
 * rewrites the counts, and a new day refills everything.
 */
#include "store/Store.h"

#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "data/GameConfig.h"
#include "data/Heroes.h"
#include "data/Texts.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Maps.h"
#include "services/ApplicationEntry.h"
#include "services/BuyForGems.h"
#include "services/Services.h"
#include "store/SaleBundles.h"
#include "store/Till.h"

namespace varnholt {

static StorePopupController& Store() { return LifetimeCanvas::Instance().storePopupController(); }

// --- tabs ------------------------------------------------------------------------------------------------------

void SelectTabButtonController::OnClick() {
    ButtonController::OnClick();
    Store().TabsGroupController().InitSelectedTab(tabID);
    Store().TabsGroupController().HighLightButton(tabID);
}

void SelectTabButtonController::Highlight(bool on) {
    mark->SetActive(on);
    text->color = on ? textColorHighlight : textColorNormal;
}

void TabsGroupController::InitSelectedTab(int tabID) {
    // An ID outside the list throws here, a negative one too, since it becomes a huge size_t.
    const auto& chosen = listTabs.at(size_t(tabID));
    // A tab without a panel leaves the present panel showing; HighLightButton still marks its
    // button.
    if (!chosen) return;
    // Panels are compared, not places in the list, so one panel may serve two tabs.
    for (const Ref<SceneObject>& tab : listTabs)
        if (tab) tab->SetActive(tab == chosen);
}

// Buttons are found by their own tabID, so their order in the list doesn't matter.
void TabsGroupController::HighLightButton(int tabID) {
    for (const auto& button : buttonsSelecTab) button->Highlight(button->tabID == tabID);
}

// --- gems ------------------------------------------------------------------------------------------------------

void GemPackGroupController::Init() {
    // CloseWithScaleAnimation switched it off, so each opening has to switch it on again.
    scrollRect->SetEnabled(true);
    const bool areThere = Services().InApPurchase().HasGemPacks();
    packs->SetActive(areThere);
    freeGems->SetActive(!areThere);
}

void StoreItemGemPack::OnEnable() {
    const IInappPurchase& till = Services().InApPurchase();
    if (titleText) titleText->text = till.GetLocalizedProductTitle(productID);
    if (descriptionText) descriptionText->text = till.GetLocalizedProductDescription(productID);
    if (priceText) priceText->text = PriceText(productID);
    // Without this component in the scene the label keeps the text it had.
    const auto* packs = SceneObject::FindFirst<ReadDataShopItemAttribute>();
    if (valueText && packs) valueText->text = std::to_string(packs->GetGemPackValue(productID));
}

void StoreItemGemPack::OnClick() {
    ButtonController::OnClick();
    Services().InApPurchase().PurchaseGem(productID);
}

// --- items -----------------------------------------------------------------------------------------------------

bool StoreCalculator::IsEnoughMoneyToBuy(int itemID) {
    // The exact price is enough: 300 gems buy an item for 300.
    return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem() >=
           PowerUpItemParameter::Instance().GetPrice(itemID);
}

void ItemPowerUp::InitInfor() {
    const PowerupItemDescription& texts = PowerupItemDescription::Instance();
    itemName->text = texts.GetName(itemID);
    itemDescription->text = ScreenTexts::WithoutMarks(texts.GetDescription(itemID));
    itemPrice->text = std::to_string(PowerUpItemParameter::Instance().GetPrice(itemID));
    UpdateQuantity();
}
void ItemPowerUp::UpdateQuantity() {
    itemQuantity->text = std::to_string(ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(itemID));
}

void ItemPowerUp::OnClick() {
    ButtonController::OnClick();
    TryToBuyItem();
}

void ItemPowerUp::TryToBuyItem() {
    const int price = PowerUpItemParameter::Instance().GetPrice(itemID);
    // The lambda borrows price from this call, so it may only run before BuyForGems returns. The
    // last argument is false, as it is in the till's Sell when the shop is found.
    BuyForGems(
        price, [&] { ProcessItem(price); }, false);
}

// Runs as the callback of BuyForGems. The price is only reported to analytics here; nothing in
// this method takes gems.
void ItemPowerUp::ProcessItem(int price) {
    // The count on the label isn't written here, as the group listens for changed quantities and
    // rewrites all of them.
    ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(itemID, 1);
    Log::Info("Mua thành công Item " + std::to_string(itemID));
    Analytics().SendEvent_BuyPowerupItem(PowerupItemDescription::Instance().GetName(itemID), price);
    UISoundManager::Instance().PlayBuySuccess();
}

void ItemPowerUpGroupController::OnStart() {
    // Written once before listening, since earlier changes went unheard.
    UpdateQuantities();
    ReadWriteDataPowerUpItem::Instance().OnItemQuantityChangeEvent.Add(
        *this, &ItemPowerUpGroupController::UpdateQuantities);
}
void ItemPowerUpGroupController::UpdateQuantities() {
    for (const auto& item : listItemPowerUp) item->UpdateQuantity();
}

// --- all together ----------------------------------------------------------------------------------------------

void StorePopupController::OnCreate() {
    GameplayPopupController::OnCreate();
    ApplicationEntry::dayBegan.Add(*this, &StorePopupController::BeginDay);
}
void StorePopupController::BeginDay() {
    // A closed shop needs nothing, as Init refills it at the next opening.
    if (isOpen) InitDefaultData();
}

void StorePopupController::Init() {
    // Also called while the shop is open, and then the animation isn't played again.
    if (!isOpen) OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    InitDefaultData();
    SendEventOpenPanel();
}

void StorePopupController::OpenAt(int tabID) {
    // Must come first, as it leaves the tab alone. It also sends the opening event, even if the
    // shop was open already and only the tab changes.
    Init();
    tabsGroupController->InitSelectedTab(tabID);
    tabsGroupController->HighLightButton(tabID);
}

void StorePopupController::InitDefaultData() {
    for (const auto& item : itemPowerUpGroupController->listItemPowerUp) item->InitInfor();
    gemPackGroupController->Init();
    saleBundleGroupController->InitItemsInformation();
    // The till calls this too after selling a bundle, so that an open shop shows the new state.
    saleBundleGroupController->RefreshItemStatus();
}

void StorePopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    gemPackGroupController->scrollRect->SetEnabled(false);
}

void StorePopupController::SendEventOpenPanel() const {
    // The map is reported one higher than its ID: ID 4 is sent as 5.
    Analytics().SendEvent_OpenStore(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(),
                                    ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1);
}

// Whoever has all heroes finds no offers.
void StoreButtonController::OnStart() {
    // The tab is compared first, so other buttons never ask for the list of heroes. This is
    // decided at the start, not at each opening.
    if (tabID == StorePopupController::kOffers &&
        UnlockHeroParameter::Instance().GetListHeroNotOwnedByGem().empty())
        SetActive(false);
}
void StoreButtonController::OnClick() {
    ButtonController::OnClick();
    Store().OpenAt(tabID);
}

COMPONENT(SelectTabButtonController, ButtonController) {
    FIELDS(tabID, mark, text, textColorHighlight, textColorNormal);
}
COMPONENT(TabsGroupController) { FIELDS(listTabs, buttonsSelecTab); }
COMPONENT(GemPackGroupController) { FIELDS(scrollRect, packs, freeGems); }
COMPONENT(StoreItemGemPack, ButtonController) {
    FIELDS(productID, titleText, descriptionText, priceText, valueText);
}
COMPONENT(ItemPowerUp, ButtonController) {
    FIELDS(itemID, itemName, itemQuantity, itemDescription, itemPrice);
}
COMPONENT(ItemPowerUpGroupController) { FIELDS(listItemPowerUp); }
COMPONENT(StorePopupController, GameplayPopupController) {
    FIELDS(itemPowerUpGroupController, gemPackGroupController, saleBundleGroupController, tabsGroupController,
           gemController);
}
// Scene data sets tabID, as in {"tabID": 1}; without it the button leads to the gems.
COMPONENT(StoreButtonController, ButtonController) { FIELDS(tabID); }

}  // namespace varnholt
