/*
 * Shots are put together from template text, registered with SpawnBullet and fetched at a place,
 * then given their damage and aim by one of the Init calls. After that the tests either call
 * AttackEnemy themselves or let time pass until the movement ends the flight, and compare what the
 * enemies have lost and whether the shot is parked in the pool. A parked shot can be fetched again
 * under its name, so several tests fly one twice to catch speed, flags or paths left over from the
 * first use.
 */
#include "towers/BulletFlight.h"
#include "towers/Towers.h"
#include "units/Effects.h"

using namespace varnholt;

namespace {

struct Bullets : Towers {
    // A shot that the test describes, at `from`.
    static BulletModel& Take(const std::string& components, Vector2 from = {}) {
        // The counter is static, so names go on counting from test to test and two templates with
        // different components cannot share one.
        static int number = 0;
        const std::string name = "shot" + std::to_string(++number);
        // The pieces are joined into one JSON object, so `components` must be complete members
        // without outer braces or a trailing comma.
        SpawnBullet::Instance().InitExtendBullet(Template::FromText(name, R"({"components": {
            "DamageToAOERange": {}, "BulletModel": {"damageToAOERange": ""}, )" +
                                                                              components + "}}"));
        return *SpawnBullet::Instance().GetBulletByName(name, from);
    }
    // The same one, from the pool.
    static BulletModel& Again(const BulletModel& bullet, Vector2 from) {
        // The object's name doubles as its key in the pool. Tests that go on using their old
        // reference afterwards count on getting the same object back.
        return *SpawnBullet::Instance().GetBulletByName(bullet.object().name, from);
    }
    // A spent bullet is parked, not destroyed, which is why its reference may still be asked here.
    static bool IsGone(const BulletModel& bullet) { return Pool::IsParked(bullet.object()); }
    static Vector2 At(const BulletModel& bullet) { return bullet.transform().Position(); }
    // What a hit of 10 takes away: everybody is hit harder than the tables say.
    int Ten() {
        EnemyModel& enemy = Stand({5, 5});
        enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 10});
        return Lost(enemy);
    }
};

// Without a move controller the shot stays where it was put, and the test decides when it hits.
constexpr char kStill[] = R"("BoxCollider": {})";

}  // namespace

TEST_F(Bullets, RollTheChancesOfTheirRecord) {
    BulletModel& bullet = Take(kStill);
    TowerModel& tower = Build(2, 1);
    EnemyModel& enemy = Stand({1, 0});
    // Chances of 100 make the rolls certain, and those left out below make them certain to fail,
    // so the test does not depend on luck.
    const CommonAttackDamage sure{.physicsDamage = 5,
                                  .magicDamage = 3,
                                  .criticalStrikeChance = 100,
                                  .instantKillChance = 100,
                                  .ignoreArmorChance = 100,
                                  .sourceId = 9};
    // This is a reference into the bullet, so it shows the outcome of each Init that follows.
    const CommonAttackDamage& damage = bullet.commonAttackDamage;

    bullet.InitFromTower(tower, sure, &enemy);
    EXPECT_EQ(damage.damageSource, CharacterType::Tower);
    // The tower puts in its own number in place of the 9 from the record.
    EXPECT_EQ(damage.sourceId, 12);
    EXPECT_TRUE(damage.isCrit && damage.isIgnoreArmor && damage.isInstantKill);
    // With the critical roll certain both kinds of damage come out doubled: 5 becomes 10 and 3
    // becomes 6.
    EXPECT_EQ(damage.physicsDamage, 10);
    EXPECT_EQ(damage.magicDamage, 6);

    bullet.InitCommon(sure, &enemy);
    EXPECT_EQ(damage.sourceId, 9);
    EXPECT_TRUE(damage.isInstantKill);

    bullet.InitFromHero(4, sure, &enemy);
    EXPECT_EQ(damage.damageSource, CharacterType::Hero);
    EXPECT_EQ(damage.sourceId, 4);
    EXPECT_TRUE(damage.isCrit);
    // The same record gave an instant kill above. A hero's shot drops that roll but keeps the
    // critical one.
    EXPECT_FALSE(damage.isInstantKill);

    // The bullet still carries the flags of its last use here, and a record without chances has to
    // clear them.
    bullet.InitCommon({.physicsDamage = 5}, &enemy);
    EXPECT_FALSE(damage.isCrit || damage.isIgnoreArmor || damage.isInstantKill);
    // One point of damage keeps the blow itself small, so that the death comes from the roll.
    bullet.InitCommon({.physicsDamage = 1, .instantKillChance = 100}, &enemy);
    bullet.AttackEnemy(&enemy);
    EXPECT_FALSE(enemy.IsAlive);
}

