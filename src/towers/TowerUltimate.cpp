/*
 * Keeps the skills of a tower locked until they are bought and raises them step by step.
 * TowerUltimateController::OnAppear hands the tower to each skill, which must happen before a
 * skill asks for a target or a sound, as both go through towerModel. BuyStep then unlocks a skill
 * and has it read the values of its new step.
 */
#include "towers/TowerUltimate.h"

#include "data/Towers.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/TowerPresentation.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- a skill -----------------------------------------------------------------------------------------------

void TowerUltimateCommon::UnlockUltimate(int ultiLevel) {
    TowerControlSoundController::Instance().PlayUpgradeUltimate();
    unlock = true;
    ReadParameter(ultiLevel);
}

void TowerUltimateCommon::InitTowerModel(TowerModel& tower) {
    towerModel = tower;
    unlock = false;
}

int TowerUltimateCommon::Param(int currentSkillLevel, int index) const {
    return TowerSkillParameter::Instance().GetParamBySkillLevel(towerID, ultimateBranch, skillID,
                                                                currentSkillLevel, index);
}
float TowerUltimateCommon::ParamInUnits(int currentSkillLevel, int index) const {
    return InUnits(Param(currentSkillLevel, index));
}

EnemyModel* TowerUltimateCommon::FirstTarget() const {
    return towerModel->towerFindEnemyController->FirstTarget();
}

// A chance of 0 or less fails without drawing a random number.
bool TowerUltimateCommon::Roll(int chance) { return chance > 0 && Random::Percent(chance); }

void TowerUltimateCommon::PlayCastSound() const {
    if (towerModel->towerSoundController) towerModel->towerSoundController->PlayCastSkillSound(skillID);
}

void AutomaticUltimate::CastNow() {
    rest.Finish();
    TryToCast();
}

// --- all of a tower ----------------------------------------------------------------------------------------

void TowerUltimateController::OnAppear() {
    // Ends what an earlier life left under way. It also empties currentLevelUpgrade, so the levels
    // can be filled in only after it.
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
    // Counts up before it unlocks: from -1 the first purchase gives step 0, the next one step 1.
    // An unknown skill, or a tower that has gone back to the pool, makes at() throw
    // std::out_of_range.
    listTowerUltimate.at(skill)->UnlockUltimate(++currentLevelUpgrade.at(skill));
}

COMPONENT(TowerUltimateCommon) { FIELDS(towerID, ultimateBranch, skillID); }
COMPONENT(TowerUltimateController) { FIELDS(listTowerUltimate); }

}  // namespace varnholt
