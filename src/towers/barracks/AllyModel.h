// A friendly unit on foot that is no hero: a soldier of a barracks, or whoever a hero or a whistle calls in.
// It comes from SpawnAlly, is used again and again, and leaves by itself:
//
//     AllyModel& helper = SpawnAlly::Instance().Get(100, 100);
//     helper.transform().SetPosition(place);
//     helper.InitFromHero(heroRow, 0.5f, 10);    half as good as the hero, for 10 seconds
//     helper.SetActive(true);
#pragma once

#include "battle/TapTarget.h"
#include "data/Heroes.h"
#include "data/Towers.h"
#include "units/CharacterModel.h"

namespace runtime {
class Collider;
}

namespace varnholt {

class AllyAnimationController;
class AllyAttackController;
class AllyHealthController;
class AllyMovementController;
class TowerSpawnAllyController;
class UnitSoundController;

class AllyModel : public CharacterModel, public TapTarget {
public:
    Event<> OnHitEnemyEvent;  // a blow lands

    int Id = 0;  // soldiers: 4000 + tower + 10 * level; others: 2000 + hero, or 3000 and 3001 from the bag
    int Level = 0;
    int Health = 0;
    int PhysicsArmor = 0, MagicArmor = 0;  // percent
    int PhysicsDamage_min = 0, PhysicsDamage_max = 0;
    int CriticalStrikeChange = 0;                                          // percent
    float AttackCooldown = 0;                                              // seconds
    float AttackRangeMin = 0, AttackRangeAverage = 0, AttackRangeMax = 0;  // world units
    float MoveSpeed = 0;                                                   // px a second
    int DodgeChance = 0, IgnoreArmorChance = 0;                            // percent, once they are learnt
    // What counts now. Skills of the barracks change it for one life.
    float CurrentAttackRangeMax = 0;
    int CurrentDodgeChance = 0, CurrentIgnoreArmorChance = 0;

    Ref<AllyMovementController> allyMovementController;
    Ref<AllyAttackController> allyAttackController;
    Ref<AllyHealthController> allyHealthController;
    Ref<AllyAnimationController> allyAnimationController;
    Ref<UnitSoundController> unitSoundController;
    Ref<TowerSpawnAllyController> towerSpawnAllyController;  // none for those who were called in

    // A new life, in one of two ways. Whoever is called in guards the place where it stands.
    void InitFromTower(const Tower& row, TowerSpawnAllyController& barracks);
    void InitFromHero(const Hero& row, float parameterScale, float lifeTime);

    void OnHitEnemy() { OnHitEnemyEvent(); }
    void EndOfLifeTime();
    void OnFadeOutComplete();
    void Park();
    void TurnOnCollider();
    void TurnOffCollider();
    void OnTap() override;

    void ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage) override;
    void RestoreHealth() override;
    void IncreaseHealth(int hpAmount) override;
    int GetCurHp() const override;
    int GetMaxHp() const override;
    void Dead() override;  // it still lies on the field
    void ReturnPool(float delayTime) override;

    float GetRangerRange() const override { return CurrentAttackRangeMax; }
    float GetMeleeRange() const override;
    float GetAttackRangeMin() const override { return AttackRangeMin; }
    int GetCriticalStrikeChance() const override { return CriticalStrikeChange; }
    int GetDodgeChance() const override { return CurrentDodgeChance; }
    int GetIgnoreArmorChance() const override { return CurrentIgnoreArmorChance; }
    float GetSpeed() const override;
    bool IsRanger() const override;
    bool IsSoldier() const override { return true; }
    IAnimationController* GetAnimationController() const override;
    void DoRangeAttack() override;
    float GetAtkCooldownDuration() const override;
    Vector3 GetAssignedPosition() const override;
    void SetAssignedPosition(const Vector3& assignedPos) override;
    float GetDieDuration() const override { return 2; }
    EntityFSMController* GetFSMController() override;  // none while it is dead

protected:
    void OnCreate() override;

private:
    void Appear();

    Ref<Collider> collider;
    std::shared_ptr<EntityFSMController> allyFsmController;
};

}  // namespace varnholt