TEST_F(Bullets, HitOneEnemyWithADebuffOrAllInAnArea) {
    BulletModel& bullet = Take(kStill);
    // The bullet lies at the origin and the area below is 1.5 wide: 1.5 is just inside, 1.51 just
    // outside. The flier is nearest but must be spared.
    EnemyModel &aimedAt = Stand({1.5f, 0}), &near = Stand({0, 1}), &far = Stand({1.51f, 0}),
               &flier = Stand({0, 0});
    flier.IsAir = true;
    const EffectAttack slow{"Slow", 100, 40, 2};

    bullet.InitCommon({.physicsDamage = 10}, slow, &aimedAt);
    // A hit on nobody must neither crash nor use up the shot, as the next line still has to do
    // damage.
    bullet.AttackEnemy(nullptr);
    bullet.AttackEnemy(&aimedAt);
    EXPECT_GT(Lost(aimedAt), 0);
    EXPECT_EQ(Lost(near), 0);
    EXPECT_TRUE(aimedAt.buffsHolder->ContainsBuffKey("Slow"));

    std::vector<EnemyModel*> reached;
    bullet.onDamageAoe.Add([&](const std::vector<EnemyModel*>& enemies) { reached = enemies; });
    // The first hit serves as the measure: an area hit should cost the aimed one the same again,
    // and its neighbour the same once, whatever the distance.
    const int before = Lost(aimedAt);
    bullet.InitCommon({.physicsDamage = 10, .aoeRange = 1.5f}, slow, &aimedAt);
    bullet.AttackEnemy(&aimedAt);
    EXPECT_EQ(reached, (std::vector{&aimedAt, &near}));
    EXPECT_EQ(Lost(aimedAt), 2 * before);
    EXPECT_EQ(Lost(near), before);
    EXPECT_EQ(Lost(far) + Lost(flier), 0);
    // The debuff was handed over with the area shot too, yet the neighbour does not get it. The
    // aimed enemy proves nothing here, since it is slowed already.
    EXPECT_FALSE(near.buffsHolder->ContainsBuffKey("Slow"));
}

TEST_F(Bullets, AreKnownByTheirTower) {
    Build(0, 1);
    SpawnBullet& bullets = SpawnBullet::Instance();
    EXPECT_EQ(bullets.GetForTower(0, 1, {1, 2})->transform().Position(), Vector3(1, 2));
    // An unknown level, a negative tower or an unregistered name gives null, so callers have to
    // check the result.
    EXPECT_EQ(bullets.GetForTower(0, 5), nullptr);
    EXPECT_EQ(bullets.GetForTower(-1, 0), nullptr);
    EXPECT_EQ(bullets.GetBulletByName("nothing"), nullptr);
}

// --- flight ------------------------------------------------------------------------------------------------

TEST_F(Bullets, FlyInAnArcToWhereTheEnemyWillBe) {
    // Right, left and straight up. The last has no sideways distance at all, which would upset a
    // calculation that divides by it.
    for (const Vector2 aim : {Vector2{2, 1}, {-1, 0}, {0, 2}}) {
        BulletModel& bullet =
            Take(R"("BallisticBody": {"gravity": -10}, "BulletMoveController": {"moveType": "ParabolShot"})");
        EnemyModel& enemy = Stand({3, 3});
        // The enemy stands at (3, 3), but the shot must go by this position instead.
        enemy.preMovePos = aim;
        bullet.InitCommon({.physicsDamage = 10, .aoeRange = 0.1f}, &enemy);
        Pass(0.5f);
        // The flight takes one second, so half the way sideways is done. Upwards it starts with
        // aim.y + 5 to make up for gravity: for (2, 1) that gives x = 1 and y = 6 * 0.5 - 1.25 =
        // 1.75.
        EXPECT_NEAR(At(bullet).x, aim.x / 2, 0.01f);
        EXPECT_NEAR(At(bullet).y, (aim.y + 5) * 0.5f - 1.25f, 0.01f);
        // The enemy arrives just before the shot. At 0.95 seconds it is still unhurt, at 1.05 it
        // is hit, so the damage comes with the landing.
        enemy.transform().SetPosition(aim);
        Pass(0.45f);
        EXPECT_EQ(Lost(enemy), 0);
        Pass(0.1f);
        EXPECT_GT(Lost(enemy), 0);
        EXPECT_TRUE(IsGone(bullet));
        // It leaves before the next round, which puts up an enemy of its own.
        enemy.ReturnPool(0);
        Pass(0.02f);
    }
}

