#pragma once

#include "units/CharacterModel.h"

namespace runtime {
class Animator;
}

namespace varnholt {

// Plays friendly units' states on the Animator of their figure.
class CharacterAnimation : public IAnimationController {
public:
    static inline const std::string animRun = "Run", animAttackMeLee = "MeleeAttack",
                                    animAttackRange = "RangeAttack", animDie = "Die", animIdle = "Idle",
                                    animPlay = "Play", animActiveSkill = "ActiveSkill",
                                    animPassiveSkill_0 = "Passive0", animPassiveSkill_1 = "Passive1",
                                    animPassiveSkill_2 = "Passive2";

    void ToRunState() override;
    void ToIdleState() override { Play(animIdle); }
    void ToMeleeAttackState() override { Play(animAttackMeLee); }
    void ToRangeAttackState() override { Play(animAttackRange); }
    void ToDieState() override { Play(animDie); }
    void ToAppearState() override { Play(animIdle); }
    bool ContainAppearAnim() override { return false; }
    void ToPlayState() override { Play(animPlay); }
    void ToSpecialState(const std::string& animationName, float /*duration*/) override {
        Play(animationName);
    }
    // Plays it if the unit just stands there. It changes nothing but the look.
    void Gesture(const std::string& state);

protected:
    void Show(CharacterModel& shown);  // to be called before anything is played
    void Play(const std::string& state);

    Ref<CharacterModel> unit;
    Ref<Animator> animator;
};

}  // namespace varnholt
