// Crumbold, an oven who wants to see the sea.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"

namespace varnholt {

// Stars are a slow of 100 percent shown with the stun effect, so whoever sees them stands still.
// The time is given in milliseconds and turned into seconds here.
static EffectAttack Stars(int milliseconds) {
    return {std::string(BuffKeysToEnemy::SLOW), 100, 100, InSeconds(milliseconds), DamageFXType::Stun};
}

// He slams the ground, and his door comes down where it was wanted.
class Hero4Skill0 : public HeroActiveSkill<HeroSkillParameter_4_0> {
public:
    float animDuration = 1, delayTimeCastSkill = 0.5f;

private:
    void Attach() override {
        PlayerSkill::Attach();
        SpawnFX::InitFX("Breakdown");
        SpawnFX::InitFX(SpawnFX::EFFECT_STUN);
    }
    void CastSkill(Vector2 place) override { Breakdown(place); }
    Routine Breakdown(Vector2 place) {
        // The blow waits for the gesture and then for delayTimeCastSkill, and goes to the chosen
        // place whatever has moved there or away in the meantime.
        co_await Perform(CharacterAnimation::animActiveSkill, animDuration);
        co_await Seconds{delayTimeCastSkill};
        SpawnFX::Instance().GetEffect("Breakdown").Init(InSeconds(param.duration), place);
        // The same duration sets the fallen door and the stars, so enemies stand still about as
        // long as the door is seen.
        DamageAt(place, {.physicsDamage = param.physics_damage}, param.skill_range, Stars(param.duration));
        Shake();
        // Last of all, so the gesture and the wait are not counted in the cooldown.
        StartCooldown();
    }
};

// A glowing crust guards him.
class Hero4Skill1 : public HeroSkill<HeroSkillParameter_4_1, AutomaticSkill> {
    void Attach() override { SpawnFX::InitFX("Inferno"); }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_0, kGesture);
        Rest();
        const float seconds = InSeconds(param.duration);
        BuffsHolder& buffs = *heroModel->buffsHolder;
        // Both armour bonuses are turned into parts by AsPart and end at the same time as the glow
        // below.
        buffs.AddEffect("IncreaseArmorPhysics", {true, AsPart(param.physics_armor_bonus), seconds});
        buffs.AddEffect("IncreaseArmorMagic", {true, AsPart(param.magic_armor_bonus), seconds});
        // Gets his transform and not a position, so the crust is tied to him and not to the spot
        // where he cast it.
        SpawnFX::Instance().GetEffect("Inferno").Init(seconds, heroModel->transform());
    }
};

// Some of his blows are heavy.
class Hero4Skill2 : public HeroSkill<HeroSkillParameter_4_2> {
    void Attach() override { heroModel->OnHitEnemyEvent.Add(*this, &Hero4Skill2::HeroModel_OnHitEnemyEvent); }
    void HeroModel_OnHitEnemyEvent() {
        EnemyModel* enemy = heroModel->GetCurrentTarget();
        // The target is tested first, so a blow without one ends before the draw. Every blow draws
        // anew; unlike a counted blow, a stun may come twice in a row or stay away for long.
        if (!enemy || !Random::Percent(param.change_to_stun)) return;
        enemy->ProcessEffect(BuffKeysToEnemy::SLOW, 100, InSeconds(param.duration), DamageFXType::Stun);
    }
};

// Everybody smells the fresh bread.
class Hero4Skill3 : public HeroSkill<HeroSkillParameter_4_3, AutomaticSkill> {
    // Drawn at random, so the first bread does not come at the same moment each time.
    float FirstRest() const override { return Random::Range(0.7f, 0.9f); }
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::INFERNO_GOLEM_AURA);
        SpawnFX::InitFX(SpawnFX::ATTACK_UP_FX);
    }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_2, kGesture);
        Rest();
        // Goes to all allies on the list at this moment, however far away. Those who arrive later
        // get nothing until the next cast.
        for (CharacterModel* unit : GameData::Instance().ListActiveAlly) Strengthen(*unit);
    }
    void Strengthen(CharacterModel& unit) const {
        const float seconds = InSeconds(param.duration);
        // Keeps the flag and the time alike for all four bonuses, so they begin and end together.
        const auto raise = [&](std::string_view key, int value) {
            unit.buffsHolder->AddEffect(key, {true, float(value), seconds});
        };
        // One parameter raises both kinds of damage, so changing it touches fighters and mages
        // alike.
        raise("IncreaseDamagePhysics", param.general_attack_damage_bonus);
        raise("IncreaseDamageMagic", param.general_attack_damage_bonus);
        raise("IncreaseAttackSpeed", param.attack_speed_bonus);
        raise("IncreaseMovementSpeed", param.movement_speed_bonus);
        SpawnFX::Instance().GetEffect(SpawnFX::INFERNO_GOLEM_AURA).Init(seconds, unit.transform());
        // A unit without a CharacterHealth still has its bonuses and the aura, and only lacks the
        // sign at its health bar. That sign stays one second longer than the bonuses.
        if (const auto* health = unit.GetComponentInChildren<CharacterHealth>())
            SpawnFX::Instance()
                .GetEffect(SpawnFX::ATTACK_UP_FX)
                .Init(seconds + 1, *health->healthBarPosition);
    }
};

COMPONENT(Hero4Skill0) { FIELDS(animDuration, delayTimeCastSkill); }
COMPONENT(Hero4Skill1) {}
COMPONENT(Hero4Skill2) {}
COMPONENT(Hero4Skill3) {}

}  // namespace varnholt
