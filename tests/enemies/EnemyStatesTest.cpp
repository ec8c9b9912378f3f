/*
 * Runs an enemy's state machine against fighters, who have machines of their own, and checks who
 * waits, strikes, throws, walks on or is held. The enemy starts at x -5 and walks to the right at
 * about one unit a second, so the times given to Pass also tell where it is. Inputs sent through
 * OnInput change its state, and its position, target and facing show the result. Enemies are
 * pooled, and some tests send the same object again to see what its last life leaves behind.
 */
#include "enemies/Battlefield.h"
#include "enemies/Tow.h"
#include "units/Fighter.h"
#include "units/Targeting.h"

using namespace varnholt;
using enum EntityStateEnum;

namespace {

class Enemies : public Battlefield {
protected:
    // A speed of 80 makes one unit a second. Smallest and largest attack agree, so a blow does 10
    // unless it is weakened, and `taken` tells how many have landed.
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
    // Now he stands 0.3 behind it, still near enough to fight, so it has to turn round on the
    // spot.
    hero.transform().SetPosition({waitedAt - 0.3f, 0});
    Pass(1);
    EXPECT_EQ(enemy.transform().LocalScale().x, -1) << "it turns after him";

    // The hero is ordered far away. The enemy must find out that the fight is over and walk on
    // without being told.
    hero.machine->OnInput(StateInputType::UserAssignPosition, Vector3{3, 3});
    Pass(2);
    EXPECT_EQ(enemy.curState, EnemyMove);
    EXPECT_GT(X(enemy), waitedAt + 0.3f);
}

TEST_F(Enemies, WhoeverIsDazedStrikesSofterForAWhile) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter& hero = Fighter::Stand<HeroFsmController>({-3, 0});
    const auto daze = [&](float seconds) {
        enemy.ProcessEffect(BuffKeysToEnemy::DECREASE_ATTACK_BY_PERCENTAGE, 40, seconds, DamageFXType::None);
    };
    Pass(1.5f);
    // The daze lasts from 1.5 to 2.9. The first blow falls within it and loses 40 percent, 6
    // instead of 10; the second comes later and is whole again, which makes 16.
    daze(1.4f);
    Pass(1.3f);
    EXPECT_EQ(hero.taken, 6);
    Pass(1.4f);
    EXPECT_EQ(hero.taken, 16);

    // A daze of a minute would outlast the way through the pool, so the blow below does 10 only if
    // it was cleared in between. DamageToAlly strikes directly, without waiting for a fight to
    // come about.
    daze(60);
    enemy.ReturnPool(0);
    Pass(0.1f);
    ASSERT_EQ(&Send(0, kWalker), &enemy);
    enemy.enemyAttackController->DamageToAlly(hero);
    EXPECT_EQ(hero.taken, 26) << "the next one is awake";
}

// At least three seconds lie between two throws.
TEST_F(Enemies, WhoeverOnlyThrowsDoesSoAlsoWhenHeIsStruck) {
    Enemy row = kWalker;
    row.attack_range_average = -60;
    EnemyModel& enemy = Send(8, row);
    const Fighter& hero = Fighter::Stand<HeroFsmController>({-3, 0});
    Pass(3);
    ASSERT_EQ(enemy.curState, EnemyAttack);
    EXPECT_EQ(hero.taken, 10);
    // With the row's cooldown of 1000 alone, a second throw would have come within this time, as
    // the second blow does in the test above.
    Pass(1.5f);
    EXPECT_EQ(hero.taken, 10);
    Pass(1.5f);
    EXPECT_EQ(hero.taken, 20);
}

TEST_F(Enemies, WhoeverStopsOneUnderTheGroundMakesItComeUp) {
    Enemy row = kWalker;
    row.isUnderGround = true;
    const EnemyModel& enemy = Send(9, row);
    Fighter::Stand<HeroFsmController>({-3, 0});
    Pass(1);
    EXPECT_TRUE(enemy.IsUnderground);
    Pass(1);
    EXPECT_FALSE(enemy.IsUnderground);
}

// Also when the one whom it struck is gone.
TEST_F(Enemies, OfTwoWhoFightItEachHoldsIt) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter &first = Fighter::Stand<HeroFsmController>({-3, 0.3f}),
            &second = Fighter::Stand<HeroFsmController>({-3, -0.3f});
    Pass(2.5f);
    ASSERT_EQ(enemy.curState, EnemyAttack);
    const float heldAt = X(enemy);
    // Which of the two it took is not fixed here, so it is looked up. The other one must then hold
    // it for three seconds by himself.
    Fighter& struck = enemy.enemyFindTargetController->Target == &first ? first : second;
    struck.IsAlive = false;
    Pass(3);
    EXPECT_EQ(X(enemy), heldAt);
}

