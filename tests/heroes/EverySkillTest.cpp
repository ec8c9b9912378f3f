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
    using HeroTest::Battle, HeroTest::Heroes, HeroTest::Face, HeroTest::TakeLoss, HeroTest::Loss,
        HeroTest::Pass;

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
    {4, 0, "OvenDoor",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(0.7f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(170));
         EXPECT_TRUE(battle.Has("Slow"));
     }},
    {4, 1, "HotCrust",
     [](EverySkill& battle) {
         const HeroHealthController& health = *battle.hero->heroHealthController;
         const float armour = health.CurrentPhysicsArmor();
         battle.Rest(18.5f);
         EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), armour + 0.2f);
         battle.Rest(8);
         EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), armour);
     }},
    {4, 2, "HeavyLoaf",
     [](EverySkill& battle) {
         int stuns = 0;
         for (int i = 0; i < 1000; ++i) {
             battle.hero->OnHitEnemy();
             stuns += battle.Has("Slow");
             battle.foe->buffsHolder->RemoveBuffs(false);
         }
         EXPECT_NEAR(stuns, 180, 40);
     }},
    {4, 3, "FreshBread",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const float pause = attack.CooldownTime;
         battle.Rest(16);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause);
         battle.Rest(6.5f);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause * 0.8f);
     }},
    {5, 0, "HoneyPot",
     [](EverySkill& battle) {
         battle.hero->ChangeHealth(battle.hero->GetMaxHp() - 1, 0, 0);
         const int health = battle.hero->GetCurHp();
         battle.Cast();
         battle.Pass(0.1f);
         EXPECT_EQ(battle.hero->GetCurHp(), std::min(health + 320, battle.hero->GetMaxHp()));
     }},
    {5, 1, "RoyalJelly",
     [](EverySkill& battle) {
         const int damage = battle.hero->heroAttackController->atkPhysicsMin;
         battle.Pass(1);
         EXPECT_EQ(battle.hero->heroAttackController->atkPhysicsMin, damage + 12);
     }},
    {5, 2, "StickyToes",
     [](EverySkill& battle) {
         battle.Rest(10);
         EXPECT_FALSE(battle.Has("Slow")) << "not for one alone";
         battle.Face(*battle.hero);
         battle.Rest(1);
         EXPECT_TRUE(battle.Has("Slow"));
         EXPECT_FALSE(battle.flier->buffsHolder->ContainsBuffKey("Slow"));
     }},
    {5, 3, "StingInTheTail",
     [](EverySkill& battle) {
         MapController& map = MapController::Instance();
         const Vector2 gate = battle.foe->transform().Position();
         map.OnEnemyReachGate(gate);
         battle.Rest(20);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "the bees are asleep at first";
         map.OnEnemyReachGate(gate);
         battle.Rest(1);
         map.OnEnemyReachGate(gate);
         battle.Rest(3);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 8 * battle.Loss(58));
     }},
    {6, 0, "CarpetClap",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(0.6f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(120));
         EXPECT_TRUE(battle.Has("Stun"));
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
     }},
    {6, 1, "UpYouGet",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const int damage = attack.atkPhysicsMin;
         battle.Pass(22.2f, 0.05f);
         EXPECT_NEAR(attack.atkPhysicsMin, float(damage) * 1.25f, 0.51f);
         battle.Pass(8, 0.05f);
         EXPECT_EQ(attack.atkPhysicsMin, damage);
     }},
    {6, 2, "LandingRumble",
     [](EverySkill& battle) {
         battle.hero->SetEnabled(false);  // she strikes when the test says so
         battle.Rest(9.5f);
         battle.hero->OnHitEnemy();
         battle.Rest(0.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "not yet";
         battle.Rest(0.5f);
         battle.hero->OnHitEnemy();
         battle.Rest(0.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(56));
     }},
    {6, 3, "SwatTheSky",
     [](EverySkill& battle) {
         battle.Rest(14.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 2 * battle.Loss(100));
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0);
     }},
    {7, 0, "ThroughTheWindow",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         const Vector3 place = hero.transform().Position() + Vector3{3, 0};
         battle.foe->transform().SetPosition(place);
         battle.Heroes().MoveHeroToAssignedPosition(7, {-3, 0});
         battle.Pass(0.1f);
         battle.Heroes().CastHeroSkillToAssignedPosition(7, place);
         battle.Rest(0.9f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 3 * battle.Loss(100));
         battle.Rest(0.5f);
         EXPECT_LT(Distance(hero.transform().Position(), place), 1) << "she stays there";
         EXPECT_EQ(hero.GetAssignedPosition(), place);
     }},
    {7, 1, "DrawingPins",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         battle.Rest(16.5f);
         hero.SetEnabled(false);
         hero.AddTarget(battle.foe);
         hero.ChangeHealth(1, 0, 0);
         battle.Pass(0.5f);
         EXPECT_FALSE(battle.Has("Slow")) << "she is well";
         hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 3);
         hero.ChangeHealth(1, 0, 0);
         battle.Pass(0.6f);
         EXPECT_TRUE(battle.Has("Slow"));
         EXPECT_GT(battle.TakeLoss(*battle.foe), 0);
         battle.Pass(0.2f);
         EXPECT_FALSE(hero.GetCurrentTarget());
         EXPECT_NEAR(Distance(hero.transform().Position(), battle.foe->transform().Position()), 1.6f, 0.02f);
     }},
    {7, 2, "LooseFloorboard",
     [](EverySkill& battle) {
         const Vector3 near = battle.foe->transform().Position();
         int breaks = 0;
         for (int i = 0; i < 40; ++i) {
             battle.foe->transform().SetPosition({20, 0});
             battle.Rest(8);
             battle.foe->transform().SetPosition(near);
             battle.hero->LookAt(near);
             battle.hero->OnHitEnemy();
             battle.Pass(0.4f);
             breaks += battle.TakeLoss(*battle.foe) > 0;
         }
         EXPECT_NEAR(breaks, 20, 9);
     }},
    {7, 3, "AlarmClock",
     [](EverySkill& battle) {
         battle.Rest(10.5f);
         battle.hero->SetEnabled(false);
         battle.TakeLoss(*battle.foe);
         for (int i = 0; i < 20; ++i) battle.hero->OnAttack();
         battle.Pass(2.4f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0);
         battle.Pass(0.1f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(105));
     }},
    {8, 0, "BottleSalute",
     [](EverySkill& battle) {
         for (int time = 0; time < 2; ++time) {
             battle.Cast();
             battle.Pass(3.5f);
             EXPECT_EQ(battle.TakeLoss(*battle.foe), 8 * battle.Loss(58));
         }
     }},
    {8, 1, "PoppedCork",
     [](EverySkill& battle) {
         battle.Rest(5.5f);
         battle.hero->SetEnabled(false);
         battle.TakeLoss(*battle.foe);
         battle.foe->SetPath(MonsterPathData(battle.foe->transform().Position()));
         const Vector3 from = battle.foe->transform().Position();
         battle.hero->AddTarget(battle.foe);
         battle.hero->OnHitEnemy();
         battle.Pass(1);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(50));
         EXPECT_TRUE(battle.Has("DecreaseAttackByPercentage"));
         EXPECT_NEAR(Distance(battle.foe->transform().Position(), from), 1.25f, 0.1f);
     }},
    {8, 2, "SneezingPowder",
     [](EverySkill& battle) {
         battle.Rest(5.5f);
         EXPECT_FALSE(battle.Has("Stun"));
         battle.Rest(1.5f);
         EXPECT_TRUE(battle.Has("Stun"));
     }},
    {8, 3, "Spyglass",
     [](EverySkill& battle) {
         const float range = battle.hero->GetRangerRange();
         battle.Pass(1);
         EXPECT_FLOAT_EQ(battle.hero->GetRangerRange(), range * 1.2f);
     }},
    {9, 0, "SnappingPots",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(14);
         const int loss = battle.TakeLoss(*battle.foe);
         EXPECT_EQ(loss % battle.Loss(24), 0);
         EXPECT_NEAR(loss / battle.Loss(24), 5 * 12, 5) << "five pots, eleven seconds, a shot every 0.9";
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
     }},
    {9, 1, "OnionBreath",
     [](EverySkill& battle) {
         battle.Rest(6);
         EnemyModel& foe = *battle.foe;
         foe.SetPath(MonsterPathData({0, -1.9f}));
         battle.hero->transform().SetPosition(foe.transform().Position());
         const Vector3 from = foe.transform().Position();
         battle.hero->OnHitEnemy();
         battle.Rest(2.5f);
         EXPECT_NEAR(Distance(foe.transform().Position(), from),
                     1.8f * float(foe.OriginalParameter.speed) / 80, 0.1f);
     }},
    {9, 2, "Compost",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         battle.Rest(13.5f);
         hero.SetEnabled(false);
         hero.AddTarget(battle.foe);
         hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 3);
         hero.ChangeHealth(1, 0, 0);
         const int health = hero.GetCurHp();
         battle.Pass(0.7f);
         EXPECT_EQ(hero.GetCurHp(), health + hero.GetMaxHp() * 36 / 100);
     }},
    {9, 3, "ACutting",
     [](EverySkill& battle) {
         battle.Rest(2.5f);
         battle.hero->OnHitEnemy();
         battle.Pass(0.5f);
         const std::vector<CharacterModel*>& units = battle.Battle().ListActiveAlly;
         ASSERT_EQ(units.size(), 2u);
         EXPECT_EQ(units[1]->GetMaxHp(), battle.hero->GetMaxHp() * 60 / 100);
         battle.Rest(13.2f);
         EXPECT_EQ(units.size(), 1u);
     }},
};

}  // namespace

TEST_P(EverySkill, KeepsItsPromise) { GetParam().use(*this); }

INSTANTIATE_TEST_SUITE_P(Heroes, EverySkill, testing::ValuesIn(kSkills),
                         [](const auto& skill) { return skill.param.name; });