TEST_F(Bullets, ChaseTheirTargetFasterAndFaster) {
    constexpr char kChasing[] = R"("BulletMoveController": {"moveType": "TrajectoryShot"})";
    BulletModel& bullet = Take(kChasing, {-3, 0});
    EnemyModel& enemy = Stand({3, 0});
    // The second flight must take as long as the first, between 1.4 and 1.52 seconds. Speed kept
    // from the first would bring it in early.
    for (int flight = 0; flight < 2; ++flight) {
        const int before = Lost(enemy);
        bullet.InitCommon({.physicsDamage = 10}, &enemy);
        Pass(0.7f);
        // Both ends lie at height 0, so the path must bow upwards.
        EXPECT_GT(At(bullet).y, 0.3f);
        Pass(0.7f);
        EXPECT_EQ(Lost(enemy), before);
        Pass(0.12f);
        EXPECT_GT(Lost(enemy), before);
        EXPECT_TRUE(IsGone(bullet));
        Again(bullet, {-3, 0});
    }

    BulletModel& aimless = Take(kChasing);
    aimless.InitCommon({.physicsDamage = 10}, nullptr);
    EXPECT_TRUE(IsGone(aimless));

    // Nobody is hit by one whose target has gone, or is too far outside.
    BulletModel &late = Take(std::string(kChasing) + R"(, "CastEffectOnDiedTarget": {
                    "effectName": "ArrowOnTheGround", "effectDuration": 1})"),
                &lost = Take(kChasing);
    EnemyModel &dead = Stand({0.5f, 0}), &outside = Stand({1, 0});
    late.InitCommon({.physicsDamage = 10}, &dead);
    lost.InitCommon({.physicsDamage = 10}, &outside);
    // The flag is set directly, without damage, so that Lost stays at 0 unless the shot hits.
    dead.IsAlive = false;
    outside.transform().SetPosition({6.5f, 0});
    Pass(0.02f);
    EXPECT_TRUE(IsGone(lost));
    // A dead target does not end the flight: the shot goes on to where the enemy fell and leaves
    // its effect there.
    EXPECT_FALSE(IsGone(late));
    Pass(0.3f);
    EXPECT_TRUE(IsGone(late));
    EXPECT_EQ(Lost(dead) + Lost(outside), 0);
    const auto* stuck = SpawnFX::Instance().GetComponentInChildren<EffectController>();
    ASSERT_TRUE(stuck);
    EXPECT_EQ(Vector2(stuck->transform().Position()), Vector2(dead.transform().Position()));
}

TEST_F(Bullets, GoStraightThroughAllThatTheyTouch) {
    BulletModel& bullet = Take(R"("CircleCollider": {"radius": 0.1, "touches": "Enemy"},
        "BulletMoveController": {"moveType": "DirectShot", "directShotSpeed": 4})",
                               {-1, 1});
    EnemyModel &aimedAt = Stand({1, 1}), &behind = Stand({2, 1}), &beside = Stand({0, -1});
    const CommonAttackDamage damage{.physicsDamage = 10, .maxRange = 1.6f};
    // A range of 1.6 at speed 4 lasts 0.4 seconds, so the shot must be there at 0.38 and gone at
    // 0.42. The first enemy it touches does not stop it.
    bullet.InitCommon(damage, &aimedAt);
    Pass(0.38f);  // its range ends a little before its way does
    EXPECT_FALSE(IsGone(bullet));
    Pass(0.04f);
    EXPECT_TRUE(IsGone(bullet));
    EXPECT_GT(Lost(aimedAt), 0);
    EXPECT_GT(Lost(behind), 0);
    EXPECT_EQ(Lost(beside), 0);

    // Used again before its old way was over: that is forgotten.
    Again(bullet, {-1, -3}).InitCommon(damage, &aimedAt);
    // The new path climbs from y = -3, while the old one ran along y = 1. A height still below 0
    // shows which of them is followed.
    Pass(0.1f);
    EXPECT_LT(At(bullet).y, 0);
}

