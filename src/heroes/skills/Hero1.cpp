// Wren Farrow, who has never lost a letter.
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/MeteorController.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"

namespace varnholt {

// A thunderstorm by post.
class Hero1Skill0 : public HeroActiveSkill<HeroSkillParameter_1_0> {
public:
    // The template of the falling projectile. Attach registers it with the bullet pool, and Rain
    // asks for copies by its name.
    Ref<SceneObject> projectile;

private:
    void Attach() override {
        PlayerSkill::Attach();
        SpawnBullet::Instance().InitExtendBullet(*projectile);
        for (const std::string_view effect :
             {SpawnFX::LIGHTNING_PROJECTILE_SHADOW, SpawnFX::LIGHTNING_PROJECTILE_RANGE,
              SpawnFX::LIGHTNING_EXPLOSION, SpawnFX::EFFECT_FADE_SCREEN})
            SpawnFX::InitFX(effect);
    }

    // Returns at the first wait inside Rain, which then goes on by itself over the following
    // frames.
    void CastSkill(Vector2 place) override { Rain(place); }
    Routine Rain(Vector2 place) {
        constexpr float kMarker = 0.75f, kDarkness = 100 / 255.f;
        heroModel->heroAnimationController->Gesture(CharacterAnimation::animActiveSkill);
        SpawnFX::Instance().GetEffect(SpawnFX::LIGHTNING_PROJECTILE_RANGE).Init(kMarker, place);
        // Before the first wait, so the cooldown runs during the storm and not only after it.
        StartCooldown();

        // The duration is the time for one unit of height. With offsetHigh 6, a place at y = 1 and
        // 100 ms, the height is 5 and the fall takes 0.5 seconds.
        const float height = float(param.offsetHigh) - place.y, fall = InSeconds(param.duration) * height;
        // The whole storm, from the first delay to the end of the last fall. Eight projectiles 250
        // ms apart with a fall of 0.5 seconds make 2.5 seconds.
        const float fadeTime = fall + float(param.number_of_projectile) * InSeconds(param.delayTime);
        const Ref<EffectController> dark = SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_FADE_SCREEN);
        // Has to outlast the fading out below. With a fadeTime of 2.5 the screen effect gets 3.75
        // seconds; the loop ends after about 2, the wait adds 0.625 and the fading another 0.625,
        // which makes 3.25.
        dark->Init(1.5f * fadeTime);
        dark->DoFadeIn(0.5f * fadeTime, kDarkness);
        for (int i = 0; i < param.number_of_projectile; ++i) {
            // Waits before each projectile, the first one too, so the marker is seen before
            // anything falls.
            co_await Seconds{InSeconds(param.delayTime)};
            const float range = InUnits(param.range);
            // The scatter moves the start in both directions, and the point one height below moves
            // with it. A start 0.5 higher lies above a point 0.5 further up the map, so the hits
            // spread over a circle around the place.
            const Vector2 start =
                Vector2{place.x, float(param.offsetHigh)} + Random::InsideUnitCircle() * range;
            SpawnBullet::Instance()
                .GetBulletByName<MeteorController>(projectile->name, start)
                ->Init(param.damage, range, fall, height);
        }
        co_await Seconds{0.25f * fadeTime};
        dark->DoFadeOut(0.25f * fadeTime, kDarkness);
    }
};

// Raises the chance of a critical strike with each attack. It is counted from the origin value
// every time, so the bonus does not grow from one attack to the next.
class Hero1Skill1 : public HeroSkill<HeroSkillParameter_1_1> {
    void Attach() override { heroModel->OnAttackEvent.Add(*this, &Hero1Skill1::HeroModel_OnAttackEvent); }
    void HeroModel_OnAttackEvent() {
        HeroAttackController& attack = *heroModel->heroAttackController;
        attack.CurrentCriticalStrikeChance = attack.OriginCriticalStrikeChance + param.bonus_crit;
    }
};

// The post is leaving: she shoots faster for a while. Her shots call it.
class Hero1Skill2 : public HeroSkill<HeroSkillParameter_1_2, CooldownSkill> {
public:
    // Safe to call at every shot is not assumed here: TryToCast decides whether the skill is
    // rested.
    void AddBuffAttackSpeed() { TryToCast(); }

private:
    // Ready from the start of each life; only a rest still running can delay it.
    float FirstRest() const override { return 0; }
    Routine CastSkill() override {
        // The rest begins together with the buff. With a cooldown of 10 seconds and a duration of
        // 4, she shoots at her usual speed for 6 seconds in between.
        Rest();
        heroModel->buffsHolder->AddEffect(
            "IncreaseAttackSpeed", {true, float(param.attack_speed_increase), InSeconds(param.duration)});
        SpawnFX::Instance()
            .GetEffect("WrenHorn")
            .Init(1, *heroModel->heroHealthController->healthBarPosition);
        co_return;
    }
};

// Some arrows go out in several copies.
class Hero1Skill3 : public HeroSkill<HeroSkillParameter_1_3> {
public:
    Ref<Transform> gunPos;

private:
    void Attach() override {
        // Hero id and the number 1 name the bullet; GetForHero below has to ask for the same pair.
        SpawnBullet::Instance().InitBulletsFromHeroes(heroID, 1);
        heroModel->OnAttackEvent.Add(*this, &Hero1Skill3::HeroModel_OnAttackEvent);
    }
    void HeroModel_OnAttackEvent() {
        if (Random::Percent(param.chance_to_cast)) TryCastMultiProjectile();
    }
    void TryCastMultiProjectile() {
        // Searches as far as her longest attack reaches, measured from the hero and not from
        // gunPos.
        GameData::Instance().GetInRangeEnemies(heroModel->transform().Position(),
                                               InUnits(heroModel->OriginalParameter.attack_range_max),
                                               inRangeEnemies);
        // One copy for each enemy, up to the row's number: five projectiles and three enemies give
        // three copies. With nobody in range the loop below does nothing.
        const size_t copies = std::min(inRangeEnemies.size(), size_t(param.number_of_projectile));
        Log::Info("Cast multi arrow on " + std::to_string(copies) + " enemy ");
        const EffectAttack slow{"Slow", 100, param.slow_percent, InSeconds(param.slow_time),
                                DamageFXType::Slow};
        for (size_t i = 0; i < copies; ++i)
            SpawnBullet::Instance()
                .GetForHero(heroID, 1, gunPos->Position())
                ->InitFromHero(heroID, {.physicsDamage = param.damage}, inRangeEnemies[i], slow);
    }

    std::vector<EnemyModel*> inRangeEnemies;
};

COMPONENT(Hero1Skill0) { FIELDS(projectile); }
COMPONENT(Hero1Skill1) {}
COMPONENT(Hero1Skill2) { CALLS(AddBuffAttackSpeed); }
COMPONENT(Hero1Skill3) { FIELDS(gunPos); }

}  // namespace varnholt
