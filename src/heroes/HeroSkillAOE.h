// What a skill leaves on the map to strike everybody around it. Its template is one of the bullets (SpawnBullet),
// extends FXs/effect and has a DamageToAOERange; a trap also has a collider that touches "Enemy".
//
//     auto& trap = *SpawnBullet::Instance().GetBulletByName<HeroSkillAOECommon>("Hero7Skill1Trap", place);
//     trap.Init_DamageOnTrap(damage, stun, 10, "TimerBombExplosion", 1);
#pragma once

#include "runtime/time/Countdown.h"
#include "units/AreaDamage.h"

namespace runtime {
class WorldText;
}

namespace varnholt {

// The seconds that are left, for everybody to see.
class TimerBombCountdown : public Component {
public:
    Ref<WorldText> text;
    bool intType = false;    // 3 while less than three seconds are left
    bool floatType = false;  // 2.5

    void Init(float duration);
    bool IsCountDownReachZero() const { return left.IsOver(); }
    void FinishCountDown();

protected:
    void OnFrame() override;

private:
    Countdown left;
    bool startCountDown = false;
};

class HeroSkillAOECommon : public CustomComponent {
public:
    // Of the damage only its amounts and its area count. All times are in seconds.
    void Init_DamageImmediately(const CommonAttackDamage& damage, const EffectAttack& effect,
                                float effectLifeTime);
    // Somebody on the ground must step on it, within `duration`.
    void Init_DamageOnTrap(const CommonAttackDamage& damage, const EffectAttack& effect, float duration,
                           const std::string& effectName, float effectDuration);
    void Init_DamgeAfterTime(const CommonAttackDamage& damage, float countdownTime,
                             const std::string& effectName, float effectDuration);

    void DamageWithAOE();
    void CastEffect() const;
    void ReturnPool();

protected:
    void OnTriggerEnter(Collider& other) override;

private:
    void Prepare(const CommonAttackDamage& damage, const EffectAttack& effect,
                 const std::string& newEffectName, float newEffectDuration);
    void Burst();

    CommonAttackDamage commonAttackDamageSender;
    EffectAttack effectAttackSender;  // of the next strike; those after it have none
    std::string effectName;
    float effectDuration = 0;
};

}  // namespace varnholt
