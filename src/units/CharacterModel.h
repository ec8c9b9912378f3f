// The base of all friendly units: heroes, pets, soldiers. It steps their state machine and knows what is in
// their reach. Distances are in world units, times in seconds, chances in percent.
#pragma once

#include "app/CustomComponent.h"
#include "units/BuffsHolder.h"
#include "units/CommonAttackDamage.h"
#include "units/StateMachine.h"

namespace runtime {
class BoxCollider;
}

namespace varnholt {

class CharacterController;

// What the states play on a friendly unit.
class IAnimationController {
public:
    virtual ~IAnimationController() = default;
    virtual void ToRunState() = 0;
    virtual void ToIdleState() = 0;
    virtual void ToMeleeAttackState() = 0;
    virtual void ToRangeAttackState() = 0;
    virtual void ToDieState() = 0;
    virtual void ToAppearState() = 0;
    virtual bool ContainAppearAnim() = 0;
    virtual void ToPlayState() = 0;  // an idle flourish
    virtual void ToSpecialState(const std::string& animationName, float duration) = 0;
};

// Which enemies a unit can fight without leaving its post. For searches among many: it asks the unit once.
struct CombatReach {
    Vector3 post;
    float sqMelee = 0, sqRanger = -1;  // below 0: it does not shoot
    bool canAttackAir = false;

    bool IsInMeleeRange(const EnemyModel& enemy) const;
    bool IsInRangerRange(const EnemyModel& enemy) const;
};

class CharacterModel : public CustomComponent {
public:
    bool IsAlive = false;                              // takes part in the battle
    bool IsSpecialState = false;                       // performs a skill
    bool IsInvisible = false;                          // enemies do not choose it
    EntityStateEnum curState = EntityStateEnum::None;  // after the machine's last step
    Vector3 attackSpot;                                // where it went last to strike somebody
    Ref<varnholt::BuffsHolder> buffsHolder;

    virtual void ProcessDamage(DamageType, const CommonAttackDamage&) {}
    virtual void ChangeHealth(int /*damagePhysics*/, int /*damageMagic*/, int /*criticalStrikeChance*/) {}
    virtual void RestoreHealth() {}
    virtual void IncreaseHealth(int /*hpAmount*/) {}
    virtual int GetCurHp() const { return 0; }
    virtual int GetMaxHp() const { return 1; }
    virtual void Dead() {}
    virtual void ReturnPool(float /*delayTime*/) {}

    virtual void AddTarget(EnemyModel* enemy);  // none clears it
    virtual EnemyModel* GetCurrentTarget() const;
    virtual bool CanAttackAirEnemy() const { return false; }
    virtual float GetRangerRange() const { return 1; }
    virtual float GetMeleeRange() const { return 1; }      // around the post
    virtual float GetAttackRangeMin() const { return 0; }  // between it and the enemy's body when it strikes
    virtual int GetCriticalStrikeChance() const { return 0; }
    virtual int GetDodgeChance() const { return 0; }
    virtual int GetIgnoreArmorChance() const { return 0; }
    virtual float GetSpeed() const { return 0; }  // px a second
    virtual bool IsRanger() const { return false; }
    virtual bool IsHero() const { return false; }     // or his pet
    virtual bool IsSoldier() const { return false; }  // or a helper that somebody called

    virtual IAnimationController* GetAnimationController() const { return nullptr; }
    virtual void DoRangeAttack() {}
    virtual void DoMeleeAttack() {}
    virtual float GetAtkCooldownDuration() const { return 1; }
    virtual float GetShortIdleDuration() const { return 2; }    // after a fight
    virtual Vector3 GetAssignedPosition() const { return {}; }  // its post
    virtual void SetAssignedPosition(const Vector3& /*assignedPos*/) {}
    virtual float GetDieDuration() const { return 1; }
    virtual EntityFSMController* GetFSMController() { return nullptr; }

    // Of the next special state; see also Perform.
    void SetSpecialStateDuration(float duration) { specialStateDuration = duration; }
    float GetSpecialStateDuration() const { return specialStateDuration; }
    void SetSpecialStateAnimationName(const std::string& animationName) {
        specialStateAnimationName = animationName;
    }
    const std::string& GetSpecialStateAnimationName() const { return specialStateAnimationName; }

    CombatReach GetReach() const;
    bool IsInMeleeRange(const EnemyModel* enemy) const { return enemy && GetReach().IsInMeleeRange(*enemy); }
    bool IsInRangerRange(const EnemyModel* enemy) const {
        return enemy && GetReach().IsInRangerRange(*enemy);
    }
    bool IsInMeleeActionRange(const EnemyModel* enemy) const;  // from where it stands: a blow would land now
    bool IsMeleeAttacking();
    bool IsEmptySpecialState();  // it does not perform a skill
    // Puts it into its special state for so many seconds. Answers whether it could leave what it did.
    bool Perform(const std::string& animationName, float seconds);
    void LookAtEnemy();  // turns to its target
    void LookAt(const Vector3& place);
    float GetCharacterHeight();

protected:
    void OnFrame() final;
    void InitializeControllers();  // finds the components that make up the unit, once
    void TellControllers(void (CharacterController::*hook)()) const;

private:
    std::vector<CharacterController*> controllers;
    Ref<EnemyModel> currentTarget;
    float specialStateDuration = 1;
    std::string specialStateAnimationName;
    Ref<BoxCollider> boxCollider;
};

}  // namespace varnholt
