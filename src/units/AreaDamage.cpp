/*
 * Finds the enemies in reach of a place and puts one damage record on them, either on the whole
 * list or on a number of picks drawn at random. GameTools gathers the list at the start of a cast,
 * and it stays in enemiesInAoeRange afterwards, where callers can see whether the blow met
 * anybody. Random hits may also show a spark, lent in turn from a fixed set. The spark stretches
 * to its target until its time is up or the target goes inactive.
 */
#include "units/AreaDamage.h"

#include "enemies/EnemyModel.h"
#include "runtime/base/Random.h"
#include "runtime/render/ParticleSystem.h"
#include "runtime/scene/Describe.h"
#include "units/Targeting.h"

namespace varnholt {

// The enemies are hit in their order. What dies may set off another hit from here, so the list can change.
void DamageToAOERange::CastDamage(const SceneObject& targetPosition, DamageType damageType,
                                  const CommonAttackDamage& commonAttackDamage) {
    GameTools::GetListEnemiesInRange(targetPosition.Position(), commonAttackDamage, enemiesInAoeRange);
    // Goes by index and asks for size() each round: if a nested hit refilled the list, the
    // iterators of a range loop would dangle.
    for (size_t i = 0; i < enemiesInAoeRange.size(); ++i)
        enemiesInAoeRange[i]->ProcessDamage(damageType, commonAttackDamage);
}

void DamageToAOERange::CastDamage(const Vector3& place, DamageType damageType,
                                  const CommonAttackDamage& commonAttackDamage,
                                  const EffectAttack& effectAttack) {
    GameTools::GetListEnemiesInRange(place, commonAttackDamage, enemiesInAoeRange);
    for (size_t i = 0; i < enemiesInAoeRange.size(); ++i)
        enemiesInAoeRange[i]->ProcessDamage(damageType, commonAttackDamage, effectAttack);
}

// --- hits at random ----------------------------------------------------------------------------------------

void AttackAnimationController::Init(SceneObject& struck, float lifeTime) {
    // A spark can be lent again while it is still shown, and the old timer would cut the new show
    // short. Lit at 0 s and again at 0.5 s, for 0.75 s each, it would go out at 0.75 s instead of
    // 1.25 s.
    CustomCancelInvoke(&AttackAnimationController::OnReturnPool);
    target = struck;
    CustomInvoke(&AttackAnimationController::OnReturnPool, lifeTime);
}

void ElectricAnimation::Init(SceneObject& struck, float lifeTime) {
    AttackAnimationController::Init(struck, lifeTime);
    // Comes before Run switches the object on, so that it does not appear with the length and
    // direction of its former target.
    Stretch();
    Run();
}

void ElectricAnimation::OnCreate() {
    if (!target) StopImmediate();
}

void ElectricAnimation::OnLateFrame() {
    // Has to stand before Stretch, which uses the target without asking. Switching off also clears
    // the target, through OnDisable.
    if (!target || !target->IsActive()) return StopImmediate();
    Stretch();
}

void ElectricAnimation::Stretch() {
    auto& particle = Ensure<ParticleSystem>();
    // The authored size is kept once, with 0 meaning not yet taken, because the line below
    // overwrites it in the particles. From 0.5, a target 3 units away gives 1.5 and one 4 units
    // away gives 2; scaling the last result instead would give 6.
    if (startSize == 0) startSize = particle.startSize;
    const Vector2 way = target->Position() - transform().Position();
    particle.startSize = startSize * way.Length();
    transform().PointRightAlong(way);
}

template <class Hit>
void DamageToEnemiesInRange::Pick(int numberOfEnemy, const CommonAttackDamage& commonAttackDamage, Hit hit) {
    GameTools::GetListEnemiesInRange(transform().Position(), commonAttackDamage, enemiesInAoeRange);
    const int count = int(enemiesInAoeRange.size());
    // With five hits and two enemies in reach, five picks are shared between the two. The check of
    // count keeps an empty list from being drawn from.
    for (int i = 0; i < numberOfEnemy && count > 0; ++i)
        hit(*enemiesInAoeRange.at(size_t(Random::Range(0, count))));
}

void DamageToEnemiesInRange::CastDamage(int numberOfEnemy, DamageType damageType,
                                        const CommonAttackDamage& commonAttackDamage,
                                        const AttackWithSpecialEffect& attackWithSpecialEffect) {
    Pick(numberOfEnemy, commonAttackDamage, [&](EnemyModel& enemy) {
        enemy.ProcessDamage(damageType, commonAttackDamage);
        if (attackWithSpecialEffect.attackFXType == AttackFXType::Electric)
            RunAnimation(enemy.object(), attackWithSpecialEffect.duration);
    });
}

void DamageToEnemiesInRange::CastDamage(int numberOfEnemy, DamageType damageType,
                                        const CommonAttackDamage& commonAttackDamage,
                                        const EffectAttack& effectAttack) {
    Pick(numberOfEnemy, commonAttackDamage,
         [&](EnemyModel& enemy) { enemy.ProcessDamage(damageType, commonAttackDamage, effectAttack); });
}

void DamageToEnemiesInRange::RunAnimation(SceneObject& struck, float lifeTime) {
    if (attackAnimationControllers.empty()) return;
    // Steps on before use: with three sparks the turn goes 1, 2, 0, 1. The check for an empty set
    // above also keeps this from dividing by zero.
    shownLast = (shownLast + 1) % attackAnimationControllers.size();
    attackAnimationControllers[shownLast]->Init(struck, lifeTime);
}

COMPONENT(DamageToAOERange) {}
COMPONENT(AttackAnimationController) { FIELDS(source); }
COMPONENT(ElectricAnimation, AttackAnimationController) { CALLS(StopImmediate); }
COMPONENT(DamageToEnemiesInRange) { FIELDS(attackAnimationControllers); }

}  // namespace varnholt
