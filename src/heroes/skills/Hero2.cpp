// Sir Humbert Pott, knighted for his stew.
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/Effects.h"

namespace varnholt {

// Calls kitchen hands to the front.
class Hero2Skill0 : public HeroActiveSkill<HeroSkillParameter_2_0> {
    // The pool is filled and the helpers are called under this same number, so the two cannot
    // drift apart.
    static constexpr int kKitchenHand = 102;

    void Attach() override {
        PlayerSkill::Attach();
        SpawnAlly::Instance().PushAlliesToPool(kKitchenHand, kKitchenHand, param.number_clone);
        SpawnFX::InitFX("HumbertCall");
    }

    // The chosen point goes through LineManager first, and the helpers line up around its answer,
    // not around the point itself.
    void CastSkill(Vector2 place) override { CreateClones(LineManager::Current->GetPlaceForHelper(place)); }
    Routine CreateClones(Vector2 place) {
        constexpr float kGong = 0.5f, kElbowRoom = 0.6f;
        if (!heroModel->IsEmptySpecialState()) co_await NextFrame{};
        Log::Info("Hero 2 Cast Skill 0");
        GameData::Instance().PlayerKnowHowToUseSkill = true;
        for (int i = 0; i < param.number_clone; ++i) {
            // Spreads them evenly about the place: three stand at -0.6, 0 and 0.6, two at -0.3 and
            // 0.3, and one exactly on it. The count is made a float before halving, or an even
            // number would stand off centre.
            const float aside = kElbowRoom * (float(i) - float(param.number_clone - 1) / 2);
            CallHelper(kKitchenHand, place + Vector2{aside, 0}, param.parameter_Scale, param.duration);
        }
        SpawnFX::Instance()
            .GetEffect("HumbertCall")
            .Init(1, *heroModel->heroHealthController->healthBarPosition);
        // Starts only once the helpers are on the field, not when the skill is asked for.
        StartCooldown();
        heroModel->Perform(CharacterAnimation::animActiveSkill, kGong);
    }
};

// When he is hurt he shuts his visor.
class Hero2Skill1 : public HeroSkill<HeroSkillParameter_2_1, CooldownSkill> {
public:
    float animationTime = 0.9f;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_1);
        // Each hit he takes is a chance to cast; nothing else in this class starts the skill.
        heroModel->OnBeHitEvent.Add(*this, &Hero2Skill1::TryToCast);
    }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_0, animationTime);
        Rest();
        // One time serves both the armour and the glow, so the glow shows how long the armour
        // lasts.
        const float seconds = InSeconds(param.duration);
        heroModel->buffsHolder->AddEffect("IncreaseArmorPhysics", {true, AsPart(param.armorBonus), seconds});
        SpawnFX::ShowOn(*heroModel, SpawnFX::EFFECT_HEAL_1, seconds);
    }
};

// One blow in so many lands twice.
class Hero2Skill2 : public HeroSkill<HeroSkillParameter_2_2> {
    void Attach() override { heroModel->OnHitEnemyEvent.Add(*this, &Hero2Skill2::HeroModel_OnHitEnemyEvent); }
    void HeroModel_OnHitEnemyEvent() {
        // With count_crit at 4, three blows pass, the fourth lands twice, and the count begins
        // again.
        if (++currentAttackCount != param.count_crit) return;
        // Set back before the target is looked at, so a lucky blow whose enemy is already gone is
        // used up and not saved.
        currentAttackCount = 0;
        const Ref<EnemyModel> enemy = heroModel->GetCurrentTarget();
        if (!enemy) return;
        heroModel->heroAttackController->DamageToEnemy(*enemy);
        enemy->effectController->PlayDamageFX(DamageFXType::Critical, 2);
    }

    int currentAttackCount = 0;
};

// He comes down with the very large pan, and whoever stands near sees stars.
class Hero2Skill3 : public HeroSkill<HeroSkillParameter_2_3, CooldownSkill> {
public:
    float animationTime = 2.5f;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::GROUND_STOMP);
        // The skill runs in two halves. A hit on an enemy tries the cast, which only plays the
        // swing; the damage waits for OnSpecialStateEvent, so the pan and the stars come together.
        heroModel->OnHitEnemyEvent.Add(*this, &Hero2Skill3::TryToCast);
        heroModel->OnSpecialStateEvent.Add(*this, &Hero2Skill3::DamageWithAOE);
    }
    Routine CastSkill() override { return Perform(CharacterAnimation::animPassiveSkill_2, animationTime); }
    void DamageWithAOE() {
        constexpr float kStomp = 2;
        DamageAround({.physicsDamage = param.damage}, param.aoeRange,
                     {"Slow", 100, param.slow_value, InSeconds(param.slow_duration), DamageFXType::Stun});
        SpawnFX::Instance().GetEffect(SpawnFX::GROUND_STOMP).Init(kStomp, Vector2(transform().Position()));
        // The rest starts with the blow and not with the swing. CastSkill itself never calls Rest,
        // so this line must stay.
        Rest();
    }
};

COMPONENT(Hero2Skill0) {}
COMPONENT(Hero2Skill1) { FIELDS(animationTime); }
COMPONENT(Hero2Skill2) {}
COMPONENT(Hero2Skill3) { FIELDS(animationTime); }

}  // namespace varnholt
