// Towers, enemies, heroes and their skills.
#include "app/ModeManager.h"
#include "app/Sheets.h"
#include "data/BattleStage.h"
#include "data/Enemies.h"
#include "data/Fixture.h"
#include "data/Heroes.h"
#include "data/HeroSkills.h"
#include "data/MapRules.h"
#include "data/Towers.h"

using namespace varnholt;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class UnitTables : public TablesTest {};

// The end of the first of two log lines about a table that cannot be read; the path without its
// extension comes before it, and the second line tells the cause.
const std::string kBroken = ".csv không tồn tại hoặc dữ liệu trong file không đúng định dạng.";

}  // namespace

// Upgrade value k is k + 1 here.
TEST_F(UnitTables, GlobalUpgradesChangeTheTowersRows) {
    // Tier -1 means no upgrades. As upgrades have different values, a result shows which one was
    // used: 507 is the common 500 plus 7, 496 is 500 less 4. The debuff of tower 3 at tier 4
    // instead replaces what was there, so 500 becomes 10.
    struct {
        int tower, tier;
        int Tower::*value;
        int expected;
    } const cases[] = {
        {0, -1, &Tower::price, 125},
        {0, 0, &Tower::price, 123},  // 99 x 125 / 100, cut off
        {0, 0, &Tower::attackRangeMax, 500},
        {0, 3, &Tower::attackRangeMax, 505},
        {0, 4, &Tower::criticalStrikeChance, 507},
        {0, 4, &Tower::ignoreArmorChance, 508},
        {1, 1, &Tower::unit_armor_physics, 513},
        {1, 2, &Tower::attackRangeMax, 502},
        {1, 2, &Tower::reload, 496},
        {1, 2, &Tower::unit_health, 500},
        {1, 4, &Tower::unit_health, 514},
        {1, 4, &Tower::ignoreReloadChance, 506},
        {2, 4, &Tower::reload, 491},
        {2, 4, &Tower::damage_Physics_max, 509},
        {2, 4, &Tower::attackRangeMax, 502},
        {3, 2, &Tower::damage_Magic_min, 509},
        {3, 3, &Tower::debuffChance, 500},
        {3, 4, &Tower::debuffChance, 10},
        {3, 4, &Tower::debuffEffectValue, 11},
        {3, 4, &Tower::debuffEffectDuration, 12},
        {4, 4, &Tower::price, 125},
    };
    Tower plain;
    for (int Tower::*value :
         {&Tower::attackRangeMax, &Tower::criticalStrikeChance, &Tower::ignoreArmorChance,
          &Tower::unit_armor_physics, &Tower::reload, &Tower::unit_health, &Tower::ignoreReloadChance,
          &Tower::damage_Physics_max, &Tower::damage_Magic_min, &Tower::debuffChance,
          &Tower::debuffEffectValue, &Tower::debuffEffectDuration})
        plain.*value = 500;
    // With 500 the reduced price would be exactly 495 and the cutting off would not show; 99
    // percent of 125 is 123.75.
    plain.price = 125;
    for (const auto& [tower, tier, value, expected] : cases) {
        plain.id = tower;
        player.tier = tier;
        // ApplyBuff answers a changed copy, so plain keeps its base values from case to case.
        const Tower upgraded = TowerParameter::Instance().ApplyBuff(plain);
        EXPECT_EQ(upgraded.*value, expected) << "tower " << tower << ", tier " << tier;
        EXPECT_EQ(upgraded.debuffKey, tower == 3 && tier == 4 ? "Slow" : "");
    }
}

