// Pip Tumbledown, who misses the applause.
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/Effects.h"

namespace varnholt {

// Understudies take the stage.
class Hero0Skill0 : public HeroActiveSkill<HeroSkillParameter_0_0> {
    // Used for both ids, which makes the template Allies/ally_100_100.
    static constexpr int kUnderstudy = 100;

    void Attach() override {
        // This override hides the one of PlayerSkill, whose own setup would be skipped without the
        // call.
        PlayerSkill::Attach();
        // Prepares as many helpers, and below as many curtains, as one cast uses.
        SpawnAlly::Instance().PushAlliesToPool(kUnderstudy, kUnderstudy, param.number_clone);
        SpawnFX::InitFX("PipCurtain", param.number_clone);
    }

    void CastSkill(Vector2 place) override {
        constexpr Vector2 vectorXUnit{0.3f, 0};
        Log::Info("Hero 0 Cast Skill 0");
        // Moved to a place fit for a helper first; the offsets to the sides are taken from there.
        place = LineManager::Current->GetPlaceForHelper(place);
        GameData::Instance().PlayerKnowHowToUseSkill = true;
        heroModel->heroAnimationController->Gesture(CharacterAnimation::animActiveSkill);
        for (int i = 0; i < param.number_clone; ++i) {
            // The first stands on the left, any later one on the right: around x = 2 that is 1.7
            // and 2.3.
            const Vector2 stage = i == 0 ? place - vectorXUnit : place + vectorXUnit;
            CallHelper(kUnderstudy, stage, param.parameter_Scale, param.duration);
            SpawnFX::Instance().GetEffect("PipCurtain").Init(1, stage);
        }
        // PlayerSkill leaves this to each skill; until it is called the cast counts as unfinished.
        StartCooldown();
    }
};

// Now and then an attack becomes a cartwheel through the crowd.
class Hero0Skill1 : public HeroSkill<HeroSkillParameter_0_1> {
    void Attach() override {
        SpawnFX::InitFX("PipSpin");
        heroModel->OnAttackEvent.Add(*this, &Hero0Skill1::HeroModel_OnAttackEvent);
        // The attack only begins the cartwheel. The damage waits for this event.
        heroModel->OnSpecialStateEvent.Add(*this, &Hero0Skill1::DamageWithAOE);
    }

    void HeroModel_OnAttackEvent() {
        if (!Random::Percent(param.change_percent)) return;
        const float seconds = InSeconds(param.duration);
        // Not awaited, so the effect below starts without waiting for the gesture to end. Both get
        // the same length.
        Perform(CharacterAnimation::animPassiveSkill_0, seconds);
        SpawnFX::Instance().GetEffect("PipSpin").Init(seconds, heroModel->transform());
    }
    void DamageWithAOE() { DamageAround({.physicsDamage = param.damage}, param.aoeRange); }
};

// Blows bounce off.
class Hero0Skill2 : public HeroSkill<HeroSkillParameter_0_2> {
public:
    // After his armour was set back to that of his row.
    void AddPassiveArmor() {
        // Called from outside by name, so it may come before the skill is learnt. The bonus is
        // added to the origin values, and a second call without a reset between would add it
        // twice.
        if (!unLock) return;
        heroModel->heroHealthController->OriginPhysicsArmor += AsPart(param.armor);
        heroModel->heroHealthController->OriginMagicArmor += AsPart(param.armor);
    }
};

// The more are watching, the less hurts him.
class Hero0Skill3 : public HeroSkill<HeroSkillParameter_0_3, AutomaticSkill> {
public:
    float timeToCheck = 0.25f;  // seconds between two looks around

private:
    // No rest at the start of a life, so the armour is right from the first look on.
    float FirstRest() const override { return 0; }
    Routine CastSkill() override {
        // The pause between looks takes the place of the usual cooldown, so Rest is not used here.
        rest.Start(timeToCheck);
        GameData::Instance().GetInRangeEnemies(heroModel->transform().Position(), InUnits(param.skill_range),
                                               inRangeEnemies);
        // The cap applies to the sum: with 5 per enemy and at most 15, two enemies give 10 and
        // four give 15 instead of 20.
        const float bonus =
            AsPart(std::min(int(inRangeEnemies.size()) * param.armor_per_unit, param.armor_max));
        HeroHealthController& health = *heroModel->heroHealthController;
        // Set from the origin value each time, not added to the current one. So the bonus does not
        // pile up, shrinks when enemies leave, and keeps what AddPassiveArmor put into the origin.
        health.SetCurrentPhysicsArmor(health.OriginPhysicsArmor + bonus);
        health.SetCurrentMagicArmor(health.OriginMagicArmor + bonus);
        // Nothing is awaited here; this line is what makes the function a coroutine, as Routine
        // requires.
        co_return;
    }

    std::vector<EnemyModel*> inRangeEnemies;
};

COMPONENT(Hero0Skill0) {}
COMPONENT(Hero0Skill1) {}
COMPONENT(Hero0Skill2) { CALLS(AddPassiveArmor); }
COMPONENT(Hero0Skill3) { FIELDS(timeToCheck); }

}  // namespace varnholt
