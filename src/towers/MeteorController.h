#pragma once

#include "app/CustomComponent.h"
#include "units/CommonAttackDamage.h"

namespace varnholt {

// What falls from the sky and bursts. It stands on a shot that SpawnBullet hands out.
class MeteorController : public CustomComponent {
public:
    std::string explosion;  // its effect
    float explosionDuration = 2;

    void Init(int damage, float aoeRange, float lifeTime, float distance);

private:
    void OnMoveComplete();

    CommonAttackDamage commonAttackDamageSender;
};

}  // namespace varnholt
