/*
 * Puts heroes on a field, lets time pass and checks how they fight, take hits, grow stronger by
 * buffs, recover, nap and share experience. A test enters its party first, fetches heroes by id
 * and sets enemies before them with Face; Pass then runs the frames in which everything happens.
 * Expected values are mostly worked out from the hero's own table row, OriginalParameter. The
 * second half runs the same checks on each of the twelve heroes, with a text made of their visible
 * state to compare before and after a nap.
 */
#include <gmock/gmock.h>

#include "heroes/Fixture.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Format.h"

using namespace varnholt;

TEST_F(HeroTest, FightsWhoeverComesToItsPost) {
    Enter({2});
    HeroModel& hero = Hero(2);
    hero.SetAssignedPosition({1, 1.4f});
    hero.transform().SetPosition({1, 1.4f});
    EnemyModel& enemy = Face(hero);
    enemy.healthController->SetCurrentHealth(60);
    hero.AddTarget(nullptr);
    // Ends as soon as the enemy falls, and after 10 seconds at the latest, so a hero who doesn't
    // fight fails the test instead of hanging it.
    for (int i = 0; i < 20 && enemy.IsAlive; ++i) Pass(0.5f);
    EXPECT_FALSE(enemy.IsAlive);
    Pass(4);
    EXPECT_EQ(hero.transform().Position(), (Vector3{1, 1.4f}));
}

TEST_F(HeroTest, LeavesOthersRoomWhoStrikeTheSameEnemy) {
    const std::vector<int> party{0, 2, 4};
    Enter(party, 0);
    EnemyModel& enemy = Face(Hero(0));
    for (const int id : party) {
        // All three are sent to the very same spot, so a distance between them at the end can only
        // come from their making room.
        Hero(id).SetAssignedPosition(enemy.transform().Position() + Vector3{0.6f, 0.1f});
        Hero(id).AddTarget(nullptr);
    }
    Pass(6, 0.05f);
    for (size_t i = 0; i < party.size(); ++i) {
        // The remainder closes the ring: 0 with 2, 2 with 4, 4 with 0. That covers all three pairs
        // once.
        HeroModel &one = Hero(party[i]), &next = Hero(party[(i + 1) % party.size()]);
        EXPECT_TRUE(one.IsMeleeAttacking()) << party[i];
        EXPECT_GT(Distance(one.transform().Position(), next.transform().Position()), 0.3f) << party[i];
    }
}

