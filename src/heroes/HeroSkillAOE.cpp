/*
 * Carries a strike from a hero's skill to whoever is around an object on the map: at once, when an
 * enemy on the ground enters its collider, or after a delay. Each of the three ways in first
 * stores the damage through Prepare. The trap and the delayed strike end in Burst, which deals the
 * damage, shows the explosion and gives the object back to the bullet pool. The countdown beside
 * it only writes the seconds left and does not set off the strike.
 */
#include "heroes/HeroSkillAOE.h"

#include "app/GeneralVariable.h"
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Format.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"

namespace varnholt {

// --- the countdown ----------------------------------------------------------------------------------------

void TimerBombCountdown::Init(float duration) {
    left.Start(duration);
    startCountDown = true;
}

void TimerBombCountdown::FinishCountDown() {
    left.Finish();
    startCountDown = false;
}

void TimerBombCountdown::OnFrame() {
    if (!startCountDown || GameData::Instance().IsPause) return;
    // The fraction is cut off before 1 is added: 2.4 seconds left read as 3, and 0.4 as 1. With
    // both flags set, the decimal text is written last and stays.
    if (intType) text->SetText(std::to_string(int(left.Left()) + 1));
    if (floatType) text->SetText(Format("{0:f1}", left.Left()));
    startCountDown = !left.IsOver();
}

// --- the strike -------------------------------------------------------------------------------------------

void HeroSkillAOECommon::Prepare(const CommonAttackDamage& damage, const EffectAttack& effect,
                                 const std::string& newEffectName, float newEffectDuration) {
    // Builds a new record instead of copying the whole one, so fields other than these three fall
    // back to their defaults.
    commonAttackDamageSender = {.physicsDamage = damage.physicsDamage,
                                .magicDamage = damage.magicDamage,
                                .aoeRange = damage.aoeRange};
    effectAttackSender = effect;
    effectName = newEffectName;
    effectDuration = newEffectDuration;
}

void HeroSkillAOECommon::Init_DamageImmediately(const CommonAttackDamage& damage, const EffectAttack& effect,
                                                float effectLifeTime) {
    // Has to come before the strike, which reads what is stored here. The empty name keeps
    // CastEffect from showing anything.
    Prepare(damage, effect, "", 0);
    DamageWithAOE();
    Ensure<EffectController>().Init(effectLifeTime);
}

void HeroSkillAOECommon::Init_DamageOnTrap(const CommonAttackDamage& damage, const EffectAttack& effect,
                                           float duration, const std::string& newEffectName,
                                           float newEffectDuration) {
    Prepare(damage, effect, newEffectName, newEffectDuration);
    Ensure<EffectController>().Init(duration);
}

void HeroSkillAOECommon::Init_DamgeAfterTime(const CommonAttackDamage& damage, float countdownTime,
                                             const std::string& newEffectName, float newEffectDuration) {
    Prepare(damage, {}, newEffectName, newEffectDuration);
    if (auto* countdown = GetComponent<TimerBombCountdown>()) countdown->Init(countdownTime);
    // The strike hangs on this call alone, so a template without a TimerBombCountdown still bursts
    // on time.
    CustomInvoke(&HeroSkillAOECommon::Burst, countdownTime);
}

void HeroSkillAOECommon::OnTriggerEnter(Collider& other) {
    if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
    // Looked up only after the tag has matched, because the result is used without a null check:
    // whatever wears this tag needs an EnemyModel.
    const auto* enemy = other.GetComponent<EnemyModel>();
    if (!enemy->IsAir && !enemy->IsUnderground && !enemy->IsInTunnel) Burst();
}

void HeroSkillAOECommon::Burst() {
    // The pool comes last: CastEffect still reads this object's position.
    DamageWithAOE();
    CastEffect();
    ReturnPool();
}

void HeroSkillAOECommon::DamageWithAOE() {
    Ensure<DamageToAOERange>().CastDamage(DamageType::Range, commonAttackDamageSender,
                                          std::exchange(effectAttackSender, {}));
}

void HeroSkillAOECommon::CastEffect() const {
    if (!effectName.empty())
        SpawnFX::Instance().GetEffect(effectName).Init(effectDuration, Vector2(transform().Position()));
}

void HeroSkillAOECommon::ReturnPool() { SpawnBullet::Instance().Push(object()); }

COMPONENT(TimerBombCountdown) {
    FIELDS(text, intType, floatType);
    CALLS(FinishCountDown);
}
COMPONENT(HeroSkillAOECommon) {}

}  // namespace varnholt
