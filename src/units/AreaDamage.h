// One hit for several enemies at once. Skills, shots and power-ups carry these and call them when their blow
// lands; whom it reaches and how hard it is stands in the record.
#pragma once

#include "app/CustomComponent.h"
#include "units/CommonAttackDamage.h"
#include "units/DamageFXType.h"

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
                    const EffectAttack& effectAttack) {
        CastDamage(transform().Position(), damageType, commonAttackDamage, effectAttack);
    }
    void CastDamage(const Vector3& place, DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                    const EffectAttack& effectAttack);
};

// What is seen of a strike, from its source to its target; it is switched off when its time is over.
class AttackAnimationController : public CustomComponent {
public:
    Ref<SceneObject> source, target;

    virtual void Init(SceneObject& struck, float lifeTime);
    virtual void Run() { SetActive(true); }
    void StopImmediately() { SetActive(false); }
    void OnReturnPool() { StopImmediately(); }
};

// A spark from its object to the target. Its particles go with it, drawn to the right and a unit long.
class ElectricAnimation : public AttackAnimationController {
public:
    void Init(SceneObject& struck, float lifeTime) override;
    void StopImmediate() { StopImmediately(); }

protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override { target = nullptr; }

private:
    void Stretch();

    float startSize = 0;  // of its particles, as authored
};

enum class AttackFXType { Electric };
struct AttackWithSpecialEffect {
    AttackFXType attackFXType = AttackFXType::Electric;
    float duration = 0;  // seconds
};

// So many hits on enemies in an area, each on one picked at random; the same one may be hit again.
class DamageToEnemiesInRange : public CustomComponent {
public:
    // Shown on the enemies that are hit, one after the other: as many as are struck at once.
    std::vector<Ref<AttackAnimationController>> attackAnimationControllers;
    std::vector<EnemyModel*> enemiesInAoeRange;

    void CastDamage(int numberOfEnemy, DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                    const AttackWithSpecialEffect& attackWithSpecialEffect);
    void CastDamage(int numberOfEnemy, DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                    const EffectAttack& effectAttack);
    void RunAnimation(SceneObject& struck, float lifeTime);

private:
    // Calls hit(enemy) so many times, unless nobody is there.
    template <class Hit>
    void Pick(int numberOfEnemy, const CommonAttackDamage& commonAttackDamage, Hit hit);

    size_t shownLast = 0;
};

}  // namespace varnholt
