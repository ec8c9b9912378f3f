/*
 * Checks who is reached by damage over an area, by searches for enemies in range and by the sparks
 * that go with a hit. Four enemies of different kinds share one point, so only the kinds a blow
 * names and its distance decide who is struck. Blows are cast directly, and the results are read
 * from health, buffs and the lists of found enemies.
 */
#include "units/AreaDamage.h"

#include "enemies/Battlefield.h"
#include "runtime/render/ParticleSystem.h"
#include "units/Targeting.h"

using namespace varnholt;

namespace {

class Areas : public Battlefield {
protected:
    // On the ground, below it, in the air and in a tunnel, all at the origin.
    Areas() {
        Send(0);
        // The wave brings one enemy and this adds three. The tests rely on the order in the list:
        // ground, underground, air, tunnel.
        for (int i = 0; i < 3; ++i) SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
        for (EnemyModel* enemy : battle.ListActiveEnemy) enemy->transform().SetPosition({});
        battle.ListActiveEnemy[1]->IsUnderground = true;
        battle.ListActiveEnemy[2]->IsAir = true;
        battle.ListActiveEnemy[3]->IsInTunnel = true;
    }
    // One digit per enemy in list order, 1 for whoever has lost health. Nobody heals in between,
    // so the digits add up over several blows: "1010" may come from two of them.
    std::string Struck() const {
        std::string struck;
        for (const EnemyModel* enemy : battle.ListActiveEnemy)
            struck += enemy->healthController->CurrentHealth() < 100 ? '1' : '0';
        return struck;
    }
    DamageToAOERange& blow = SceneObject::Create("blow").AddComponent<DamageToAOERange>();
};

}  // namespace

TEST_F(Areas, AHitReachesTheKindsItNamesAndNobodyBeyondItsEdge) {
    // A blow that names no kind reaches the ground only.
    blow.CastDamage(DamageType::Magic, {.physicsDamage = 1, .aoeRange = 1});
    EXPECT_EQ(Struck(), "1000");
    // The edge itself belongs to the range: 1.01 away is missed, while exactly 1, below, is
    // struck.
    blow.transform().SetPosition({1.01f, 0});
    blow.CastDamage(DamageType::Magic, {.targetType = {.isAir = true}, .physicsDamage = 1, .aoeRange = 1});
    EXPECT_EQ(Struck(), "1000");
    // The list holds the last blow's enemies, not those of the blow before.
    EXPECT_TRUE(blow.enemiesInAoeRange.empty());
    blow.transform().SetPosition({1, 0});
    blow.CastDamage(DamageType::Magic, {.targetType = {.isAir = true}, .physicsDamage = 1, .aoeRange = 1});
    EXPECT_EQ(Struck(), "1010");
    blow.CastDamage(
        DamageType::Magic,
        {.targetType = {.isUnderGround = true, .isTunnel = true}, .physicsDamage = 1, .aoeRange = 1});
    EXPECT_EQ(Struck(), "1111");
}

TEST_F(Areas, ADebuffComesWithItsChance) {
    const EffectAttack sure{
        .buffKey = "Slow", .debuffChance = 100, .debuffEffectValue = 50, .debuffEffectDuration = 9};
    EffectAttack never = sure;
    never.debuffChance = 0;
    const EnemyModel& enemy = *battle.ListActiveEnemy[0];
    // The chance of 0 comes first, since a slow left by the sure one would hide the result.
    // Chances of 0 and 100 need no luck.
    blow.CastDamage(DamageType::Magic, {.aoeRange = 1}, never);
    EXPECT_FALSE(enemy.buffsHolder->ContainsBuffKey("Slow"));
    blow.CastDamage(DamageType::Magic, {.aoeRange = 1}, sure);
    EXPECT_EQ(enemy.movementController->Speed, enemy.movementController->OriginSpeed / 2);
}

