// Lord Privet, a garden hedge, clipped as a gentleman some time ago.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "heroes/skills/WeaponStation.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/Effects.h"
#include "units/Presentation.h"
#include "units/Targeting.h"

namespace varnholt {

// Plants flowerpots that spit peas.
class Hero9Skill0 : public HeroActiveSkill<HeroSkillParameter_9_0> {
public:
    float animDuration = 1, delayTimeToAttack = 0.5f;
    Ref<SceneObject> weaponStationTemplate;
    Ref<PointPatternsGroup> pointPatternsGroup;

private:
    void Attach() override {
        PlayerSkill::Attach();
        // Room for one full planting: as many flowerpots as the table lets him set in one cast.
        Pool::Register(*weaponStationTemplate, param.number_of_minion);
    }
    void CastSkill(Vector2 place) override { Plant(place); }
    Routine Plant(Vector2 place) {
        constexpr float kBetween = 0.1f;
        // The cooldown runs from the order, so the animation and the planting are part of it.
        StartCooldown();
        co_await Perform(CharacterAnimation::animActiveSkill, animDuration);
        co_await Seconds{delayTimeToAttack};
        // The shift that carries the pattern's parent point onto the chosen place. With the parent
        // at (1, 1) and the place at (5, 5) it is (4, 4), so a point at (2, 1) becomes a pot at
        // (6, 5).
        const Vector2 way = place - pointPatternsGroup->getParentPointsPosition(param.number_of_minion);
        // The spots are worked out before the first pot is set. The loop below waits between pots,
        // and if the pattern moved meanwhile, later pots would otherwise be out of line.
        std::vector<Vector2> places;
        for (const Ref<Transform>& point : pointPatternsGroup->getPoints(param.number_of_minion))
            places.push_back(Vector2(point->Position()) + way);
        for (const Vector2& spot : places) {
            // The pot gets its damage, pace, reach and lifetime here, at the moment it is taken
            // from the pool.
            Pool::For(*weaponStationTemplate)
                .Take(spot)
                .GetComponent<WeaponStation>()
                ->InitFromHero(heroID, param.physics_damage, InSeconds(param.minion_attack_cooldown),
                               InUnits(param.minion_attack_range), InSeconds(param.minion_lifetime));
            co_await Seconds{kBetween};
        }
    }
};

// Breathes onions, and they go back the way they came.
class Hero9Skill1 : public HeroSkill<HeroSkillParameter_9_1, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.8f, delayTimeCastSkill = 0.4f;

private:
    float FirstRest() const override { return 0.4f; }
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_POISON0);
        heroModel->OnHitEnemyEvent.Add(*this, &Hero9Skill1::TryToCast);
    }
    bool IsNeeded() override { return heroModel->IsEmptySpecialState(); }
    Routine CastSkill() override {
        heroModel->Perform(CharacterAnimation::animPassiveSkill_0, animDuration);
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // Searched after the delay, so it catches those who are near him when the breath comes
        // out, not when the cast began.
        GameTools::GetListEnemiesInRange(transform().Position(), {.aoeRange = InUnits(param.skill_range)},
                                         enemies);
        // Can only shorten the list: 8 found with enemy_affected 5 leave 5, and 3 found stay 3.
        // Growing it would add null pointers.
        enemies.resize(std::min(enemies.size(), size_t(param.enemy_affected)));
        // Started without waiting, so the enemies are driven back side by side and not one after
        // another.
        for (EnemyModel* enemy : enemies) PushbackSequence(enemy);
    }
    // Bosses only turn up their noses.
    Routine PushbackSequence(Ref<EnemyModel> enemy) {
        constexpr float kBreath = 0.1f, kSmell = 0.77f;
        co_await Seconds{kBreath};
        // The enemy was valid when it was found, but a short wait lies between.
        if (!GameTools::IsValidEnemy(enemy)) co_return;
        enemy->enemyAnimationController->TurnBack();
        SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_POISON0).Init(kSmell, enemy->transform());
        // A boss has turned and got its cloud by now, but the state and the push below are kept
        // from it.
        if (enemy->OriginalParameter.isBoss) co_return;
        // The push uses the enemy's own speed, so a fast one is driven back further: 1.5 units a
        // second for 2 s make 3 units.
        const float seconds = InSeconds(param.knock_back_duration),
                    speed = InUnits(float(enemy->OriginalParameter.speed));
        enemy->SetSpecialStateDuration(seconds);
        enemy->GetFSMController()->OnInput(StateInputType::SpecialState);
        enemy->enemyAnimationController->ToRunState("Run-Right");
        // Validity is asked before each step, because the enemy can die on the way. The last step
        // is cut to the time left, so that the push does not run over.
        for (float left = seconds; left > 0 && GameTools::IsValidEnemy(enemy); left -= Clock::DeltaTime()) {
            GameTools::PushBack(*enemy, speed * std::min(left, Clock::DeltaTime()));
            co_await NextFrame{};
        }
    }

    std::vector<EnemyModel*> enemies;
};

