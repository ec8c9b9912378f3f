// Each skill is used in a battle, learnt to its end, and does there what the hero camp promises.
#include <gmock/gmock.h>

#include "heroes/Fixture.h"

using namespace varnholt;

namespace {

class EverySkill;

struct Skill {
    int hero, skill;
    std::string name;
    void (*use)(EverySkill& battle);
};

class EverySkill : public HeroTest, public testing::WithParamInterface<Skill> {
public:
    using HeroTest::Face, HeroTest::TakeLoss, HeroTest::Loss, HeroTest::Pass;

    EverySkill() {
        const auto [id, skill, name, use] = GetParam();
        ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
        if (!progress.IsHeroOwned(id)) progress.UnlockHero(id);
        while (progress.GetSkillPoint(id, skill) < 3) progress.IncreaseSkillLevel(id, skill);
        Begin(1, {id});
        Pass(0.1f);
        Battle().IsGameStart = true;
        hero = Hero(id);
        // In reach of the hero, on the ground and in the air. Neither moves nor fights.
        foe = Face(*hero);
        flier = Face(*hero, {0.7f, 0.1f});
        flier->IsAir = true;
        hero->AddTarget(foe);
    }
    // Stands beside the foe. Nothing but the skill does any harm now.
    void Cast() {
        hero->SetEnabled(false);
        Heroes().CastHeroSkillToAssignedPosition(hero->heroID, foe->transform().Position());
    }
    // The hero does nothing but wait for his skill.
    void Rest(float seconds) {
        hero->heroAttackController->atkPhysicsMin = hero->heroAttackController->atkPhysicsMax = 0;
        hero->heroAttackController->atkMagicMin = hero->heroAttackController->atkMagicMax = 0;
        Pass(seconds, 0.05f);
    }
    bool Has(const char* buff) const { return foe->buffsHolder->ContainsBuffKey(buff); }

    Ref<HeroModel> hero;
    Ref<EnemyModel> foe, flier;
};

const Skill kSkills[] = {
    {3, 0, "HailLarge",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(3);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(130));
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
     }},
    {3, 1, "BrightSpells",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const float pause = attack.CooldownTime;
         const int damage = attack.atkMagicMin;
         battle.Pass(15);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause);
         battle.Pass(3);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause * 0.6f);
         EXPECT_EQ(attack.atkMagicMin, damage + 18);
     }},
    {3, 2, "BlackIce",
     [](EverySkill& battle) {
         battle.Rest(13.5f);
         EXPECT_TRUE(battle.Has("Slow"));
         battle.Rest(5);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 4 * 22);
     }},
    {3, 3, "SuddenSunshine",
     [](EverySkill& battle) {
         battle.Rest(18.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(100));
     }},
};

}  // namespace

TEST_P(EverySkill, KeepsItsPromise) { GetParam().use(*this); }

INSTANTIATE_TEST_SUITE_P(Heroes, EverySkill, testing::ValuesIn(kSkills),
                         [](const auto& skill) { return skill.param.name; });
