/*
 * Checks how a tower's finder picks targets, holds them and lets them go. A test stands enemies on
 * the field, builds a tower that carries a finder, lets a few frames pass and compares the
 * finder's list with what it expects. Enemies that are dropped arrive through the removal event in
 * the order of the reports, so both sides of a change can be compared.
 */
#include "towers/Towers.h"

using namespace varnholt;

namespace {

struct TowerTargets : Towers {
    // Reaches 2 units and keeps so many targets.
    TowerFindEnemyController& BuildFinder(int targets = 1) {
        // BuildOwn puts this text between the braces of its components, after a comma, so it
        // brings neither an outer brace nor a comma of its own.
        TowerModel& tower = BuildOwn(R"("TowerFindEnemyController": {"desiredTargetsNumber": )" +
                                     std::to_string(targets) + "}");
        tower.towerFindEnemyController->OnTargetRemoved.Add(
            [this](EnemyModel* enemy) { left.push_back(enemy); });
        return *tower.towerFindEnemyController;
    }
    std::vector<EnemyModel*> left;
};
using Enemies = std::vector<EnemyModel*>;

}  // namespace

TEST_F(TowerTargets, AreTheFirstInRangeAndStayUntilTheyLeave) {
    EnemyModel &far = Stand({2.01f, 0}), &first = Stand({-2, 0}), &second = Stand({1, 0}),
               &third = Stand({0, 1});
    const auto& finder = BuildFinder(2);
    Pass(0.02f);
    EXPECT_EQ(finder.targets, (Enemies{&first, &second}));

    // Now it is nearer than both, but a full list is not reshuffled for it.
    far.transform().SetPosition({0, 0});
    Pass(0.02f);
    EXPECT_EQ(finder.targets, (Enemies{&first, &second}));
    // One target steps 0.01 out of reach and the other dies. The free places go to the others in
    // the order they were set up, while the losses are reported from the back of the list.
    first.transform().SetPosition({-2.01f, 0});
    second.IsAlive = false;
    Pass(0.04f);
    EXPECT_EQ(finder.targets, (Enemies{&far, &third}));
    EXPECT_EQ(left, (Enemies{&second, &first}));
}

TEST_F(TowerTargets, MustBeWithinSight) {
    struct Case {
        bool ground, air;                   // what the tower shoots at
        bool flies, underground, inTunnel;  // the enemy
        bool expected;
    };
    for (const Case& c : {Case{true, false, false, false, false, true},
                          {true, false, true, false, false, false},
                          {true, true, true, false, false, true},
                          {false, true, true, false, false, false},
                          {true, true, false, true, false, false},
                          {true, true, false, false, true, false}}) {
        SetRows({.attackRangeMax = 160, .isRoundAttack = c.ground, .isAirAttack = c.air});
        const auto& finder = BuildFinder();
        EnemyModel& enemy = Stand({1, 0});
        enemy.IsAir = c.flies;
        enemy.IsUnderground = c.underground;
        enemy.IsInTunnel = c.inTunnel;
        Pass(0.02f);
        EXPECT_EQ(finder.targets.size(), size_t(c.expected));
        if (c.expected) {
            enemy.IsUnderground = true;  // too late to hide
            Pass(0.02f);
            EXPECT_EQ(finder.targets.size(), 1u);
            // A tunnel takes away even a target that is already held, which going underground does
            // not.
            enemy.IsInTunnel = true;
            Pass(0.02f);
            EXPECT_TRUE(finder.targets.empty());
        }
        // Without this the next case would start with an old enemy at the same place.
        enemy.ReturnPool(0);
        finder.towerModel->object().Destroy();
        Pass(0.02f);
    }
}

TEST_F(TowerTargets, AreForgottenWhileTheTowerIsSilent) {
    EnemyModel &a = Stand({1, 0}), &b = Stand({0, 1});
    auto& finder = BuildFinder(2);
    BuffsHolder& buffs = *finder.towerModel->buffsHolder;
    Pass(0.02f);
    // The buff itself drops the targets, no frame is needed. After 0.9 seconds it still holds,
    // after 1.1 it is over.
    buffs.AddBuff(BuffKeysToTower::Silent, {.value = 1, .duration = 1});
    EXPECT_EQ(left, (Enemies{&a, &b}));
    Pass(0.9f);
    EXPECT_TRUE(finder.targets.empty());
    Pass(0.2f);
    EXPECT_EQ(finder.targets, (Enemies{&a, &b}));

    left.clear();
    // Going back to the pool empties the list too, but reports nobody.
    finder.towerModel->ReturnPool(true);
    EXPECT_TRUE(finder.targets.empty());
    EXPECT_TRUE(left.empty());
}

TEST_F(TowerTargets, AreFartherAwayWithABuffOfRange) {
    auto& finder = BuildFinder();
    for (const auto& [percent, range] : {std::pair(50.f, 3.f), {-100.f, 2.f}, {0.f, 2.f}}) {
        // ChooseNew puts the new value in place of the last one. 50 percent make 2 * 1.5 = 3, and
        // -100 does not take the range below its own 2.
        finder.towerModel->buffsHolder->AddBuff(BuffKeysToTower::AttackRangeIncrementCommon,
                                                {.value = percent, .duration = 9}, BuffStackLogic::ChooseNew);
        EXPECT_FLOAT_EQ(finder.buffedAttackRangeMax, range);
    }
}
