/*
 * Keeps the list of enemies that a tower fires at, up to desiredTargetsNumber. In each frame free
 * places are filled first; then those who no longer qualify are dropped and announced through
 * OnTargetRemoved. A silent buff empties the list at once and keeps it empty while it lasts.
 * Distances are measured against the buffed range, which is set back when the tower appears and
 * recomputed when a range buff changes.
 */
#include "towers/TowerFindEnemyController.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"
#include "towers/TowerModel.h"
#include "units/TableUnits.h"

namespace varnholt {

void TowerFindEnemyController::Initialize() {
    attackRangeMax = InUnits(towerModel->OriginalParameter.attackRangeMax);
    towerModel->buffsHolder->OnBuffValueChanged.Add(*this, &TowerFindEnemyController::OnBuffValueChanged);
}

void TowerFindEnemyController::OnAppear() {
    towerModel->IsSilent = false;
    buffedAttackRangeMax = attackRangeMax;
}

void TowerFindEnemyController::OnReturnPool() {
    towerModel->IsSilent = false;
    targets.clear();
}

void TowerFindEnemyController::OnFrame() {
    if (!towerModel->IsSilent && int(targets.size()) < desiredTargetsNumber) FindNewTarget();
    UpdateRemoveTarget();
}

// --- targets -----------------------------------------------------------------------------------------------

bool TowerFindEnemyController::IsInRange(const EnemyModel& enemy) const {
    return GameData::IsInRange(transform(), enemy.transform(), buffedAttackRangeMax * buffedAttackRangeMax,
                               0);
}

bool TowerFindEnemyController::CanTake(const EnemyModel& enemy) const {
    // The search in the list keeps an enemy from being taken twice, since FindNewTarget goes
    // through the active enemies from the start each time.
    return enemy.IsAlive && !enemy.IsUnderground && !enemy.IsInTunnel &&
           (!enemy.IsAir || towerModel->OriginalParameter.isAirAttack) &&
           std::find(targets.begin(), targets.end(), &enemy) == targets.end();
}

// In a crowd nearly all are too far away, so that is asked first.
void TowerFindEnemyController::FindNewTarget() {
    if (!towerModel->OriginalParameter.isRoundAttack) return;
    const Vector3 place = transform().Position();
    const float sqrRange = buffedAttackRangeMax * buffedAttackRangeMax;
    for (EnemyModel* enemy : GameData::Instance().ListActiveEnemy) {
        // Compares squares, which saves the root: a range of 3 gives a limit of 9.
        if (GameData::SqrDistance(enemy->transform().Position(), place) > sqrRange || !CanTake(*enemy))
            continue;
        targets.push_back(enemy);
        // Equality is enough because OnFrame calls this only while there are fewer targets than
        // wanted.
        if (int(targets.size()) == desiredTargetsNumber) return;
    }
}

// One that has gone underground since it was taken stays a target.
void TowerFindEnemyController::UpdateRemoveTarget() {
    // Goes backwards so that erasing one entry doesn't move those still to be looked at. Listeners
    // are told before the enemy leaves the list.
    for (size_t i = targets.size(); i-- > 0;) {
        EnemyModel* enemy = targets[i];
        if (enemy->IsAlive && enemy->object().IsActive() && !enemy->IsInTunnel && IsInRange(*enemy)) continue;
        OnTargetRemoved(enemy);
        targets.erase(targets.begin() + long(i));
    }
}

// --- buffs -------------------------------------------------------------------------------------------------

void TowerFindEnemyController::OnBuffValueChanged(std::string_view buffKey, bool) {
    // Asks for the total, whichever buff has changed, so the tower stays silent until the last
    // such buff has gone.
    towerModel->IsSilent = towerModel->buffsHolder->GetBuffsValue(silentBuffKeys) > 0;
    if (towerModel->IsSilent) ApplyBuffSilent();
    if (IsAmong(increaseAttackRangeBuffKeys, buffKey)) ApplyBuffIncreaseAttackRange();
}

void TowerFindEnemyController::ApplyBuffSilent() {
    // Listeners run in the middle of this loop and must not change `targets`.
    for (EnemyModel* enemy : targets) OnTargetRemoved(enemy);
    targets.clear();
}

void TowerFindEnemyController::ApplyBuffIncreaseAttackRange() {
    // Taken from the unbuffed range, so changes don't pile up: a buff of 20 turns 5 units into 6.
    const float factor = 1 + towerModel->buffsHolder->GetBuffsValue(increaseAttackRangeBuffKeys) / 100;
    buffedAttackRangeMax = factor == 0 ? attackRangeMax : attackRangeMax * factor;
}

COMPONENT(TowerFindEnemyController) { FIELDS(desiredTargetsNumber); }

}  // namespace varnholt