TEST_F(Enemies, NobodyWaitsForWhoOnlyShootsNorStrikesHimFromAfar) {
    EnemyModel& enemy = Send(0, kWalker);
    // So fast that within the 1.6 seconds below he is at his new place and shooting already.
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
    // He asks it to wait while he is shooting. It must refuse, or it would stand there for a blow
    // that nobody is about to strike.
    enemy.GetFSMController()->OnInput(StateInputType::SetEnemyIdleWaitForMeleeAtk, &hero);
    Pass(0.1f);
    EXPECT_EQ(enemy.curState, EnemyMove);
}

TEST_F(Enemies, OnlyWhoWalksWaitsForAnOpponent) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter& unit = Fighter::Stand<HeroFsmController>({3, 3});
    enemy.SetSpecialStateDuration(1);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    // The hold goes on undisturbed, and the request is not kept for later: when the second is over
    // the enemy walks instead of waiting.
    enemy.GetFSMController()->OnInput(StateInputType::SetEnemyIdleWaitForMeleeAtk, &unit);
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemySpecialState);
    EXPECT_EQ(X(enemy), -5);
    Pass(0.6f);
    EXPECT_EQ(enemy.curState, EnemyMove);
}

TEST_F(Enemies, OfTwoWhoHoldItTheLastToLetGoCounts) {
    EnemyModel& enemy = Send(0, kWalker);
    // The holds begin at the same moment. It stands for 2 seconds, neither for the 1 that was
    // asked for last nor for the 3.5 of all three together.
    for (const float seconds : {0.5f, 2.f, 1.f}) {
        enemy.SetSpecialStateDuration(seconds);
        enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    }
    Pass(1.9f);
    EXPECT_EQ(X(enemy), -5);
    Pass(0.3f);
    EXPECT_GT(X(enemy), -5);
}

TEST_F(Enemies, WhoeverStrikesFirstIsStruckBack) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter::Stand<HeroFsmController>({-3, 0});
    Fighter& other = Fighter::Stand<HeroFsmController>({3, 3});
    Pass(1.3f);
    ASSERT_EQ(enemy.curState, EnemyWaitForAtk);
    // The target is read with no frame in between, so it has to change within OnInput.
    enemy.GetFSMController()->OnInput(StateInputType::HeroMeleeAttackEnemy, &other);
    EXPECT_EQ(enemy.enemyFindTargetController->Target, &other);
}

TEST_F(Enemies, WhoeverWaitsForAnOpponentCanBeHeld) {
    EnemyModel& enemy = Send(0, kWalker);
    Fighter::Stand<HeroFsmController>({-3, 0});
    Pass(1.3f);
    ASSERT_EQ(enemy.curState, EnemyWaitForAtk);
    // A hold breaks a wait, while a wait does not break a hold, as OnlyWhoWalksWaitsForAnOpponent
    // shows.
    enemy.SetSpecialStateDuration(1);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    Pass(0.1f);
    EXPECT_EQ(enemy.curState, EnemySpecialState);
}

TEST_F(Enemies, EachTowTakesThemAlongAnewAndOnlyUntilTheyAreFree) {
    EnemyModel& enemy = Send(0, kWalker);
    Pass(2);
    Tow tow;
    // The same Tow takes the same enemy twice. If Begin kept anything of the first round, the
    // second might leave the enemy where it is.
    for (int time = 0; time < 2; ++time) {
        tow.Begin(1, 1);
        tow.TakeAlong(enemy.transform().Position(), 0.5f);
        const auto pull = [&] {
            // No frame passes between the two readings, so the enemy's own walking does not get
            // into the measured pull.
            const float before = X(enemy);
            tow.Pull(0.2f);
            return before - X(enemy);
        };
        EXPECT_NEAR(pull(), 0.2f, 0.01f) << time;
        Pass(0.6f);
        EXPECT_EQ(pull(), 0) << time;
    }
}

// A bell beside the road slows it again and again.
TEST_F(Enemies, StandsStillNoLongerThanItIsStopped) {
    // It is stopped once by a slowing of 100 percent and once by a stun. The bell uses the same
    // key as the first, and its 25 must not push the 100 aside.
    for (const std::string_view stop : {BuffKeysToEnemy::SLOW, BuffKeysToEnemy::STUN}) {
        EnemyModel& enemy = Send(0, kWalker);
        const auto ring = [&] { enemy.ProcessEffect(BuffKeysToEnemy::SLOW, 25, 1.2f, DamageFXType::Slow); };
        ring();
        Pass(0.5f);
        enemy.ProcessEffect(stop, 100, 1, DamageFXType::Stun);
        const float stoppedAt = X(enemy);
        // Nine tenths of the one-second stop. The last ring comes at 0.8 and so slows the enemy
        // until 2.0.
        for (int i = 0; i < 9; ++i) {
            ring();
            Pass(0.1f);
        }
        EXPECT_EQ(X(enemy), stoppedAt);
        Pass(0.15f);
        const float from = X(enemy);
        // From 1.05 to 1.85 after the stop began: 0.8 seconds at three quarters of one unit a
        // second make 0.6 units.
        Pass(0.8f);
        EXPECT_NEAR(X(enemy) - from, 0.75f * 0.8f, 0.05f) << "it is still slower";
        // A reference, so that the later check reads the colour as it is once the slowing is over.
        const Color& color = enemy.GetComponent<Renderer>()->color;
        EXPECT_LT(color.r, 1) << "which is seen";
        Pass(0.5f);
        EXPECT_EQ(color, Color{});
        EXPECT_EQ(enemy.movementController->Speed, enemy.movementController->OriginSpeed);
        enemy.ReturnPool(0);
    }
}

