// Baskets with heroes, items and gems at a price, and the presents that everybody gets.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "runtime/base/DateTime.h"

namespace varnholt {

struct SaleBundleConfigData;

// Who comes along stands in its template; all references may be missing.
class SaleBundleItem : public ButtonController {
public:
    OrderedEventDispatcher onShow, onHide;
    std::string productID, titleID;
    Ref<Text> title, currentPrice, saleOffRate, heroName, heroLevel, heroAbout, timeCountdown;
    Ref<GeneralItemGroupController> itemGroup;
    const SaleBundleConfigData* bundleParam = nullptr;
    TimeSpan currentTimeCount;  // that a pack for a limited time is still there

    virtual void Init();
    void RefreshStatus();  // goes when one of its heroes is there
    void Show();
    void Hide();
    void OnClick() override;
    virtual void ProcessPurchase();

protected:
    void OnCreate() override;
    void OnFrame() override { UpdateTimeCountdown(); }
    virtual void SetListItem();
    std::vector<RewardItem> Items() const;

private:
    void SetListHero();
    void SetListPrice();
    void UpdateTimeCountdown();
};

// What today brings.
class DailyBoosterStoreItem : public SaleBundleItem {
public:
    void Init() override;
    void ProcessPurchase() override {}

protected:
    void SetListItem() override;
};

class AttackBoosterStoreItem : public SaleBundleItem {
public:
    int subTypeEnum = 1;  // 1: double attack, 2: half as much again
    Ref<Text> boosterDesc;

    void Init() override;
    void ProcessPurchase() override {}
};

class SaleBundleGroupController : public Component {
public:
    std::vector<Ref<SaleBundleItem>> listSpecialItem;  // in the order in which they are offered
    std::vector<Ref<SaleBundleItem>> listSaleBundleItem, boosters;

    void InitItemsInformation();
    void RefreshItemStatus();

private:
    void InitSpecialItem();
};

}  // namespace varnholt
