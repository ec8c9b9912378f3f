#pragma once

#include "enemies/skills/HitChangingSkill.h"

namespace varnholt {

// Nothing that archers and mages shoot gets through to it while it walks. Fencers hit it all the harder.
class LogicEnemySkillImmuneWhileMoving : public HitChangingSkill {
public:
    Ref<SceneObject> immuneEffectTemplate;  // an effect
    Ref<Transform> shieldPosition;          // where it is seen

    void OnAppear() override;

protected:
    void OnFrame() override;

private:
    void OnBeforeHit(CommonAttackDamage* damage);
    void OnAfterHit(CommonAttackDamage* damage);
    void ShowShield();

    bool isMoving = false;
    float countdownShowEffect = 0, countdownIncreaseIgnore = 0;  // seconds until the next one
};

}  // namespace varnholt