// Armour in percent, the hit with its critical chance, and what it takes.
TEST_F(HeroTest, TakesWhatItsArmourLetsThrough) {
    struct Case {
        float physicsArmor;
        int physics, magic, criticalChance, loss;
    };
    Enter({2});
    HeroModel& hero = Hero(2);
    HeroHealthController& health = *hero.heroHealthController;
    // More than the largest hit of 2,000,000, so that the hero survives each case and the loss can
    // be read as a difference.
    health.OriginHealth = 3'000'000;
    health.SetCurrentMagicArmor(0.5f);
    // A sure critical hit doubles 30 physics to 60, but 30 magic at half armour stays 15. A hit of
    // 1 against 0.99 armour still takes 1. Half of 2,000,000 would be 1,000,000, yet 999,999 is
    // the most that comes through armour, while without armour the full hit counts. Negative
    // damage takes nothing and heals nothing.
    for (const Case& c :
         {Case{0, 30, 0, 0, 30}, Case{0, 30, 0, 100, 60}, Case{0, 0, 30, 100, 15}, Case{0.99f, 1, 0, 0, 1},
          Case{0.5f, 2'000'000, 0, 0, 999'999}, Case{0, 2'000'000, 0, 0, 2'000'000}, Case{0, -5, -5, 0, 0}}) {
        health.SetCurrentHealth(health.OriginHealth);
        health.SetCurrentPhysicsArmor(c.physicsArmor);
        hero.ChangeHealth(c.physics, c.magic, c.criticalChance);
        EXPECT_EQ(health.OriginHealth - hero.GetCurHp(), c.loss) << c.physics << " " << c.magic;
    }
}

TEST_F(HeroTest, BuffsChangeWhatItsRowGives) {
    Enter({2}, 1);
    HeroModel& hero = Hero(2);
    const varnholt::Hero& row = hero.OriginalParameter;
    HeroAttackController& attack = *hero.heroAttackController;
    HeroHealthController& health = *hero.heroHealthController;
    // Adds to what the same key already gives, and lasts 60 seconds, longer than this test, so
    // each check sees all the buffs before it as well.
    const auto buff = [&](std::string_view key, float value) {
        hero.buffsHolder->AddBuff(key, {true, value, 60}, BuffStackLogic::StackUp);
    };
    buff("IncreaseAttackSpeed", 50);
    // The row counts in milliseconds: dividing by 1000 makes seconds, and 50 percent faster halves
    // them.
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), float(row.attack_cooldown) / 2000);
    // Two times 50 would leave no pause at all; the cooldown stops at 0.1 seconds.
    buff("IncreaseAttackSpeed", 50);
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), 0.1f);
    // Points count whole, with the fraction dropped: 7.9 gives 7.
    buff("IncreaseDamagePhysics", 7.9f);
    buff("IncreaseDamageMagic", 100);
    EXPECT_EQ(attack.atkPhysicsMin, row.attack_physics_min + 7);
    EXPECT_EQ(attack.atkMagicMin, 0) << "his blows have no magic";
    buff("BuffAttackByPercentage", 50);
    EXPECT_EQ(attack.atkPhysicsMin, row.attack_physics_min + 7 + 6)
        << "half of 11, to the even side; the points come on top";
    // 7.9 and 1 make 8.9, which counts as 8. The half is still taken from the row's 11 and not
    // from the raised value, so the sum is 11 + 8 + 6 = 25.
    buff("IncreaseDamagePhysics", 1);
    EXPECT_EQ(attack.atkPhysicsMin, row.attack_physics_min + 8 + 6) << "in whichever order they come";
    buff("BuffAttackRangeByPercentage", 20);
    EXPECT_FLOAT_EQ(hero.GetRangerRange(), 1.2f * float(row.attack_range_max) / 80);
    buff("IncreaseMovementSpeed", 10);
    EXPECT_FLOAT_EQ(hero.GetSpeed(), std::trunc(1.1f * float(row.speed)));

    // Armour is a fraction here, so 5 would be 500 percent; it is held at 0.99, and a little of
    // each hit gets through.
    buff("IncreaseArmorPhysics", 5);
    EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), 0.99f);
    health.OriginPhysicsArmor = health.OriginMagicArmor = 0.5f;
    buff("BuffDeffenseByPercentage", 20);
    // The second one is applied to the 0.6 that the first has left, with both together: 0.6 * 1.4
    // = 0.84. Taking 40 percent of the original 0.5 would give 0.7.
    buff("BuffDeffenseByPercentage", 20);
    EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), 0.84f) << "0.5, 0.6, then 40 percent more";
    EXPECT_FLOAT_EQ(health.CurrentMagicArmor(), 0.84f);
    // The hero is unhurt, and his current health rises together with the maximum.
    buff("BuffHpByPercentage", 10);
    EXPECT_EQ(hero.GetCurHp(), int(std::lround(1.1f * float(row.health))));
}

TEST_F(HeroTest, RecoversWhileItIsHurt) {
    Enter({2});
    HeroModel& hero = Hero(2);
    const varnholt::Hero& row = hero.OriginalParameter;
    // Lets the recovery clock run for a while before the hit. If it weren't started anew by the
    // hit, the first points could come too early.
    Pass(10);
    hero.ChangeHealth(100, 0, 0);
    const int hurt = hero.GetCurHp();
    Pass(float(row.health_regen_cooldown) / 1000 - 0.04f);
    EXPECT_EQ(hero.GetCurHp(), hurt) << "the time begins with the hit";
    // This ends 0.06 seconds after the cooldown, time enough for one portion of health_regen and
    // no second.
    Pass(0.1f);
    EXPECT_EQ(hero.GetCurHp(), hurt + row.health_regen);
}

