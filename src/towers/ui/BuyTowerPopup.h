// The menu of a free build spot: a button for each kind of tower.
#pragma once

#include "towers/ui/TowerMenu.h"

namespace varnholt {

class TowerItem : public ControllTowerButtonController {
public:
    int towerID = 0;
    OrderedEventDispatcher onSelectToBuy, onBuyTowerComplete;  // for the tutorial

    void Init(bool allowed);
    void UpdateBuyState();
    void OnClickAvailable() override;
    void OnConfirm() override;

private:
    void Describe() override { menu->ShowNext(towerID, 0, !isAllowed); }
    int Price() const;
    void doBuy();

    int spot = -1;  // for which it was confirmed; by now another one may be chosen
};

class GroupControllTowerButtonsForBuy : public CustomComponent {
public:
    std::vector<Ref<TowerItem>> listControllButton;

    void InitButtonsStatusByWave();  // what may be built can change with each wave
    void RefreshStatusAll();

protected:
    void OnCreate() override;
};

class BuyTowerPopupController : public TowerMenu {
public:
    Ref<GroupControllTowerButtonsForBuy> groupControllTowerButtons;

    void Init(Transform& spot);
};

}  // namespace varnholt
