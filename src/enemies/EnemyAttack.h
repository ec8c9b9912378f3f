#pragma once

#include "enemies/EnemyController.h"
#include "units/CharacterModel.h"

namespace varnholt {

class CastEffectOnDiedTarget;
class ExplosionInTarget;

// Whom an enemy fights.
class EnemyFindTargetController : public EnemyController {
public:
    bool activeFindTarget = false;  // it chooses by itself, whoever comes
    Ref<CharacterModel> Target;

    void AddTarget(CharacterModel* unit);  // somebody comes to fight it; the first one counts

    void OnAppear() override { Target = nullptr; }
    void OnReturnPool() override { Target = nullptr; }
};

// How an enemy strikes and shoots. Its machine says when; a blow lands when its animation says so. With a
// CastEffectOnDiedTarget beside it, that effect is seen on whoever is struck.
class EnemyAttackController : public EnemyController {
public:
    std::vector<std::string> reduceAttackDamageByPercentageBuffKeys{"DecreaseAttackByPercentage"};

    bool rangeAttack = false;
    int attackFrame = 1;                // blows in one animation; each deals its part
    float delayTimeToCreateBullet = 0;  // seconds into the animation
    Ref<Transform> gunBarrel;
    Ref<SceneObject> bulletTemplate;

    float GetCooldownTime() const { return cooldownTime; }
    float GetRangerAtkRange() const { return attackRangeMax; }

    // It is alive, in range and seen, and there is something left to throw: whoever stands out of everybody's reach
    // goes on at last.
    bool CanShoot(const CharacterModel* unit) const;
    void PrepareToMeleeAttack();
    void PrepareToRangeAttack();
    void DamageToAlly(CharacterModel& unit);

    void Initialize() override;
    void OnAppear() override;

private:
    void OnHitAlly();
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    int RollDamage(int min, int max, int parts = 1) const;
    Routine CreateBullet();

    float cooldownTime = 0, attackRangeMax = 0;
    float damageRatio = 1;
    int shotsLeft = 0;
    Ref<CastEffectOnDiedTarget> castEffectOnDieTarget;
};

// A shot of an enemy. It flies in an arc and follows its target. What stands beside it shows how it ends: an
// ExplosionInTarget when it hits, a CastEffectOnDiedTarget when it does not.
class EnemyBulletController : public CustomComponent {
public:
    float originSpeed = 3, speedUpOverTime = 0.5f;  // world units a second, and how much is added each second
    float hitDistance = 0.2f;
    float ballisticOffset = 0.5f;  // height of the arc, as a part of the distance
    int bulletDirection = 1;       // -1: it sags
    bool bulletRandomDirection = false;

    void Init(CharacterModel& unit, int physicsDamage);

protected:
    void OnCreate() override;
    void OnFixedStep() override;

private:
    void End();
    void EndWithoutHit();

    Ref<CharacterModel> targetModel;
    CommonAttackDamage commonAttackDamageSender;
    Vector2 originPoint, aimPoint;
    Vector2 myVirtualPosition;  // on the straight way
    float counter = 0, currentSpeed = 0;
    bool activeTrajectoryShot = false;
    Ref<CastEffectOnDiedTarget> castEffectOnDieTarget;
    Ref<ExplosionInTarget> explosionInTarget;
};

}  // namespace varnholt