TEST_F(HeroTest, ACallWakesASleeperEarlyAndOnce) {
    Enter({2});
    HeroModel& hero = Hero(2);
    Beat(hero);
    hero.IncreaseHealth(2'000'000);
    EXPECT_FALSE(hero.IsAlive) << "nobody is healed awake";
    Pass(5);
    hero.RestoreHealth();
    EXPECT_TRUE(hero.IsAlive);
    EXPECT_EQ(hero.GetCurHp(), hero.GetMaxHp());
    // 5 seconds of the nap passed before the call, so this stops 1 second short of its planned
    // end. The 1.5 seconds below then cross that moment, and a timer still running would fill up
    // the health.
    Pass(hero.GetDieDuration() - 6);
    hero.ChangeHealth(50, 0, 0);
    const int hurt = hero.GetCurHp();
    Pass(1.5f);
    EXPECT_LT(hero.GetCurHp(), hero.GetMaxHp()) << "the end of its nap would have come now";
    // Ordinary recovery may have added something meanwhile, hence not an exact value.
    EXPECT_GE(hero.GetCurHp(), hurt);
}

TEST_F(HeroTest, GetsUpWhereItLies) {
    Enter({2});
    HeroModel& hero = Hero(2);
    // Away from the post, so getting up at the post and getting up on the spot can be told apart.
    const Vector3 bed = hero.transform().Position() + Vector3{0.9f, 0};
    hero.transform().SetPosition(bed);
    Beat(hero);
    Pass(hero.GetDieDuration() + 0.5f, 0.05f);
    EXPECT_TRUE(hero.IsAlive);
    EXPECT_EQ(hero.transform().Position(), bed);
}

TEST_F(HeroTest, WakesAndPerformsWithItsFaceToTheEnemy) {
    Enter({2});
    HeroModel& hero = Hero(2);
    EnemyModel& enemy = Face(hero, {-0.6f, 0});
    hero.Perform("Passive0", 0.2f);
    // A negative x scale means that the hero looks to the left, where the enemy stands.
    EXPECT_LT(hero.transform().LocalScale().x, 0);
    enemy.transform().SetPosition(hero.transform().Position() + Vector3{0.6f, 0});
    Pass(2);
    Beat(hero);
    Pass(2);
    hero.Resurge();
    // Looks at each of the first 20 frames after waking, since a turn in the wrong direction may
    // last for a single one.
    for (int frame = 0; frame < 20; ++frame) {
        App::Frame(0.02f);
        EXPECT_GT(hero.transform().LocalScale().x, 0) << frame;
    }
}

TEST_F(HeroTest, SharesTheExperienceOfABattle) {
    Enter({0, 1, 2});
    const ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
    // Shares may differ a little. Of 300 each gets 100, give or take 17.7; of 10 each gets 3.3,
    // give or take 1.6, where the 1 leaves room for whole points.
    for (const int total : {10, 300}) {
        int before[3];
        for (int id : {0, 1, 2}) before[id] = progress.GetCurrentHeroTotalExp(id);
        Battle().TotalExp = total;
        Heroes().CalculateExp();
        for (int id : {0, 1, 2})
            EXPECT_NEAR(float(progress.GetCurrentHeroTotalExp(id) - before[id]), float(total) / 3,
                        float(total) / 18 + 1);
    }
}

// --- every hero ------------------------------------------------------------------------------------------------