TEST_F(Areas, FliersAloneAndAnyOne) {
    std::vector<EnemyModel*> found;
    GameTools::GetListFlyingEnemiesInRange({}, {.targetType = {.isAir = true}, .aoeRange = 1}, found);
    EXPECT_EQ(found, std::vector{battle.ListActiveEnemy[2]});
    // The list is filled anew on each call, so the flier found before is gone. Without the air
    // among its targets this search finds nobody.
    GameTools::GetListFlyingEnemiesInRange({}, {.aoeRange = 1}, found);
    EXPECT_TRUE(found.empty());
    // Only the enemy on the ground fits, so even a random choice has one result.
    EXPECT_EQ(GameTools::GetRandomEnemyInRange({}, {.aoeRange = 1}), battle.ListActiveEnemy[0]);
    EXPECT_EQ(GameTools::GetRandomEnemyInRange({9, 9}, {.aoeRange = 1}), nullptr);
}

TEST_F(Areas, HitsAtRandomMayFallOnTheSameEnemy) {
    // Counts how often a hit starts its animation and shows nothing.
    struct Strike : AttackAnimationController {
        int seen = 0;
        void Init(SceneObject&, float) override { ++seen; }
    };
    auto& hits = SceneObject::Create("hits").AddComponent<DamageToEnemiesInRange>();
    auto& strike = SceneObject::Create("strike").AddComponent<Strike>();
    hits.attackAnimationControllers = {Ref<AttackAnimationController>(strike)};
    const EnemyHealthController& health = *battle.ListActiveEnemy[0]->healthController;
    const CommonAttackDamage hit{.physicsDamage = 10, .aoeRange = 1};
    hits.CastDamage(0, DamageType::Range, hit, AttackWithSpecialEffect{});
    EXPECT_EQ(health.CurrentHealth(), 100);
    hits.CastDamage(3, DamageType::Range, hit, AttackWithSpecialEffect{});
    // Each hit of 10 takes 16 from this enemy. All three fall on it, so it loses 48.
    EXPECT_EQ(health.CurrentHealth(), 100 - 3 * 16) << "nobody else is within reach";
    EXPECT_EQ(strike.seen, 3);
    hits.transform().SetPosition({9, 9});
    hits.CastDamage(3, DamageType::Range, hit, AttackWithSpecialEffect{});
    // Where nobody is in range, no animation starts either.
    EXPECT_EQ(strike.seen, 3);
}

TEST_F(Areas, ASparkReachesWhoeverIsStruck) {
    SceneObject& spark = SceneObject::Copy(Template::FromText("spark", R"({
        "components": {"ElectricAnimation": {}, "ParticleSystem": {"startSize": 0.5, "inWorld": false}}})"));
    EXPECT_FALSE(spark.IsActive());
    SceneObject& struck = SceneObject::Create("struck");
    auto& hits = SceneObject::Create("hits").AddComponent<DamageToEnemiesInRange>();
    hits.attackAnimationControllers = {Ref(spark.GetComponent<AttackAnimationController>())};
    // Moves the target, starts the spark if a time is given, and returns its size and angle after
    // a short wait. With 0 seconds the spark already running has to follow by itself.
    const auto seen = [&](Vector2 place, float seconds) {
        struck.SetPosition(place);
        if (seconds > 0) hits.RunAnimation(struck, seconds);
        Pass(0.02f);
        return std::pair(spark.GetComponent<ParticleSystem>()->startSize, spark.Rotation());
    };
    // The size grows with the distance: 5 units times the authored 0.5 make 2.5. The angle points
    // from the origin to the target, 90 degrees for straight up.
    EXPECT_EQ(seen({0, 5}, 1), std::pair(2.5f, 90.f));
    EXPECT_EQ(seen({4, 0}, 0), std::pair(2.f, 0.f)) << "it follows";
    struck.SetActive(false);
    Pass(0.02f);
    EXPECT_FALSE(spark.IsActive()) << "nobody is there any more";
    struck.SetActive(true);
    // The second use starts from the authored size again: 2 times 0.5 is 1. Had the 2 of the last
    // use stayed, the size would be 4.
    EXPECT_EQ(seen({0, 2}, 0.5f), std::pair(1.f, 90.f));
    // With the short wait inside the helper this is 0.42 of the 0.5 seconds, and the next step
    // goes past the end.
    Pass(0.4f);
    EXPECT_TRUE(spark.IsActive());
    Pass(0.12f);
    EXPECT_FALSE(spark.IsActive()) << "its time is over";
}
