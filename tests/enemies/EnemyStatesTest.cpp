#include "enemies/Battlefield.h"
#include "units/Fighter.h"

using namespace varnholt;
using enum EntityStateEnum;

namespace {

class Enemies : public Battlefield {
protected:
    static inline const Enemy kWalker{.health = 1000,
                                      .body_size = 20,
                                      .attack_physics_min = 10,
                                      .attack_physics_max = 10,
                                      .attack_cooldown = 1000,
                                      .speed = 80,
                                      .lifeCount = 1};
    static float X(const CustomComponent& unit) { return unit.transform().Position().x; }
};

}  // namespace

// Both machines talk: who comes tells the enemy to wait, the first blow makes it strike back, and when the
// fight is over each goes its way.
TEST_F(Enemies, AnEnemyWaitsForItsOpponentAndStrikesBack) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter& hero = Fighter::Stand<HeroFsmController>({-3, 0});
    Pass(1.3f);
    EXPECT_EQ(enemy.curState, EnemyWaitForAtk);
    const float waitedAt = X(enemy);
    EXPECT_NEAR(waitedAt, -4, 0.1f) << "one unit from the hero's post";
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemyAttack);
    EXPECT_EQ(enemy.transform().LocalScale().x, 1);
    EXPECT_EQ(hero.taken, 0) << "the first blow comes after half a cooldown";
    Pass(1.2f);
    EXPECT_EQ(hero.taken, 10);
    EXPECT_EQ(X(enemy), waitedAt);
    hero.transform().SetPosition({waitedAt - 0.3f, 0});
    Pass(1);
    EXPECT_EQ(enemy.transform().LocalScale().x, -1) << "it turns after him";

    hero.machine->OnInput(StateInputType::UserAssignPosition, Vector3{3, 3});
    Pass(2);
    EXPECT_EQ(enemy.curState, EnemyMove);
    EXPECT_GT(X(enemy), waitedAt + 0.3f);
}

TEST_F(Enemies, NobodyWaitsForWhoOnlyShootsNorStrikesHimFromAfar) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter& hero = Fighter::Stand<HeroFsmController>({-3, 0}, [](Fighter& unit) {
        unit.shoots = true;
        unit.speed = 800;
    });
    Pass(2);
    ASSERT_EQ(enemy.curState, EnemyAttack);
    hero.machine->OnInput(StateInputType::UserAssignPosition, Vector3{X(enemy), 1.5f});
    Pass(1.6f);
    EXPECT_EQ(hero.State(), HeroRangeAtk);
    EXPECT_EQ(enemy.curState, EnemyMove);
    enemy.GetFSMController()->OnInput(StateInputType::SetEnemyIdleWaitForMeleeAtk, &hero);
    Pass(0.1f);
    EXPECT_EQ(enemy.curState, EnemyMove);
}

TEST_F(Enemies, OnlyWhoWalksWaitsForAnOpponent) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter& unit = Fighter::Stand<HeroFsmController>({3, 3});
    enemy.SetSpecialStateDuration(1);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    enemy.GetFSMController()->OnInput(StateInputType::SetEnemyIdleWaitForMeleeAtk, &unit);
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemySpecialState);
    EXPECT_EQ(X(enemy), -5);
    Pass(0.6f);
    EXPECT_EQ(enemy.curState, EnemyMove);
}

TEST_F(Enemies, OfTwoWhoHoldItTheLastToLetGoCounts) {
    EnemyModel& enemy = Send(0, kWalker);
    for (const float seconds : {0.5f, 2.f, 1.f}) {
        enemy.SetSpecialStateDuration(seconds);
        enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    }
    Pass(1.9f);
    EXPECT_EQ(X(enemy), -5);
    Pass(0.3f);
    EXPECT_GT(X(enemy), -5);
}

// A bell beside the road slows it again and again.
TEST_F(Enemies, StandsStillNoLongerThanItIsStopped) {
    for (const std::string_view stop : {BuffKeysToEnemy::SLOW, BuffKeysToEnemy::STUN}) {
        EnemyModel& enemy = Send(0, kWalker);
        const auto ring = [&] { enemy.ProcessEffect(BuffKeysToEnemy::SLOW, 25, 1.2f, DamageFXType::Slow); };
        ring();
        Pass(0.5f);
        enemy.ProcessEffect(stop, 100, 1, DamageFXType::Stun);
        const float stoppedAt = X(enemy);
        for (int i = 0; i < 9; ++i) {
            ring();
            Pass(0.1f);
        }
        EXPECT_EQ(X(enemy), stoppedAt);
        Pass(0.15f);
        const float from = X(enemy);
        Pass(0.8f);
        EXPECT_NEAR(X(enemy) - from, 0.75f * 0.8f, 0.05f) << "it is still slower";
        Pass(0.5f);
        EXPECT_EQ(enemy.movementController->Speed, enemy.movementController->OriginSpeed);
        enemy.ReturnPool(0);
    }
}