// Upgrades go into the rows while the table is read, so a tier bought later needs a second read.
// It replaces the rows instead of adding to them: there are still two levels, and the price is 99
// and no longer 100.
TEST_F(UnitTables, TowersAreReadAnewWithTheUpgradesBoughtSince) {
    const TowerParameter& towers = Fresh<TowerParameter>();
    Fresh<TowerDefaultSkillParameter>();
    Fresh<TowerSkillParameter>();
    // A text cell that is not given would read "x", so an empty one has to be spelled out.
    Write("Parameters/tower_parameter.csv",
          Csv<Tower>({{{"id", "0"},
                       {"price", "100"},
                       {"damage_magic_min", "7"},
                       {"debuff_effect_key", ""},
                       {"air_attack", "1"}},
                      {{"id", "0"}, {"level", "1"}, {"debuff_effect_key", "a$b"}}}));
    Write("Parameters/tower_default_skill_parameter.csv",
          Csv<TowerDefaultSkill>({{{"id", "0"}, {"skill_param_0", "1"}},
                                  {{"id", "1"}, {"skill_param_0", "2"}},
                                  {{"id", "1"}, {"skill_param_0", "3"}}}));
    Write("Parameters/TowerSkills/tower_skill_parameter.csv",
          Csv<TowerSkillParam>({{{"param_preview", "0_2"}, {"param_0", "10"}, {"upgrade_cost", "120"}},
                                {{"skill_level", "1"}, {"param_preview", ""}, {"param_0", "20"}}}));
    EXPECT_THAT(Read<ReadDataTower>(), IsEmpty());
    player.tier = 0;
    EXPECT_THAT(Read<ReadDataTower>(), IsEmpty());

    EXPECT_EQ(towers.GetNumberOfLevel(), 2);
    EXPECT_EQ(towers.GetPrice(0, 0), 99);
    EXPECT_EQ(towers.GetPrice(0, 2), -1);
    EXPECT_EQ(towers.GetMinDamage(0, 0), 7);
    EXPECT_TRUE(towers.GetIsAirAttack(0));
    EXPECT_EQ(towers.GetTowerParameter(0, 1).debuffKey, "a\nb");
    EXPECT_EQ(TowerDefaultSkillParameter::Instance().GetTowerParameter(0, 0).skillParam0, 2);
    const TowerSkillParameter& skills = TowerSkillParameter::Instance();
    EXPECT_THAT(skills.GetListParamNumber(0, 0, 0, 0), ElementsAre(0, 2));
    // The answer joins three levels; level 2 has no row and shows as -1.
    EXPECT_EQ(skills.GetParam(0, 0, 0, 0), "10/20/-1");
    EXPECT_EQ(skills.GetParam(0, 1, 0, 0), "");
    EXPECT_EQ(skills.GetUltimateSkillUpgradeCost(0, 0, 0, 0), 120);
}

// A fault ends the whole reader, not just its table. The other two tables of ReadDataTower are not
// in the folder, yet the log holds just the two lines about the first.
TEST_F(UnitTables, OneBadCellStopsItsTableAndThoseBehindIt) {
    const TowerParameter& towers = Fresh<TowerParameter>();
    const std::pair<std::map<std::string_view, std::string>, std::string> cases[] = {
        {{{"level", "1"}, {"price", "1.5"}}, ":3, column price: must be a whole number"},
        {{{"level", "1"}, {"price", ""}}, ":3, column price: must be a whole number"},
        {{{"level", "1"}, {"name", "100"}}, ":3, column name: must be a text, but reads as a number"},
        {{{"level", "2"}}, ":3: number 2 comes before its turn, after 1 rows"},
        {{{"id", "2"}}, ":3: number 2 comes before its turn, after 1 rows"},
    };
    for (const auto& [row, what] : cases) {
        Write("Parameters/tower_parameter.csv", Csv<Tower>({{}, row}));
        EXPECT_THAT(Read<ReadDataTower>(),
                    ElementsAre("File Parameters/tower_parameter" + kBroken, HasSubstr(what)));
        EXPECT_EQ(towers.GetNumberOfLevel(), 1) << "the row before stays";
    }
}

