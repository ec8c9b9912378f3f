/*
 * Checks whom units and enemies choose as a target, how far they reach and where a unit stands to
 * strike. EnemyAt spawns enemies on the level line, and Unit makes fighters at the origin that
 * don't act by themselves, so the tests set positions and targets by hand. Choice and reach go by
 * the unit's post, whereas a blow goes by the place where it stands. Enemies of one test stay on
 * the field and take part in its later choices.
 */
#include "units/Targeting.h"

#include "enemies/Battlefield.h"
#include "units/Fighter.h"

using namespace varnholt;

namespace {

class Choosing : public Battlefield {
protected:
    Choosing() { Send(0, {.health = 100, .body_size = 20}); }
    static EnemyModel& EnemyAt(float x) {
        EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
        enemy.transform().SetPosition({x, 0});
        return enemy;
    }
    // With no machine of its own it only stands there.
    static Fighter& Unit(const std::function<void(Fighter&)>& prepare = {}) {
        // Has no state that looks for enemies or walks, so a target or a position changes when the
        // test changes it.
        struct Still : EntityFSMController {
            explicit Still(CharacterModel& unit) {
                AddState(EntityStateEnum::HeroIdle, std::make_unique<NewHeroState>(*this, unit));
            }
        };
        return Fighter::Stand<Still>({0, 0}, prepare);
    }
    static EnemyModel* Best(const Fighter& unit) { return GameTools::GetEnemyWithHighestScore(unit); }
};

}  // namespace

TEST_F(Choosing, TheNearestUnlessSomethingSpeaksForAnother) {
    Fighter& unit = Unit([](Fighter& fighter) { fighter.shoots = fighter.hitsAir = true; });
    EXPECT_EQ(Best(unit), nullptr);
    // One reason after another is added, and each outweighs those before it: being nearer, flying,
    // being the unit's own target. Once the first enemy has turned to another unit the flier wins
    // again, until the tunnel rules it out.
    EnemyModel &first = EnemyAt(1), &second = EnemyAt(1);
    EXPECT_EQ(Best(unit), &second) << "of equals the later one";
    first.transform().SetPosition({0.9f, 0});
    EXPECT_EQ(Best(unit), &first);
    second.IsAir = true;
    EXPECT_EQ(Best(unit), &second) << "a flier, which not everybody can hit";
    unit.AddTarget(&first);
    EXPECT_EQ(Best(unit), &first) << "its own one";
    Fighter& other = Unit();
    first.enemyFindTargetController->Target = &other;
    EXPECT_EQ(Best(unit), &second) << "others fight that one";
    second.IsInTunnel = true;
    EXPECT_EQ(Best(unit), &first);
}

TEST_F(Choosing, ReachIsMeasuredFromThePost) {
    struct Case {
        float x;
        bool isAir, isUnderground, shoots, hitsAir;
        bool melee, ranger;
    };
    // Melee reaches 1 and shooting 2 from the post, with the limit of 1 belonging to melee: 1.01
    // is left to the shooters. A flier at 1 can't be struck but can be shot, and an enemy
    // underground can be shot at that distance by a unit that doesn't hit the air.
    for (const Case& at : {Case{1, false, false, false, false, true, false},
                           {1, true, false, true, true, false, true},
                           {1.01f, false, false, true, true, false, true},
                           {1, false, true, true, true, true, false},  // it looks up
                           {1, false, true, true, false, true, true},
                           {2.01f, false, false, true, true, false, false}}) {
        const Fighter& unit = Unit([&](Fighter& fighter) {
            fighter.shoots = at.shoots;
            fighter.hitsAir = at.hitsAir;
        });
        // Far from its post the unit still has the same ranges, but no blow from here can land.
        unit.transform().SetPosition({9, 9});
        EnemyModel& enemy = EnemyAt(at.x);
        enemy.IsAir = at.isAir;
        enemy.IsUnderground = at.isUnderground;
        EXPECT_EQ(unit.IsInMeleeRange(&enemy), at.melee) << at.x << at.isAir << at.isUnderground;
        EXPECT_EQ(unit.IsInRangerRange(&enemy), at.ranger)
            << at.x << at.isAir << at.isUnderground << at.hitsAir;
        EXPECT_FALSE(unit.IsInMeleeActionRange(&enemy));
    }
}

