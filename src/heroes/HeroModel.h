// The root of one hero, or of one hero's pet: a pet is a second HeroModel that belongs to its owner. Heroes
// come from SpawnAlly, stay on the map for the whole battle, and take a nap when they are beaten. Their
// numbers are in Parameters/hero_parameter.csv, by the level that the player has reached with them.
#pragma once

#include "app/Sheets.h"
#include "battle/TapTarget.h"
#include "data/Heroes.h"
#include "units/CharacterModel.h"
#include "units/TableUnits.h"

namespace runtime {
class Collider;
}

namespace varnholt {

class EffectController;
class HeroAnimationController;
class HeroAttackController;
class HeroHealthController;
class HeroMovementController;
class HeroSkillController;
class UnitSoundController;

class HeroModel : public CharacterModel, public TapTarget {
public:
    // Skills listen here. A blow that lands; a hit that was taken; an attack that begins; the moment of a
    // special state that counts.
    Event<> OnHitEnemyEvent, OnBeHitEvent, OnAttackEvent, OnSpecialStateEvent;

    int heroID = 0;                  // pets: 1000 + their owner's
    Ref<SceneObject> selectedImage;  // the ring on the ground while the player has chosen the hero
    Ref<Transform> dreams;           // above its head, also when it lies down
    Hero OriginalParameter;          // its row; of a pet the one that its sheet gives

    Ref<HeroMovementController> heroMovementController;
    Ref<HeroAttackController> heroAttackController;
    Ref<HeroHealthController> heroHealthController;
    Ref<HeroAnimationController> heroAnimationController;
    Ref<HeroSkillController> heroSkillController;
    Ref<UnitSoundController> unitSoundController;

    bool IsPet() const { return heroID >= 1000; }
    const varnholt::PetConfigData& PetConfigData() const;  // pets only
    HeroModel* PetOwner() const { return petOwner; }
    HeroModel* GetPet() const { return pet; }
    bool HavePet() const;
    bool IsPhysicsAttack() const;  // which of its damage buffs count
    bool IsMagicAttack() const;

    void ChooseHero();
    void UnChooseHero();
    void AddExp(int amountEXP);
    void Resurge();  // wakes up, as fresh as at the beginning
    void OnTap() override;

    void OnHitEnemy() { OnHitEnemyEvent(); }
    void OnSpecialState() { OnSpecialStateEvent(); }
    void OnBeHit() { OnBeHitEvent(); }
    void OnAttack() { OnAttackEvent(); }

    void ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage) override;
    void ChangeHealth(int damagePhysics, int damageMagic, int criticalStrikeChance) override;
    void RestoreHealth() override;  // also wakes it
    void IncreaseHealth(int hpAmount) override;
    int GetCurHp() const override;
    int GetMaxHp() const override;
    void Dead() override;
    void ReturnPool(float delayTime) override;

    bool CanAttackAirEnemy() const override;
    float GetRangerRange() const override;
    float GetMeleeRange() const override;
    float GetAttackRangeMin() const override;
    float GetSpeed() const override;
    bool IsHero() const override { return true; }
    bool IsRanger() const override { return OriginalParameter.attack_range_max > 100; }
    IAnimationController* GetAnimationController() const override;
    void DoRangeAttack() override;
    void DoMeleeAttack() override { OnAttackEvent(); }
    float GetAtkCooldownDuration() const override;
    Vector3 GetAssignedPosition() const override;
    void SetAssignedPosition(const Vector3& assignedPos) override;
    float GetDieDuration() const override { return InSeconds(OriginalParameter.respawn_time); }
    EntityFSMController* GetFSMController() override { return heroFsmController.get(); }

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void ReloadData();
    void SetParameter();
    void SummonPet();
    void EndNap();
    void SetColliderEnabled(bool on);
    void Instance_onChooseHero(int currentHeroID);
    void Instance_onUnChooseHero(int currentHeroID);

    Ref<Collider> collider;
    Ref<SceneObject> selectIndicator;
    Ref<EffectController> nap;
    Ref<HeroModel> petOwner, pet;
    std::shared_ptr<EntityFSMController> heroFsmController;
};

namespace GameTools {
bool IsPetHavingAtkState(const HeroModel& model);  // a pet that fights
}

}  // namespace varnholt
