/*
 * Loads the tower table and two skill tables into singleton lists and answers lookups on them by
 * tower, level or skill. ReadDataTower::OnCreate starts the three reads; ReadTable turns each row
 * into a struct through its kColumns and hands it to a setter. Tower rows pass through ApplyBuff
 * on the way in, so the stored numbers already hold the player's global upgrades, and
 * PlayerProgress must be usable before the read. Lookups of a single number answer -1 when no row
 * matches, while the GetTowerParameter lookups give an empty row.
 */
#include "data/Towers.h"

#include <algorithm>
#include <array>

#include "app/LastRow.h"
#include "data/PlayerProgress.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Ties column names of the table to members, and the two can differ: "attack_range" fills
// attackRangeMax and "bull_aoe" fills bulletAoe. Renaming a member is free, but a changed string
// must match the table. No column fills unlockUlti2 or isMagicAttack.
const Columns<Tower> Tower::kColumns = {
    {"id", &Tower::id},
    {"name", &Tower::name},
    {"level", &Tower::level},
    {"price", &Tower::price},
    {"reload", &Tower::reload},
    {"ignore_reload_chance", &Tower::ignoreReloadChance},
    {"gold_produce", &Tower::goldProduce},
    {"auto_collect_time", &Tower::autoCollectTime},
    {"attack_range", &Tower::attackRangeMax},
    {"damage_physics_min", &Tower::damage_Physics_min},
    {"damage_physics_max", &Tower::damage_Physics_max},
    {"damage_magic_min", &Tower::damage_Magic_min},
    {"damage_magic_max", &Tower::damage_Magic_max},
    {"instant_kill_chance", &Tower::instantKillChance},
    {"critical_strike_chance", &Tower::criticalStrikeChance},
    {"ignore_armor_chance", &Tower::ignoreArmorChance},
    {"unit_health", &Tower::unit_health},
    {"unit_armor_physics", &Tower::unit_armor_physics},
    {"unit_armor_magic", &Tower::unit_armor_magic},
    {"unit_attackCooldown", &Tower::unit_attackCooldown},
    {"unit_attack_range_min", &Tower::unit_attack_range_min},
    {"unit_attack_range_average", &Tower::unit_attack_range_average},
    {"unit_attack_range_max", &Tower::unit_attack_range_max},
    {"unit_moveSpeed", &Tower::unit_moveSpeed},
    {"unit_dodge_chance", &Tower::unit_dodge_chance},
    {"unit_ignore_armor_chance", &Tower::unit_ignore_armor_chance},
    {"debuff_effect_key", &Tower::debuffKey, Breaks::AtDollar},
    {"debuff_effect_value", &Tower::debuffEffectValue},
    {"debuff_effect_duration", &Tower::debuffEffectDuration},
    {"debuff_chance", &Tower::debuffChance},
    {"air_attack", &Tower::isAirAttack},
    {"round_attack", &Tower::isRoundAttack},
    {"bull_aoe", &Tower::bulletAoe},
    {"value", &Tower::value},
};

// "level" fills towerLevel, which together with towerID is the key that GetTowerParameter searches
// by; id matters only to SetParameter.
const Columns<TowerDefaultSkill> TowerDefaultSkill::kColumns = {
    {"id", &TowerDefaultSkill::id},
    {"tower_id", &TowerDefaultSkill::towerID},
    {"level", &TowerDefaultSkill::towerLevel},
    {"name", &TowerDefaultSkill::name},
    {"skill_param_0", &TowerDefaultSkill::skillParam0},
    {"skill_param_1", &TowerDefaultSkill::skillParam1},
    {"skill_param_2", &TowerDefaultSkill::skillParam2},
    {"skill_param_3", &TowerDefaultSkill::skillParam3},
    {"skill_param_4", &TowerDefaultSkill::skillParam4},
    {"skill_name", &TowerDefaultSkill::skillName},
};

// The first four columns together pick out a row. param_0 to param_4 are what GetParamBySkillLevel
// addresses as paramID 0 to 4.
const Columns<TowerSkillParam> TowerSkillParam::kColumns = {
    {"tower_id", &TowerSkillParam::towerID},
    {"ultimate_branch", &TowerSkillParam::ultimateBranch},
    {"skill_id", &TowerSkillParam::skillID},
    {"skill_level", &TowerSkillParam::skillLevel},
    {"tower_name", &TowerSkillParam::towerName, Breaks::AtDollar},
    {"skill_name", &TowerSkillParam::skillName, Breaks::AtDollar},
    {"upgrade_cost", &TowerSkillParam::upgradeCost},
    {"param_preview", &TowerSkillParam::paramPreview},
    {"param_0", &TowerSkillParam::param0},
    {"param_1", &TowerSkillParam::param1},
    {"param_2", &TowerSkillParam::param2},
    {"param_3", &TowerSkillParam::param3},
    {"param_4", &TowerSkillParam::param4},
};

// --- towers ------------------------------------------------------------------------------------------------