// Cut him back, and he grows again.
class Hero9Skill2 : public HeroSkill<HeroSkillParameter_9_2, FromFirstWaveOn<CooldownSkill>> {
public:
    float delayTimeCastSkill = 0.6f;

private:
    float FirstRest() const override { return 0.65f; }
    void Attach() override {
        SpawnFX::InitFX("Compost");
        heroModel->OnBeHitEvent.Add(*this, &Hero9Skill2::TryToCast);
    }
    bool IsNeeded() override { return IsInThreatenState(param.health_percentage_active); }
    Routine CastSkill() override {
        // The table's duration is the length of the whole act: the animation fills it, and the
        // compost takes what remains after the delay.
        const float seconds = InSeconds(param.duration);
        heroModel->Perform(CharacterAnimation::animPassiveSkill_1, seconds);
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // He is being hit while this starts, so he may die during the delay. A dead hedge is not
        // healed.
        if (!heroModel->IsAlive) co_return;
        // A percentage of his full health, not of what is left: a maximum of 400 and a
        // health_amount of 25 give back 100.
        heroModel->IncreaseHealth(heroModel->GetMaxHp() * param.health_amount / 100);
        // With a duration of 2 s and a delay of 0.6 s this is 1.4 s, so it ends with the
        // animation. The duration has to be longer than the delay.
        SpawnFX::ShowOn(*heroModel, "Compost", seconds - delayTimeCastSkill);
    }
};

// A cutting takes root.
class Hero9Skill3 : public HeroSkill<HeroSkillParameter_9_3, FromFirstWaveOn<CooldownSkill>> {
public:
    float animDuration = 0.8f, delayTimeCastSkill = 0.35f;
    Ref<Transform> clonePosition;

private:
    // The same number is used for filling the pool and for calling the helper, so that the ally
    // called is the one that was prepared.
    static constexpr int kCutting = 109;

    float FirstRest() const override { return 0.1f; }
    void Attach() override {
        SpawnAlly::Instance().PushAlliesToPool(kCutting, kCutting, 1);
        SpawnFX::InitFX("Compost");
        heroModel->OnHitEnemyEvent.Add(*this, &Hero9Skill3::TryToCast);
    }
    bool IsNeeded() override { return heroModel->IsEmptySpecialState(); }
    Routine CastSkill() override {
        constexpr float kSprouting = 0.6f;
        heroModel->Perform(CharacterAnimation::animPassiveSkill_2, animDuration);
        Rest();
        co_await Seconds{delayTimeCastSkill};
        // Read once after the delay, so the cutting and the compost come up in the same spot even
        // if clonePosition moves on.
        const Vector2 bed = clonePosition->Position();
        CallHelper(kCutting, bed, param.parameter_Scale, param.duration);
        SpawnFX::Instance().GetEffect("Compost").Init(kSprouting, bed);
    }
};

// delayTimeCastSkill stands alone for the third skill, because its animation takes its length from
// the table.
COMPONENT(Hero9Skill0) { FIELDS(animDuration, delayTimeToAttack, weaponStationTemplate, pointPatternsGroup); }
COMPONENT(Hero9Skill1) { FIELDS(animDuration, delayTimeCastSkill); }
COMPONENT(Hero9Skill2) { FIELDS(delayTimeCastSkill); }
COMPONENT(Hero9Skill3) { FIELDS(animDuration, delayTimeCastSkill, clonePosition); }

}  // namespace varnholt