TEST_F(Bullets, RunOutFromTheTargetToTheEndOfTheRange) {
    TowerModel& tower = Build(0, 0, 1);  // at (3, 0)
    BulletModel& bullet = Take(
        R"("BulletMoveController": {"moveType": "LineShot", "lineShotSpeed": 4, "lineShotMaxRange": 2})");
    bullet.InitFromTower(tower, {}, &Stand({3, 1}));
    // The shot starts at the enemy and not at the tower. Its end is measured from the tower, 2
    // units up at (3, 2), and it is gone after about 2 / 4 = 0.5 seconds.
    EXPECT_EQ(At(bullet), (Vector2{3, 1}));
    Pass(0.48f);
    EXPECT_NEAR(At(bullet).y, 2, 0.05f);
    Pass(0.06f);
    EXPECT_TRUE(IsGone(bullet));
}

TEST_F(Bullets, SteerTowardsAPlace) {
    constexpr char kHoming[] =
        R"("BulletMoveController": {"moveType": "HomingMissileShot", "maxSpeed": 0.2})";
    BulletModel& bullet = Take(kHoming);
    EnemyModel& enemy = Stand({2, 0});
    // The aim is a place and not an enemy, so the damage further down comes from the area of 0.5
    // around it.
    bullet.InitFromHero(0, {.physicsDamage = 10, .aoeRange = 0.5f}, Vector2{2, 0});
    battle.IsPause = true;
    Pass(0.2f);
    EXPECT_EQ(At(bullet), Vector2());
    battle.IsPause = false;
    Pass(2);
    EXPECT_TRUE(IsGone(bullet));
    EXPECT_GT(Lost(enemy), 0);
    // This time it goes the other way. Speed left from the first flight would carry it to the
    // right at first.
    Again(bullet, {}).InitFromHero(0, {}, Vector2{-2, 0});
    Pass(0.1f);
    EXPECT_LT(At(bullet).x, 0) << "nothing is left of its last flight";

    // Gives the seconds until the shot is parked, counted in whole frames. The limit of 5 keeps
    // one that circles its goal from looping forever.
    const auto flight = [&](float way, float frame, float steering = 0.45f) {
        BulletModel& next = Take(kHoming);
        next.GetComponent<BulletMoveController>()->kProportionalConst = steering;
        next.InitFromHero(0, {}, Vector2{way, 0});
        float seconds = 0;
        for (; !IsGone(next) && seconds < 5; seconds += frame) App::Frame(frame);
        return seconds;
    };
    // At 15 frames a second a fast shot could jump over its goal and have to turn back. The
    // allowed difference of 0.2 seconds is three such frames.
    for (float way = 4; way < 8; way += 0.25f)
        EXPECT_NEAR(flight(way, 1 / 15.f), flight(way, 1 / 60.f), 0.2f) << "it flew past " << way;
    EXPECT_LT(flight(4, 1 / 60.f, 4), 0.6f * flight(4, 1 / 60.f)) << "it is up to speed sooner";
}

TEST_F(Bullets, SetOffWhatTheirAnimationCallsFor) {
    // The raw string needs its own delimiter, because texts like `SetActive(true)"` would end a
    // plain one.
    const SceneObject& bullet = SceneObject::Copy(Template::FromText("rocket", R"-({
        "components": {
            "Animator": {"play": "Fly", "states": {"Fly": {
                "motion": [". r 0:0 1:90"],
                "calls": {"StartAttack": 0.1, "AnimationStopAttack": 0.3, "StopAttack": 0.5}}}},
            "BulletAttackController": {
                "startAttack": ["Sparks: SetActive(true)"], "animationStopAttack": ["Sparks: SetActive(false)"],
                "stopAttack": ["Smoke: SetActive(true)"]}},
        "children": {"Sparks": {"active": false}, "Smoke": {"active": false}}})-"));
    // The animation calls at 0.1, 0.3 and 0.5 seconds. Looking at 0.2, 0.4 and 0.6 falls between
    // them, so each round sees the effect of one more call.
    for (const auto& [sparks, smoke] : {std::pair(true, false), {false, false}, {false, true}}) {
        Pass(0.2f);
        EXPECT_EQ(bullet.FindChild("Sparks")->IsActive(), sparks);
        EXPECT_EQ(bullet.FindChild("Smoke")->IsActive(), smoke);
    }
}
