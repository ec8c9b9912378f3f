#include "towers/ui/UpgradeTowerPopup.h"

#include "app/Config.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnTower.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuyTowerPopup.h"
#include "towers/ui/TowerInformation.h"
#include "units/TableUnits.h"

namespace varnholt {

static UpgradeTowerPopupController& Menu() {
    return *Gameplay::UIRootController::Instance().upgradeTowerPopupController;
}

// --- the menu ----------------------------------------------------------------------------------------------

void UpgradeTowerPopupController::Init(TowerModel& tower) {
    Gameplay::UIRootController::Instance().buyTowerPopupController->Close();
    towerModel = &tower;
    ultimateInforGroup->HideList();
    OpenAt(tower.transform(), listOffsetTower.at(size_t(tower.id)));
    SetUpgrateButtonFolowTower();
    currentLevelInformationPopup->Init(tower);
    HideNext();
}

void UpgradeTowerPopupController::Close() {
    TowerMenu::Close();
    currentLevelInformationPopup->Close();
    ultimateInforGroup->HideList();
}

// Then the tower's own reach is seen again.
void UpgradeTowerPopupController::HideNext() {
    TowerMenu::HideNext();
    const TowerFindEnemyController* finder = towerModel->towerFindEnemyController;
    ShowRange(finder ? finder->buffedAttackRangeMax : InUnits(towerModel->OriginalParameter.attackRangeMax));
}

void UpgradeTowerPopupController::SetUpgrateButtonFolowTower() {
    constexpr int kLastNormal = 2;
    const int level = towerModel->level, highest = SpawnTower::HighestLevelNow(towerModel->id);
    upgradeButtonController->SetActive(level < kLastNormal);
    if (level < kLastNormal) upgradeButtonController->Init(*towerModel, level < highest);
    for (auto& branch : ultimateUpgradeButtonController) {
        branch->SetActive(level == kLastNormal);
        if (level == kLastNormal) branch->Init(*towerModel, highest > kLastNormal + branch->ultimateBranch);
    }
    for (auto& skill : skillUpgradeButtonController) skill->Init(*towerModel);
    ultimateInforButton->SetActive(level > kLastNormal);
    buttonChangePosition->SetActive(towerModel->towerSpawnAllyController);
    sellButton->Init(towerModel->OriginalParameter.value);
    SpreadLowerButtons();
}

// Those that are seen share the lower part of the ring.
void UpgradeTowerPopupController::SpreadLowerButtons() const {
    constexpr float kRadius = 116, kWide = 112, kNarrow = 55;  // pixels; degrees from one to the next
    std::vector<Transform*> seen;
    for (SceneObject* button : {&sellButton->object(), ultimateInforButton.Get(), buttonChangePosition.Get()})
        if (button->IsActiveSelf()) seen.push_back(button);
    const float step = ultimateInforButton->IsActiveSelf() ? kNarrow : kWide;
    for (size_t i = 0; i < seen.size(); ++i) {
        const float angle = (-90 + step * (float(i) - float(seen.size() - 1) / 2)) * kRadians;
        seen[i]->SetLocalPosition({kRadius * std::cos(angle), kRadius * std::sin(angle)});
    }
}

void UpgradeTowerPopupController::OnFrame() {
    TowerMenu::OnFrame();
    if (!isOpen) return;
    upgradeButtonController->UpdateStatusButton();
    for (auto& branch : ultimateUpgradeButtonController) branch->UpdateStatusButton();
    for (auto& skill : skillUpgradeButtonController) skill->UpdateStatusButton();
}

void UpgradeTowerPopupController::OnUpgrade(int branch) {
    towerModel->Upgrade(branch);
    Close();
}

void UpgradeTowerPopupController::OnSell() {
    towerModel->Sell();
    Close();
}

// --- levels and branches -----------------------------------------------------------------------------------

namespace Gameplay {

int UpgradeButtonController::NextLevel() const { return towerModel->level + ultimateBranch + 1; }

void UpgradeButtonController::Init(TowerModel& tower, bool isAllowedToUpgrade) {
    towerModel = &tower;
    isAllowed = isAllowedToUpgrade;
    ShowPrice(isAllowed ? TowerParameter::Instance().GetPrice(tower.id, NextLevel()) : -1);
    ShowAllowed(isAllowed);
    if (isUltimateUpgrade)
        picture->sprite = Sprite::Load("TowerUltimateUpgradeIcon/ultimate_" + std::to_string(tower.id) + "_" +
                                       std::to_string(ultimateBranch));
}

void UpgradeButtonController::UpdateStatusButton() {
    if (!isAllowed || !object().IsActive()) return;
    const int level = towerModel->level + (isUltimateUpgrade && ultimateBranch == 1 ? 2 : 0);
    ShowAffordable(towerModel->GetUpgradeEnable(level) == CanUpgradeStatus::CanUpgrade);
}

void UpgradeButtonController::OnClickAvailable() {
    ControllTowerButtonController::OnClickAvailable();
    menu->ShowNext(towerModel->id, NextLevel());
}

void UpgradeButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    Menu().OnUpgrade(ultimateBranch);
}

}  // namespace Gameplay

void SellButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    Menu().OnSell();
    UISoundManager::Instance().PlayClick();
}

// --- skills of a branch ------------------------------------------------------------------------------------

void TowerSkillUpgradeButtonController::Init(TowerModel& tower) {
    towerModel = &tower;
    const TowerUltimateController* ultimate = tower.towerUltimateController;
    const int branch = TowerParameter::GetUltimateBranchByLevel(tower.level);
    SetActive(ultimate && skillID < int(ultimate->listTowerUltimate.size()));
    if (!object().IsActive()) return;
    const std::string icon =
        std::to_string(tower.id) + "_" + std::to_string(branch) + "_" + std::to_string(skillID);
    picture->sprite = Sprite::Load("TowerUltimateUpgradeIcon/ultimate_" + icon);
    const int bought = ultimate->currentLevelUpgrade.at(size_t(skillID));
    upgradeCost = bought < maxUpgrade ? TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(
                                            tower.id, branch, skillID, bought + 1)
                                      : -1;
    ShowPrice(upgradeCost);
    tiersHolder->SetActive(upgradeCost >= 0 || bought >= 0);
    for (size_t i = 0; i < ultimateTiers.size(); ++i) ultimateTiers[i]->SetActive(int(i) <= bought);
}

void TowerSkillUpgradeButtonController::UpdateStatusButton() {
    if (object().IsActive()) ShowAffordable(upgradeCost >= 0 && GameData::Instance().Money >= upgradeCost);
}

void TowerSkillUpgradeButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    GameData::Instance().DecreaseMoney(upgradeCost);
    towerModel->towerUltimateController->BuyStep(skillID);
    Menu().Close();
}

// -----------------------------------------------------------------------------------------------------------

COMPONENT(Gameplay::UpgradeButtonController, ControllTowerButtonController) {
    FIELDS(isUltimateUpgrade, ultimateBranch);
}
COMPONENT(SellButtonController, ControllTowerButtonController) {}
COMPONENT(TowerSkillUpgradeButtonController, ControllTowerButtonController) {
    FIELDS(skillID, maxUpgrade, tiersHolder, ultimateTiers);
}

COMPONENT(UpgradeTowerPopupController, TowerMenu) {
    Order(-10);
    FIELDS(listOffsetTower, upgradeButtonController, ultimateUpgradeButtonController,
           skillUpgradeButtonController, sellButton, buttonChangePosition, ultimateInforButton,
           ultimateInforGroup, currentLevelInformationPopup);
}

}  // namespace varnholt