// Growth is linear in the loop, not compounded: 1000 health with 10 percent is 1200 after two
// loops, not 1210. Damage is cut off, 15 * 110 / 100 = 16, speed does not grow, and a huge loop
// stops at the largest int.
TEST_F(UnitTables, EnemiesGrowWithEachEndlessLoop) {
    EnemyParameterManager& enemies = Fresh<EnemyParameterManager>();
    TournamentMap season;
    season.seasonID = "ss0";
    season.health_increase_percentage_per_loop = 10;
    season.damage_increase_percentage_per_loop = 5;
    // The growth rates belong to the season, not to the enemy table.
    Fresh<MapRuleParameter>().SetMapRuleParameter(season);
    Write("Parameters/enemy_parameter.csv",
          Csv<Enemy>({{{"health", "1000"}, {"attack_magic_min", "15"}, {"speed", "40"}, {"boss", "1"}}}));
    EXPECT_THAT(Read<ReadDataEnemy>(), IsEmpty());

    const Enemy enemy = enemies.GetEnemyParameterForEndlessMode(0, 0, 2);
    EXPECT_EQ(enemy.health, 1200);
    EXPECT_EQ(enemy.attack_magic_min, 16);
    EXPECT_EQ(enemy.attack_physics_max, 0);
    EXPECT_EQ(enemy.speed, 40);
    EXPECT_EQ(enemies.GetEnemyParameterForEndlessMode(0, 0, 0).health, 1000);
    EXPECT_EQ(enemies.GetEnemyParameterForEndlessMode(0, 0, 2'000'000'000).health, 2147483647);
    // The row in the store is untouched by the growth above. Unknown enemies answer -1 for a
    // single value, but a default row when the whole row is asked for.
    EXPECT_EQ(enemies.GetMinDamage(0, 0), 15);
    EXPECT_EQ(enemies.GetHealth(1, 0), -1);
    EXPECT_EQ(enemies.GetEnemyParameter(-1, 0).health, 0);
    EXPECT_TRUE(enemies.IsWaveHaveBoss({7, 0}));
    EXPECT_FALSE(enemies.IsWaveHaveBoss({}));
}

// exp_per_level holds running totals, so the step from level 1 is 80 - 30 = 50; skill points are
// given per level and get added up, 1 + 2 = 3.
TEST_F(UnitTables, HeroesAnswerByLevelAndMode) {
    const HeroParameter& heroes = Fresh<HeroParameter>();
    Write("Parameters/hero_parameter.csv",
          Csv<Hero>({{{"name", "Pip"},
                      {"exp_per_level", "30"},
                      {"attack_magic_min", "12"},
                      {"attack_magic_max", "18"},
                      {"can_attack_air", "2"},
                      {"skill_point_bonus", "1"}},
                     {{"level", "1"}, {"exp_per_level", "80"}, {"skill_point_bonus", "2"}}}));
    // No skill table is written, so the reader ends in an error, but the heroes read before it
    // stay.
    EXPECT_THAT(Read<ReadDataHero>(),
                ElementsAre(HasSubstr("hero_skill_0_0" + kBroken), HasSubstr("no resource")));

    EXPECT_EQ(heroes.GetHeroDamageRange(0, 0), "12 - 18");
    EXPECT_EQ(heroes.GetHeroDamageRange(1, 0), "_");
    EXPECT_EQ(heroes.GetHeroName(0), "Pip");
    // Just 1 counts as yes; the 2 in the cell does not.
    EXPECT_FALSE(heroes.CanAttackAir(0));
    EXPECT_EQ(heroes.GetEXPForNextLevel(0, 0), 30);
    EXPECT_EQ(heroes.GetEXPForNextLevel(0, 1), 50);
    EXPECT_EQ(heroes.GetTotalSkillPoint(0, 1), 3);
    EXPECT_EQ(heroes.GetTotalSkillPoint(0, -1), 0);
    PetConfigData pet;
    pet.id = 2;
    pet.can_attack_air = 1;
    // Pets become heroes numbered from 1000 on: pet 2 is 1002.
    EXPECT_EQ(heroes.GetPetParameter(pet).id, 1002);
    EXPECT_EQ(heroes.GetPetParameter(pet).canAttackAir, 1);

    player.skillLevel = 2;
    EXPECT_EQ(heroes.GetSkillPoint(0, 0, 1), 2);
    EXPECT_EQ(heroes.GetSkillPoint(1, 0, 1), -1);
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
    // In the daily trial the answer is 3, although the player has 2 and hero 40 has no row.
    EXPECT_EQ(heroes.GetSkillPoint(40, 0, 1), 3);
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
}

// Hero 3 is owned and hero 2 has the flag 2, which does not count as 1 does, so hero 1 is the one
// left to buy. The player's 300 gems exactly cover the price in its first row.
TEST_F(UnitTables, HeroesCanBeWonOrBought) {
    UnlockHeroParameter& heroes = Fresh<UnlockHeroParameter>();
    Write("Parameters/hero_unlock_parameter.csv",
          Csv<HeroUnlockParam>({{{"id", "0"}, {"is_unlock_by_play", "1"}},
                                {{"id", "1"}, {"is_unlock_by_gem", "1"}, {"gem_unlock_amount", "300"}},
                                {{"id", "1"}, {"gem_unlock_amount", "5"}},
                                {{"id", "2"}, {"is_unlock_by_gem", "2"}, {"unlock_at_map", "5"}},
                                {{"id", "3"}, {"is_unlock_by_gem", "1"}}}));
    EXPECT_THAT(Read<ReadDataUnlockHero>(), IsEmpty());
    player.heroes = {0, 3};
    player.gems = 300;
    player.mapUnlocked = 4;
    EXPECT_THAT(heroes.GetListHeroNotOwnedByGem(), ElementsAre(1));
    EXPECT_THAT(heroes.GetListHeroNotOwnedByPlay(), IsEmpty());
    EXPECT_TRUE(heroes.IsHeroAvailableToBuy(1));
    EXPECT_FALSE(heroes.IsHeroAvailableToUnlock(2));
    EXPECT_EQ(heroes.GetGemAmountToUnlockHero(4), -1);
}

// Main values are worked out from a row's fields, as 20 * 3 = 60 for the volley, or taken as they
// are, as the 150 below.
TEST_F(UnitTables, SkillsHaveMainValuesForEachLevel) {
    Hero0Skill1Param burst;
    burst.damage = 10;
    burst.duration = 2500;
    EXPECT_THAT(burst.MainValues(), ElementsAre(100));
    Hero8Skill0Param volley;
    volley.physics_damage = 20;
    volley.number_of_projectile = 3;
    EXPECT_THAT(volley.MainValues(), ElementsAre(60));

    // The first hero's first table breaks off in its second row: the row before is there, nothing behind it.
    HeroSkillParameter& skills = Fresh<HeroSkillParameter>();
    Fresh<HeroParameter>();
    Write("Parameters/hero_parameter.csv", Csv<Hero>({{}}));
    Write("Parameters/HeroSkills/hero_skill_0_0.csv",
          Csv<Hero0Skill0Param>(
              {{{"number_clone", "2"}, {"parameter_scale", "150"}}, {{"description", "12"}}}));
    EXPECT_THAT(Read<ReadDataHero>(),
                ElementsAre(HasSubstr("hero_skill_0_0" + kBroken), HasSubstr(":3, column description")));
    // Rows are counted from 1 here, so 2 is the broken one and was not kept.
    EXPECT_EQ(HeroSkillRow<HeroSkillParameter_0_0>(1).parameter_Scale, 150);
    EXPECT_THROW(HeroSkillRow<HeroSkillParameter_0_0>(2), std::out_of_range);
    EXPECT_EQ(skills.GetNumberOfMainParam(0, 0), 2);
    EXPECT_THAT(skills.GetMainParams1(0, 0), ElementsAre(150));
    // The table for skill 1 comes behind the broken one and was not reached, which gives null; a
    // hero number out of range throws.
    EXPECT_EQ(skills.GetHeroSkillsParameter(0, 1), nullptr);
    EXPECT_THROW(skills.GetHeroSkillsParameter(12, 0), std::out_of_range);
}
