#pragma once

#include "enemies/EnemyController.h"
#include "runtime/scene/EventList.h"
#include "units/RestingSkill.h"

namespace varnholt {

class TowerModel;

// Stops on its way to silence the towers near it for a while.
class LogicEnemySkillSealTowers : public WatchfulSkill<EnemyController> {
public:
    float coolDownTime = 0;
    int maxTowers = 0;  // at once
    float effectTime = 0;
    float rangeInPixel = 0;
    std::string silentBuffKey = "Silent";
    bool activateAtStart = false;       // may begin at once
    float attackAnimationDuration = 1;  // the seal lands after half of them
    Ref<SceneObject> sealEffectTemplate;
    OrderedEventDispatcher onStartAttack, onFinishAttack;

    void OnAppear() override;

protected:
    void OnStart() override;
    bool IsAwake() const override;
    bool IsNeeded() override { return IsCurrentSpeedGreaterThanMinSpeed() && FindTowers(); }
    Routine CastSkill() override;

private:
    bool FindTowers();
    void Seal(TowerModel& tower) const;

    std::vector<TowerModel*> inRangeTowers, nearestTowers;
    std::vector<float> towersSquaredDistances;
};

}  // namespace varnholt
