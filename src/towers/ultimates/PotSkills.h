// What the branches of the guns can learn.
#pragma once

#include "towers/TowerUltimate.h"
#include "units/AreaDamage.h"

namespace varnholt {

class BulletModel;

// One enormous shot for the toughest enemy on the screen, wherever that is.
class Tower2Ultimate0Skill0 : public Ultimate<2, 0, 0, AutomaticUltimate> {
public:
    Ref<Transform> gunPos;
    Ref<SceneObject> cannonBallTemplate;
    std::string bulletName;  // under which SpawnBullet knows it

    void UnlockUltimate(int ultiLevel) override;
    void TryToCastSkill();  // at once, rested or not

protected:
    void ReadParameter(int currentSkillLevel) override;
    bool IsNeeded() override;
    Routine CastSkill() override;

private:
    int damage = 0;
    float skillRange = 0;
    Ref<EnemyModel> target;
};

// The tower's own shots may leave all burning whom they hit; the first one after each step does.
class Tower2Ultimate0Skill1 : public Ultimate<2, 0, 1> {
public:
    int ChanceToCastSkill = 0, DamageBurn = 0;  // percent; health a second
    float Duration = 0;                         // seconds

    void UnlockUltimate(int ultiLevel) override;
    void OnReturnPool() override;
    void TryToBurn(const std::vector<EnemyModel*>& enemies, Vector2 place);  // a shot has landed there

protected:
    void ReadParameter(int currentSkillLevel) override;

private:
    bool firstTimeUpgrade = false;
};

// The shot's side of it.
class Tower2Ultimate1Bullet : public CustomComponent {
public:
    Vector3 scaleVector{1.3f, 1.3f, 1.3f};  // of shots that may burn

protected:
    void OnCreate() override;

private:
    void OnInitialized();
    void OnDamageAoe(const std::vector<EnemyModel*>& enemies);

    Ref<BulletModel> bulletModel;
    Ref<Tower2Ultimate0Skill1> tower2UltimateSkill1;
};

// Hair on end, feet stand still: some of those nearby, if chance will have it.
class Tower2Ultimate1Skill0 : public Ultimate<2, 1, 0, AutomaticUltimate> {
public:
    Ref<DamageToEnemiesInRange> damageToEnemiesInRange;

    void UnlockUltimate(int ultiLevel) override;

protected:
    void ReadParameter(int currentSkillLevel) override;
    Routine CastSkill() override;

private:
    int chanceToCast = 0, enemyAffected = 0;
    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

// Lightning for several of those nearby, fliers too.
class Tower2Ultimate1Skill1 : public Ultimate<2, 1, 1, AutomaticUltimate> {
public:
    int magicDamage = 0;
    Ref<DamageToEnemiesInRange> damageToEnemiesInRange;

    void UnlockUltimate(int ultiLevel) override;
    void OnReturnPool() override;

protected:
    void ReadParameter(int currentSkillLevel) override;
    Routine CastSkill() override;

private:
    int enemyAffected = 0;
    CommonAttackDamage commonAttackDamage;
};

}  // namespace varnholt
