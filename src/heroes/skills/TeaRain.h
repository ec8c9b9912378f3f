#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class HeroModel;

// Hot tea, out of Kettlewick or out of his pet.
class TeaRain : public CustomComponent {
public:
    Ref<SceneObject> projectileTemplate;
    Ref<Transform> barrelPos;
    float projFlyDuration = 0.3f;  // seconds that a drop flies, more or less

    // Goes on for so many seconds. All drops together do the damage to each enemy who stays near the place, fliers
    // included; it ends early when whoever pours falls asleep.
    Routine Pour(Vector3 place, float range, int damage, float seconds, float delayBtwShoot);

protected:
    void OnCreate() override;

private:
    Routine Drop(Vector3 place, Vector3 end, float range, int damage);

    Ref<HeroModel> pourer;
};

// Kettlewick's pet, who boils with him.
class BabyDragon {
public:
    virtual ~BabyDragon() = default;
    virtual void TriggerBabyDragonRage(Vector2 place, float seconds, float range, int damage) = 0;
};

}  // namespace varnholt
