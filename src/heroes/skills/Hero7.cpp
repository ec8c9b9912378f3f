// Miss Soot: in through the window, out through the floor.
#include <cmath>

#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "heroes/HeroSkillAOE.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/physics/Physics.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

constexpr float kBang = 1;  // seconds that an explosion is seen

// Suddenly there! Plate or no plate.
class Hero7Skill0 : public HeroActiveSkill<HeroSkillParameter_7_0> {
public:
    // By default the scratches begin after 0.5 s and follow each other by 0.12 s, so the third
    // wait ends at 0.5 + 3 * 0.12 = 0.86 s, inside the 1 s animation. More scratches or longer
    // gaps can outlast it.
    float animDuration = 1, delayTimeToAttack = 0.5f, delayTimeBetweenAttackFrame = 0.12f;
    int attackFrame = 3;

private:
    void Attach() override {
        constexpr int kCrowd = 10;
        PlayerSkill::Attach();
        SpawnFX::InitFX(SpawnFX::EFFECT_BLOOD_SPREAD, kCrowd);
        for (const char* effect : {"SootPuff", "SootWindow", "SootScratch"}) SpawnFX::InitFX(effect);
    }
    void CastSkill(Vector2 place) override { Blink(place); }
    Routine Blink(Vector2 place) {
        // A special state gets one frame and no more. She jumps after that, whether or not the
        // state is over.
        if (!heroModel->IsEmptySpecialState()) co_await NextFrame{};
        // This has to come before SetPosition, or the puff would appear at the new place instead
        // of the one she left.
        ShowAt("SootPuff", heroModel->transform().Position());
        ShowAt("SootWindow", place);
        // Whatever she walked to no longer counts.
        Tween::StopAll(heroModel->transform());
        heroModel->transform().SetPosition(place);
        // The state machine is told the same place as the transform, so that both agree on where
        // she now belongs.
        heroModel->GetFSMController()->OnInput(StateInputType::UserAssignPosition, Vector3(place));
        // The Constable never sees her walk if she scratches at once.
        if (HeroModel* pet = heroModel->GetPet())
            pet->GetFSMController()->OnInput(StateInputType::ThePetOwnerIsMoving);
        // Started before Scratch, so a jump to an empty place costs the cooldown as well.
        StartCooldown();
        Scratch();
    }
    Routine Scratch() {
        constexpr float kFluff = 0.33f;
        const float range = InUnits(param.skill_range);
        // This list decides whether she scratches at all and who bleeds at the end. DamageAround
        // is not given it, so the damage does not depend on who was here at the start.
        GameTools::GetListEnemiesInRange(transform().Position(), {.aoeRange = range}, enemies);
        Log::Info(enemies.empty() ? "khong co enemy!" : "co enemy!");
        if (enemies.empty()) co_return;
        heroModel->Perform(CharacterAnimation::animActiveSkill, animDuration);
        co_await Seconds{delayTimeToAttack};
        for (int i = 0; i < attackFrame; ++i) {
            ShowAt("SootScratch", transform().Position());
            // The table's damage is split over the scratches: 90 with an attackFrame of 3 makes 30
            // each time. With an attackFrame of 0 the loop does not run, so the division is not
            // reached.
            DamageAround({.physicsDamage = param.physics_damage / attackFrame,
                          .magicDamage = param.magic_damage / attackFrame,
                          .isIgnoreArmor = true,
                          .isNotPlayIgnoreArmorEffect = true},
                         param.skill_range);
            co_await Seconds{delayTimeBetweenAttackFrame};
        }
        // Some of those who stood here may have been switched off by now, and they get no blood.
        for (EnemyModel* enemy : enemies)
            if (enemy->object().IsActive())
                SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_BLOOD_SPREAD).Init(kFluff, enemy->transform());
    }
    static void ShowAt(std::string_view effect, Vector2 place) {
        constexpr float kSeconds = 0.6f;
        SpawnFX::Instance().GetEffect(effect).Init(kSeconds, place);
    }

    std::vector<EnemyModel*> enemies;  // who stood there when she came
};

