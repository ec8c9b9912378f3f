// Queen Amberlee, who runs everything.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/Missile.h"
#include "units/Targeting.h"

namespace varnholt {

// A pot of honey for everybody around.
class Hero5Skill0 : public HeroActiveSkill<HeroSkillParameter_5_0> {
public:
    float animDuration = 1;

private:
    // Effects are registered here by the same names that CastHealingStatue asks for later, so a
    // renamed effect has to be changed in both places.
    void Attach() override {
        PlayerSkill::Attach();
        SpawnFX::InitFX("HealingBomb");
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_0);
    }
    void CastSkill(Vector2 place) override { CastHealingStatue(place); }
    // The place is fixed when the skill is ordered, but the allies are measured after the
    // animation. Whoever has walked up by then is healed, and whoever has left is not.
    Routine CastHealingStatue(Vector2 place) {
        constexpr float kPot = 1;  // seconds
        co_await Perform(CharacterAnimation::animActiveSkill, animDuration);
        SpawnFX::Instance().GetEffect("HealingBomb").Init(kPot, place);
        const float range = InUnits(param.skill_range);
        // Both sides are squared, which saves a square root. With a range of 3, an ally 2 away
        // gives 4 <= 9 and is healed, and one exactly 3 away still counts.
        for (CharacterModel* unit : GameData::Instance().ListActiveAlly)
            if (unit->IsAlive && GameData::SqrDistance(unit->transform().Position(), place) <= range * range)
                Heal(*unit, param.heal_amount);
        // Started after the healing, so the animation time comes on top of the cooldown.
        StartCooldown();
    }
};

// Breakfast of queens.
class Hero5Skill1 : public HeroSkill<HeroSkillParameter_5_1> {
    // A hero's buffs are forgotten when she comes into the battle, so it is served a moment later.
    void BeginLife() override { CustomInvoke(&Hero5Skill1::BuffPhysicsDamage, 1); }
    // Runs once for each BeginLife. The bonus ends with the table's duration, and nothing here
    // renews it.
    void BuffPhysicsDamage() {
        heroModel->buffsHolder->AddEffect("IncreaseDamagePhysics",
                                          {true, float(param.bonus_damage), InSeconds(param.duration)});
    }
};

// Glues a crowd to the road. She stands still for that.
class Hero5Skill2 : public HeroSkill<HeroSkillParameter_5_2, AutomaticSkill> {
public:
    float animDuration = 0.8f, delayTime = 0.35f;

private:
    float FirstRest() const override { return 0.4f; }
    void Attach() override { SpawnFX::InitFX(SpawnFX::EFFECT_ROOT); }
    bool IsFit() const override {
        return AutomaticSkill::IsFit() && !heroModel->heroMovementController->isMoving();
    }
    // Besides counting the crowd, this leaves behind the list that CastRoot works on, so it has to
    // run before CastSkill. With an enemy_min of 3, two enemies in range are not enough.
    bool IsNeeded() override {
        GameTools::GetListEnemiesInRange(transform().Position(), {.aoeRange = InUnits(param.skill_range)},
                                         enemiesInRange);
        return int(enemiesInRange.size()) >= param.enemy_min;
    }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_1, animDuration);
        co_await Seconds{delayTime};
        CastRoot();
        Rest();
    }
    void CastRoot() const {
        constexpr int kNeverStays = 25;
        // The smaller number keeps the index inside the list: 7 in range with enemy_affected 5
        // give 5, and 4 in range give 4. Enemies passed over in the loop are not replaced by
        // others further down.
        const size_t count = std::min(enemiesInRange.size(), size_t(param.enemy_affected));
        Log::Info("troi quai ! " + std::to_string(count));
        // The list dates from before the animation and the delay, so each enemy is tested again
        // before it is touched.
        for (size_t i = 0; i < count; ++i)
            if (EnemyModel* enemy = enemiesInRange[i];
                GameTools::IsValidEnemy(enemy) && enemy->Id != kNeverStays)
                enemy->ProcessEffect(BuffKeysToEnemy::SLOW, 100, InSeconds(param.duration),
                                     DamageFXType::Root);
    }

    std::vector<EnemyModel*> enemiesInRange;
};

// Whoever reaches the gate is awaited there, even while she sleeps.
class Hero5Skill3 : public HeroSkill<HeroSkillParameter_5_3, CooldownSkill> {
public:
    float animDuration = 0.7f;
    Ref<SceneObject> lightningSpear;
    Ref<Transform> gunBarrel;

private:
    void Attach() override {
        Pool::Register(*lightningSpear, param.arrow_number);
        SpawnFX::InitFX(SpawnFX::LIGHTNING_EXPLOSION_2);
        MapController::Instance().OnEnemyReachGate.Add(*this, &Hero5Skill3::Instance_OnEnemyReachGate);
    }
    // Replaces the base class's test without calling it, so whether she is alive is not asked
    // here.
    bool IsFit() const override { return unLock; }
    void OnFrame() override {
        if (unLock && !heroModel->IsAlive) rest.Hold();
    }
    // The gate is stored before TryToCast because CastSkill takes no arguments and reads it from
    // the member.
    void Instance_OnEnemyReachGate(Vector2 newGate) {
        if (!IsReady()) return;
        gate = newGate;
        TryToCast();
    }
    Routine CastSkill() override {
        constexpr float kAround = 0.3f;
        // A copy, since another arrival may overwrite the member while this volley is still
        // waiting between spears.
        const Vector2 place = gate;
        heroModel->Perform(CharacterAnimation::animPassiveSkill_2, animDuration);
        for (int i = 0; i < param.arrow_number; ++i) {
            // Not awaited, so the spears overlap in the air: the loop waits delay_time between
            // them and not the flight time.
            SendBee(place + Random::InsideUnitCircle() * kAround);
            co_await Seconds{InSeconds(param.delay_time)};
        }
        Rest();
    }
    Routine SendBee(Vector3 place) {
        constexpr float kSting = 0.75f;
        const float seconds = InSeconds(param.duration);
        {
            // The inner block ends the missile's life when the flight time is over, before the
            // damage and the explosion.
            const Missile bee(*lightningSpear, gunBarrel->Position());
            bee.FlyTo(place, seconds);
            co_await Seconds{seconds};
        }
        // The range goes in as the table has it, whereas an aoeRange is put through InUnits first.
        DamageAt(place, {.physicsDamage = param.damage_physics}, param.skill_range);
        SpawnFX::Instance().GetEffect(SpawnFX::LIGHTNING_EXPLOSION_2).Init(kSting, place);
    }

    Vector2 gate;
};

COMPONENT(Hero5Skill0) { FIELDS(animDuration); }
COMPONENT(Hero5Skill1) {}
COMPONENT(Hero5Skill2) { FIELDS(animDuration, delayTime); }
COMPONENT(Hero5Skill3) { FIELDS(animDuration, lightningSpear, gunBarrel); }

}  // namespace varnholt
