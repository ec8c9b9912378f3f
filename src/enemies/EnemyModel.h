// The root of one enemy. Its components stand on the same object or below it and are found by themselves:
//
//     EnemyModel& enemy = ...;                        // from SpawnEnemy, which starts its run
//     if (enemy.IsAir) enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 20});
//     enemy.ProcessEffect(BuffKeysToEnemy::SLOW, 30, 2, DamageFXType::Slow);    30 percent for 2 seconds
//     enemy.healthController->AddHealth(10);
#pragma once

#include <optional>

#include "battle/TapTarget.h"
#include "data/Enemies.h"
#include "enemies/EnemyAttack.h"
#include "enemies/EnemyEffects.h"
#include "enemies/EnemyHealth.h"
#include "enemies/EnemyMovement.h"
#include "enemies/EnemyPresentation.h"
#include "enemies/Lines.h"
#include "units/AreaDamage.h"
#include "units/BuffsHolder.h"

namespace varnholt {

class EnemyModel : public CustomComponent, public TapTarget {
public:
    OrderedEventDispatcher OnAppearEvent;
    Event<> OnHitAllyEvent;  // its blow lands
    Event<> OnEnemyDied;
    Event<int> OnStartRun;  // with its line

    Enemy OriginalParameter;  // its row
    int Id = 0, Level = 0, Gate = 0, moveLine = 0;
    bool IsAlive = false;
    bool IsAir = false, IsUnderground = false, IsInTunnel = false;
    EntityStateEnum curState = EntityStateEnum::None;  // after the machine's last step

    std::optional<MonsterPathData> monsterPathData;  // none before its first step and after its death
    Vector3 CachedPosition;                          // where it was up to 0.3 s ago
    Vector3 preMovePos;                              // where it will be: lobbed shots aim there

    Ref<EnemyHealthController> healthController;
    Ref<EnemyMovementController> movementController;
    Ref<EnemyEffectController> effectController;
    Ref<EnemyFindTargetController> enemyFindTargetController;
    Ref<EnemyAnimationController> enemyAnimationController;
    Ref<EnemySoundController> enemySoundController;
    Ref<EnemyAttackController> enemyAttackController;
    Ref<BuffsHolder> buffsHolder;
    bool isPositiveForEnemy = false;  // whether effects on it count as help

    // A new life. `customLifeCount`: how many lives it adds to the battle; below 0: as many as its row says.
    void SetDataStartRun(int id, int level, int gate, int line, int customLifeCount = -1);
    void SetParameter(int id, int level);

    void ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage);
    // And perhaps a debuff.
    void ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                       const EffectAttack& effectAttack);
    void ProcessEffect(std::string_view buffKey, int effectValue, float effectDuration,
                       DamageFXType damageFXType);

    // Puts it there and lets it go on from there. Without a callback of its own the path ends as all do: the
    // enemy gets in.
    void SetPath(MonsterPathData path);

    void Face(float x);  // to the right if x is above 0, else to the left
    void FaceTheWay();   // at once; its next steps would turn it, too

    void Dead();                       // what a kill gives; it stays on the field
    void ReturnPool(float delayTime);  // its life ends here
    static constexpr float GetDieDuration() { return 1; }
    void OnHitAlly() { OnHitAllyEvent(); }

    // None while it is dead. Made when it is first asked for.
    EntityFSMController* GetFSMController();
    // Of the next special state: to be set before SpecialState is sent.
    void SetSpecialStateDuration(float duration) { specialStateDuration = duration; }
    float GetSpecialStateDuration() const { return specialStateDuration; }

    // Holds still for so many seconds to perform its skill.
    void ToSpecialAttack(float seconds);

    void OnTap() override;
    void OnSelected();  // tapped: a marker follows it until something else is
    void OnSelectEnemyTrigged(int enemyId);
    void UnsubscribeSelectEnemyEvent();

    void TurnOnCollider();
    void TurnOffCollider();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void DropGold();
    void SamplePosition();

    std::vector<EnemyController*> controllers;
    std::shared_ptr<EntityFSMController> enemyFsmController;
    Ref<Collider> collider;
    float specialStateDuration = 0;
    float timeTrackingUpdateCachePos = 0.3f;
    bool updatePhase = true;  // the machine steps in this frame
    bool onField = false;     // between the start of its run and its return
    int subscriberId = -1;
    Ref<EffectController> selectIndicator;
};

}  // namespace varnholt
