/*
 * Checks single tower skills, the buying of branch steps, towers placed by a map and the gold a
 * tower makes, using small numbers set by the tests themselves. The fixture empties the shared
 * table of built-in skills, and a test that needs a row there writes it before building its tower.
 * Pass then runs the battle, and the outcome is read from damage, buffs, money or the state of
 * objects. Slowing and gold wait for IsGameStart, so those tests look both before and after
 * setting it.
 */
#include "towers/Building.h"
#include "towers/Towers.h"
#include "towers/TowerSkills.h"
#include "towers/TowerUltimate.h"
#include "units/Pickups.h"

using namespace varnholt;

namespace {

struct TowerSkills : Towers {
    TowerSkills() { table = {}; }
    ~TowerSkills() override { table = shippedTable; }
    TowerDefaultSkillParameter& table = TowerDefaultSkillParameter::Instance();
    // Initialised before the constructor's body clears the table, so it holds the shipped values
    // that the destructor puts back. It must stay declared after table, from which it is copied.
    const TowerDefaultSkillParameter shippedTable = table;
};

}  // namespace

TEST_F(TowerSkills, ScaleTheDamageWithTheDistance) {
    table.SetParameter({.towerID = 0, .towerLevel = 0, .skillParam0 = 50, .skillParam1 = 150});
    const auto& skill =
        *BuildOwn(R"("TowerSkillScaleDamageByRange": {})").GetComponent<TowerSkillScaleDamageByRange>();
    // The percentage runs in a line from 50 at no distance to 150 at the full range of 4, and on
    // beyond it: at 5 it is 50 + 100 * 5 / 4 = 175. A range of 0 gives the lowest value.
    for (const auto& [distance, damage] : {std::pair(0.f, 50), {2.f, 100}, {4.f, 150}, {5.f, 175}})
        EXPECT_EQ(skill.GetScaledDamage(100, 4, Stand({0, distance})), damage);
    EXPECT_EQ(skill.GetScaledDamage(100, 0, Stand({0, 1})), 50);
}

TEST_F(TowerSkills, BoltsFromAWindowHitHarderFarAway) {
    table.SetParameter({.towerID = 0, .towerLevel = 4, .skillParam0 = 50, .skillParam1 = 150});
    TowerModel& tower = Build(0, 4);
    const EnemyModel& enemy = Stand({0, 2});
    Attack(tower);
    Pass(2);
    EXPECT_EQ(Lost(enemy), 25) << "half as much again as the 10 of its row";
}

TEST_F(TowerSkills, SlowWhoeverWalksNearby) {
    table.SetParameter(
        {.skillParam0 = 100, .skillParam1 = 160, .skillParam2 = 40, .skillParam3 = 500, .skillParam4 = 1000});
    struct Case {
        Enemy row;
        int id;
        float slowness;
    };
    std::vector<std::pair<EnemyModel*, float>> near;
    // A boss gets 10 whatever its id, so that rule goes before the one for id 18, and a flyer is
    // not slowed.
    for (const auto& [row, id, slowness] : {Case{{}, 0, 40},
                                            {{}, 18, 79},
                                            {{.isBoss = true}, 0, 10},
                                            {{.isBoss = true}, 18, 10},
                                            {{.isAir = true}, 0, 0}}) {
        near.emplace_back(&Stand({1, 0}, row), slowness);
        near.back().first->Id = id;
    }
    const auto slownessOf = [](const EnemyModel& enemy) {
        float value = 0;
        enemy.buffsHolder->TryGetBuffValue("Slow", value);
        return value;
    };
    BuildOwn(R"("TowerSkillSlowNearbyEnemies": {"slowEffect": "Rings"})", R"("Rings": {"active": false})");
    Pass(0.1f);
    EXPECT_EQ(slownessOf(*near[0].first), 0);
    battle.IsGameStart = true;
    Pass(0.1f);
    for (const auto& [enemy, slowness] : near) EXPECT_EQ(slownessOf(*enemy), slowness) << enemy->Id;
    const SceneObject* rings = SceneObject::FindByName("Rings");
    ASSERT_TRUE(rings);
    // The slowing has run out by now. Moved 3 units away, the enemies are out of reach, and the
    // rings must go out too.
    Pass(0.6f);
    EXPECT_EQ(slownessOf(*near[0].first), 0);
    for (const auto& [enemy, slowness] : near) enemy->transform().SetPosition({0, 3});
    Pass(0.6f);
    EXPECT_FALSE(rings->IsActive());
}

TEST_F(TowerSkills, OfABranchAreBoughtInStepsAndForgottenWithTheTower) {
    TowerModel& tower =
        BuildOwn(R"("TowerUltimateCommon": {}, "TowerUltimateController": {"listTowerUltimate": [""]})");
    const TowerUltimateCommon& skill = *tower.GetComponent<TowerUltimateCommon>();
    ASSERT_TRUE(tower.towerUltimateController);
    TowerUltimateController& branch = *tower.towerUltimateController;
    EXPECT_FALSE(skill.unlock);
    // The level counts from 0, so the first purchase gives 0 and the second 1, and the skill is
    // unlocked from the first on.
    for (const int step : {0, 1}) {
        branch.BuyStep(0);
        EXPECT_EQ(branch.currentLevelUpgrade, std::vector{step});
        EXPECT_TRUE(skill.unlock);
    }
    tower.ReturnPool(true);
    EXPECT_FALSE(skill.unlock);
}

TEST_F(TowerSkills, TowersOfAMapStandBeforeTheFirstWave) {
    SceneObject::Copy(
        Template::FromText("prepared", R"({"components": {"TowerPrebuilder": {"listTowersPrebuild": [
        {"towerID": 2, "towerLevel": 1, "buildRegionID": 1}]}}})"));
    Pass(0.02f);
    ASSERT_EQ(battle.ListActiveTower.size(), 1u);
    const TowerModel& tower = *battle.ListActiveTower[0];
    EXPECT_EQ(tower.id * 10 + tower.level, 21);
    EXPECT_EQ(tower.transform().Position(), Vector3(3, 0));
    EXPECT_FALSE(BuildRegionManager::Instance().Region(1).buildableImage->IsActive());
    EXPECT_EQ(battle.Money, 1000);
}

TEST_F(TowerSkills, MakeGoldThatWaitsInABubble) {
    SetRows({.reload = 10'000, .goldProduce = 5, .autoCollectTime = 25'000});
    const TowerModel& tower = Build(4);
    const auto& bubble = *tower.GetComponentInChildren<ProducedGoldController>(true);
    const auto wait = [](float seconds) { Pass(seconds, 0.05f); };
    wait(20);
    EXPECT_EQ(bubble.totalGold, 0) << "the battle has not begun";
    battle.IsGameStart = true;
    // The idle 20 seconds do not count towards the reload. Gold comes at 10, 20 and 30 s, and the
    // bubble is emptied 25 s after its first gold, at 35 s, which pays 15. The 5 made at 40 s wait
    // anew.
    for (const auto& [seconds, waiting, money] : {std::tuple(9.f, 0, 1000),
                                                  {2.f, 5, 1000},
                                                  {20.f, 15, 1000},  // at 31 s
                                                  {5.f, 0, 1015},
                                                  {5.f, 5, 1015}}) {
        wait(seconds);
        EXPECT_EQ(bubble.totalGold, waiting);
        EXPECT_EQ(battle.Money, money);
    }
    battle.ListActiveTower[0]->ReturnPool(true);
    EXPECT_EQ(bubble.totalGold, 0);
    EXPECT_EQ(battle.Money, 1020) << "nothing is lost when it is raised or sold";
}