void TowerParameter::SetTowerParameter(const Tower& tower) {
    // Stores the buffed copy. Each read starts again from the plain numbers of the table, so
    // upgrades do not pile up when the table is read anew.
    Put(listTower, tower.id, tower.level, ApplyBuff(tower));
}

// Replaces a row that exists and ignores an unknown id or level. The new row is stored as given,
// without ApplyBuff: a row taken from the list has its upgrades already and would otherwise get
// them twice.
void TowerParameter::ModifyTowerParameter(int id, int level, const Tower& newParameter) {
    if (Find(listTower, id, level)) Put(listTower, id, level, newParameter);
}

// What the tiers of the global upgrades add to a tower. The upgrade is a row of the table of upgrade values.
struct TierEffect {
    // The effect holds from this tier upwards, not at this tier alone.
    int tower, tier;
    int Tower::*value;
    int upgrade;
    // -1 where less is better, as with the reload time.
    int sign = 1;
};
// A tier that changes two values has two rows, and a minimum damage goes with its maximum so that
// the span moves as a whole. Only int members fit here; the slowing of tower 3 sets a string too
// and so stands in ApplyBuff.
static constexpr TierEffect kTierEffects[] = {
    {0, 1, &Tower::attackRangeMax, 1},      {0, 2, &Tower::ignoreArmorChance, 7},
    {0, 3, &Tower::attackRangeMax, 2},      {0, 4, &Tower::criticalStrikeChance, 6},
    {1, 1, &Tower::unit_armor_physics, 12}, {1, 2, &Tower::attackRangeMax, 1},
    {1, 2, &Tower::reload, 3, -1},          {1, 3, &Tower::unit_health, 13},
    {1, 4, &Tower::ignoreReloadChance, 5},  {2, 1, &Tower::reload, 3, -1},
    {2, 2, &Tower::damage_Physics_min, 8},  {2, 2, &Tower::damage_Physics_max, 8},
    {2, 3, &Tower::attackRangeMax, 1},      {2, 4, &Tower::reload, 4, -1},
    {3, 1, &Tower::attackRangeMax, 1},      {3, 2, &Tower::damage_Magic_min, 8},
    {3, 2, &Tower::damage_Magic_max, 8},    {3, 3, &Tower::criticalStrikeChance, 6},
};

// Works on its own copy, so the caller's row stays as it was. It must get plain table values,
// since a second pass would cut the price and add the effects again.
Tower TowerParameter::ApplyBuff(Tower tower) const {
    // Only ids 0 to 3 have global upgrades; other towers keep their table values.
    if (tower.id < 0 || tower.id > 3) return tower;
    PlayerProgress& player = PlayerProgress::Instance();
    const int highestTier = player.GetCurrentUpgradeLevel(tower.id);
    const auto valueOf = [&](int upgrade) { return player.GetUpgradeValue(upgrade, tower.id); };

    // Multiplies before dividing and drops the fraction: a price of 75 with a value of 10 gives 90
    // * 75 = 6750, then 67.5, stored as 67. A highest tier below 0 leaves the price alone.
    if (highestTier >= 0) tower.price = int(float((100 - valueOf(0)) * tower.price) / 100);
    if (tower.id == 2 && highestTier >= 1) Log::Info("nang cap 1: giam thoi gian reload!");
    // Tiers add up. Tower 2 at tier 3 loses upgrade value 3 from its reload, gains value 8 on both
    // physical damages and value 1 on its range; its row for tier 4 is passed over.
    for (const TierEffect& effect : kTierEffects)
        if (effect.tower == tower.id && effect.tier <= highestTier)
            tower.*effect.value += effect.sign * valueOf(effect.upgrade);
    // These values replace what the table gave, where the effects above add to it.
    if (tower.id == 3 && highestTier >= 4) {
        tower.debuffKey = "Slow";
        tower.debuffChance = valueOf(9);
        tower.debuffEffectValue = valueOf(10);
        tower.debuffEffectDuration = valueOf(11);
    }
    return tower;
}

// The one lookup behind the getters of single numbers. An unknown row gives -1, which stays
// distinct from a real 0; Seconds passes it on as -1 too.
int TowerParameter::Value(int id, int level, int Tower::*value) const {
    const Tower* tower = Find(listTower, id, level);
    return tower ? tower->*value : -1;
}

// Only a physical damage of 0 leads on to the magic one. For an unknown tower the first lookup
// gives -1, which is not 0 and is returned at once.
int TowerParameter::GetMinDamage(int towerID, int towerLevel) const {
    const int physical = Value(towerID, towerLevel, &Tower::damage_Physics_min);
    return physical != 0 ? physical : Value(towerID, towerLevel, &Tower::damage_Magic_min);
}

int TowerParameter::GetMaxDamage(int towerID, int towerLevel) const {
    const int physical = Value(towerID, towerLevel, &Tower::damage_Physics_max);
    return physical != 0 ? physical : Value(towerID, towerLevel, &Tower::damage_Magic_max);
}

