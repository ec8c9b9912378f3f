// What the branches of the bow towers can learn. Templates let the tower's attacks call the operations that try to cast.
#pragma once

#include "towers/TowerUltimate.h"
#include "units/AreaDamage.h"

namespace varnholt {

// Now and then arrows rain around the tower's first target.
class Tower0Ultimate0Skill0 : public Ultimate<0, 0, 0> {
public:
    Ref<SceneObject> arrowTemplate;
    float offsetX = 0, offsetY = 0;  // world units from where an arrow lands to where it appears
    float delayTime = 0;             // seconds from one to the next
    float duration = 0;              // seconds that one falls

    void UnlockUltimate(int ultiLevel) override;
    void TryToCastRainOfArrow();

protected:
    void ReadParameter(int currentSkillLevel) override;

private:
    void Cast();
    Routine Rain(Vector2 place);

    int chanceToCastSkill = 0, numberOfArrow = 0, damagePerArrow = 0;
    float skillRange = 0;
};

// One arrow of that rain. It hits all that it touches on its way.
class Tower0Ultimate0Bullet : public CustomComponent {
public:
    std::string explosionFXName;  // where it strikes somebody
    float explosionFXDuration = 0;
    std::string effectName;  // where it lands
    float effectDuration = 0;

    void Init(int damage, float lifeTime, Vector2 targetPosition);

protected:
    void OnTriggerEnter(Collider& other) override;

private:
    void Land();

    int damage = 0;
    Vector2 target;
};

// Some arrows are icicles.
class Tower0Ultimate0Skill1 : public Ultimate<0, 0, 1> {
public:
    Ref<SceneObject> arrowTemplate;
    std::string bulletName;  // under which SpawnBullet knows that arrow

    void UnlockUltimate(int ultiLevel) override;
    void TryToCastFreezingArrow();

protected:
    void ReadParameter(int currentSkillLevel) override;

private:
    void Cast();

    int chanceToCastSkill = 0;
    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

// A few shots end a fight at once. Bosses don't mind.
class Tower0Ultimate1Skill0 : public Ultimate<0, 1, 0> {
public:
    void UnlockUltimate(int ultiLevel) override;
};

// The first target may take more from everybody for a while.
class Tower0Ultimate1Skill1 : public Ultimate<0, 1, 1> {
public:
    void TryToCastBleed();

protected:
    void ReadParameter(int currentSkillLevel) override;

private:
    int chanceToBleed = 0, bonusDamagePercentage = 0;
    float duration = 0;  // seconds
};

}  // namespace varnholt
