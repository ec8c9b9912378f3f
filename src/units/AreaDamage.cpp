#include "units/AreaDamage.h"

#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"
#include "units/Targeting.h"

namespace varnholt {

// The enemies are hit in their order. What dies may set off another hit from here, so the list can change.
void DamageToAOERange::CastDamage(const SceneObject& targetPosition, DamageType damageType,
                                  const CommonAttackDamage& commonAttackDamage) {
    GameTools::GetListEnemiesInRange(targetPosition.Position(), commonAttackDamage, enemiesInAoeRange);
    for (size_t i = 0; i < enemiesInAoeRange.size(); ++i)
        enemiesInAoeRange[i]->ProcessDamage(damageType, commonAttackDamage);
}

void DamageToAOERange::CastDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                                  const EffectAttack& effectAttack) {
    GameTools::GetListEnemiesInRange(transform().Position(), commonAttackDamage, enemiesInAoeRange);
    for (size_t i = 0; i < enemiesInAoeRange.size(); ++i)
        enemiesInAoeRange[i]->ProcessDamage(damageType, commonAttackDamage, effectAttack);
}

COMPONENT(DamageToAOERange) {}

}  // namespace varnholt
