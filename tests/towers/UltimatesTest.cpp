// How the skills of the branches behave in detail. What each looks like on the shipped map: see BranchesTest.
#include "Allocations.h"
#include "data/Towers.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/Towers.h"
#include "towers/TowerUltimate.h"
#include "units/Effects.h"

using namespace varnholt;

namespace {

// Towers whose own shots do nothing, and skills whose values the test says. Everybody hits 1.64 times as hard as the
// table says.
struct Ultimates : Towers {
    Ultimates() {
        // Replaces the rows of the base class. No damage is given here, so whatever an enemy loses
        // in these tests comes from a skill, unless a test sets rows of its own.
        SetRows({.reload = 1000,
                 .attackRangeMax = 160,
                 .unit_health = 1000,
                 .unit_armor_physics = 30,
                 .unit_attackCooldown = 1000,
                 .unit_attack_range_average = 80,
                 .unit_moveSpeed = 400,
                 .isRoundAttack = true,
                 .isAirAttack = true});
        battle.IsGameStart = true;
    }
    // The table is one instance for the whole program, so without this the next test would find
    // the rows of this one.
    ~Ultimates() override { skills = shippedSkills; }

    // The tower's next step of that skill.
    void Learn(TowerModel& tower, int skill, const std::array<int, 5>& values) {
        // The table is emptied and gets one row, for the step after the current one, and that step
        // is bought at once. A second call for the same skill therefore buys the next step with
        // other values.
        TowerUltimateController& branch = *tower.towerUltimateController;
        TowerSkillParam row;
        row.towerID = tower.id;
        row.ultimateBranch = TowerParameter::GetUltimateBranchByLevel(tower.level);
        row.skillID = skill;
        row.skillLevel = branch.currentLevelUpgrade.at(size_t(skill)) + 1;
        std::tie(row.param0, row.param1, row.param2, row.param3, row.param4) =
            std::tuple(values[0], values[1], values[2], values[3], values[4]);
        skills.ClearTowerSkillData();
        skills.SetParameter(row);
        branch.BuyStep(skill);
    }
    // Somebody who walks, and is that far already.
    EnemyModel& Walker(float way, bool isBoss = false) {
        // With a speed of 40 it covers half a unit in a second. On this stretch x is the way less
        // 5, so 5 stands at 0 and 3.5 at -1.5.
        EnemyModel& enemy = Send(0, {.health = 1000, .speed = 40, .lifeCount = 1, .isBoss = isBoss});
        LineManager::RequestMove(enemy, *enemy.monsterPathData, way);
        return enemy;
    }
    static bool Has(const EnemyModel& enemy, std::string_view buff) {
        return enemy.buffsHolder->ContainsBuffKey(buff);
    }

    // Must stay above the copy below, which is made from it, as members are set up in the order of
    // their declaration.
    TowerSkillParameter& skills = TowerSkillParameter::Instance();
    const TowerSkillParameter shippedSkills = skills;
};

}  // namespace

TEST_F(Ultimates, RainFallsWithTheStepAndHitsAllWhoStandThere) {
    TowerModel& tower = Build(0, 3);
    const EnemyModel &target = Stand({1, 0}), &beside = Stand({1.05f, 0});
    EnemyModel& below = Stand({1, 0});
    below.IsUnderground = true;
    Pass(0.1f);
    // A chance of 0 leaves just the rain that comes with the step: 5 arrows of 10, each worth 10 *
    // 1.64 = 16 after rounding. They hit both enemies, 0.05 apart, but not the one underground at
    // the same place.
    Learn(tower, 0, {0, 5, 10, 0, 0});  // it will never rain again
    Pass(1.5f);
    EXPECT_EQ(Lost(target), 5 * 16);
    EXPECT_EQ(Lost(beside), 5 * 16);
    EXPECT_EQ(Lost(below), 0);
    Learn(tower, 0, {0, 40, 1, 160, 0});
    Pass(5);
    // An arrow of 1 takes 1.64, rounded to 2, so 40 hits would cost 80. Spread over a range of 160
    // some must miss.
    EXPECT_LT(Lost(target), 5 * 16 + 40 * 2) << "most fall around it";
}

