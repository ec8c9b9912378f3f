// What heroes and pets do: strike and shoot, take hits and recover, walk where they are sent. Their state
// machine says when. Buffs change what their row gives.
#pragma once

#include "heroes/HeroModel.h"
#include "runtime/time/Countdown.h"
#include "towers/TowerAttack.h"
#include "units/CharacterAnimation.h"
#include "units/CharacterHealth.h"

namespace varnholt {

class HeroController : public CharacterController {
public:
    Ref<HeroModel> heroModel;
};

class HeroAttackController : public HeroController {
public:
    BuffKeys increaseAttackSpeedBuffKeys{"IncreaseAttackSpeed"},
        increasePhysicsDamageBuffKeys{"IncreaseDamagePhysics"},
        increaseMagicDamageBuffKeys{"IncreaseDamageMagic"},
        increaseAttackPercentBuffKey{"BuffAttackByPercentage", "PetAttackByPercentage"},
        increaseAttackRangePercentBuffKey{"BuffAttackRangeByPercentage"};

    std::vector<BulletParameter> bulletParametersInOneTurn;  // of heroes that shoot; they share the damage
    int attackFrame = 1;                                     // blows in one animation; each deals its part

    float CurrentAttackRangeMax = 0;                                      // world units
    float CooldownTime = 0;                                               // seconds
    int OriginCriticalStrikeChance = 0, CurrentCriticalStrikeChance = 0;  // percent
    int atkPhysicsMin = 0, atkPhysicsMax = 0, atkMagicMin = 0, atkMagicMax = 0;

    void DamageToEnemy(EnemyModel& enemy);  // one blow
    void PrepareToRangeAttack();            // one volley

    void Initialize() override;
    void OnAppear() override;

private:
    void HeroModel_OnHitEnemyEvent();
    Routine Shoot(BulletParameter shot);
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    int Raised(int value, const BuffKeys& pointBuffKeys) const;
};

class HeroHealthController : public CharacterHealth {
public:
    OrderedEventDispatcher onAppearEvent;  // its armour is that of its row again: skills add theirs
    BuffKeys increaseArmorPhysicsBuffKeys{"IncreaseArmorPhysics"},
        increaseArmorMagicBuffKeys{"IncreaseArmorMagic"},
        increaseArmorByPercentageBuffKeys{"BuffDeffenseByPercentage"}, buffHpKeys{"BuffHpByPercentage"};

    void ChangeHealth(int physicsAttackDamage, int magicAttackDamage);
    void UpdateHealthView() override;

    void Initialize() override;
    void OnAppear() override;
    void OnDead() override { ReturnHealthBar(); }
    void OnReturnPool() override { ReturnHealthBar(); }

protected:
    void OnFrame() override;

private:
    float MostArmor() const override { return 0.99f; }
    void OnBuffValueChanged(std::string_view buffKey, bool added);

    HeroModel& Hero() const { return static_cast<HeroModel&>(*characterModel); }
    Countdown untilRegen;
};

class HeroMovementController : public HeroController {
public:
    BuffKeys increaseMovementSpeedBuffKeys{"IncreaseMovementSpeed"};

    Vector3 assignedPosition;  // where it stands guard
    float speed = 0;           // px a second

    bool isMoving() const;

    void Initialize() override;
    void OnAppear() override;

protected:
    void OnStart() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    void Instance_onHeroMoveToAssignedPosition(int heroID, Vector2 targetPosition);
};

class HeroAnimationController : public HeroController, public CharacterAnimation {
public:
    void Initialize() override { Show(*heroModel); }
};

class PetComponent : public CustomComponent {};  // a name in templates, without any work

}  // namespace varnholt
