// Commodore Fizz, who sank his own ship with ginger beer.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// Salutes with the whole crate.
class Hero8Skill0 : public HeroActiveSkill<HeroSkillParameter_8_0> {
public:
    // The gap is waited before each bottle, the first included. Ten bottles therefore leave
    // between 0.08 s and 0.8 s after the mark appears.
    float animDuration = 1.1f, delayTimeToAttack = 0.4f, delayTimeBetweenMissile = 0.08f;
    Ref<SceneObject> missileTemplate;
    std::vector<Ref<Transform>> listGunBarrel;

private:
    void Attach() override {
        PlayerSkill::Attach();
        SpawnBullet::Instance().InitExtendBullet(*missileTemplate);
        SpawnFX::InitFX(SpawnFX::GROUND_AIMING_1);
    }
    void CastSkill(Vector2 place) override { Fire(place); }
    Routine Fire(Vector2 place) {
        // Has to cover the launches as well as the flight, so more projectiles or a longer
        // delayTimeBetweenMissile call for a longer mark.
        constexpr float kMark = 1.6f;  // the last bottle lands
        // The cooldown runs from the order, so the animation and the whole salute are part of it.
        StartCooldown();
        co_await Perform(CharacterAnimation::animActiveSkill, animDuration);
        co_await Seconds{delayTimeToAttack};
        SpawnFX::Instance().GetEffect(SpawnFX::GROUND_AIMING_1).Init(kMark, place);
        for (int i = 0; i < param.number_of_projectile; ++i) {
            co_await Seconds{delayTimeBetweenMissile};
            // A barrel is drawn anew for each bottle, so one may fire twice running. at() throws
            // on an index outside the list, so listGunBarrel needs at least one entry.
            const Ref<Transform>& barrel =
                listGunBarrel.at(size_t(Random::Range(0, int(listGunBarrel.size()))));
            // Whichever barrel fires, the bottle is sent to the same place, and the full damage of
            // the table goes with each one.
            SpawnBullet::Instance()
                .GetBulletByName(missileTemplate->name, barrel->Position())
                ->InitFromHero(heroID,
                               {.physicsDamage = param.physics_damage,
                                .magicDamage = param.magic_damage,
                                .aoeRange = InUnits(param.skill_range)},
                               place);
        }
    }
};

// Too close! A cork from the hip sends them back a long way.
class Hero8Skill1 : public HeroSkill<HeroSkillParameter_8_1, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.6f, delayTimeCastSkill = 0.25f, knockBackDuration = 0.4f;