// Badly hurt, she skips back and strews drawing pins.
class Hero7Skill1 : public HeroSkill<HeroSkillParameter_7_1, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.7f, delayTimeCastSkill = 0.3f;
    Ref<SceneObject> skillObject;

private:
    void Attach() override {
        SpawnBullet::Instance().InitExtendBullet(*skillObject);
        SpawnFX::InitFX("PinsPrick");
        // Being hit is what makes her try. IsNeeded then decides with the table's health
        // percentage.
        heroModel->OnBeHitEvent.Add(*this, &Hero7Skill1::TryToCast);
    }
    bool IsNeeded() override { return IsInThreatenState(param.percent_health_activate); }
    Routine CastSkill() override {
        const Ref<EnemyModel> enemy = heroModel->GetCurrentTarget();
        heroModel->Perform(CharacterAnimation::animPassiveSkill_0, animDuration);
        Rest();
        const Vector3 place = StepBack(enemy->transform().Position());
        // The slide lasts as long as the animation, so that she arrives as the skip ends.
        Tween::Move(heroModel->transform(), place, animDuration).SetEase(Ease::Linear);
        // The assigned position is the end point from the start, while the tween is still on its
        // way there.
        heroModel->SetAssignedPosition(place);
        // Nobody fights her any more, nor she them.
        if (enemy->enemyFindTargetController) enemy->enemyFindTargetController->Target = nullptr;
        heroModel->AddTarget(nullptr);
        co_await Seconds{delayTimeCastSkill};
        // The pins go around where the enemy is after the delay, not where it stood when she
        // skipped. If it is gone by then, none are strewn.
        if (enemy) Strew(enemy->transform().Position());
    }
    // One world unit away, as straight as the road goes: she stays there, and beside it she would meet nobody.
    Vector3 StepBack(Vector2 enemy) const {
        // Degrees between tries. The search opens like a fan: straight away from the enemy, then
        // 15 to one side and 15 to the other, then 30, up to 180, which is back towards the enemy.
        // The first place on the road wins, so the smallest turn is preferred.
        constexpr int kTurn = 15;
        const Vector2 from = heroModel->transform().Position(), away = (from - enemy).Normalized();
        for (int turn = 0; turn <= 180; turn += kTurn)
            for (const int side : {1, -1}) {
                const float angle = float(side * turn) * kRadians, c = std::cos(angle), s = std::sin(angle);
                // A plain rotation of the unit vector away. With her at (2, 0) and the enemy at
                // (0, 0), away is (1, 0): turn 0 gives (3, 0), turn 90 gives (2, 1) and then (2,
                // -1), and turn 180 gives (1, 0).
                const Vector2 place = from + Vector2{c * away.x - s * away.y, s * away.x + c * away.y};
                if (Physics::At(place, "Map").HasTag("Road")) return place;
            }
        // No direction leads to the road, so she stays where she is, and the tween moves her
        // nowhere.
        return from;
    }
    void Strew(const Vector3& around) const {
        // One range does two jobs: it bounds how far a trap is strewn and how far that trap
        // reaches. With a range of 2, a trap lying 2 away can reach an enemy 4 away from the
        // centre.
        const float range = InUnits(param.skill_range);
        for (int i = 0; i < param.amount_of_trap; ++i)
            SpawnBullet::Instance()
                .GetBulletByName<HeroSkillAOECommon>(skillObject->name,
                                                     around + Vector3(Random::InsideUnitCircle() * range))
                ->Init_DamageOnTrap({.physicsDamage = param.physics_damage,
                                     .magicDamage = param.magic_damage,
                                     .aoeRange = range},
                                    {std::string(BuffKeysToEnemy::SLOW), 100, param.slow_percent,
                                     InSeconds(param.slow_duration), DamageFXType::Slow},
                                    InSeconds(param.trap_life_time), "PinsPrick", kBang);
    }
};

