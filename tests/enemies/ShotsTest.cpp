/*
 * Sends ranged enemies against a standing unit and checks what their shots do: whom they reach,
 * how long they fly and that they come to an end. ShotAt sets up shooter and target, lets the test
 * meddle while the shot is under way, then beats the shooter and hands back the unit. Two more
 * tests use whole groups or long waits to see where shooters stand and when they give up.
 */
#include "enemies/Battlefield.h"
#include "runtime/scene/Pool.h"
#include "units/Fighter.h"

using namespace varnholt;

namespace {

class EnemyShots : public Battlefield {
protected:
    // Shoots at a unit 1.5 units before it until that has moved to `to`.
    Fighter& ShotAt(const std::function<void(Fighter&)>& meanwhile = {}) {
        Fighter& unit =
            Fighter::Stand<HeroFsmController>({-3.5f, 0}, [](Fighter& fighter) { fighter.meleeRange = 0; });
        // With this cooldown no second shot falls into the time that is watched, so whatever the
        // unit has taken comes from one.
        EnemyModel& enemy = Send(8, {.health = 100,
                                     .attack_physics_min = 10,
                                     .attack_physics_max = 20,
                                     .attack_cooldown = 60000,
                                     .attack_range_max = 160,
                                     .speed = 8});
        Pass(0.6f);
        EXPECT_EQ(enemy.curState, EntityStateEnum::EnemyRangerAtk);
        if (meanwhile) meanwhile(unit);
        Pass(1);
        enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 1000});  // the next one may stand there
        return unit;
    }
    static int HitsSeen() {  // by now they are over
        // The pool may not exist if nothing was hit, which counts as 0.
        const Pool* hits = Pool::Find("StoneHit");
        return hits ? hits->FreeCount() : 0;
    }
};

}  // namespace

TEST_F(EnemyShots, FollowTheirTarget) {
    const Fighter& unit = ShotAt([](Fighter& fighter) { fighter.transform().SetPosition({-3.5f, 1}); });
    // Damage is drawn from 10 up to but not including 20, so 20 itself would be wrong.
    EXPECT_GE(unit.taken, 10);
    EXPECT_LT(unit.taken, 20);
    EXPECT_EQ(HitsSeen(), 1);
}

TEST_F(EnemyShots, AreOnTheirWayForAsLongEachTime) {
    for (int shot = 0; shot < 2; ++shot) {
        ShotAt([&](const Fighter& unit) {
            Pass(0.2f);
            EXPECT_EQ(unit.taken, 0) << shot;
            Pass(0.1f);
            EXPECT_GT(unit.taken, 0) << shot;
        });
        // Takes the first unit off the list, so that the second shooter can find no target but its
        // own.
        battle.ListActiveAlly.clear();
        Pass(1.1f);
    }
}

TEST_F(EnemyShots, DoNothingToTheDeadOrBeyondTheMap) {
    EXPECT_EQ(ShotAt([](Fighter& fighter) { fighter.IsAlive = false; }).taken, 0);
    EXPECT_EQ(ShotAt([](Fighter& fighter) { fighter.transform().SetPosition({7, 0}); }).taken, 0);
    // Both shots above share one pool, so 0 clears them both: not even the effect of a hit may
    // show.
    EXPECT_EQ(HitsSeen(), 0);
}

TEST_F(EnemyShots, ComeFromSeveralPlaces) {
    Fighter::Stand<HeroFsmController>({-3.5f, 0}, [](Fighter& fighter) { fighter.meleeRange = 0; });
    std::vector<EnemyModel*> enemies;
    for (int i = 0; i < 4; ++i)
        enemies.push_back(
            &Send(8, {.health = 100, .attack_cooldown = 1000, .attack_range_max = 160, .speed = 30}));
    Pass(4);
    for (const EnemyModel* enemy : enemies) {
        EXPECT_EQ(enemy->curState, EntityStateEnum::EnemyRangerAtk);
        for (const EnemyModel* other : enemies)
            EXPECT_TRUE(enemy == other ||
                        Distance(enemy->transform().Position(), other->transform().Position()) > 0.25f);
    }
}

// Else a battle whose last shooter stands out of everybody's reach would never end.
TEST_F(EnemyShots, AreNotEndless) {
    Fighter::Stand<HeroFsmController>({0, 1}, [](Fighter& fighter) { fighter.meleeRange = 0; });
    Send(8, {.health = 100, .attack_cooldown = 100, .attack_range_max = 160, .speed = 80, .lifeCount = 1});
    // After 8 seconds it still shoots from where it stopped; 35 seconds later it must have walked
    // on and be gone.
    Pass(8);
    EXPECT_FALSE(battle.IsNoEnemyLeft());
    Pass(35);
    EXPECT_TRUE(battle.IsNoEnemyLeft()) << "it went on to the end of the road";
}