TEST_F(Ultimates, SoldiersLearnEachStepAnewAndNewcomersToo) {
    TowerModel& tower = Build(1, 3);
    Pass(1);
    // An empty place in the list counts as no armour, which is how the test sees that a soldier
    // has fallen.
    const auto armour = [&](size_t place) {
        const AllyModel* soldier = tower.towerSpawnAllyController->listAllyControl.at(place);
        return soldier ? soldier->allyHealthController->CurrentPhysicsArmor() : 0;
    };
    EXPECT_FLOAT_EQ(armour(0), 0.3f);
    // A step replaces the one before: 30 and 18 percent make 0.48, not the 0.58 that both bonuses
    // together would give. Magic armour starts from nothing and gets twice the bonus.
    for (const int bonus : {10, 18}) {
        Learn(tower, 1, {bonus, 2 * bonus, 0, 0, 0});
        EXPECT_FLOAT_EQ(armour(0), 0.3f + float(bonus) / 100);
        EXPECT_FLOAT_EQ(
            tower.towerSpawnAllyController->listAllyControl[0]->allyHealthController->CurrentMagicArmor(),
            float(2 * bonus) / 100);
    }
    AllyModel& fallen = *tower.towerSpawnAllyController->listAllyControl[1];
    fallen.ProcessDamage(DamageType::Range, {.physicsDamage = 99'999});
    EXPECT_EQ(armour(1), 0);
    // Time for a new soldier to take the empty place. It must come with the bonus of the last
    // step, though it was not there when that was learnt.
    Pass(1.5f);
    EXPECT_FLOAT_EQ(armour(1), 0.48f);
}

TEST_F(Ultimates, NewcomersDoNotTireThoseWhoHaveWhirled) {
    TowerModel& tower = Build(1, 4);
    Pass(2);
    Learn(tower, 1, {0, 1, 60, 0, 0});
    // A reference to the tower's own list, so that place 1 shows the newcomer after the first
    // soldier there has fallen.
    const auto& soldiers = tower.towerSpawnAllyController->listAllyControl;
    AllyModel& soldier = *soldiers[0];
    // Puts an enemy right on the soldier, asks for the skill by hand and looks two frames later
    // whether it whirls. The wait afterwards lets the whirl end, so that the next call does not
    // see the old one.
    const auto whirls = [&] {
        EnemyModel& enemy = Stand(soldier.transform().Position());
        soldier.AddTarget(&enemy);
        soldier.GetComponent<AllySkillSlash>()->TryToCastskill();
        Pass(0.04f);
        const bool does = soldier.curState == EntityStateEnum::HeroSpecialState;
        Pass(1.2f);
        return does;
    };
    EXPECT_TRUE(whirls());
    soldiers[1]->ProcessDamage(DamageType::Range, {.physicsDamage = 99'999});
    Pass(1.5f);
    // The rest of 60 is far longer than the time that has passed. The newcomer gets the skill, but
    // that must not start the rest of the other soldier afresh.
    EXPECT_FALSE(whirls()) << "it still has to rest";
    EXPECT_TRUE(soldiers[1]->GetComponent<AllySkillSlash>()->unLock) << "they can do it, too";
    Learn(tower, 1, {0, 1, 60, 0, 0});
    EXPECT_TRUE(whirls()) << "a new step is seen at once";
}

TEST_F(Ultimates, TheFirstBlastAfterAStepAlwaysBurns) {
    TowerModel& tower = Build(2, 3);
    EnemyModel& enemy = Stand({1, 0});
    Pass(0.5f);
    // The chance is 0, so a fire can come just from the step itself.
    Learn(tower, 1, {0, 7, 1, 0, 0});
    // Rather a phase than a number of blasts: 0 before the fire, 1 while it burns, 2 once it is
    // out. Fire in phase 2 would be a second one.
    int blasts = 0;
    for (float time = 0; time < 6; time += 0.1f) {
        Pass(0.1f);
        const bool burns = Has(enemy, BuffKeysToEnemy::BURNING);
        if (burns && blasts == 0) ++blasts;
        if (!burns && blasts == 1) ++blasts;
        EXPECT_FALSE(burns && blasts == 2) << "chance never lights another one";
    }
    EXPECT_EQ(blasts, 2);
}

TEST_F(Ultimates, WhatIsCertainComesWithEveryShot) {
    struct Case {
        int tower, skill;
        std::array<int, 5> values;
        int harm;
    };
    // The first value is a chance of 100. A hit of 10 becomes 16, while fire is not raised: 7 in
    // each of two seconds make 14.
    for (const Case& c : {Case{0, 0, {100, 1, 10, 0, 0}, 16},    // an arrow of a rain
                          Case{0, 1, {100, 10, 40, 1, 0}, 16},   // an icicle
                          Case{2, 1, {100, 7, 2, 0, 0}, 14}}) {  // two seconds of fire
        TowerModel& tower = Build(c.tower, 3);
        EnemyModel& enemy = Stand({1, 0});
        Pass(0.1f);
        Learn(tower, c.skill, c.values);
        const auto harmOfAShot = [&] {
            // Lets everything that is still in the air or burning run out, so that the difference
            // belongs to this one shot. The wait after the shot is for its fire to end.
            Pass(4);
            const int before = Lost(enemy);
            Attack(tower);
            Pass(4);
            return Lost(enemy) - before;
        };
        // Keeps the tower from shooting by itself, or the count would hold more than one shot.
        tower.towerAttackController->reload.Start(99);
        for (int shot = 0; shot < 3; ++shot) EXPECT_EQ(harmOfAShot(), c.harm) << c.tower << " " << c.skill;
        // The next case builds on the same spot, so tower and enemy have to be gone first.
        tower.ReturnPool(true);
        enemy.ReturnPool(0);
        Pass(0.02f);
    }
}

TEST_F(Ultimates, StitchesComeLooseOnceItIsLearnt) {
    TowerModel& tower = Build(0, 4);
    const EnemyModel& enemy = Stand({1, 0});
    Pass(0.1f);
    // The same tower shoots before and after learning. The first shot shows that the bleeding does
    // not come from the tower itself.
    for (const bool isLearnt : {false, true}) {
        if (isLearnt) Learn(tower, 1, {100, 50, 9, 0, 0});
        Attack(tower);
        EXPECT_EQ(Has(enemy, BuffKeysToEnemy::BLEED), isLearnt);
    }
}

TEST_F(Ultimates, PuddingsComeOneByOne) {
    TowerModel& tower = Build(2, 3);
    const EnemyModel& enemy = Stand({1, 0});
    tower.towerAttackController->reload.Start(99);
    Learn(tower, 0, {10, 80, 3, 0, 0});
    // Ends before the fourth one, which would be due after 9 seconds.
    Pass(8.5f);
    EXPECT_EQ(Lost(enemy), 3 * 16) << "at once, after 3 seconds and after 6";
}

TEST_F(Ultimates, LightningReachesFliersAndStaticDoesNot) {
    TowerModel& tower = Build(2, 4);
    const EnemyModel& flier = Stand({1, 0}, {.health = 1000, .lifeCount = 1, .isAir = true});
    Learn(tower, 1, {10, 3, 60, 160, 0});
    // No time passes after learning, so the strikes fall within the purchase. With nobody else
    // there, all three hit the same enemy: 3 * 16.
    EXPECT_EQ(Lost(flier), 3 * 16) << "it is the only one";
    const EnemyModel& walker = Stand({1, 0});
    Learn(tower, 0, {100, 20, 1, 160, 60});
    EXPECT_TRUE(Has(walker, BuffKeysToEnemy::STUN));
    EXPECT_FALSE(Has(flier, BuffKeysToEnemy::STUN));
}

TEST_F(Ultimates, DragonsKeepTheStrengthThatTheyCameWith) {
    TowerModel& tower = Build(3, 3);
    const EnemyModel& enemy = Stand({1, 0});
    // Three steps bring three dragons. Their hits are 16.4, 32.8 and 49.2, rounded to 16, 33 and
    // 49. If all took the newest strength it would be 3 * 49.
    for (const int damage : {10, 20, 30}) Learn(tower, 0, {0, damage, 0, 0, 0});
    Attack(tower);
    Pass(2);
    EXPECT_EQ(Lost(enemy), 16 + 33 + 49);
}

TEST_F(Ultimates, TheKnittedDragonTakesAlongWhomItMeetsButNoBoss) {
    TowerModel& tower = Build(3, 4);
    const EnemyModel &big = Walker(5, true), &small = Walker(5);
    const EnemyModel& late = Walker(3.5f);  // the dragon comes past it with its hands full
    Pass(0.1f);
    // The first value is how many the dragon takes along. The boss stands at the same place as the
    // small one and must not use up that single place.
    Learn(tower, 0, {1, 60, 160, 80, 0});
    const float start = small.transform().Position().x;
    Pass(1.5f);
    EXPECT_LT(small.transform().Position().x, start - 1);
    EXPECT_GT(big.transform().Position().x, start);
    Pass(1.5f);
    const float pulledTo = small.transform().Position().x;
    EXPECT_NEAR(pulledTo, start - 2, 0.5f);
    // Left alone it walks about 1.5 units in these 3.1 seconds, from -1.5 to 0. Had it been
    // pulled, it would be further back than -0.5.
    EXPECT_GT(late.transform().Position().x, -1.5f + 1);
    Pass(1);
    EXPECT_GT(small.transform().Position().x, pulledTo) << "it walks on";
    EXPECT_FALSE(SceneObject::FindByName("wool_dragon(Clone)"));
}

TEST_F(Ultimates, TheKnittedDragonPicksUpOthersOnItsWay) {
    TowerModel& tower = Build(3, 4);
    Walker(5);
    const EnemyModel& late = Walker(3.5f);
    Pass(0.1f);
    // With room for two, the one further back is taken as well when the dragon gets there.
    Learn(tower, 0, {2, 60, 160, 80, 0});
    Pass(3);
    EXPECT_LT(late.transform().Position().x, -1.3f) << "it would have come to 0 by now";
}

TEST_F(Ultimates, TwoKnittedDragonsPullNobodyTwice) {
    TowerModel& tower = Build(3, 4);
    const EnemyModel &first = Walker(4.5f), &second = Walker(5.8f);
    Pass(0.1f);
    for (int step = 0; step < 2; ++step) {  // bought while the last one is still on its way
        Learn(tower, 0, {1, 60, 160, 160, 0});
        Pass(1);
    }
    const float firstAt = first.transform().Position().x, secondAt = second.transform().Position().x;
    Pass(0.1f);
    // A pulled enemy goes back 0.09 in a tenth of a second. With both dragons on one enemy it
    // would be twice as much, and one that is not pulled would walk forward by 0.05, so the margin
    // of 0.01 tells the three apart.
    EXPECT_NEAR(first.transform().Position().x, firstAt - 0.09f, 0.01f);
    EXPECT_NEAR(second.transform().Position().x, secondAt - 0.09f, 0.01f);
}

TEST_F(Ultimates, AThreadPricksEverybodyOnItsWayOnce) {
    SetRows({.reload = 1000,
             .attackRangeMax = 160,
             .damage_Magic_min = 25,
             .damage_Magic_max = 25,
             .isRoundAttack = true});
    TowerModel& tower = Build(3, 4);
    // The first one set up becomes the target and gives the direction. The thread flies on beyond
    // the reach of 2 units and still pricks the flier at 2.2, though the tower does not shoot at
    // the air, but it ends before 3.6.
    const EnemyModel &first = Stand({1, 0}), &behind = Stand({1.8f, 0}), &elsewhere = Stand({-1, 0}),
                     &beyond = Stand({3.6f, 0});
    const EnemyModel& flier = Stand({2.2f, 0}, {.health = 1000, .lifeCount = 1, .isAir = true});
    const auto attack = [&](float frame = 0.02f) {
        Attack(tower, frame);
        // The thread needs this time to come to its end.
        Pass(0.8f, frame);
    };
    int pricks = 0;
    for (const float frame : {0.02f, 1 / 15.f}) {  // also where the game is slow
        attack(frame);
        ++pricks;
        for (const EnemyModel* pricked : {&first, &behind, &flier})
            EXPECT_EQ(Lost(*pricked), 41 * pricks) << frame;
    }
    EXPECT_EQ(Lost(elsewhere) + Lost(beyond), 0);
    tower.OriginalParameter.criticalStrikeChance = tower.OriginalParameter.debuffChance = 100;
    tower.OriginalParameter.debuffKey = BuffKeysToEnemy::SLOW;
    tower.OriginalParameter.debuffEffectValue = 30;
    tower.OriginalParameter.debuffEffectDuration = 2000;
    attack();
    // The critical hit doubles the damage, so it is counted as two pricks.
    pricks += 2;
    EXPECT_EQ(Lost(behind), 41 * pricks) << "a lucky hit is worth two";
    EXPECT_TRUE(Has(behind, BuffKeysToEnemy::SLOW));
    tower.OriginalParameter.criticalStrikeChance = 0;

    EnemyModel& spite = Stand({0, 1});
    spite.Id = 22;
    attack();
    EXPECT_GT(Lost(spite), 0) << "the thread seeks it";
    // The thread has turned to the new target at (0, 1), so those on the old line lose nothing
    // more.
    EXPECT_EQ(Lost(first), 41 * pricks);

    // Fired by hand and cut off after 0.3 seconds, so the tower goes to the pool while its thread
    // is under way.
    tower.towerAttackController->reload.Start(0);
    Pass(0.3f);
    tower.ReturnPool(true);
    const int before = Lost(spite);
    // On the other spot, at (3, 0), the enemy is more than 3 units away and out of reach. Whatever
    // it loses now could come just from the old shot.
    Build(3, 4, 1);
    Pass(0.5f);
    EXPECT_EQ(Lost(spite), before) << "nothing of the last shot is left in a new tower";
}

TEST_F(Ultimates, AskForNoMemoryWhileNothingHappens) {
    int spot = 0;
    for (const auto& [id, level] : {std::pair(2, 3), {2, 4}, {3, 3}, {3, 4}}) {
        // There are two spots for four towers, so they are used in turn.
        TowerModel& tower = Build(id, level, spot++ % 2);
        for (const int skill : {0, 1}) Learn(tower, skill, {10, 10, 10, 10, 10});
    }
    // Building and buying may ask for memory, so the count starts when that is over. No enemy is
    // on the field.
    Pass(3);  // the dust settles
    EXPECT_EQ(AllocationsDuring([] { Pass(3); }), 0);
}
