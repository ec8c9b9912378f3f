// Granny Rumble. When she beats her carpets, the valley calls it thunder.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "heroes/HeroSkillAOE.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// She beats a thundercloud out of the air.
class Hero6Skill0 : public HeroActiveSkill<HeroSkillParameter_6_0> {
public:
    float animDuration = 1, delayTimeCastSkill = 0.5f, effectLifeTime = 1;
    Ref<SceneObject> skillObject;

private:
    void Attach() override {
        PlayerSkill::Attach();
        // Strike fetches the cloud by this object's name, so it has to be registered before the
        // first cast.
        SpawnBullet::Instance().InitExtendBullet(*skillObject);
        SpawnFX::InitFX(SpawnFX::EFFECT_ELECTRIC);
        SpawnFX::InitFX(SpawnFX::EFFECT_FADE_SCREEN);
    }
    void CastSkill(Vector2 place) override { Strike(place); }
    // With the defaults the screen darkens for 0.5 s, the wait lasts the same 0.5 s, and clearing
    // takes another 0.5 s, which fills the 1 s given to the effect. A delayTimeCastSkill of 0.8
    // would let the clearing run until 1.3 s, past the effect's end, so these two times have to be
    // changed together.
    Routine Strike(Vector2 place) {
        // About 0.39. Both fades get the same value, so that the clearing begins at the darkness
        // where the darkening stopped.
        constexpr float kDarkness = 100 / 255.f;
        co_await Perform(CharacterAnimation::animActiveSkill, animDuration);
        const Ref<EffectController> dark = SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_FADE_SCREEN);
        dark->Init(animDuration);
        dark->DoFadeIn(animDuration / 2, kDarkness);
        co_await Seconds{delayTimeCastSkill};
        dark->DoFadeOut(animDuration / 2, kDarkness);
        // The cloud bursts at the place that was ordered, wherever she stands herself. Damage and
        // stun travel together in this one call.
        SpawnBullet::Instance()
            .GetBulletByName<HeroSkillAOECommon>(skillObject->name, place)
            ->Init_DamageImmediately({.physicsDamage = param.physics_damage,
                                      .magicDamage = param.magic_damage,
                                      .aoeRange = InUnits(param.skill_range)},
                                     {std::string(BuffKeysToEnemy::STUN), 100, 100,
                                      InSeconds(param.stun_duration), DamageFXType::Electric},
                                     effectLifeTime);
        StartCooldown();
    }
};

// Up you get: heroes and pets hit harder when she is watching.
class Hero6Skill1 : public HeroSkill<HeroSkillParameter_6_1, FromFirstWaveOn<AutomaticSkill>> {
public:
    float animDuration = 0.8f;

private:
    void Attach() override { SpawnFX::InitFX("UpYouGet"); }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_0, animDuration);
        Rest();
        // One length for both the buff and its effect, so that what is seen on a unit ends
        // together with the bonus.
        const float seconds = InSeconds(param.duration);
        // The list is read after the animation, so a hero who joined during it is served as well.
        // Allies that are not heroes get neither the buff nor the effect.
        for (CharacterModel* unit : GameData::Instance().ListActiveAlly) {
            if (!unit->IsHero()) continue;
            unit->buffsHolder->AddEffect("BuffAttackByPercentage",
                                         {true, float(param.percent_attack_damage_bonus), seconds});
            SpawnFX::Instance().GetEffect("UpYouGet").Init(seconds, unit->transform());
        }
    }
};

// A blow of hers brings the thunder down.
class Hero6Skill2 : public HeroSkill<HeroSkillParameter_6_2, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.8f, delayTimeCastSkill = 0.4f, effectLifeTime = 0.5f;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::HERO_LANDING_THUNDER);
        // Her own hits are the trigger: each one asks TryToCast.
        heroModel->OnHitEnemyEvent.Add(*this, &Hero6Skill2::TryToCast);
    }
    bool IsNeeded() override { return heroModel->IsEmptySpecialState(); }
    Routine CastSkill() override {
        // Not awaited, so the delay below runs alongside the animation. By default the thunder
        // falls 0.4 s into a movement of 0.8 s.
        heroModel->Perform(CharacterAnimation::animPassiveSkill_1, animDuration);
        // Called before the wait, so that hits landing during the delay meet a skill that is
        // already resting.
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // The blow lands around where she is after the wait, not where she stood when the cast
        // began.
        DamageAround({.physicsDamage = param.physics_damage, .magicDamage = param.magic_damage},
                     param.aoe_range);
        SpawnFX::Instance()
            .GetEffect(SpawnFX::HERO_LANDING_THUNDER)
            .Init(effectLifeTime, transform().Position());
    }
};

// Swats all fliers in reach.
class Hero6Skill3 : public HeroSkill<HeroSkillParameter_6_3, FromFirstWaveOn<AutomaticSkill>> {
public:
    float animDuration = 0.7f, delayTimeCastSkill = 0.3f, effectLifeTime = 0.5f;

private:
    void Attach() override { SpawnFX::InitFX(SpawnFX::HERO_AIR_THUNDER); }
    Routine CastSkill() override {
        // The rest begins before the search, so an empty sky costs it too.
        Rest();
        // The same description serves twice: its aoeRange bounds the search, and its damage is
        // then dealt to the fliers one by one.
        const CommonAttackDamage blow{.targetType = {.isAir = true},
                                      .physicsDamage = param.physics_damage,
                                      .magicDamage = param.magic_damage,
                                      .aoeRange = InUnits(param.skill_range)};
        GameTools::GetListFlyingEnemiesInRange(transform().Position(), blow, fliers);
        if (fliers.empty()) co_return;
        co_await Perform(CharacterAnimation::animPassiveSkill_2, animDuration);
        co_await Seconds{delayTimeCastSkill};
        // The list was filled before the animation. Fliers that have become invalid since are
        // passed over, and those that arrived later are not hit.
        for (EnemyModel* flier : fliers) {
            if (!GameTools::IsValidEnemy(flier)) continue;
            SpawnFX::Instance()
                .GetEffect(SpawnFX::HERO_AIR_THUNDER)
                .Init(effectLifeTime, *flier->effectController->centerPosition);
            flier->ProcessDamage(DamageType::Range, blow);
        }
    }

    std::vector<EnemyModel*> fliers;
};

// The lists name the public fields of each skill. Working state such as fliers stays out.
COMPONENT(Hero6Skill0) { FIELDS(animDuration, delayTimeCastSkill, effectLifeTime, skillObject); }
COMPONENT(Hero6Skill1) { FIELDS(animDuration); }
COMPONENT(Hero6Skill2) { FIELDS(animDuration, delayTimeCastSkill, effectLifeTime); }
COMPONENT(Hero6Skill3) { FIELDS(animDuration, delayTimeCastSkill, effectLifeTime); }

}  // namespace varnholt
