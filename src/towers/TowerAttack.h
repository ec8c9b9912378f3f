// How towers shoot. One TowerAttackController keeps the time between attacks and hands the targets to the
// attackers; each attacker stands for a gun or an archer and fires a volley.
#pragma once

#include "runtime/scene/Describe.h"
#include "runtime/scene/Event.h"
#include "towers/TowerController.h"
#include "units/AreaDamage.h"
#include "units/BuffsHolder.h"

namespace varnholt {

class BulletModel;
class TowerFindEnemyController;
class TowerSkillScaleDamageByRange;

// One shot of a volley.
struct BulletParameter {
    Ref<Transform> gunBarrel;  // where it begins
    float delayTime = 0;       // seconds after the turn has begun; 0.2 at least
    int bulletDirection = 0;
    EventList OnCreateBullet;  // 0.2 seconds before the shot leaves
    DESCRIBED_RECORD();
};

class TowerAttackSingleTargetController : public TowerController {
public:
    Event<BulletModel*, EnemyModel*> OnFireBullet;

    std::vector<BulletParameter> bulletParametersInOneTurn;
    Ref<EnemyModel> target;
    BuffKeys damageIncrementPercentageBuffKeys{"DamageIncrementCommon"},
        damageDecrementPercentageBuffKeys{"DamageDecrementCommon"},
        intstantKillRateIncrementBuffKeys{"InstantKillRateIncrementCommon"};

    // With the tower's buffs.
    float buffedDamagePhysics_min = 0, buffedDamagePhysics_max = 0, buffedDamageMagic_min = 0,
          buffedDamageMagic_max = 0;
    int BuffedCriticalStrikeChance = 0, BuffedInstantKillChance = 0;  // percent

    void StartAttack(EnemyModel* enemy);
    virtual void OnStartAttack() = 0;
    virtual void StopAttack() = 0;

    void Initialize() override;
    void OnBuildFinished() override { UpdateBuffDamage(); }

private:
    void UpdateBuffDamage();
};

class TowerAttackSingleTargetCommonController : public TowerAttackSingleTargetController {
public:
    int turnCount = 1;
    float turnInterval = 0;  // seconds before each turn
    Ref<TowerSkillScaleDamageByRange> towerSkillScaleDamageByRange;
    DamageFXType damageFXType = DamageFXType::None;  // how the debuff of the tower's row is seen
    Ref<BulletModel> bullet;                         // the last one

    void OnStartAttack() override { Fire(); }
    void StopAttack() override {}  // a volley that has begun goes on

    void OnAppear() override;

private:
    Routine Fire();
    Routine CreateBullet(size_t shot);
    CommonAttackDamage MakeDamage(int bulletDirection) const;
    EffectAttack MakeEffect() const;
};

class TowerAttackController : public TowerController {
public:
    EventList StartAttack;  // each time

    std::vector<Ref<TowerAttackSingleTargetController>> singleTargetAttackControllers;
    // Who gets which target. `single`: all attackers fire at each target. `multi`: each fires at one of his
    // own, or all at the only one.
    bool singleTargetBehavior = false, multiTargetBehavior = false;
    BuffKeys increaseAttackSpeedBuffKeys{"IncreaseAttackSpeedByPercentage"};

    float originReloadTime = 0, currentReloadTime = 0;  // seconds
    Countdown reload;                                   // until the next attack

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override { StopAttack(); }
    void StopAttack();

protected:
    void OnFrame() override;

private:
    void Attack();
    void AttackEachWithAll();
    void AttackOneByOne();
    void RemoveTarget(EnemyModel* enemy);
    void OnBuffValueChanged(std::string_view buffKey, bool added);

    Ref<TowerFindEnemyController> towerFindEnemyController;
};

}  // namespace varnholt
