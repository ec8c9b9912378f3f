// The village shop: gems, items for battle, and baskets with heroes.
//
//     LifetimeCanvas::Instance().storePopupController().OpenAt(StorePopupController::kItems);
//
// A button leads there by "tap": "StoreButtonController.OnClick" and "StoreButtonController": {"tabID": 1}.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "runtime/ui/ScrollView.h"
#include "screens/Counters.h"

namespace varnholt {

class SaleBundleGroupController;

class SelectTabButtonController : public ButtonController {
public:
    int tabID = 0;
    Ref<SceneObject> mark;  // seen while it is chosen
    Ref<Text> text;
    Color textColorHighlight, textColorNormal;

    void OnClick() override;
    void Highlight(bool on);
};

class TabsGroupController : public Component {
public:
    std::vector<Ref<SceneObject>> listTabs;  // the panels; a tab may have none
    std::vector<Ref<SelectTabButtonController>> buttonsSelecTab;

    void InitSelectedTab(int tabID);
    void HighLightButton(int tabID);
};

// --- gems ------------------------------------------------------------------------------------------------------

// Gem packs are for developers. Everybody else finds the free gems in their place.
class GemPackGroupController : public Component {
public:
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> packs, freeGems;

    void Init();
};

class StoreItemGemPack : public ButtonController {
public:
    std::string productID;
    Ref<Text> titleText, descriptionText, priceText, valueText;  // each may be missing

    void OnClick() override;

protected:
    void OnEnable() override;
};

// --- items -----------------------------------------------------------------------------------------------------

struct StoreCalculator {
    static bool IsEnoughMoneyToBuy(int itemID);
};

class ItemPowerUp : public ButtonController {
public:
    int itemID = 0;
    Ref<Text> itemName, itemQuantity, itemDescription, itemPrice;

    void InitInfor();
    void UpdateQuantity();
    void OnClick() override;

private:
    void TryToBuyItem();
    void ProcessItem(int price);
};

class ItemPowerUpGroupController : public Component {
public:
    std::vector<Ref<ItemPowerUp>> listItemPowerUp;

protected:
    void OnStart() override;

private:
    void UpdateQuantities();
};

// --- all together ----------------------------------------------------------------------------------------------

class StorePopupController : public GameplayPopupController {
public:
    static constexpr int kGems = 0, kItems = 1, kOffers = 2;  // tabs

    Ref<ItemPowerUpGroupController> itemPowerUpGroupController;
    Ref<GemPackGroupController> gemPackGroupController;
    Ref<SaleBundleGroupController> saleBundleGroupController;
    Ref<varnholt::TabsGroupController> tabsGroupController;
    Ref<TotalGem> gemController;

    varnholt::TabsGroupController& TabsGroupController() const { return *tabsGroupController; }

    void Init() override;  // with the tab that was chosen last
    void OpenAt(int tabID);
    void CloseWithScaleAnimation() override;
    void UpdateGemStatus() { gemController->UpdateGemMessage(); }
    void PlayAnimationNotEnoughGem() { gemController->PlayAnimationNotEnoughGem(); }
    void SendEventOpenPanel() const;

protected:
    void OnCreate() override;

private:
    void InitDefaultData();
    void BeginDay();  // with another present
};

class StoreButtonController : public ButtonController {
public:
    int tabID = StorePopupController::kGems;

    void OnClick() override;

protected:
    void OnStart() override;
};

}  // namespace varnholt
