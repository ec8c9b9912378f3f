/*
 * Checks when towers shoot, from which barrel, at whom and how hard, and that a warm battle
 * allocates nothing. Most tests build a tower, let Listen() hook into its attackers, stand enemies
 * near it and pass time. Each shot is then written down and its bullet taken away at once, so the
 * list of shots is the result. Listen() has to come before time passes, or the first shots are
 * missed. The tests of buffs and of allocations do without it: one reads the tower's numbers, the
 * other lets real bullets fly.
 */
#include "Allocations.h"
#include "runtime/audio/Audio.h"
#include "towers/Towers.h"

using namespace varnholt;

namespace {

// Shoots without bullets of its own: the shots of tower 0 fly for it.
struct TowerAttacks : Towers {
    struct Shot {
        float time;
        const EnemyModel* target;
        Vector3 from;
    };
    std::vector<Shot> shots;

    // Times count from this call, since start is copied into each listener. Attackers on child
    // objects are found, too, which the tower with "One" and "Two" needs.
    void Listen(TowerModel& tower) {
        const double start = Clock::Time();
        for (auto* attacker : tower.GetComponentsInChildren<TowerAttackSingleTargetController>())
            attacker->OnFireBullet.Add([this, start](BulletModel* bullet, EnemyModel* enemy) {
                shots.push_back({float(Clock::Time() - start), enemy, bullet->transform().Position()});
                bullet->ReturnPool();
            });
    }
    std::vector<float> Times() const {
        std::vector<float> times;
        for (const Shot& shot : shots) times.push_back(shot.time);
        return times;
    }
    static const char* const kFinder;
};
const char* const TowerAttacks::kFinder = R"("TowerFindEnemyController": {"desiredTargetsNumber": 3}, )";

using testing::ElementsAre;
using testing::FloatNear;

}  // namespace

TEST_F(TowerAttacks, BeginAfterTheReloadAndComeAgainWithEach) {
    TowerModel& tower = Build(0);
    Listen(tower);
    Stand({1, 0});
    Pass(3.5f);
    // The list must match as a whole: three shots fit into 3.5 seconds, and a fourth, due at about
    // 4.3, does not.
    EXPECT_THAT(Times(), ElementsAre(FloatNear(1.25f, 0.1f), FloatNear(2.3f, 0.1f), FloatNear(3.3f, 0.1f)));
}

TEST_F(TowerAttacks, FireEachTurnOfAVolleyFromAllBarrels) {
    TowerModel& tower = BuildOwn(kFinder + std::string(R"(
        "TowerAttackController": {"singleTargetAttackControllers": [""], "singleTargetBehavior": true},
        "TowerAttackSingleTargetCommonController": {"turnCount": 3, "turnInterval": 0.5, "bulletParametersInOneTurn": [
            {"gunBarrel": "Left", "delayTime": 0.2}, {"gunBarrel": "Right", "delayTime": 0.4}]})"),
                                 R"("Left": {"position": [-1, 0]}, "Right": {"position": [1, 0]})");
    Listen(tower);
    Stand({1, 0});
    battle.IsGameOver = true;
    Pass(1.1f);
    EXPECT_TRUE(shots.empty());
    battle.IsGameOver = false;
    Pass(1.05f);
    // The volley has begun by now and goes on; the reload of 99 seconds keeps a second one out of
    // the next 3.
    tower.towerAttackController->reload.Start(99);
    Pass(3);
    ASSERT_EQ(shots.size(), 6u);
    // Turn n, counted from 1, fires at n * 0.5 plus the barrel's delay: the first at 0.7 and 0.9,
    // the third at 1.7 and 1.9. The start is reckoned back from the first shot, so the gaps are
    // what is tested.
    const float start = shots[0].time - 0.7f;
    EXPECT_THAT(Times(), ElementsAre(FloatNear(start + 0.7f, 0.05f), FloatNear(start + 0.9f, 0.05f),
                                     FloatNear(start + 1.2f, 0.05f), FloatNear(start + 1.4f, 0.05f),
                                     FloatNear(start + 1.7f, 0.05f), FloatNear(start + 1.9f, 0.05f)));
    EXPECT_EQ(shots[0].from.x, -1);
    EXPECT_EQ(shots[1].from.x, 1);
}

TEST_F(TowerAttacks, LeaveTheBarrelThatPointsAtTheirTarget) {
    TowerModel& cannon = Build(2, 1);
    Listen(cannon);
    for (const float side : {-1.f, 1.f}) {
        EnemyModel& enemy = Stand({side, 0});
        Attack(cannon);
        Pass(0.3f);
        ASSERT_FALSE(shots.empty());
        // The factor turns the check round with the side: for -1, a barrel at -0.3 gives 0.3 and
        // passes, one at 0.3 gives -0.3 and fails.
        EXPECT_GT(shots.back().from.x * side, 0.2f);
        EXPECT_GT(shots.back().from.y, 0.8f);
        // Out of the way, so that the next round has its target on the other side alone.
        enemy.transform().SetPosition({50, 0});
        Pass(0.1f);
    }
}