private:
    float FirstRest() const override { return 0.5f; }
    void Attach() override {
        SpawnFX::InitFX("FizzPop");
        heroModel->OnHitEnemyEvent.Add(*this, &Hero8Skill1::TryToCast);
    }
    bool IsNeeded() override { return heroModel->IsEmptySpecialState(); }
    Routine CastSkill() override {
        // Not awaited: the delay runs during the animation, and by default the cork goes off 0.25
        // s into it.
        heroModel->Perform(CharacterAnimation::animPassiveSkill_0, animDuration);
        Rest();
        // Without this, a cast that finds no target would go on with the enemies of the last one.
        // With it, such a cast hits nobody.
        listNearbyEnemies.clear();
        // The circle is drawn around the target and not around him, so enemies behind it are
        // caught too.
        if (const EnemyModel* enemy = heroModel->GetCurrentTarget())
            GameTools::GetListEnemiesInRange(enemy->transform().Position(),
                                             {.aoeRange = InUnits(param.skill_range)}, listNearbyEnemies);
        co_await Seconds{delayTimeCastSkill};
        // The list is older than the delay, so the filter comes after it. Bosses and enemies in a
        // tunnel drop out here, before the hits, and so get neither damage nor push.
        std::erase_if(listNearbyEnemies, [](const EnemyModel* enemy) {
            return !GameTools::IsValidEnemy(enemy) || enemy->OriginalParameter.isBoss || enemy->IsInTunnel;
        });
        for (EnemyModel* enemy : listNearbyEnemies) Hit(*enemy);
        // Distance over time: 2 units in 0.4 s make a speed of 5.
        const float speed = InUnits(param.knock_back_distance) / knockBackDuration;
        // The last step is cut to what is left. In steady frames of 0.15 s the steps last 0.15,
        // 0.15 and 0.1 s, which is 0.4 s in all, so the push covers the table's distance without
        // overshooting.
        for (float left = knockBackDuration; left > 0; left -= Clock::DeltaTime()) {
            for (EnemyModel* enemy : listNearbyEnemies)
                GameTools::PushBack(*enemy, speed * std::min(left, Clock::DeltaTime()));
            co_await NextFrame{};
        }
    }
    void Hit(EnemyModel& enemy) const {
        constexpr float kPop = 0.4f;
        SpawnFX::Instance().GetEffect("FizzPop").Init(kPop, *enemy.effectController->centerPosition);
        enemy.ProcessDamage(DamageType::Range,
                            {.physicsDamage = param.physics_damage, .magicDamage = param.magic_damage},
                            {std::string(BuffKeysToEnemy::DECREASE_ATTACK_BY_PERCENTAGE), 100,
                             param.attack_damage_decrease_percentage, InSeconds(param.duration)});
        // The damage may have finished the enemy, and then it must not be put into a new state.
        if (!GameTools::IsValidEnemy(&enemy)) return;
        // The length is set before the state is entered, and equals the push, so that the enemy is
        // held for as long as it slides.
        enemy.SetSpecialStateDuration(knockBackDuration);
        enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    }

    std::vector<EnemyModel*> listNearbyEnemies;  // of whoever was too close
};

// Somebody near him must sneeze.
class Hero8Skill2 : public HeroSkill<HeroSkillParameter_8_2, FromFirstWaveOn<AutomaticSkill>> {
public:
    float animDuration = 0.8f, delayTimeCastSkill = 0.45f;

private:
    float FirstRest() const override { return 0.6f; }
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_STUN);
        SpawnFX::InitFX("Sneeze");
    }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_1, animDuration);
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // There is no damage in it, just a range. It bounds the search and then goes along with
        // the stun, because the effect is delivered through ProcessDamage.
        const CommonAttackDamage powder{.aoeRange = InUnits(param.skill_range)};
        // Chosen after the delay, so nobody has to be checked again before the stun. With no one
        // in range the rest has been spent all the same.
        EnemyModel* enemy = GameTools::GetRandomEnemyInRange(transform().Position(), powder);
        if (!enemy) co_return;
        const float seconds = InSeconds(param.duration);
        enemy->ProcessDamage(DamageType::Range, powder,
                             {std::string(BuffKeysToEnemy::STUN), 100, 100, seconds, DamageFXType::Stun});
        SpawnFX::Instance().GetEffect("Sneeze").Init(1, *enemy->effectController->centerPosition);
    }
};

// He looks through his spyglass.
class Hero8Skill3 : public HeroSkill<HeroSkillParameter_8_3> {
    // A hero's buffs are forgotten when he comes into the battle.
    void BeginLife() override { CustomInvoke(&Hero8Skill3::BuffAttackRange, 1); }
    // The bonus is given with Buff::kForGood instead of a length from the table.
    void BuffAttackRange() {
        heroModel->buffsHolder->AddEffect("BuffAttackRangeByPercentage",
                                          {true, float(param.attack_range_bonus_percentage), Buff::kForGood});
    }
};

// The public fields by name. listNearbyEnemies is working state of the second skill and is left
// out.
COMPONENT(Hero8Skill0) {
    FIELDS(animDuration, delayTimeToAttack, delayTimeBetweenMissile, missileTemplate, listGunBarrel);
}
COMPONENT(Hero8Skill1) { FIELDS(animDuration, delayTimeCastSkill, knockBackDuration); }
COMPONENT(Hero8Skill2) { FIELDS(animDuration, delayTimeCastSkill); }
COMPONENT(Hero8Skill3) {}

}  // namespace varnholt