TEST_F(Enemies, AfterAFightItLooksWhereItGoes) {
    EnemyModel& enemy = Send(0, kWalker);
    Pass(1);
    Fighter& behind = Fighter::Stand<HeroFsmController>({-4.8f, 0});
    Pass(1.5f);
    EXPECT_EQ(enemy.transform().LocalScale().x, -1);
    behind.IsAlive = false;  // though still on the field
    Pass(2);
    EXPECT_EQ(enemy.curState, EnemyMove);
    EXPECT_EQ(enemy.transform().LocalScale().x, 1);
}

// Its gate may have sent it the other way.
TEST_F(Enemies, NobodyWalksBackwardsForLong) {
    EnemyModel& enemy = Send(0, kWalker);
    Pass(0.5f);
    enemy.enemyAnimationController->TurnBack();
    Pass(0.1f);
    EXPECT_EQ(enemy.transform().LocalScale().x, 1);
}

TEST_F(Enemies, WhoeverIsPutOnARoadLooksWhereItGoes) {
    EnemyModel& enemy = Send(0, kWalker);
    enemy.Face(-1);
    enemy.SetPath(MonsterPathData(Vector3{1, 0}));
    Pass(0.5f);
    EXPECT_EQ(enemy.transform().LocalScale().x, 1);
}

TEST_F(Enemies, ItRestsAfterSoMuchWalkingInAll) {
    EnemyModel& enemy = Send(0, kWalker);
    EnemyMovementController& movement = *enemy.movementController;
    movement.haveRestOnTheWay = true;
    movement.timeStepToRest = 1;
    movement.restTimeMin = movement.restTimeMax = 0.5f;
    enemy.ReturnPool(0);
    Pass(0.1f);
    ASSERT_EQ(&Send(0, kWalker), &enemy) << "its settings count from its next life on";
    Pass(0.6f);
    enemy.SetSpecialStateDuration(1);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    Pass(1);
    EXPECT_EQ(enemy.curState, EnemyMove);
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemyRest);
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemyMove);
}

// It is on no list while it is in there, and must not take that for an attack.
TEST_F(Enemies, ItComesOutOfATunnelEvenIfItPausedInThere) {
    SceneObject::Copy(Template::FromText("tunnel", R"({"children": {
        "in": {"tag": "TunnelIn", "position": [-4, 0], "components": {"CircleCollider": {"radius": 0.1, "touches": "Enemy"}}},
        "out": {"tag": "TunnelOut", "position": [-2, 0], "components": {"CircleCollider": {"radius": 0.1, "touches": "Enemy"}}}}})"));
    EnemyModel& enemy = Send(0, kWalker);
    Pass(1.5f);
    EXPECT_TRUE(enemy.IsInTunnel);
    EXPECT_TRUE(battle.IsNoEnemyLeft());
    enemy.SetSpecialStateDuration(0.5f);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    Pass(3.5f);
    EXPECT_FALSE(enemy.IsInTunnel);
    EXPECT_FALSE(battle.IsNoEnemyLeft());
    EXPECT_GT(X(enemy), -1);
}

TEST_F(Enemies, AShooterStopsForWhomItSeesAndFightsBackWhenReached) {
    Enemy row = kWalker;
    row.attack_range_max = 160;
    const auto shooter = [&]() -> EnemyModel& { return Send(8, row); };
    Fighter& unit =
        Fighter::Stand<HeroFsmController>({-2, 0}, [](Fighter& fighter) { fighter.IsInvisible = true; });
    EnemyModel& enemy = shooter();
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemyMove) << "nobody to be seen";
    unit.IsInvisible = false;
    Pass(0.8f);
    EXPECT_EQ(enemy.curState, EnemyRangerAtk);
    enemy.GetFSMController()->OnInput(StateInputType::HeroMeleeAttackEnemy, &unit);
    Pass(0.1f);
    EXPECT_EQ(enemy.curState, EnemyAttack);
}

TEST_F(Enemies, AShooterLeavesWhoeverFallsAsleep) {
    Enemy row = kWalker;
    row.attack_range_max = 160;
    Fighter& sleeper = Fighter::Stand<HeroFsmController>({-3.5f, 1.5f});
    Fighter& other = Fighter::Stand<HeroFsmController>({-3.5f, -1.5f});
    Ref<CharacterModel>& target = Send(8, row).enemyFindTargetController->Target;
    Pass(1.5f);
    ASSERT_EQ(target, &other);
    target = &sleeper;
    sleeper.IsAlive = false;
    Pass(1.5f);
    EXPECT_EQ(target, &other);
}