TEST_F(Choosing, ABlowReachesALittleFartherThanTheSpotItIsStruckFrom) {
    Fighter& unit = Unit();
    EnemyModel& enemy = EnemyAt(1);
    // 0.25 for the arm, 0.25 for half the enemy.
    EXPECT_EQ(GameTools::CalculateAttackPosition(unit, enemy), (Vector3{0.5f, 0}));
    unit.transform().SetPosition({3, 0});
    // The side follows from where the unit stands, not from its post: 1 + 0.5 on the right instead
    // of 1 - 0.5 on the left.
    EXPECT_EQ(GameTools::CalculateAttackPosition(unit, enemy), (Vector3{1.5f, 0}));
    unit.post = {0, 1};
    const Vector3 higher = GameTools::CalculateAttackPosition(unit, enemy);
    EXPECT_GT(higher.y, 0.1f) << "not where his comrade stands";
    EXPECT_NEAR(Distance(higher, enemy.transform().Position()), 0.5f, 1e-5f);
    // The spot is 0.5 from the enemy, and a blow still lands at 0.52 but not at 0.53. The slack
    // keeps a unit on its spot within reach despite rounding.
    unit.transform().SetPosition({1.52f, 0});
    EXPECT_TRUE(unit.IsInMeleeActionRange(&enemy));
    unit.transform().SetPosition({1.53f, 0});
    EXPECT_FALSE(unit.IsInMeleeActionRange(&enemy));
}

// Six of them come from the same post, and their enemies stand in one another.
TEST_F(Choosing, ComradesInABrawlDontStandInOneAnother) {
    EnemyModel &one = EnemyAt(1), &next = EnemyAt(1);
    std::vector<Vector3> spots;
    for (int i = 0; i < 6; ++i) {
        Fighter& unit = Unit();
        // Three units go to each enemy, but as both enemies stand at 1 all six need room around
        // the same point.
        EnemyModel& enemy = i % 2 == 0 ? one : next;
        unit.AddTarget(&enemy);
        GameTools::MoveToAttackPosition(unit, enemy, unit.speed);
        // Jumps to the spot that MoveToAttackPosition has chosen, so that the next unit finds it
        // taken without any frames in between.
        unit.transform().SetPosition(unit.attackSpot);
        EXPECT_TRUE(unit.IsInMeleeActionRange(&enemy)) << i;
        for (const Vector3& taken : spots)
            EXPECT_GT(Distance(unit.transform().Position(), taken), 0.18f) << i;
        spots.push_back(unit.transform().Position());
    }
    EXPECT_LT(spots[2].x, 1) << "three have room on their side";
}

TEST_F(Choosing, ASkillOfAnEnemyChoosesAmongThoseItSees) {
    const EnemyModel& enemy = EnemyAt(0);
    Fighter &near = Unit(), &far = Unit();
    // Both units are within 1 of the enemy, and by default the nearer wins. A score of 9 against 0
    // turns that round. With the near one invisible the far one is left, and at 0.5 it is outside
    // a range of 0.4.
    far.transform().SetPosition({0.5f, 0});
    const auto anybody = [](const CharacterModel&) { return true; };
    EXPECT_EQ(GameTools::GetAllyWithHighestScore(enemy, anybody, 1), &near);
    EXPECT_EQ(GameTools::GetAllyWithHighestScore(
                  enemy, anybody, 1,
                  [&](const CharacterModel& unit, const EnemyModel&) { return &unit == &far ? 9.f : 0; }),
              &far);
    near.IsInvisible = true;
    EXPECT_EQ(GameTools::GetAllyWithHighestScore(enemy, anybody, 1), &far);
    EXPECT_EQ(GameTools::GetAllyWithHighestScore(enemy, anybody, 0.4f), nullptr);
}

TEST_F(Choosing, NobodyIsSummonedByAWrongId) {
    // Drops what the setup may have logged, so the one message must come from the call.
    log.clear();
    EXPECT_EQ(GameTools::SummonEnemy(-1, 0), nullptr);
    EXPECT_THAT(log, testing::ElementsAre("Input ID < 0"));
}