TEST_F(Enemies, AfterAFightItLooksWhereItGoes) {
    EnemyModel& enemy = Send(0, kWalker);
    Pass(1);
    // The enemy has walked to about -4 by now, so he stands at its back.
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
    EXPECT_EQ(enemy.preMovePos.x, 1) << "there it is aimed at";
    Pass(0.5f);
    EXPECT_EQ(enemy.transform().LocalScale().x, 1);
}

TEST_F(Enemies, WhatIsLobbedAtItFallsBeforeItsFeet) {
    EnemyModel& enemy = Send(0, kWalker);
    // As long as it has not walked, the aim is its own place.
    EXPECT_EQ(enemy.preMovePos.x, -5);
    Pass(1);
    float ahead = 0;
    constexpr int kFrames = 60;
    // The lead may differ from frame to frame, so the mean of sixty is compared.
    for (int i = 0; i < kFrames; ++i) {
        Pass(0.02f);
        ahead += (enemy.preMovePos.x - X(enemy)) / kFrames;
    }
    EXPECT_GT(ahead, 0.4f);
    EXPECT_LT(ahead, 1);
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
    // It has walked for 0.6 seconds. The hold must neither count as walking nor set the count
    // back: from 1.6 on, another 0.4 bring the rest at about 2.0, which is over at 2.5. The checks
    // at 2.1 and 2.6 lie just behind these moments.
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

    enemy.SetSpecialStateDuration(9);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    Pass(0.1f);
    // Sixty pushes of 0.05 make three units, enough to get back to the exit at -2. They take 2.4
    // seconds, so the hold of 9 cannot have run out by itself.
    for (int i = 0; i < 60 && enemy.curState == EnemySpecialState; ++i) {
        GameTools::PushBack(enemy, 0.05f);
        Pass(0.04f);
    }
    EXPECT_EQ(enemy.curState, EnemyMove) << "it is blown against it, and fits in only forwards";
}

TEST_F(Enemies, AShooterStopsForWhomItSeesAndFightsBackWhenReached) {
    Enemy row = kWalker;
    row.attack_range_max = 160;
    // Too long for a second throw to fall due within this test. The 20 below are two throws of 10,
    // so the later one comes from the end of the hold.
    row.attack_cooldown = 9000;
    const auto shooter = [&]() -> EnemyModel& { return Send(8, row); };
    Fighter& unit =
        Fighter::Stand<HeroFsmController>({-2, 0}, [](Fighter& fighter) { fighter.IsInvisible = true; });
    EnemyModel& enemy = shooter();
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EnemyMove) << "nobody to be seen";
    unit.IsInvisible = false;
    Pass(0.8f);
    EXPECT_EQ(enemy.curState, EnemyRangerAtk);
    enemy.SetSpecialStateDuration(0.3f);
    enemy.GetFSMController()->OnInput(StateInputType::SpecialState);
    Pass(0.2f);
    EXPECT_EQ(enemy.curState, EnemySpecialState) << "somebody holds it";
    Pass(1.5f);
    ASSERT_EQ(enemy.curState, EnemyRangerAtk);
    EXPECT_EQ(unit.taken, 20) << "it throws as soon as it is let go";
    Fighter& striker = Fighter::Stand<HeroFsmController>({3, 3});
    // Whoever strikes it at close quarters goes before the one it is shooting at, who is still
    // there.
    enemy.GetFSMController()->OnInput(StateInputType::HeroMeleeAttackEnemy, &striker);
    Pass(0.1f);
    EXPECT_EQ(enemy.curState, EnemyAttack);
    EXPECT_EQ(enemy.enemyFindTargetController->Target, &striker);
}

TEST_F(Enemies, AShooterLeavesWhoeverFallsAsleep) {
    Enemy row = kWalker;
    row.attack_range_max = 160;
    Fighter& sleeper = Fighter::Stand<HeroFsmController>({-3.5f, 1.5f});
    Fighter& other = Fighter::Stand<HeroFsmController>({-3.5f, -1.5f});
    // A reference to the enemy's own target, so the assignment below really makes it aim at the
    // sleeper.
    Ref<CharacterModel>& target = Send(8, row).enemyFindTargetController->Target;
    Pass(1.5f);
    ASSERT_EQ(target, &other);
    target = &sleeper;
    sleeper.IsAlive = false;
    Pass(1.5f);
    EXPECT_EQ(target, &other);
}
