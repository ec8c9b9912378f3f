// Each skill is used in a battle and does there what its text in the hero camp says. Those of heroes 0 to 2: see
// SkillsTest.
#include <gmock/gmock.h>

#include "heroes/Fixture.h"
#include "runtime/ui/Control.h"
#include "units/Targeting.h"

using namespace varnholt;

namespace {

// Declared ahead because Skill points to functions that take the fixture, while the fixture takes
// Skill as its parameter.
class EverySkill;

// One row of the table: whose skill it is, the name its test gets, and the scene that proves it. A
// hero number from 1000 on means the pet of hero number % 1000, so 1003 is the pet of hero 3. As
// use is a plain function pointer, the lambdas in the table cannot capture anything.
struct Skill {
    int hero, skill;
    std::string name;
    void (*use)(EverySkill& battle);
    int level = 3;
};

// Sets up one hero with one skill, a foe on the ground and a flier, then lends its helpers to the
// scene in the row. The scenes are not members, so what they use of HeroTest is made public here.
// TakeLoss starts counting afresh whenever it is called, so each call tells what was lost since
// the one before.
class EverySkill : public HeroTest, public testing::WithParamInterface<Skill> {
public:
    using HeroTest::Battle, HeroTest::Beat, HeroTest::Heroes, HeroTest::Face, HeroTest::TakeLoss,
        HeroTest::Loss, HeroTest::Pass;

    EverySkill() {
        // The order of the names must follow the order of the fields in Skill.
        const auto& [number, skill, name, use, level] = GetParam();
        const int id = number % 1000;
        ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
        if (!progress.IsHeroOwned(id)) progress.UnlockHero(id);
        // A pet only has to be unlocked, and its row's skill and level play no part. A hero's
        // skill is raised point by point until it has the level of the row. Both are done before
        // Begin, so that the hero enters the battle with them.
        if (number != id)
            progress.UnlockPet(id);
        else
            while (progress.GetSkillPoint(id, skill) < level) progress.IncreaseSkillLevel(id, skill);
        Begin(1, {id});
        Pass(0.1f);
        // The battle counts as started although no wave was called, so nobody but the two below
        // disturbs the scene.
        Battle().IsGameStart = true;
        hero = Hero(id);
        // Empty for a hero whose pet has not been unlocked.
        pet = hero->GetPet();
        // In reach of the hero, on the ground and in the air. Neither moves nor fights.
        foe = Face(*hero);
        flier = Face(*hero, {0.7f, 0.1f});
        // An ordinary enemy becomes a flier by this flag alone, which is enough to see whom a
        // skill spares.
        flier->IsAir = true;
        hero->AddTarget(foe);
    }
    // The numbers in the text of this row's skill, counted from 0. Scenes compare with them
    // instead of fixed values, so text and effect cannot drift apart at any level.
    static float Says(int number = 0) { return HeroTest::Says(GetParam().hero, GetParam().skill, number); }
    // Stands beside the foe. Nothing but the skill does any harm now. Hasty players tap again if they can.
    void Cast() {
        // A disabled hero strikes no blows of his own that would add to the loss.
        hero->SetEnabled(false);
        const auto* button = SceneObject::FindFirst<SelectHeroSkill>()->GetComponent<runtime::Button>();
        int taps = 0;
        // Casts once, and a second time only if the button can still be pressed. A skill that
        // forgot to lock it would do its work twice and miss the expected loss.
        do Heroes().CastHeroSkillToAssignedPosition(hero->heroID, foe->transform().Position());
        while (++taps < 2 && button->interactable);
    }
    // The hero does nothing but wait for his skill.
    void Rest(float seconds) {
        for (HeroModel* unit : {hero.Get(), pet.Get()}) {
            if (!unit) continue;
            HeroAttackController& attack = *unit->heroAttackController;
            // Set to 0 again on each call, since a skill may have raised the attack in the
            // meantime. Blows still land and can set off skills, but they do no harm. A scene that
            // measures the attack itself has to use Pass instead.
            attack.atkPhysicsMin = attack.atkPhysicsMax = attack.atkMagicMin = attack.atkMagicMax = 0;
        }
        Pass(seconds, 0.05f);
    }
    // Pets run about: not everybody is near each time.
    bool Happens(const std::function<bool()>& event) {
        constexpr int kSeconds = 90;
        // Looks every 0.1 seconds for 90 seconds at most, first before any time has passed. An
        // event that calls TakeLoss therefore sees the loss of one step, not a sum.
        for (int i = 0; i < 10 * kSeconds; ++i) {
            if (event()) return true;
            Rest(0.1f);
        }
        return false;
    }
    bool Has(const char* buff) const { return foe->buffsHolder->ContainsBuffKey(buff); }
    float Strength(const char* buff) const {
        // Stays 0 for a foe without the buff, so a missing one cannot pass for a strong one.
        float value = 0;
        foe->buffsHolder->TryGetBuffValue(buff, value);
        return value;
    }
    // It has that now, and no longer than so many seconds.
    void ExpectFor(float seconds, const char* buff) {
        EXPECT_TRUE(Has(buff));
        Rest(seconds - 0.2f);
        EXPECT_TRUE(Has(buff));
        Rest(0.4f);
        EXPECT_FALSE(Has(buff));
    }

