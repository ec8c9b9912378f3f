#pragma once

#include "app/CustomComponent.h"
#include "units/RestingSkill.h"

namespace runtime {
class Animator;
}

namespace varnholt {

class EnemyModel;

// Lord Privet's flowerpot: shoots at whoever walks near, for a while and whatever becomes of him.
class WeaponStation : public WatchfulSkill<CustomComponent> {
public:
    Ref<Transform> gunPos;
    Ref<SceneObject> bulletTemplate;
    float appearAnimDuration = 0.6f, disAppearAnimDuration = 0.5f;  // seconds
    float delayTimeCastSkill = 0.15f;                               // until the shot leaves

    // Of the hero who planted it; seconds and world units.
    void InitFromHero(int heroID, int damage, float cooldown, float range, float lifeTime);

protected:
    void OnCreate() override;
    bool IsAwake() const override;
    Routine CastSkill() override;

private:
    void GetReady() { unlock = true; }
    void EndOfLifeTime();
    void ReturnPool();

    Ref<Animator> animator;
    int sourceHero = 0, physicsDamage = 0;
    float cooldownTime = 0, attackRange = 0;
    bool unlock = false;  // it stands, and may shoot
};

}  // namespace varnholt