TEST_F(TowerAttacks, ShareOutTheTargets) {
    struct Case {
        const char* behavior;
        int enemies;
        std::vector<int> hit;  // the target of each shot
    };
    // Two attackers share the tower. With singleTargetBehavior both shoot at the same enemy; with
    // multiTargetBehavior each takes its own, so the third of three gets no shot, while a lone
    // enemy gets both.
    for (const Case& c :
         {Case{"singleTargetBehavior", 1, {0, 0}},
          {"singleTargetBehavior", 2, {1, 1, 1, 1}},  // the target of the moment in which a shot leaves
          {"multiTargetBehavior", 1, {0, 0}},
          {"multiTargetBehavior", 3, {0, 1}}}) {
        const std::string attacker = R"({"components": {"TowerAttackSingleTargetCommonController": {
            "bulletParametersInOneTurn": [{"gunBarrel": "", "delayTime": 0.2}]}}})";
        TowerModel& tower = BuildOwn(std::string(kFinder) + R"("TowerAttackController": {
            "singleTargetAttackControllers": ["One", "Two"], ")" +
                                         c.behavior + R"(": true})",
                                     R"("One": )" + attacker + R"(, "Two": )" + attacker);
        Listen(tower);
        std::vector<EnemyModel*> enemies;
        for (int i = 0; i < c.enemies; ++i) enemies.push_back(&Stand({0, 1}));
        Pass(1.5f);
        std::vector<int> hit;
        for (const Shot& shot : shots)
            hit.push_back(int(std::find(enemies.begin(), enemies.end(), shot.target) - enemies.begin()));
        EXPECT_EQ(hit, c.hit) << c.behavior << " " << c.enemies;
        tower.object().Destroy();
        for (EnemyModel* enemy : enemies) enemy->ReturnPool(0);
        shots.clear();
        Pass(0.02f);
    }
}

TEST_F(TowerAttacks, AreFasterAndHarderWithBuffs) {
    SetRows({.reload = 1000,
             .damage_Physics_min = 10,
             .damage_Physics_max = 12,
             .damage_Magic_min = 20,
             .damage_Magic_max = 24,
             .instantKillChance = 5});
    TowerModel& tower = Build(0);
    const TowerAttackController& reload = *tower.towerAttackController;
    const auto& attacker = *tower.GetComponent<TowerAttackSingleTargetCommonController>();
    const auto buff = [&](std::string_view key, float value) {
        tower.buffsHolder->AddBuff(key, {.value = value, .duration = 9}, BuffStackLogic::ChooseNew);
    };
    // Speed is a percentage of the normal one: at 200, the reload of 1 second takes 1 / 2 = 0.5.
    // At 2000 it would be 0.05, but 0.1 is the least, and 0 changes nothing. ChooseNew lets each
    // value replace the last.
    for (const auto& [speed, seconds] : {std::pair(200.f, 0.5f), {50.f, 2.f}, {2000.f, 0.1f}, {0.f, 1.f}}) {
        buff(BuffKeysToTower::INCREASE_ATTACK_SPEED_BY_PERCENTAGE, speed);
        EXPECT_FLOAT_EQ(reload.currentReloadTime, seconds);
    }
    // The factor is 1 + (more - less) / 100 and never below 0: 30 and 50 give 0.8, while 0 and 150
    // would give -0.5 and end at 0. Both buffs are set before reading, as the old partner still
    // counts.
    for (const auto& [more, less, factor] :
         {std::tuple(30.f, 50.f, 0.8f), {0.f, 150.f, 0.f}, {100.f, 0.f, 2.f}}) {
        buff(BuffKeysToTower::DamageIncrementCommon, more);
        buff(BuffKeysToTower::DamageDecrementCommon, less);
        EXPECT_FLOAT_EQ(attacker.buffedDamagePhysics_min, 10 * factor);
        EXPECT_FLOAT_EQ(attacker.buffedDamagePhysics_max, 12 * factor);
        EXPECT_FLOAT_EQ(attacker.buffedDamageMagic_min, 20 * factor);
        EXPECT_FLOAT_EQ(attacker.buffedDamageMagic_max, 24 * factor);
    }
    buff(BuffKeysToTower::InstantKillRateIncrementCommon, 7);
    EXPECT_EQ(attacker.BuffedInstantKillChance, 12);
}

TEST_F(TowerAttacks, AllocateNothingOnceAllIsWarm) {
    Audio::Close();  // an earlier test may have opened it, and how long a sound lasts is up to the mixer
    for (const int id : {0, 2, 3}) Build(id, 1, id % 2);
    for (int i = 0; i < 20; ++i) Stand({float(i) * 0.1f, 0.8f}, {.health = 1'000'000, .lifeCount = 1});
    Pass(10);
    EXPECT_EQ(AllocationsDuring([] { Pass(5); }), 0);
    // Towers that don't shoot would allocate nothing, either; lost health shows that the bullets
    // did land.
    EXPECT_GT(Lost(*battle.ListActiveEnemy[0]), 0);
}
