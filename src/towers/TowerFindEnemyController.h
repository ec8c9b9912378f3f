#pragma once

#include "runtime/scene/Event.h"
#include "towers/TowerController.h"
#include "units/BuffsHolder.h"

namespace varnholt {

class EnemyModel;

// Keeps the tower's targets. Of the enemies in range it takes those that have been on the map longest, and
// stays with them until they leave, die or go into a tunnel.
class TowerFindEnemyController : public TowerController {
public:
    Event<EnemyModel*> OnTargetRemoved;  // not when the tower itself goes

    int desiredTargetsNumber = 0;
    BuffKeys silentBuffKeys{"Silent"}, increaseAttackRangeBuffKeys{"AttackRangeIncrementCommon"};

    std::vector<EnemyModel*> targets;  // in the order in which they were taken
    EnemyModel* FirstTarget() const { return targets.empty() ? nullptr : targets.front(); }
    float attackRangeMax = 0;        // world units
    float buffedAttackRangeMax = 0;  // counts

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

protected:
    void OnFrame() override;

private:
    void FindNewTarget();
    bool CanTake(const EnemyModel& enemy) const;
    bool IsInRange(const EnemyModel& enemy) const;
    void UpdateRemoveTarget();
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    void ApplyBuffSilent();
    void ApplyBuffIncreaseAttackRange();
};

}  // namespace varnholt