namespace {

class EveryHero : public HeroTest, public testing::WithParamInterface<int> {
protected:
    // Puts the animation, health, armour, attack, range, speed and state flags into one text, so a
    // single comparison finds whatever a nap has failed to restore, and a failure prints both
    // sides.
    static std::string Look(const HeroModel& hero) {
        const HeroHealthController& health = *hero.heroHealthController;
        const HeroAttackController& attack = *hero.heroAttackController;
        std::string text = hero.GetComponent<Animator>()->State();
        for (const float value :
             {float(hero.GetCurHp()), float(hero.GetMaxHp()), health.CurrentPhysicsArmor(),
              health.CurrentMagicArmor(), hero.GetAtkCooldownDuration(), float(attack.atkPhysicsMax),
              float(attack.atkMagicMax), float(attack.CurrentCriticalStrikeChance), hero.GetRangerRange(),
              hero.GetSpeed(), float(hero.IsAlive), float(hero.IsSpecialState), float(hero.curState)})
            text += " " + ToText(value);
        return text;
    }
};

}  // namespace

TEST_P(EveryHero, WakesAsFreshAsItCame) {
    Enter({GetParam()});
    HeroModel& hero = Hero(GetParam());
    Pass(1);
    const std::string first = Look(hero);

    // The second round starts from what the first has left, so that a small remainder that adds up
    // with each nap shows as well.
    for (int nap = 0; nap < 2; ++nap) {
        // These last 3 seconds and the fight below 3.5, so they have run out by themselves before
        // the hero is beaten.
        for (const std::string_view key : {"IncreaseAttackSpeed", "BuffAttackByPercentage",
                                           "BuffDeffenseByPercentage", "BuffHpByPercentage"})
            hero.buffsHolder->AddBuff(key, {true, 30, 3});
        EnemyModel& enemy = Face(hero);
        hero.AddTarget(nullptr);
        Pass(3.5f);
        ASSERT_GT(TakeLoss(enemy), 0) << "its attacks must land";
        enemy.ReturnPool(0);
        // He falls in the middle of a performance of 1 second. Its special state must not outlive
        // the nap, and Look compares that flag too.
        hero.Perform(CharacterAnimation::animRun, 1);
        Beat(hero);
        EXPECT_FALSE(hero.IsAlive);
        Pass(hero.GetDieDuration() - 1);
        EXPECT_EQ(hero.GetComponent<Animator>()->State(), "Nap");
        EXPECT_FALSE(hero.IsAlive);
        // Begins 1 second before the end of the nap, so the hero has been up for 2 seconds when he
        // is compared with his first look.
        Pass(3);
        EXPECT_EQ(Look(hero), first);
    }
}

TEST_P(EveryHero, TakesBlowsAndSpellsAsItsRowSays) {
    Enter({GetParam()}, 0);
    HeroModel& hero = Hero(GetParam());
    const int health = hero.GetCurHp();
    hero.ChangeHealth(100, 0, 0);
    // The row gives armour in percent, so from a hit of 100 it takes off just as many points: 20
    // armour would leave 80.
    EXPECT_EQ(hero.GetCurHp(), health - (100 - hero.OriginalParameter.armor_physics));
    hero.RestoreHealth();
    hero.ChangeHealth(0, 100, 0);
    EXPECT_EQ(hero.GetCurHp(), health - (100 - hero.OriginalParameter.armor_magic));
}

// Nobody else reaches them.
TEST_P(EveryHero, ShootsAtFliersFirstIfItCan) {
    Enter({GetParam()}, 0);
    HeroModel& hero = Hero(GetParam());
    // The walker is nearer, at 1.2 against 1.5. A shooter that simply took the closest enemy would
    // hurt the walker and fail below.
    EnemyModel &walker = Face(hero, {-1.2f, 0}), &flier = Face(hero, {1.5f, 0});
    flier.IsAir = true;
    hero.AddTarget(nullptr);
    Pass(4);
    EXPECT_EQ(TakeLoss(flier) > 0, hero.OriginalParameter.canAttackAir == 1);
    EXPECT_EQ(TakeLoss(walker), 0);
}

INSTANTIATE_TEST_SUITE_P(All, EveryHero, testing::Range(0, 12));
