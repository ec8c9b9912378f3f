// One hit for several enemies at once. Skills, shots and power-ups carry these and call them when their blow
// lands; whom it reaches and how hard it is stands in the record.
#pragma once

#include "app/CustomComponent.h"
#include "enemies/EnemyEffects.h"
#include "units/CommonAttackDamage.h"

namespace varnholt {

// A debuff that may come with a hit.
struct EffectAttack {
    std::string buffKey{};
    int debuffChance = 0;  // percent
    int debuffEffectValue = 0;
    float debuffEffectDuration = 0;
    DamageFXType damageFXType = DamageFXType::None;
};

// Everybody in an area.
class DamageToAOERange : public CustomComponent {
public:
    std::vector<EnemyModel*> enemiesInAoeRange;  // that the last hit reached

    void CastDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage) {
        CastDamage(object(), damageType, commonAttackDamage);
    }
    void CastDamage(const SceneObject& targetPosition, DamageType damageType,
                    const CommonAttackDamage& commonAttackDamage);
    void CastDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                    const EffectAttack& effectAttack);
};

}  // namespace varnholt