// --- skills ------------------------------------------------------------------------------------------------

void TowerDefaultSkillParameter::SetParameter(const TowerDefaultSkill& row) {
    // Compares the id with the number of rows held, so ids have to count up from 0 in the order of
    // the table. With three rows held, id 1 is ignored and id 3 is appended; reading the table
    // again therefore adds nothing.
    if (row.id >= int(listTowerDefaultSkillParams.size())) listTowerDefaultSkillParams.push_back(row);
}

// The reference points into the list when a row matches, so do not keep it across a SetParameter,
// which may move the rows.
const TowerDefaultSkill& TowerDefaultSkillParameter::GetTowerParameter(int towerID, int towerLevel) const {
    return OrEmpty(LastRow(listTowerDefaultSkillParams, [&](const TowerDefaultSkill& row) {
        return row.towerID == towerID && row.towerLevel == towerLevel;
    }));
}

bool TowerSkillParam::Is(int tower, int branch, int skill) const {
    return towerID == tower && ultimateBranch == branch && skillID == skill;
}

// Null when no row matches all four keys. The pointer goes stale once the list is cleared or
// grows.
const TowerSkillParam* TowerSkillParameter::FindRow(int towerID, int ultimateBranch, int skillID,
                                                    int skillLevel) const {
    return LastRow(listTowerSkillParams, [&](const TowerSkillParam& row) {
        return row.Is(towerID, ultimateBranch, skillID) && row.skillLevel == skillLevel;
    });
}

int TowerSkillParameter::GetParamBySkillLevel(int towerID, int ultimateBranch, int skillID, int skillLevel,
                                              int paramID) const {
    const TowerSkillParam* row = FindRow(towerID, ultimateBranch, skillID, skillLevel);
    // The range check has to come before the indexing below, which does none itself.
    if (!row || paramID < 0 || paramID > 4) return -1;
    return std::array{row->param0, row->param1, row->param2, row->param3, row->param4}[size_t(paramID)];
}

int TowerSkillParameter::GetUltimateSkillUpgradeCost(int towerID, int ultimateBranch, int skillID,
                                                     int skillLevel) const {
    const TowerSkillParam* row = FindRow(towerID, ultimateBranch, skillID, skillLevel);
    return row ? row->upgradeCost : -1;
}

// Gathers the numbers of all matching rows, not just the last one as FindRow does, so a row held
// twice would give its numbers twice. No match gives an empty list.
std::vector<int> TowerSkillParameter::GetListParamNumber(int towerID, int ultimateBranch, int skillID,
                                                         int skillLevel) const {
    std::vector<int> numbers;
    for (const TowerSkillParam& row : listTowerSkillParams)
        if (row.Is(towerID, ultimateBranch, skillID) && row.skillLevel == skillLevel)
            for (std::string_view number : Split(row.paramPreview, '_')) numbers.push_back(ToInt(number));
    return numbers;
}

std::string TowerSkillParameter::GetParam(int towerID, int ultimateBranch, int skillID, int paramID) const {
    // Without this check an unknown skill would read "-1/-1/-1" instead of giving an empty text.
    const bool known = std::any_of(listTowerSkillParams.begin(), listTowerSkillParams.end(),
                                   [&](const auto& row) { return row.Is(towerID, ultimateBranch, skillID); });
    std::string text;
    // Skill levels count from 0. A known skill that lacks one level shows -1 in that place, such
    // as "10/-1/30".
    for (int level = 0; known && level < 3; ++level)
        text += (level ? "/" : "") +
                std::to_string(GetParamBySkillLevel(towerID, ultimateBranch, skillID, level, paramID));
    return text;
}

// --- reading -----------------------------------------------------------------------------------------------

void ReadDataTower::OnCreate() {
    instance = this;
    ReadTowerParameter();
    ReadTowerDefaultSkillParameter();
    ReadTowerSkillParameter();
}

void ReadDataTower::ReadTowerParameter() {
    ReadTable<Tower>("Parameters/tower_parameter",
                     [](const Tower& tower) { TowerParameter::Instance().SetTowerParameter(tower); });
}

void ReadDataTower::ReadTowerDefaultSkillParameter() {
    ReadTable<TowerDefaultSkill>(
        "Parameters/tower_default_skill_parameter",
        [](const TowerDefaultSkill& skill) { TowerDefaultSkillParameter::Instance().SetParameter(skill); });
}

void ReadDataTower::ReadTowerSkillParameter() {
    // SetParameter appends without looking for duplicates, so a second read must start from an
    // empty list.
    TowerSkillParameter::Instance().ClearTowerSkillData();
    ReadTable<TowerSkillParam>(
        "Parameters/TowerSkills/tower_skill_parameter",
        [](const TowerSkillParam& skill) { TowerSkillParameter::Instance().SetParameter(skill); });
}

COMPONENT(ReadDataTower) {}

}  // namespace varnholt
