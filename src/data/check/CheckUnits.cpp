// Towers, enemies, heroes.
#include <algorithm>
#include <map>

#include "data/check/Checking.h"
#include "data/Enemies.h"
#include "data/Heroes.h"
#include "data/HeroSkills.h"
#include "data/Towers.h"
#include "runtime/scene/Template.h"

namespace varnholt::Checking {

// Reports each cell outside 0 to 100, with both ends allowed: 0 and 100 pass, -1 and 101 don't.
// The rows need no order here, so callers run it before InOrder and learn of bad cells even in a
// table whose rows are misplaced.
template <class Record>
static void CheckPercentages(const std::vector<Row<Record>>& rows,
                             std::initializer_list<int Record::*> fields) {
    for (const auto& row : rows)
        for (int Record::*field : fields)
            if (row.*field < 0 || row.*field > 100)
                Fault(row, field, std::to_string(row.*field) + " is no percentage");
}
// Zero is a fault too. Each field gets its own report, so one row can give several.
template <class Record>
static void CheckAbove0(const Row<Record>& row, std::initializer_list<int Record::*> fields) {
    for (int Record::*field : fields)
        if (row.*field <= 0) Fault(row, field, "must be above 0");
}
// Equal bounds pass, for a value that doesn't vary. The fault names the column of the lower bound,
// even if the upper one is the wrong one.
template <class Record>
static void CheckRange(const Row<Record>& row, int Record::*least, int Record::*most) {
    if (row.*least > row.*most) Fault(row, least, "is above the greatest");
}

// --- towers --------------------------------------------------------------------------------------------------

enum Towers { Bows, Guards, Pots, Lamps, Mints };

// One column for each tower id from 0 to 3. Mints, id 4, has none, which is why CheckTowers must
// not look it up here.
struct UpgradeValue {
    int tower_0 = 0, tower_1 = 0, tower_2 = 0, tower_3 = 0;
    static const Columns<UpgradeValue> kColumns;
};
const Columns<UpgradeValue> UpgradeValue::kColumns = {
    {"tower_0", &UpgradeValue::tower_0},
    {"tower_1", &UpgradeValue::tower_1},
    {"tower_2", &UpgradeValue::tower_2},
    {"tower_3", &UpgradeValue::tower_3},
};

// The second argument is the reload time that star upgrades take off this tower, or 0 where none
// applies. Mints is left out of that comparison and has its reload checked further down.
static void CheckTower(const Row<Tower>& tower, int saved) {
    // The two maxima are added so that a tower with one kind of damage passes: 0 physical and 12
    // magic make 12.
    const int harm = tower.damage_Physics_max + tower.damage_Magic_max;
    // Equality is a fault as well: a reload of 300 with 300 saved would leave 0.
    if (tower.id != Mints && tower.reload <= saved)
        Fault(tower, &Tower::reload, "star upgrades take away the whole reload time");
    if (tower.id == Bows || tower.id == Pots || tower.id == Lamps) {
        CheckAbove0<Tower>(tower, {&Tower::attackRangeMax});
        if (!tower.isRoundAttack) Fault(tower, &Tower::isRoundAttack, "must be 1, or it never shoots");
        if (harm <= 0) Fault(tower, &Tower::damage_Physics_max, "a tower that does no damage");
    }
    if (tower.id == Pots) CheckAbove0<Tower>(tower, {&Tower::bulletAoe});
    // Guards are judged by the unit they send, not by the tower's own range. Their least physical
    // damage must be above 0, as the damage test above doesn't cover them; CheckRange then holds
    // the greatest at or above it.
    if (tower.id == Guards) {
        CheckAbove0<Tower>(tower, {&Tower::unit_health, &Tower::unit_moveSpeed, &Tower::unit_attack_range_max,
                                   &Tower::damage_Physics_min});
        if (tower.unit_attack_range_max >= 100)
            Fault(tower, &Tower::unit_attack_range_max, "guards reach below 100");
    }
    if (tower.id == Mints) CheckAbove0<Tower>(tower, {&Tower::goldProduce, &Tower::reload});
    CheckRange(tower, &Tower::damage_Physics_min, &Tower::damage_Physics_max);
    CheckRange(tower, &Tower::damage_Magic_min, &Tower::damage_Magic_max);
}

// Works on raw lines, since the five tier columns are simply summed. The faults are caught line by
// line, so one bad line doesn't keep the others from being looked at.
static void CheckStarUpgrades() {
    int stars = 0, rows = 0;
    const std::string path = "Parameters/global_upgrade_star_require";
    for (const CSVReader::Row& row : ReadLines(path)) {
        try {
            // The row count doubles as the expected id, so the ids must run 0, 1, 2, 3. It rises
            // even when the comparison fails, which keeps the following rows measured against
            // their own place.
            if (row.Int("tower_id") != rows++) row.Fail("tower_id", "rows are out of order");
            for (int tier = 0; tier < 5; ++tier) stars += row.Int("star_tier_" + std::to_string(tier));
        } catch (const DataError& error) {
            Fault(error.what(), "the game would not read this table");
        }
    }
    if (rows != 4) Fault(path + ".csv", "needs 4 rows");
    // The limit is 54 stars for all towers and tiers together: 54 passes, 55 is a fault.
    if (stars > 3 * 18) Fault(path + ".csv", "costs more stars than can be won");
}

// Reading comes first, because ReadRows notes the tables with unreadable cells and InOrder refuses
// those. Checks that look at one row alone run regardless; those that use a row's neighbours or
// its id as an index wait for InOrder.
void CheckTowers() {
    const std::string path = "Parameters/tower_parameter";
    const auto towers = ReadRows<Tower>(path);
    const auto upgrades = ReadRows<UpgradeValue>("Parameters/global_upgrade_parameter");
    // The rows at index 3 and 4 are used below. With another number of rows, their place can't be
    // relied on, so the towers are then checked as if nothing were saved.
    if (upgrades.size() != 14) Fault("Parameters/global_upgrade_parameter.csv", "needs 14 rows");
    CheckStarUpgrades();
    CheckPercentages(towers, {&Tower::ignoreReloadChance, &Tower::instantKillChance,
                              &Tower::criticalStrikeChance, &Tower::ignoreArmorChance,
                              &Tower::unit_armor_physics, &Tower::unit_armor_magic, &Tower::debuffChance});
    // Once this holds, ids and levels lie between 0 and 4 and each tower's levels follow one
    // another from 0. The array indexes below depend on it.
    if (InOrder(towers, path, {{&Tower::id, 5}, {&Tower::level, 5}})) {
        // What the current tower has cost up to each level. It needs no reset between towers,
        // since level 0 starts afresh and the higher levels overwrite the old sums. Prices of 70,
        // 110, 160, 230 and 300 give 70, 180, 340, then 570 and 640: levels 3 and 4 both add to
        // the 340 of level 2.
        int spent[5] = {};
        for (const auto& tower : towers) {
            // Both branches are built on level 2.
            spent[tower.level] = tower.price + (tower.level ? spent[std::min(tower.level - 1, 2)] : 0);
            CheckAbove0<Tower>(tower, {&Tower::price, &Tower::value});
            if (tower.value > spent[tower.level])
                Fault(tower, &Tower::value, "a sale pays more than was spent");
            // Indexed by tower id, so the order must be that of the enum. Mints would read past
            // the end.
            static constexpr int UpgradeValue::*kOf[] = {&UpgradeValue::tower_0, &UpgradeValue::tower_1,
                                                         &UpgradeValue::tower_2, &UpgradeValue::tower_3};
            const bool upgraded = tower.id != Mints && upgrades.size() == 14;
            // Both upgrade rows are taken together, as if the player had them all: savings of 100
            // and 150 mean that the reload must be above 250.
            CheckTower(tower, upgraded ? upgrades[3].*kOf[tower.id] + upgrades[4].*kOf[tower.id] : 0);
        }
    }

    // The table's own size serves as the expected count. So the ids must run from 0 without gaps,
    // but any number of rows will do.
    const auto builtIn = ReadRows<TowerDefaultSkill>("Parameters/tower_default_skill_parameter");
    InOrder(builtIn, "Parameters/tower_default_skill_parameter",
            {{&TowerDefaultSkill::id, int(builtIn.size())}});
    const std::string skillPath = "Parameters/TowerSkills/tower_skill_parameter";
    const auto skills = ReadRows<TowerSkillParam>(skillPath);
    // The last key changes fastest, over 4 * 2 * 2 * 3 = 48 rows. Row 17, counted from 0, must be
    // tower 1, branch 0, skill 1, level 2. The answer isn't needed, as nothing below finds a skill
    // by its position.
    InOrder(skills, skillPath,
            {{&TowerSkillParam::towerID, 4},
             {&TowerSkillParam::ultimateBranch, 2},
             {&TowerSkillParam::skillID, 2},
             {&TowerSkillParam::skillLevel, 3}});
    for (const auto& skill : skills) {
        CheckAbove0<TowerSkillParam>(skill, {&TowerSkillParam::upgradeCost});
        const auto shown = Split(skill.paramPreview, '_');
        const bool good =
            !shown.empty() && shown.size() <= 3 && std::all_of(shown.begin(), shown.end(), [](auto index) {
                // The length is tested first, so the first character is read from a piece that has
                // one. It also turns away 12, whose first digit alone would pass.
                return index.size() == 1 && index[0] >= '0' && index[0] <= '4';
            });
        if (!good)
            Fault(skill, &TowerSkillParam::paramPreview,
                  "needs one to three numbers from 0 to 4, such as 0_2_");
    }
}

// --- enemies -------------------------------------------------------------------------------------------------

// What an enemy counts for: itself and all that comes out of it when it is beaten, as its template says.
static int LivesOf(int id, const std::vector<Row<Enemy>>& enemies) {
    const std::string path = "Enemies/enemy_" + std::to_string(id);
    if (!Resources::Exists(path + ".json")) return 1;
    const Data whole = Data::Parse(Resources::Text(path + ".json"), path);
    // Gives null when the components, the component or the field is absent. The results point into
    // the parsed tree, which therefore has to stay alive until the end.
    const auto find = [&](const char* component, const char* field) {
        const Data* components = whole.Find("components");
        const Data* fields = components ? components->Find(component) : nullptr;
        return fields ? fields->Find(field) : nullptr;
    };
    const Data *piece = find("LogicEnemySkillCreateOthers", "enemyID"),
               *death = find("EnemyHealthController", "+outOfHealthEvent");
    // The opening bracket belongs to the prefix, so a method with a longer name isn't counted.
    constexpr std::string_view kCall = "LogicEnemySkillCreateOthers.CreateOtherEnemy(";
    int pieces = 0;
    if (death)
        for (const Data& call : death->items) pieces += call.text.starts_with(kCall);
    // With 78 rows the known ids are 0 to 25. The range is tested before the number becomes an
    // index, and anything outside it counts as no piece at all.
    const bool isKnown = piece && piece->number >= 0 && piece->number < double(enemies.size() / 3);
    return isKnown ? 1 + pieces * enemies[size_t(piece->number) * 3].lifeCount : 1;
}

// The easy row is level 0 of the same enemy. That row is compared with itself, so the comparisons
// can only fail for the other two levels.
static void CheckEnemy(const Row<Enemy>& enemy, const Enemy& easy) {
    CheckAbove0<Enemy>(enemy, {&Enemy::health, &Enemy::speed, &Enemy::lifeTaken, &Enemy::attack_range_max,
                               &Enemy::attack_cooldown});
    // These are asked of the easy row only.
    if (enemy.name != easy.name) Fault(enemy, &Enemy::name, "differs from that of the easy level");
    if (enemy.lifeCount != easy.lifeCount)
        Fault(enemy, &Enemy::lifeCount, "differs from that of the easy level");
    for (bool Enemy::*flag : {&Enemy::isBoss, &Enemy::isAir, &Enemy::isUnderGround})
        if (enemy.*flag != easy.*flag) Fault(enemy, flag, "differs from that of the easy level");
    // What matters is whether there is physical damage, not how much: 5 on easy and 20 on hard
    // pass, 0 and 20 don't.
    if ((enemy.attack_physics_max > 0) != (easy.attack_physics_max > 0))
        Fault(enemy, &Enemy::attack_physics_max, "the kind of attack changes with the level");
    CheckRange(enemy, &Enemy::attack_physics_min, &Enemy::attack_physics_max);
    CheckRange(enemy, &Enemy::attack_magic_min, &Enemy::attack_magic_max);
    CheckRange(enemy, &Enemy::dropGemAmountMin, &Enemy::dropGemAmountMax);
    if (enemy.id == 13 && enemy.attack_range_average <= 0)
        Fault(enemy, &Enemy::attack_range_average, "whoever goes off himself cannot be a shooter");
    if ((enemy.id == 7 || enemy.id == 16 || enemy.id == 25) && !enemy.isBoss)
        Fault(enemy, &Enemy::isBoss, "must be a boss");
}

void CheckEnemies() {
    const std::string path = "Parameters/enemy_parameter";
    const auto enemies = ReadRows<Enemy>(path);
    CheckPercentages(enemies, {&Enemy::armor_physics, &Enemy::armor_magic, &Enemy::change_avoid_melee,
                               &Enemy::dropGemPercent});
    // At least this many ids are demanded, and more are welcome in whole groups of three. 60 rows
    // are too few, as 78 are wanted; 81 rows make 27 ids; with 80, the row after the 78th is one
    // too many.
    constexpr int kWithMeaning = 26;
    if (!InOrder(enemies, path,
                 {{&Enemy::id, std::max(kWithMeaning, int(enemies.size() / 3))}, {&Enemy::level, 3}}))
        return;
    // Three rows for each id put level 0 of enemy 5 at index 15. The return above keeps this
    // lookup within the table.
    for (const auto& enemy : enemies) CheckEnemy(enemy, enemies[size_t(enemy.id) * 3]);
    // Easy rows suffice, because CheckEnemy has already held the other levels to the same
    // lifeCount.
    for (size_t i = 0; i < enemies.size(); i += 3)
        if (const int lives = LivesOf(enemies[i].id, enemies); enemies[i].lifeCount != lives)
            Fault(enemies[i], &Enemy::lifeCount,
                  "must be " + std::to_string(lives) + ", or such a battle is never won");
    // Looks the other way, from templates to the table: starts at the first id without rows and
    // stops at the first one without a template.
    for (size_t id = enemies.size() / 3; Template::Exists("Enemies/enemy_" + std::to_string(id)); ++id)
        Fault(path + ".csv", "has no rows for Enemies/enemy_" + std::to_string(id));
}

// --- heroes --------------------------------------------------------------------------------------------------

template <class Store>
static void CheckSkill() {
    using Param = typename Store::Param;
    // The table's name comes from the two ids of the store: hero 2 and skill 2 read
    // hero_skill_2_2.
    const std::string path = "Parameters/HeroSkills/hero_skill_" + std::to_string(Store::heroID) + "_" +
                             std::to_string(Store::skillID);
    const auto rows = ReadRows<Param>(path);
    if (rows.size() < 3) Fault(path + ".csv", "needs three levels");
    for (const auto& row : rows) {
        // Goes through the record's columns, so a new int column is covered without a change here.
        // Columns of other types give null and are passed over.
        for (const auto& column : Param::kColumns.all)
            if (const auto* number = std::get_if<int Param::*>(&column.field); number && row.*(*number) < 0)
                Fault(row, *number, "must not be below 0");
        // Decided when compiling: records without a use_type don't have this test at all.
        if constexpr (requires { row.use_type; })
            if (row.use_type != "TapNClickToUse")
                Fault(row, &Param::use_type, "must be TapNClickToUse, or the button does nothing");
    }
    // Both ends are allowed, and every level of the skill is tested.
    const auto checkBounds = [&](int Param::*field, int least, int most) {
        for (const auto& row : rows)
            if (row.*field < least || row.*field > most)
                Fault(row, field,
                      "must lie between " + std::to_string(least) + " and " + std::to_string(most));
    };
    // These have to be constexpr branches, since the field named in each need not exist in the
    // other records and the code wouldn't compile for them.
    if constexpr (std::is_same_v<Param, Hero9Skill0Param>) checkBounds(&Param::number_of_minion, 3, 5);
    if constexpr (std::is_same_v<Param, Hero10Skill0Param>) checkBounds(&Param::duration, 350, 1'000'000);
    if constexpr (std::is_same_v<Param, Hero11Skill3Param>)
        checkBounds(&Param::heal_duration, 151, 1'000'000);
    if constexpr (std::is_same_v<Param, Hero2Skill2Param>) checkBounds(&Param::count_crit, 1, 100);
}

// For level 0 the experience before is 0, so the first amount must be above 0. An amount equal to
// the one before is a fault.
static void CheckHero(const Row<Hero>& hero, int experienceBefore) {
    if (hero.exp_per_level <= experienceBefore) Fault(hero, &Hero::exp_per_level, "must rise");
    if (hero.level == 0 && hero.skillPointBonus <= 0)
        Fault(hero, &Hero::skillPointBonus, "a new hero has spent one point already");
    CheckAbove0<Hero>(hero, {&Hero::respawn_time, &Hero::health, &Hero::health_regen_cooldown, &Hero::speed,
                             &Hero::attack_cooldown, &Hero::attack_range_average});
    for (int Hero::*armour : {&Hero::armor_physics, &Hero::armor_magic})
        if (hero.*armour >= 100) Fault(hero, armour, "stays below 100");
    if (hero.attack_range_max == 100)
        Fault(hero, &Hero::attack_range_max, "a reach of 100 is neither near nor far");
    // Comparing the two answers catches both mistakes at once: damage of both kinds and damage of
    // neither.
    if ((hero.attack_physics_min > 0) == (hero.attack_magic_min > 0))
        Fault(hero, &Hero::attack_physics_min, "strikes with force or with magic, one of them");
}

void CheckHeroes() {
    const std::string path = "Parameters/hero_parameter";
    const auto heroes = ReadRows<Hero>(path);
    // Accepted rows come in tens for each hero, so the row before any level above 0 belongs to the
    // same hero. The skill and unlock tables further down are checked whatever the outcome here.
    if (InOrder(heroes, path, {{&Hero::id, 12}, {&Hero::level, 10}})) {
        int points = 0;
        for (size_t i = 0; i < heroes.size(); ++i) {
            const auto& hero = heroes[i];
            CheckHero(hero, hero.level ? heroes[i - 1].exp_per_level : 0);
            // Starts again at level 0 and adds up to level 9. Three points at first and one at
            // each of the nine later levels make the 12.
            points = hero.skillPointBonus + (hero.level ? points : 0);
            if (hero.level == 9 && points != 12)
                Fault(hero, &Hero::skillPointBonus, "the points of all levels must fill the four skills: 12");
        }
    }
// Turns each entry of the list into one CheckSkill call, so a skill added there is checked without
// a change here. Further arguments of an entry are dropped.
#define HERO_SKILL(hero, skill, ...) CheckSkill<HeroSkillParameter_##hero##_##skill>();
#include "data/HeroSkills.def"
#undef HERO_SKILL

    const std::string unlockPath = "Parameters/hero_unlock_parameter";
    const auto ways = ReadRows<HeroUnlockParam>(unlockPath);
    InOrder(ways, unlockPath, {{&HeroUnlockParam::id, 12}});
    // A hero passes if play unlocks him, or if gems do and their price is above 0. Gems at a price
    // of 0 don't count.
    for (const auto& way : ways)
        if (way.isUnlockByPlay != 1 && (way.isUnlockByGem != 1 || way.gemAmountToUnlock <= 0))
            Fault(way, &HeroUnlockParam::isUnlockByPlay, "this hero cannot be had by playing");
    if (ReadLines("Parameters/herocamp_config").size() != 1)
        Fault("Parameters/herocamp_config.csv", "needs one row");
}

}  // namespace varnholt::Checking
