#include "towers/TowerUltimate.h"

#include "runtime/scene/Describe.h"
#include "towers/TowerModel.h"
#include "towers/TowerPresentation.h"

namespace varnholt {

void TowerUltimateCommon::UnlockUltimate(int) {
    unlock = true;
    TowerControlSoundController::Instance().PlayUpgradeUltimate();
}

void TowerUltimateCommon::InitTowerModel(TowerModel&) { unlock = false; }

void TowerUltimateController::OnAppear() {
    OnReturnPool();
    for (auto& skill : listTowerUltimate) skill->InitTowerModel(*towerModel);
    currentLevelUpgrade.assign(listTowerUltimate.size(), -1);
}

void TowerUltimateController::OnReturnPool() {
    for (auto& skill : listTowerUltimate) skill->OnReturnPool();
    currentLevelUpgrade.clear();
}

void TowerUltimateController::BuyStep(int skillID) {
    const size_t skill = size_t(skillID);
    listTowerUltimate.at(skill)->UnlockUltimate(++currentLevelUpgrade.at(skill));
}

COMPONENT(TowerUltimateCommon) {}
COMPONENT(TowerUltimateController) { FIELDS(listTowerUltimate); }

}  // namespace varnholt