// Every other time the floor gives way: the table has the percentage of those when it doesn't.
class Hero7Skill2 : public HeroSkill<HeroSkillParameter_7_2, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.7f, delayTimeCastSkill = 0.35f;
    Ref<Transform> targetPosition;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::GROUND_BREAK);
        heroModel->OnHitEnemyEvent.Add(*this, &Hero7Skill2::TryToCast);
    }
    bool IsNeeded() override {
        // The roll is made only when she is free of a special state. It is turned round: a
        // chance_to_cast of 30 stops about 30 hits in 100 and lets 70 through.
        return heroModel->IsEmptySpecialState() && !Random::Percent(param.chance_to_cast);
    }
    Routine CastSkill() override {
        constexpr float kHole = 3;
        heroModel->Perform(CharacterAnimation::animPassiveSkill_1, animDuration);
        // Before the wait, so that further hits during the delay meet a resting skill.
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // Read after the wait, so the hole opens where this transform is by then. Damage and
        // effect share the one reading.
        const Vector3 place = targetPosition->Position();
        DamageAt(place, {.physicsDamage = param.physics_damage, .magicDamage = param.magic_damage},
                 param.skill_range);
        SpawnFX::Instance().GetEffect(SpawnFX::GROUND_BREAK).Init(kHole, place);
    }
};

// A ticking present. The table's chance is that of the hole in the floor.
class Hero7Skill3 : public HeroSkill<HeroSkillParameter_7_3, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.9f, delayTimeCastSkill = 0.45f;
    Ref<SceneObject> skillObject;

private:
    void Attach() override {
        SpawnBullet::Instance().InitExtendBullet(*skillObject);
        SpawnFX::InitFX(SpawnFX::TIMER_BOMB_EXPLOSION);
        // This one listens to her attacks, while the hole in the floor listens to her hits.
        heroModel->OnAttackEvent.Add(*this, &Hero7Skill3::TryToCast);
    }
    bool IsNeeded() override {
        // A target is demanded here because CastSkill takes it as the one who gets the present.
        return heroModel->IsEmptySpecialState() && !Random::Percent(param.chance_to_cast) &&
               heroModel->GetCurrentTarget();
    }
    Routine CastSkill() override {
        // Held from the start of the cast, so if she turns to somebody else during the delay, the
        // present still goes to this enemy.
        const Ref<EnemyModel> enemy = heroModel->GetCurrentTarget();
        heroModel->Perform(CharacterAnimation::animPassiveSkill_2, animDuration);
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // The enemy may have gone during the delay. The skill is resting already, so the cast is
        // spent without a bomb.
        if (!enemy) co_return;
        // The bomb is given the enemy's position at this moment and not the enemy itself. The
        // damage follows after countdown_time.
        SpawnBullet::Instance()
            .GetBulletByName<HeroSkillAOECommon>(skillObject->name, enemy->transform().Position())
            ->Init_DamgeAfterTime({.physicsDamage = param.physics_damage,
                                   .magicDamage = param.magic_damage,
                                   .aoeRange = InUnits(param.skill_range)},
                                  InSeconds(param.countdown_time), std::string(SpawnFX::TIMER_BOMB_EXPLOSION),
                                  kBang);
    }
};

COMPONENT(Hero7Skill0) { FIELDS(animDuration, delayTimeToAttack, delayTimeBetweenAttackFrame, attackFrame); }
COMPONENT(Hero7Skill1) { FIELDS(animDuration, delayTimeCastSkill, skillObject); }
COMPONENT(Hero7Skill2) { FIELDS(animDuration, delayTimeCastSkill, targetPosition); }
COMPONENT(Hero7Skill3) { FIELDS(animDuration, delayTimeCastSkill, skillObject); }

}  // namespace varnholt
