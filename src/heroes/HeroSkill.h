// What all skills of heroes and pets have in common. A hero has four: the player casts the first one from the
// hero bar, the others work by themselves. `param` is the row of the skill's level. A whole skill looks like
// this:
//
//     // Some attacks become a blow for all around.
//     class Hero0Skill1 : public HeroSkill<HeroSkillParameter_0_1> {
//     protected:
//         void Attach() override { heroModel->OnAttackEvent.Add(*this, &Hero0Skill1::Hit); }
//
//     private:
//         void Hit() { DamageAround({.physicsDamage = param.damage}, param.aoeRange); }
//     };
//     COMPONENT(Hero0Skill1) {}
//
// Heroes' templates name their skills in the order of their numbers: see Heroes/hero.json.
#pragma once

#include "battle/GameData.h"
#include "data/HeroSkills.h"
#include "heroes/HeroControllers.h"
#include "units/AreaDamage.h"
#include "units/RestingSkill.h"
#include "units/TableUnits.h"

namespace varnholt {

class HeroSkillCommon : public CustomComponent {
public:
    Ref<HeroModel> heroModel;

    // The hero has it. Again at the beginning of each of his lives.
    virtual void Init(HeroModel& hero);
    virtual float GetCooldownTime() const { return 0; }
    virtual std::string GetUseType() const { return {}; }
    virtual void OnHeroReturnPool() {}

protected:
    virtual void Attach() {}     // to events, once: before the first life begins
    virtual void BeginLife() {}  // each time
    virtual bool IsFit() const { return unLock && heroModel->IsAlive; }
    static constexpr float kGesture = 1;  // seconds, of most
    // To be awaited: leaves another skill a frame to come to its end. If it doesn't, this one goes without a gesture.
    Routine Perform(std::string animationName, float seconds);
    // To be awaited: until he performs no other skill. For those that carry him away.
    Routine FreeMoment();
    // He is free, and his opponent is less than so many world units away.
    bool IsFacing(float distance) const;
    // He is free, but somebody fights him, and at most so many percent of his health are left.
    bool IsInThreatenState(int percent) const;
    // Whoever is at most so many px away from the hero. Only those on the ground, unless the record says
    // more.
    void DamageAround(const CommonAttackDamage& damage, int range, const EffectAttack& effect = {}) const {
        DamageAt(transform().Position(), damage, range, effect);
    }
    void DamageAt(const Vector3& place, CommonAttackDamage damage, int range,
                  const EffectAttack& effect = {}) const;
    static void Shake();  // what all can see
    static void Heal(CharacterModel& unit, int amount);
    // Somebody who is so many percent as good as the hero, stands guard there and leaves after so many ms.
    // The template is Allies/ally_<id>_<id>.
    void CallHelper(int id, Vector2 place, int percent, int duration) const;

    bool unLock = false;

private:
    bool attached = false;
};

// What the player casts at a place on the map. Its cooldown runs on its button in the hero bar.
class PlayerSkill : public HeroSkillCommon {
public:
    static constexpr std::string_view TAP_TO_USE = "TapToUse", TAP_N_CLICK_TO_USE = "TapNClickToUse";

    void Init(HeroModel& hero) override;

protected:
    void Attach() override;
    virtual void CastSkill(Vector2 place) = 0;  // calls StartCooldown when it has taken effect
    void StartCooldown();

private:
    void Instance_onCastHeroSkillToAssignedPosition(int heroID, Vector2 targetPosition);

    bool isCasting = false;  // and its cooldown has not begun
};

// What needs a rest after each use, and before the first one in each life. `Kind` is one of units/RestingSkill.h.
template <class Kind>
class SkillWithCooldown : public Kind {
public:
    void Init(HeroModel& hero) override {
        Kind::Init(hero);
        if (const float part = FirstRest(); part > 0) this->rest.Start(part * cooldown);
    }

protected:
    virtual float FirstRest() const { return 1; }  // that part of a whole one; 0: none but what is left
    bool IsAwake() const override { return this->IsFit(); }
    void Rest() { this->rest.Start(cooldown); }

    float cooldown = 0;  // seconds
};
using CooldownSkill = SkillWithCooldown<RestingSkill<HeroSkillCommon>>;    // events call TryToCast
using AutomaticSkill = SkillWithCooldown<WatchfulSkill<HeroSkillCommon>>;  // looks round by itself

// Sleeps until the first wave comes.
template <class Kind>
class FromFirstWaveOn : public Kind {
protected:
    bool IsFit() const override { return GameData::Instance().IsGameStart && Kind::IsFit(); }
};

int GetSkillPoint(int heroID, int skillID);  // its level, from 1; 0: not learnt yet

// A hero's skill with the row of its level. `Kind` is one of those above.
template <class Store, class Kind = HeroSkillCommon>
class HeroSkill : public Kind {
public:
    static constexpr int heroID = Store::heroID, skillID = Store::skillID;

    void Init(HeroModel& hero) override {
        param = HeroSkillRow<Store>(GetSkillPoint(heroID, skillID));
        if constexpr (requires { this->cooldown = InSeconds(param.cooldown_time); })
            this->cooldown = InSeconds(param.cooldown_time);
        Kind::Init(hero);
    }

protected:
    typename Store::Param param;
};

template <class Store>
class HeroActiveSkill : public HeroSkill<Store, PlayerSkill> {
public:
    using HeroSkill<Store, PlayerSkill>::param;

    float GetCooldownTime() const override { return InSeconds(param.cooldown_time); }
    std::string GetUseType() const override { return param.use_type; }
};

// Finds the skills of its hero or pet and wakes those that have been learnt.
class HeroSkillController : public HeroController {
public:
    std::vector<Ref<HeroSkillCommon>> listHeroSkill;  // by number

    void InitHeroSkills();
    void InitPetSkills();
    float GetActiveSkillCooldownTime() const { return GetSkill(0) ? GetSkill(0)->GetCooldownTime() : 0; }
    std::string GetActiveSkillUseType() const { return GetSkill(0) ? GetSkill(0)->GetUseType() : ""; }
    HeroSkillCommon* GetSkill(size_t skillIndex) const;  // none beyond the last

    void Initialize() override;
    void OnReturnPool() override;
};

}  // namespace varnholt
