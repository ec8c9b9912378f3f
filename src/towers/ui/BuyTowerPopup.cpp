/*
 * Runs the menu of a free spot, from opening it to paying for the tower. Opening decides which
 * kinds are allowed now; after that, each change of money refreshes only whether the allowed ones
 * can be paid. A confirmed button remembers its spot and buys a moment later.
 */
#include "towers/ui/BuyTowerPopup.h"

#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "data/Towers.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnTower.h"
#include "towers/TowerPresentation.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/UpgradeTowerPopup.h"

namespace varnholt {

// --- the menu ----------------------------------------------------------------------------------------------

void BuyTowerPopupController::Init(Transform& spot) {
    Gameplay::UIRootController::Instance().upgradeTowerPopupController->Close();
    OpenAt(spot, {});
    groupControllTowerButtons->InitButtonsStatusByWave();
}

void GroupControllTowerButtonsForBuy::OnCreate() {
    GameData::Instance().OnMoneyChange.Add(*this, &GroupControllTowerButtonsForBuy::RefreshStatusAll);
}

void GroupControllTowerButtonsForBuy::InitButtonsStatusByWave() {
    // Level 0 is the first one, so a result below 0 means that this kind cannot be built yet.
    for (TowerItem* item : listControllButton) item->Init(SpawnTower::HighestLevelNow(item->towerID) >= 0);
    RefreshStatusAll();
}

void GroupControllTowerButtonsForBuy::RefreshStatusAll() {
    for (TowerItem* item : listControllButton) item->UpdateBuyState();
}

// --- a button ----------------------------------------------------------------------------------------------

int TowerItem::Price() const { return TowerParameter::Instance().GetPrice(towerID, 0); }

void TowerItem::Init(bool allowed) {
    // A button that is not allowed passes -1 in place of a price.
    ShowPrice(allowed ? Price() : -1);
    ShowAllowed(allowed);
}

void TowerItem::UpdateBuyState() {
    if (isAllowed) ShowAffordable(GameData::Instance().CanPay(Price()));
}

void TowerItem::OnClickAvailable() {
    ControllTowerButtonController::OnClickAvailable();
    onSelectToBuy.Dispatch();
}

// The tap is over before the menu goes.
void TowerItem::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    // Kept now, because another spot may be selected before the delayed call runs.
    spot = BuildRegionManager::Instance().currentTowerRegionIDSelected;
    CustomInvoke(&TowerItem::doBuy, 0.01f);
}

void TowerItem::doBuy() {
    // Money is taken only here, as it may have changed since the button was refreshed. If it does
    // not suffice, nothing is built and the menu stays open.
    if (!GameData::Instance().TryToPay(Price())) return;
    SpawnTower::Instance().Build(towerID, 0, spot);
    TowerControlSoundController::Instance().PlayBuild(towerID);
    menu->Close();
    onBuyTowerComplete.Dispatch();
}

COMPONENT(BuyTowerPopupController, TowerMenu) {
    Order(-10);
    FIELDS(groupControllTowerButtons);
}
COMPONENT(GroupControllTowerButtonsForBuy) { FIELDS(listControllButton); }
COMPONENT(TowerItem, ControllTowerButtonController) { FIELDS(towerID, onSelectToBuy, onBuyTowerComplete); }

}  // namespace varnholt
