// What is seen and heard of an enemy, and what it leaves behind.
#pragma once

#include "enemies/EnemyController.h"
#include "runtime/audio/AudioClip.h"

namespace runtime {
class Animator;
class AudioSource;
}  // namespace runtime

namespace varnholt {

class EnemyAnimationController : public EnemyController {
public:
    static inline const std::string animRunRight = "Run-Right", animRunUp = "Run-Up",
                                    animRunDown = "Run-Down", animRunUnderground = "RunUnderground",
                                    animAttackMelee = "MeleeAttack", animAttackRange = "RangeAttack",
                                    animSpecialAttack = "SpecialAttack", animDie = "Die", animIdle = "Idle",
                                    animAppear = "Appear";

    void ToSpawnFromGroundState() { Play(animAppear); }
    void ToRunState(const std::string& name);  // one that it is in goes on
    void ToIdleState() { Play(animIdle); }
    void ToMeleeAttackState() { Play(animAttackMelee); }
    void ToRangeAttackState() { Play(animAttackRange); }
    void ToDieState();
    void ToSpecialAttackState() { Play(animSpecialAttack); }
    void TurnBack();

    void Initialize() override;
    void OnAppear() override;

private:
    void Play(const std::string& name);

    Ref<Animator> animator;
};

// The legs keep step with the ground.
class EnemyAnimationSpeedController : public EnemyController {
public:
    void Initialize() override;

protected:
    void OnFrame() override;

private:
    Ref<Animator> animator;
};

class EnemySoundController : public CustomComponent {
public:
    AudioClip appear, attack, skill, dead, tunnel;
    int playDeadSoundRate = 30;  // percent of deaths that are heard
    bool haveVibrateScreenOnAttack = false;

    void PlayAppear() { Play(appear); }
    void PlayAttack();
    void PlaySkill() { Play(skill); }
    void PlayDead();
    void PlayTunnel() { Play(tunnel); }

protected:
    void OnCreate() override;

private:
    void Play(const AudioClip& clip);

    Ref<AudioSource> audioSource;
};

// Whoever comes onto the field has been met: the guide tells about it from then on.
class EnemyFirstTimeAppear : public EnemyController {
public:
    void OnAppear() override;
};

class EnemyDropGemController : public EnemyController {
public:
    void TryDropDiamond();

    void OnAppear() override;

private:
    float dropGemPercent = 0;
    int dropGemAmountMin = 0, dropGemAmountMax = 0;
};

}  // namespace varnholt