    // Only skills change his health now.
    void Hurt() {
        // Switches off the healing that comes with time. Starting at a quarter leaves room for
        // what the skill gives, and the foe is moved far away.
        hero->heroHealthController->SetEnabled(false);
        hero->heroHealthController->SetCurrentHealth(hero->GetMaxHp() / 4);
        foe->transform().SetPosition({20, 0});
    }

    Ref<HeroModel> hero, pet;
    Ref<EnemyModel> foe, flier;
};

// The names become test names, so they have to be unique and made of letters and digits.
const Skill kSkills[] = {
    {3, 0, "HailLarge",
     [](EverySkill& battle) {
         // Stands 0.9 units further from the hero than the flier, in the way of what rolls past
         // the foe.
         EnemyModel& behind = battle.Face(*battle.hero, {1.6f, 0});
         battle.Cast();
         battle.Pass(3);
         // Loss turns a damage number into what the enemy loses by it. It is taken per hit and
         // then doubled, because two hits are rounded one by one.
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(battle.Says()));
         EXPECT_EQ(battle.TakeLoss(behind), 2 * battle.Loss(battle.Says())) << "it rolls on";
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
     }},
    {3, 1, "BrightSpells",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const float pause = attack.CooldownTime;
         const int damage = attack.atkMagicMin;
         // Pass and not Rest, which would set the magic attack to 0. Nothing may change in the
         // first 15 seconds; 3 seconds later the skill must be at work.
         battle.Pass(15);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause);
         battle.Pass(3);
         // The number is a percentage: 20 would turn a pause of 1 second into 0.8.
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause * (1 - battle.Says() / 100));
         EXPECT_EQ(attack.atkMagicMin, damage + battle.Says(1));
     }},
    {3, 2, "BlackIce",
     [](EverySkill& battle) {
         // Moved away from its usual place, so that ice laid at a fixed distance from the hero
         // would miss it.
         battle.foe->transform().SetPosition(battle.foe->transform().Position() + Vector3{1.2f, 0});
         battle.Rest(13.5f);
         EXPECT_TRUE(battle.Has("Slow")) << "it lies where the foe is";
         battle.Rest(5);
         // Four times the number itself, without Loss: this harm is not lessened by anything the
         // foe has.
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 4 * battle.Says());
     }},
    {3, 3, "SuddenSunshine",
     [](EverySkill& battle) {
         battle.Rest(18.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(battle.Says()));
     }},
    {4, 0, "OvenDoor",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(0.7f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
         EXPECT_TRUE(battle.Has("Slow"));
     }},
    {4, 1, "HotCrust",
     [](EverySkill& battle) {
         const HeroHealthController& health = *battle.hero->heroHealthController;
         const float armour = health.CurrentPhysicsArmor();
         battle.Rest(18.5f);
         EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), armour + 0.2f);
         EXPECT_FLOAT_EQ(health.CurrentMagicArmor(), health.OriginMagicArmor + 0.2f);
         // The number in the text is how long it lasts, so after that many seconds the armour must
         // be back where it was.
         battle.Rest(battle.Says());
         EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), armour);
     }},
    {4, 2, "HeavyLoaf",
     [](EverySkill& battle) {
         int stuns = 0;
         // A chance in percent, tried 1000 times: at 20 percent some 200 are expected, with a
         // spread of about 13, so 40 either way leaves room for bad luck.
         for (int i = 0; i < 1000; ++i) {
             battle.hero->OnHitEnemy();
             stuns += battle.Has("Slow");
             // Wiped after each blow, or one success would be counted again in all the rounds
             // after it.
             battle.foe->buffsHolder->RemoveBuffs(false);
         }
         EXPECT_NEAR(float(stuns), 10 * battle.Says(), 40);
     }},
    {4, 3, "FreshBread",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const float pause = attack.CooldownTime;
         // Rest may be used here, as it changes the strength of blows and not the pause between
         // them.
         battle.Rest(16);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause);
         battle.Rest(6.5f);
         EXPECT_FLOAT_EQ(attack.CooldownTime, pause * (1 - battle.Says() / 100));
     }},
    {5, 0, "HoneyPot",
     [](EverySkill& battle) {
         battle.hero->ChangeHealth(battle.hero->GetMaxHp() - 1, 0, 0);
         // Read after the blow rather than taken to be 1, so it does not matter how much of the
         // blow his armour kept off.
         const int health = battle.hero->GetCurHp();
         battle.Cast();
         battle.Pass(0.1f);
         EXPECT_EQ(battle.hero->GetCurHp(), std::min(health + int(battle.Says()), battle.hero->GetMaxHp()));
     }},
    {5, 1, "RoyalJelly",
     [](EverySkill& battle) {
         const int damage = battle.hero->heroAttackController->atkPhysicsMin;
         // Pass again, because Rest would wipe out the very attack that is measured.
         battle.Pass(1);
         EXPECT_EQ(battle.hero->heroAttackController->atkPhysicsMin, damage + battle.Says());
     }},
    {5, 2, "StickyToes",
     [](EverySkill& battle) {
         battle.Rest(10);
         EXPECT_FALSE(battle.Has("Slow")) << "not for one alone";
         std::vector<EnemyModel*> crowd;
         // With the foe that makes ten on the ground, more than the skill can hold, so the number
         // caught shows its limit.
         for (int i = 0; i < 9; ++i) crowd.push_back(&battle.Face(*battle.hero));
         battle.Rest(1);
         EXPECT_EQ(float(std::ranges::count_if(crowd,
                                               [](const EnemyModel* foe) {
                                                   return foe->buffsHolder->ContainsBuffKey("Slow");
                                               }) +
                         battle.Has("Slow")),
                   battle.Says());
         EXPECT_FALSE(battle.flier->buffsHolder->ContainsBuffKey("Slow"));
     }},
    {5, 3, "StingInTheTail",
     [](EverySkill& battle) {
         MapController& map = MapController::Instance();
         const Vector2 gate = battle.foe->transform().Position();
         // The event is raised by hand, as if somebody had got in where the foe stands.
         map.OnEnemyReachGate(gate);
         battle.Rest(20);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "the bees are asleep at first";
         map.OnEnemyReachGate(gate);
         battle.Rest(1);
         // A second alarm while the bees are out must not bring another swarm.
         map.OnEnemyReachGate(gate);
         battle.Rest(3);
         // As many stings as the text says, each of 58. Loss is applied to a single sting, so that
         // rounding comes out as in the battle.
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Says() * float(battle.Loss(58)));
         map.OnEnemyReachGate(gate);
         battle.Rest(3);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "and then they rest";
     }},
    {6, 0, "CarpetClap",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(0.6f);
         EXPECT_GT(battle.TakeLoss(*battle.foe), 0);
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
         battle.ExpectFor(battle.Says(), "Stun");
     }},
    {6, 1, "UpYouGet",
     [](EverySkill& battle) {
         const HeroAttackController& attack = *battle.hero->heroAttackController;
         const int damage = attack.atkPhysicsMin;
         // Pass keeps the attack intact. The sum is rounded to a whole number: 15 raised by 25
         // percent is 18.75 and shows as 19, which the tolerance of 0.51 allows.
         battle.Pass(22.2f, 0.05f);
         EXPECT_NEAR(attack.atkPhysicsMin, float(damage) * (1 + battle.Says() / 100), 0.51f);
         battle.Pass(battle.Says(1), 0.05f);
         EXPECT_EQ(attack.atkPhysicsMin, damage);
     }},
    {6, 2, "LandingRumble",
     [](EverySkill& battle) {
         battle.hero->SetEnabled(false);  // she strikes when the test says so
         battle.Rest(9.5f);
         // A blow at 9.5 seconds is too early; the next, at 10.5, sets the skill off. Its waiting
         // time runs on although she is disabled.
         battle.hero->OnHitEnemy();
         battle.Rest(0.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "not yet";
         battle.Rest(0.5f);
         battle.hero->OnHitEnemy();
         battle.Rest(0.5f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 2 * battle.Loss(battle.Says()));
     }},
    {6, 3, "SwatTheSky",
     [](EverySkill& battle) {
         battle.Rest(14.5f);
         // The other way round from most skills: the flier is hit and the foe on the ground is
         // spared.
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 2 * battle.Loss(battle.Says()));
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0);
     }},
    {7, 0, "ThroughTheWindow",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         const Vector3 place = hero.transform().Position() + Vector3{3, 0};
         battle.foe->transform().SetPosition(place);
         // Sent the other way first, so that the skill has to break off a walk that has already
         // begun.
         battle.Heroes().MoveHeroToAssignedPosition(7, {-3, 0});
         battle.Pass(0.1f);
         battle.Heroes().CastHeroSkillToAssignedPosition(7, place);
         battle.Rest(0.9f);
         // Three blows of a third each, and each is rounded by itself; the loss from the whole
         // number could differ by a point or two.
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 3 * battle.Loss(battle.Says() / 3));
         battle.Rest(0.5f);
         EXPECT_LT(Distance(hero.transform().Position(), place), 1) << "she stays there";
         // Without a new assigned position she would walk back to the old one.
         EXPECT_EQ(hero.GetAssignedPosition(), place);
     }},
    {7, 1, "DrawingPins",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         battle.Rest(16.5f);
         hero.SetEnabled(false);
         hero.AddTarget(battle.foe);
         // Both sides aim at each other, so that the check at the end can see both let go.
         battle.foe->enemyFindTargetController->Target = hero;
         hero.ChangeHealth(1, 0, 0);
         battle.Pass(0.5f);
         EXPECT_FALSE(battle.Has("Slow")) << "she is well";
         // Exactly at the limit the text gives, which already counts as low.
         hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() * int(battle.Says()) / 100);
         // The skill looks at her health when she is struck, so the same small blow is tried
         // twice: once when she is well and once when she is not.
         hero.ChangeHealth(1, 0, 0);
         battle.Pass(0.6f);
         EXPECT_EQ(battle.Strength("Slow"), battle.Says(1));
         EXPECT_GT(battle.TakeLoss(*battle.foe), 0);
         battle.Pass(0.2f);
         EXPECT_FALSE(hero.GetCurrentTarget() || battle.foe->enemyFindTargetController->Target);
         EXPECT_NEAR(Distance(hero.transform().Position(), battle.foe->transform().Position()), 1.6f, 0.1f)
             << "a step back, as straight as the road goes";
     }},
    {7, 2, "LooseFloorboard",
     [](EverySkill& battle) {
         const Vector3 near = battle.foe->transform().Position();
         int breaks = 0;
         for (int i = 0; i < 40; ++i) {
             // Kept far away while the skill recovers, so the loss read below belongs to this one
             // blow.
             battle.foe->transform().SetPosition({20, 0});
             battle.Rest(8);
             battle.foe->transform().SetPosition(near);
             battle.hero->LookAt(near);
             battle.hero->OnHitEnemy();
             battle.Pass(0.4f);
             const int loss = battle.TakeLoss(*battle.foe);
             if (loss == 0) continue;
             ++breaks;
             EXPECT_EQ(loss, battle.Loss(battle.Says(1)));
         }
         // One blow in two should break a board: 20 of 40, with a spread of about 3, so 9 either
         // way is rarely missed.
         EXPECT_NEAR(breaks, 20, 9);
     }},
    {7, 3, "AlarmClock",
     [](EverySkill& battle) {
         battle.Rest(10.5f);
         battle.hero->SetEnabled(false);
         // Called for its side effect: whatever was lost during the rest is forgotten.
         battle.TakeLoss(*battle.foe);
         // Enough attacks that a skill left to chance comes up, and yet there may be one clock, as
         // the single loss below shows.
         for (int i = 0; i < 20; ++i) battle.hero->OnAttack();
         constexpr float kPutsItDown = 0.45f;
         // Putting it down and the delay from the text, less 0.05 seconds: it must still be
         // silent. A tenth of a second later it has gone off.
         battle.Pass(kPutsItDown + battle.Says(1) - 0.05f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0);
         battle.Pass(0.1f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
     }},
    {8, 0, "BottleSalute",
     [](EverySkill& battle) {
         // Done twice because the second salute must do as much as the first; TakeLoss has cleared
         // the count in between.
         for (int time = 0; time < 2; ++time) {
             battle.Cast();
             battle.Pass(3.5f);
             EXPECT_NEAR(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()), 4);
         }
     }},
    {8, 1, "PoppedCork",
     [](EverySkill& battle) {
         battle.Rest(5.5f);
         battle.hero->SetEnabled(false);
         battle.TakeLoss(*battle.foe);
         battle.foe->SetPath(MonsterPathData(battle.foe->transform().Position()));
         const Vector3 from = battle.foe->transform().Position();
         // A boss just as near as the foe could be, to see that the cork passes him over.
         EnemyModel& boss = battle.Face(*battle.hero, {0.7f, 0});
         boss.OriginalParameter.isBoss = true;
         battle.hero->AddTarget(battle.foe);
         battle.hero->OnHitEnemy();
         battle.Pass(1);
         EXPECT_EQ(battle.TakeLoss(boss), 0) << "no cork moves a boss";
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
         EXPECT_EQ(battle.Strength("DecreaseAttackByPercentage"), battle.Says(1));
         // Measured from where the foe stood before the blow: it is thrown back by 1.25 units.
         EXPECT_NEAR(Distance(battle.foe->transform().Position(), from), 1.25f, 0.1f);
     }},
    {8, 2, "SneezingPowder",
     [](EverySkill& battle) {
         battle.Rest(5.5f);
         EXPECT_FALSE(battle.Has("Stun"));
         EXPECT_TRUE(battle.Happens([&] { return battle.Has("Stun"); }));
         // Happens looks every 0.1 seconds, so the stun is at most that old, within the 0.2 that
         // ExpectFor allows.
         battle.ExpectFor(battle.Says(), "Stun");
     }},
    {8, 3, "Spyglass",
     [](EverySkill& battle) {
         const float range = battle.hero->GetRangerRange();
         battle.Pass(1);
         EXPECT_FLOAT_EQ(battle.hero->GetRangerRange(), range * (1 + battle.Says() / 100));
     }},
    {9, 0, "SnappingPots",
     [](EverySkill& battle) {
         constexpr float kBetweenPeas = 0.9f, kPlants = 0.5f, kSprouts = 0.6f, kFlight = 0.5f;
         battle.Cast();
         // Planting, sprouting and the first wait make 2 seconds: the first pea has just left and
         // cannot have landed.
         battle.Pass(kPlants + kSprouts + kBetweenPeas);
         // Reads the health directly, since TakeLoss would start the count afresh and lose the
         // first peas for the sum below.
         EXPECT_EQ(battle.foe->healthController->CurrentHealth(), battle.foe->healthController->OriginHealth);
         battle.Pass(kFlight);
         EXPECT_LT(battle.foe->healthController->CurrentHealth(), battle.foe->healthController->OriginHealth);
         battle.Pass(12);
         const int pea = battle.Loss(
                       float(HeroSkillRow<HeroSkillParameter_9_0>(GetSkillPoint(9, 0)).physics_damage)),
                   loss = battle.TakeLoss(*battle.foe);
         EXPECT_EQ(loss % pea, 0);
         // The number of pots times the peas of each. Three pots that last 9 seconds would shoot 3
         // * (9 / 0.9 - 1) = 27 in all; the one taken off is for the wait before the first.
         EXPECT_NEAR(float(loss / pea), battle.Says() * (battle.Says(1) / kBetweenPeas - 1), 5);
         EXPECT_EQ(battle.TakeLoss(*battle.flier), 0);
     }},
    {9, 1, "OnionBreath",
     [](EverySkill& battle) {
         battle.Rest(6);
         EnemyModel& foe = *battle.foe;
         std::vector<EnemyModel*> crowd{&foe};
         for (int i = 0; i < 9; ++i) crowd.push_back(&battle.Face(*battle.hero));
         // Puts all ten on the same spot, so that one starting point serves to measure everybody's
         // way.
         for (EnemyModel* one : crowd) one->SetPath(MonsterPathData(Vector3{0, -1.9f}));
         battle.hero->transform().SetPosition(foe.transform().Position());
         const Vector3 from = foe.transform().Position();
         battle.hero->OnHitEnemy();
         battle.Rest(2.5f);
         // Seconds from the text times speed, where 80 is one unit a second: 2 seconds at speed 40
         // would be 1 unit.
         const float way = battle.Says(1) * float(foe.OriginalParameter.speed) / 80;
         const auto wentBack = [&](const EnemyModel* one) {
             return std::abs(Distance(one->transform().Position(), from) - way) < 0.1f;
         };
         // Counts those who went exactly that far. More than ten could not be seen, and the rest
         // of the crowd must have stayed.
         EXPECT_EQ(std::ranges::count_if(crowd, wentBack), battle.Says());
     }},
    {9, 2, "Compost",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         battle.Rest(13.5f);
         hero.SetEnabled(false);
         hero.AddTarget(battle.foe);
         // Low health alone does nothing yet; the small blow on the next line is what makes the
         // skill look.
         hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 3);
         hero.ChangeHealth(1, 0, 0);
         const int health = hero.GetCurHp();
         battle.Pass(0.7f);
         EXPECT_EQ(hero.GetCurHp(), health + hero.GetMaxHp() * int(battle.Says()) / 100);
     }},
    {9, 3, "ACutting",
     [](EverySkill& battle) {
         battle.Rest(2.5f);
         battle.hero->OnHitEnemy();
         battle.Pass(0.5f);
         // A reference to the battle's own list, so the size read at the end is the size at that
         // time.
         const std::vector<CharacterModel*>& units = battle.Battle().ListActiveAlly;
         // Stops here if no second unit has grown, since the lines below reach for it.
         ASSERT_EQ(units.size(), 2u);
         EXPECT_EQ(units[1]->GetMaxHp(), battle.hero->GetMaxHp() * int(battle.Says()) / 100);
         // With the 0.5 seconds already gone this ends 0.2 before its time is up; 2 seconds later
         // it must be off the list.
         battle.Rest(battle.Says(1) - 0.7f);
         EXPECT_TRUE(units[1]->IsAlive);
         battle.Rest(2);
         EXPECT_EQ(units.size(), 1u);
     }},
    {10, 0, "BoilingOver",
     [](EverySkill& battle) {
         battle.Cast();
         battle.Pass(4);
         constexpr int kDrops = 13;
         // The harm comes in 13 drops that are rounded one by one, so the sum may be off by a
         // point for each. Fliers get wet too.
         for (EnemyModel* wet : {battle.foe.Get(), battle.flier.Get()})
             EXPECT_NEAR(battle.TakeLoss(*wet), battle.Loss(battle.Says(1)), kDrops);
     }},
    {10, 1, "BestCutlery",
     [](EverySkill& battle) {
         battle.Rest(10);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
         EXPECT_EQ(battle.Strength("DefDown"), battle.Says(1));
     }},
    {10, 2, "LidSnap",
     [](EverySkill& battle) {
         battle.Rest(2.3f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
     }},
    {10, 3, "SteamWhistle",
     [](EverySkill& battle) {
         battle.Rest(9.2f);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
         EXPECT_TRUE(battle.Has("Stun"));
         battle.Rest(4);
         // The skill may take him away from his post, so he gets 4 seconds to be near it again.
         EXPECT_LT(Distance(battle.hero->transform().Position(), battle.hero->GetAssignedPosition()), 1);
     }},
    {11, 0, "CleanSweep",
     [](EverySkill& battle) {
         HeroModel& hero = *battle.hero;
         const Vector3 home = hero.transform().Position();
         for (int time = 0; time < 2; ++time) {
             battle.Heroes().CastHeroSkillToAssignedPosition(11, battle.foe->transform().Position());
             battle.Rest(2);
             EXPECT_GT(Distance(hero.transform().Position(), home), 1);
             // Struck down on the second flight: she must still come home, but no harm may come of
             // it.
             if (time == 1) battle.Beat(hero);  // in the air
             battle.Rest(2.4f);
             EXPECT_LT(Distance(hero.transform().Position(), home), 0.2f);
             const int loss = battle.TakeLoss(*battle.foe);
             // A whole number of hits; how many depends on how the foe lies in her way.
             EXPECT_EQ(loss % battle.Loss(battle.Says()), 0);
             EXPECT_EQ(loss > 0, time == 0);
         }
     }},
    {11, 1, "RuffledFeathers",
     [](EverySkill& battle) {
         battle.Rest(2);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), battle.Loss(battle.Says()));
     }},
    {11, 2, "EmberChicks",
     [](EverySkill& battle) {
         // Beats so many enemies in the name of one hero, then returns how many chicks struck the
         // foe: its whole loss divided by that of one strike.
         const auto beat = [&](int victims, int byHero) {
             for (int i = 0; i < victims; ++i) {
                 EnemyModel& beaten = battle.Face(*battle.hero, {0.5f, 0.2f});
                 // One point left, so that a single blow of 10 is surely the last.
                 beaten.healthController->SetCurrentHealth(1);
                 beaten.ProcessDamage(
                     DamageType::Melee,
                     {.magicDamage = 10, .damageSource = CharacterType::Hero, .sourceId = byHero});
             }
             battle.Rest(6);
             return battle.TakeLoss(*battle.foe) / battle.Loss(battle.Says());
         };
         battle.Rest(4);
         EXPECT_EQ(beat(9, 3), 0) << "nobody else has chicks";
         // Nine are beaten, but four chicks are all she has.
         EXPECT_EQ(beat(9, 11), 4);
         EXPECT_EQ(beat(9, 11), 0) << "she rests";
         // The beating comes first in each round and 6 seconds of rest follow. So 6 seconds after
         // the four none is ready, and 17 seconds after them there is one.
         battle.Rest(5);
         EXPECT_EQ(beat(9, 11), 1);
     }},
    {11, 3, "UnderMyWing",
     [](EverySkill& battle) {
         battle.Hurt();
         battle.hero->heroHealthController->OriginHealth = 1000;
         const int health = battle.hero->GetCurHp();
         battle.Rest(20);
         // Whole numbers: 220 / 8 is 27, and 8 times that is 216, not 220.
         EXPECT_EQ(battle.hero->GetCurHp(), health + 220 / 8 * 8);
     }},

    {1000, 0, "Tock",
     [](EverySkill& battle) {
         // Compared with the value from his data, because the pet's help is already in the attack
         // when the scene begins.
         EXPECT_NEAR(battle.hero->heroAttackController->atkPhysicsMax,
                     float(battle.hero->OriginalParameter.attack_physics_max) * (1 + battle.Says() / 100),
                     0.51f);
     }},
    {1001, 0, "Parcel",
     [](EverySkill& battle) {
         constexpr int kFib = 10;  // would come back twice
         EnemyModel& weak = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(kFib, 0);
         weak.SetPath(MonsterPathData(battle.foe->transform().Position()));
         // Disabled so that it stays where it was put; the hero is moved there to draw the pet
         // near.
         weak.SetEnabled(false);
         battle.hero->transform().SetPosition(weak.transform().Position());
         const int enemies = battle.Battle().TotalEnemy, hearts = battle.Battle().CurrentHealth;
         // While it is carried it hangs on the pet's transform and moves with it.
         EXPECT_TRUE(battle.Happens([&] { return weak.transform().IsChildOf(battle.pet->transform()); }));
         battle.Rest(0.5f);
         GameTools::PushBack(weak, 0.5f);  // who was just pushed back
         // A push in the middle of the flight must not tear it loose.
         EXPECT_LT(Distance(weak.transform().Position(), battle.pet->transform().Position()), 0.8f);
         EXPECT_TRUE(battle.Happens([&] { return !weak.object().IsActive(); }));
         // Switched on again when it goes, or the next enemy to use this object would not move.
         EXPECT_TRUE(weak.IsEnabled());
         // Itself and the two it would have left behind are all taken off the count.
         EXPECT_EQ(battle.Battle().TotalEnemy, enemies - 3);
         EXPECT_EQ(battle.Battle().CurrentHealth, hearts) << "it did not get in";
         EXPECT_TRUE(battle.foe->IsAlive) << "too heavy";
     }},
    {1002, 0, "Gravy",
     [](EverySkill& battle) {
         EXPECT_TRUE(battle.Happens([&] { return battle.Has("Slow"); }));
         battle.Rest(battle.Says() + 0.2f);
         EXPECT_FALSE(battle.Has("Slow"));
     }},
    {1003, 0, "Noon",
     [](EverySkill& battle) {
         // Sent away so that the foe is the one target left, and its loss accounts for all the
         // healing.
         battle.flier->ReturnPool(0);
         battle.hero->heroHealthController->SetEnabled(false);
         battle.hero->heroHealthController->SetCurrentHealth(10);
         int loss = 0;
         // The loss is kept as it is read, because TakeLoss forgets it and the checks below need
         // it.
         EXPECT_TRUE(battle.Happens([&] { return (loss = battle.TakeLoss(*battle.foe)) > 0; }));
         const std::vector<int>& sparks = battle.pet->PetConfigData().skillvalues;
         EXPECT_GE(loss, battle.Loss(sparks[0]));
         EXPECT_LE(loss, battle.Loss(sparks[1]));
         // Half of the harm comes back to the hero as health, rounded to a whole number.
         EXPECT_NEAR(battle.hero->GetCurHp(), 10 + float(loss) / 2, 0.51f);
     }},
    {1004, 0, "Sourdough",
     [](EverySkill& battle) {
         const float normal = float(battle.hero->OriginalParameter.attack_physics_max);
         EXPECT_NEAR(battle.hero->heroAttackController->atkPhysicsMax, normal * (1 + battle.Says() / 100),
                     0.51f);
         battle.Beat(*battle.hero);
         battle.hero->Resurge();
         // Getting up again must neither lose the pet's help nor add it a second time.
         EXPECT_NEAR(battle.hero->heroAttackController->atkPhysicsMax, normal * (1 + battle.Says() / 100),
                     0.51f)
             << "also after a nap";
     }},
    {1005, 0, "SirBumble",
     [](EverySkill& battle) {
         battle.pet->AddTarget(battle.foe);
         int stops = 0;
         // The same count as for HeavyLoaf, but with the blows of the pet.
         for (int i = 0; i < 1000; ++i) {
             battle.pet->OnHitEnemy();
             stops += battle.Has("Slow");
             battle.foe->buffsHolder->RemoveBuffs(false);
         }
         EXPECT_NEAR(float(stops), 10 * battle.Says(), 40);
         const HeroHealthController& health = *battle.hero->heroHealthController;
         EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), health.OriginPhysicsArmor + 0.1f);
         EXPECT_FLOAT_EQ(health.CurrentMagicArmor(), health.OriginMagicArmor + 0.1f);
     }},
    {1006, 0, "Static",
     [](EverySkill& battle) {
         EXPECT_TRUE(battle.Happens([&] { return battle.Has("Slow"); }));
         EXPECT_EQ(battle.Strength("Slow"), battle.Says());
     }},
    {1007, 0, "Constable",
     [](EverySkill& battle) {
         // A reference to the foe's target and not a copy, so it shows at once whom the foe turns
         // to.
         const Ref<CharacterModel>& struck = battle.foe->enemyFindTargetController->Target;
         battle.Pass(1);
         EXPECT_EQ(struck, battle.hero.Get());
         battle.hero->ChangeHealth(1, 0, 0);
         // No time passes between the blow and this check: the pet steps in during the blow
         // itself.
         EXPECT_EQ(struck, battle.pet.Get());
         battle.Pass(3);
         EXPECT_EQ(battle.pet->GetCurrentTarget(), battle.foe.Get());
         EXPECT_EQ(battle.pet->curState, EntityStateEnum::HeroMeleeAtk);
     }},
    {1008, 0, "Bosun",
     [](EverySkill& battle) {
         EXPECT_TRUE(battle.Happens([&] { return battle.Has("Stun"); }));
         battle.ExpectFor(battle.Says(), "Stun");
     }},
    {1009, 0, "Snap",
     [](EverySkill& battle) {
         battle.flier->ReturnPool(0);
         battle.foe->preMovePos = battle.foe->transform().Position();  // it stands still
         // The loss is cleared every 0.1 seconds, so it has to come as one bite of exactly this
         // size.
         EXPECT_TRUE(battle.Happens([&] { return battle.TakeLoss(*battle.foe) == battle.Loss(60); }));
     }},
    {1010, 0, "Thimble",
     [](EverySkill& battle) {
         // Nothing happens until the pet has rested, so the first alarm is raised after 20
         // seconds.
         battle.Rest(20);
         for (int time = 0; time < 2; ++time) {
             MapController::Instance().OnEnemyReachGate(Vector2(battle.foe->transform().Position()));
             battle.Rest(4);
             // The second alarm comes too soon after the first and must bring nothing.
             EXPECT_EQ(battle.TakeLoss(*battle.foe), time == 0 ? 4 * battle.Loss(100) : 0);
         }
         const int tea = HeroSkillRow<HeroSkillParameter_10_0>(GetSkillPoint(10, 0)).magic_damage;
         battle.Cast();
         battle.Pass(4);
         // Twice the harm of the hero's tea alone, since the pet joins in; the tolerance covers
         // the rounding of many drops.
         EXPECT_NEAR(battle.TakeLoss(*battle.foe), 2 * battle.Loss(float(tea)), 20)
             << "they boil over together";
     }},
    {1011, 0, "Dot",
     [](EverySkill& battle) {
         battle.Hurt();
         const int health = battle.hero->GetCurHp(),
                   more = int(std::lround(float(battle.hero->GetMaxHp()) * 0.6f));
         // An exact match is possible because a quarter and 60 percent make 85, so the heal is not
         // cut off at full health.
         EXPECT_TRUE(battle.Happens([&] { return battle.hero->GetCurHp() == health + more; }));
     }},
};

// What the player casts, as it is at first.
std::vector<Skill> JustLearnt() {
    std::vector<Skill> skills;
    // Each row is copied, so the lower level does not touch the table itself.
    for (Skill skill : kSkills)
        if (skill.skill == 0 && skill.hero < 1000) {
            skill.level = 1;
            skills.push_back(skill);
        }
    return skills;
}

}  // namespace

// The fixture has prepared everything by now; the scene of the row does the rest.
TEST_P(EverySkill, KeepsItsPromise) { GetParam().use(*this); }

INSTANTIATE_TEST_SUITE_P(Heroes, EverySkill, testing::ValuesIn(kSkills),
                         [](const auto& skill) { return skill.param.name; });
// The same names appear in both suites, and the prefixes Heroes and Beginners keep them apart.
// Here the promises are checked with the numbers of level 1.
INSTANTIATE_TEST_SUITE_P(Beginners, EverySkill, testing::ValuesIn(JustLearnt()),
                         [](const auto& skill) { return skill.param.name; });
