// What soldiers and those who were called in do: strike and shoot, take hits, walk, and a few tricks of their
// own. Their state machine says when.
#pragma once

#include "units/CharacterAnimation.h"
#include "units/CharacterHealth.h"
#include "units/RestingSkill.h"

namespace varnholt {

class AllyModel;

class AllyController : public CharacterController {
public:
    Ref<AllyModel> allyModel;
};

class AllyAttackController : public AllyController {
public:
    OrderedEventDispatcher OnAttack;  // after each blow
    BuffKeys increaseAttackSpeedBuffKeys{"IncreaseAttackSpeed"};
    BuffKeys increasePhysicsDamageBuffKeys{"IncreaseDamagePhysics"};

    int attackFrame = 1;  // blows in one animation; each deals its part
    Ref<Transform> gunPos;
    std::string bulletName;
    bool rangeAttack = false;  // it may shoot; for one life
    float cooldownTime = 0;

    void DamageToEnemy(EnemyModel& enemy);
    void PrepareToRangeAttack() { CreateBullet(); }

    void Initialize() override;
    void OnAppear() override;

private:
    void AllyModel_OnHitEnemyEvent();
    Routine CreateBullet();
    void OnBuffValueChanged(std::string_view buffKey, bool added);

    float ownCooldown = 0;  // while nothing hurries it
    int atkPhysicsMin = 0, atkPhysicsMax = 0;
};

class AllyHealthController : public CharacterHealth {
public:
    BuffKeys increaseDodgeRateBuffKeys{"IncreaseDodgeRate"};

    void ChangeHealth(DamageType damageType, const CommonAttackDamage& damageInfor);

    void OnAppear() override;
    void OnReturnPool() override { ReturnHealthBar(); }

private:
    float MostArmor() const override { return 0.95f; }
    bool ShouldIgnoreMeleeDamage() const;
    void ShowDodge() const;
};

class AllyMovementController : public AllyController {
public:
    BuffKeys increaseMovementSpeedBuffKeys{"IncreaseMovementSpeed"};

    Vector3 assignedPosition;  // where it stands guard
    float moveSpeed = 0;       // px a second

    void MoveToReadyPos(const Vector3& end);

    void Initialize() override;
    void OnAppear() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);
};

class AllyAnimationController : public AllyController, public CharacterAnimation {
public:
    static inline const std::string animDisappear = "Disappear", triggerAppear = "AppearTrigger";

    void ToAppearState() override;
    bool ContainAppearAnim() override;
    void ToPlayState() override { ToIdleState(); }
    void ToDieState() override { CharacterAnimation::ToDieState(); }
    void ToDisappearState() { Play(animDisappear); }

    void Initialize() override;
};

// Nobody notices it while it waits at its post.
class AllySkillInvisible : public AllyController {
public:
    bool changeAlphaWhenInvisible = false;

protected:
    void OnFrame() override;
};

// A blow that it deals now and then, once it has learnt it.
class AllySkillSlash : public RestingSkill<AllyController> {
public:
    std::string description;
    bool unLock = false;

    void Init(float duration, float cooldownTime, const std::string& description, bool isActiveAtStart);
    void TryToCastskill() { TryToCast(); }

    void OnReturnPool() override { unLock = false; }

private:
    bool IsAwake() const override;
    bool IsNeeded() override;
    Routine CastSkill() override;

    float duration = 0, cooldownTime = 0;  // seconds
};

}  // namespace varnholt
