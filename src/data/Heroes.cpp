/*
 * Fills three shared tables from sheets and answers questions about them: what a hero is at each
 * level, how a hero can be won, and where the hero camp's bars end. The readers run when they are
 * created and hand each row to a singleton, so lookups have nothing to answer with before that.
 * Lookups mostly go through Find and give a fallback value for an unknown hero rather than
 * failing. What the player has reached, owns or can pay is not in the sheets; it is asked of
 * PlayerProgress at each call.
 */
#include "data/Heroes.h"

#include "app/ModeManager.h"
#include "app/Sheets.h"
#include "data/PlayerProgress.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Pairs a column title of the sheet with the field it fills. The two need not agree:
// critical_strike_chance goes into critical_strike_change, so renaming a field must leave the
// title alone.
const Columns<Hero> Hero::kColumns = {
    {"id", &Hero::id},
    {"name", &Hero::name},
    {"level", &Hero::level},
    {"exp_per_level", &Hero::exp_per_level},
    {"respawn_time", &Hero::respawn_time},
    {"health", &Hero::health},
    {"health_regen", &Hero::health_regen},
    {"health_regen_cooldown", &Hero::health_regen_cooldown},
    {"armor_physics", &Hero::armor_physics},
    {"armor_magic", &Hero::armor_magic},
    {"critical_strike_chance", &Hero::critical_strike_change},
    {"attack_physics_min", &Hero::attack_physics_min},
    {"attack_physics_max", &Hero::attack_physics_max},
    {"attack_magic_min", &Hero::attack_magic_min},
    {"attack_magic_max", &Hero::attack_magic_max},
    {"attack_cooldown", &Hero::attack_cooldown},
    {"attack_range_min", &Hero::attack_range_min},
    {"attack_range_average", &Hero::attack_range_average},
    {"attack_range_max", &Hero::attack_range_max},
    {"activate_range", &Hero::activate_range},
    {"speed", &Hero::speed},
    {"can_attack_air", &Hero::canAttackAir},
    {"skill_point_bonus", &Hero::skillPointBonus},
};

const Columns<HeroUnlockParam> HeroUnlockParam::kColumns = {
    {"id", &HeroUnlockParam::id},
    {"name", &HeroUnlockParam::name},
    {"is_unlock_by_play", &HeroUnlockParam::isUnlockByPlay},
    {"unlock_at_map", &HeroUnlockParam::mapIDToUnlock},
    {"is_unlock_by_gem", &HeroUnlockParam::isUnlockByGem},
    {"gem_unlock_amount", &HeroUnlockParam::gemAmountToUnlock},
};

// --- the hero table ----------------------------------------------------------------------------------------

void HeroParameter::SetHeroParameter(const Hero& hero) { Insert(listHero, hero.id, hero.level, hero); }

// Hero ids are the positions in the table, so with 12 heroes this gives 0 to 11.
std::vector<int> HeroParameter::GetListHeroID() const {
    std::vector<int> ids;
    for (int id = 0; id < GetNumberOfHero(); ++id) ids.push_back(id);
    return ids;
}

// Takes one pet for each hero by shifting the hero's id: hero 3 gives 1003.
std::vector<int> HeroParameter::GetListPetID() const {
    std::vector<int> ids = GetListHeroID();
    for (int& id : ids) id = GetPetID(id);
    return ids;
}

// Copies a pet's sheet row into the shape of a hero, so that code written for heroes can use it.
// What a pet's sheet does not supply here stays 0: experience, critical strikes, activate range
// and skill point bonus.
Hero HeroParameter::GetPetParameter(const PetConfigData& pet) {
    Hero row;
    row.id = GetPetID(pet.id);
    row.name = pet.petname;
    // A pet gets this one row only, whatever the level of its hero.
    row.level = 1;
    row.respawn_time = pet.respawn_time;
    row.health = pet.health;
    row.health_regen = pet.health_regen;
    row.health_regen_cooldown = pet.health_regen_cooldown;
    row.armor_physics = pet.armor_physics;
    row.armor_magic = pet.armor_magic;
    row.attack_physics_min = pet.atk_physics_min;
    row.attack_physics_max = pet.atk_physics_max;
    row.attack_magic_min = pet.atk_magic_min;
    row.attack_magic_max = pet.atk_magic_max;
    row.attack_cooldown = pet.atk_cooldown;
    row.attack_range_min = pet.atk_range_min;
    row.attack_range_average = pet.atk_range_avg;
    row.attack_range_max = pet.atk_range_max;
    row.speed = pet.speed;
    row.canAttackAir = pet.can_attack_air;
    return row;
}

// Reads the row of level 0, which is enough because the name does not change with the level.
std::string HeroParameter::GetHeroName(int heroId) const {
    const Hero* hero = Find(listHero, heroId, 0);
    return hero ? hero->name : "_";
}

// The kind of attack is decided by the hero's row at level 0, the number by the row at heroLevel.
// A hero whose least physical damage is 0 at level 0 therefore counts as a magic attacker at each
// level.
int HeroParameter::GetHeroDamageMax(int heroId, int heroLevel) const {
    const Hero& hero = GetHeroParameter(heroId, heroLevel);
    return IsPhysicsAttack(heroId) ? hero.attack_physics_max : hero.attack_magic_max;
}

std::string HeroParameter::GetHeroDamageRange(int heroId, int heroLevel) const {
    // Without this check an unknown hero would be shown as "0 - 0" instead of "_".
    if (!Find(listHero, heroId)) return "_";
    const Hero& hero = GetHeroParameter(heroId, heroLevel);
    const int least = IsPhysicsAttack(heroId) ? hero.attack_physics_min : hero.attack_magic_min;
    return std::to_string(least) + " - " + std::to_string(GetHeroDamageMax(heroId, heroLevel));
}

// exp_per_level is a running total, so the share of one level is a difference: with 100 at level 1
// and 250 at level 2, level 2 takes 150.
int HeroParameter::GetEXPForNextLevel(int heroId, int heroLevel) const {
    return GetEXPForCurrentLevel(heroId, heroLevel) - GetEXPForCurrentLevel(heroId, heroLevel - 1);
}

int HeroParameter::GetTotalSkillPoint(int heroID, int heroLevel) const {
    int sum = 0;
    // Level 0 counts too: bonuses of 1, 1 and 2 at levels 0 to 2 make 4 at level 2.
    for (int level = 0; level <= heroLevel; ++level) sum += GetHeroParameter(heroID, level).skillPointBonus;
    return sum;
}

int HeroParameter::GetSkillPoint(int heroId, int /*heroLevel*/, int skillId) const {
    // Lent heroes have their skills at the highest level, whatever the player has earned. This
    // comes before the hero is looked up, so -1 is only answered in the other modes.
    if (ModeManager::Instance().AreHeroesLent()) return kHighestSkillLevel;
    return Find(listHero, heroId) ? PlayerProgress::Instance().GetSkillPoint(heroId, skillId) : -1;
}

void ReadDataHero::OnCreate() {
    ReadHeroParameter();
    ReadHeroSkillParameter();
}

void ReadDataHero::ReadHeroParameter() {
    ReadTable<Hero>("Parameters/hero_parameter",
                    [](const Hero& hero) { HeroParameter::Instance().SetHeroParameter(hero); });
}

// --- how heroes are won ------------------------------------------------------------------------------------

void UnlockHeroParameter::SetHeroUnlockParamParameter(const HeroUnlockParam& row) {
    // Rows are appended while lookups go by hero id, so the sheet has to list the heroes from 0
    // upwards without gaps. Reading the sheet a second time changes nothing, because those ids are
    // below the size by then.
    if (row.id >= int(listHeroUnlockParam.size())) listHeroUnlockParam.push_back(row);
}

// Serves the lookups for single columns; the member pointer says which column. The -1 for an
// unknown hero also makes the yes-or-no questions false, since they compare with 1.
int UnlockHeroParameter::Value(int heroID, int HeroUnlockParam::*value) const {
    const HeroUnlockParam* row = Find(listHeroUnlockParam, heroID);
    return row ? row->*value : -1;
}

// `way` is one of the two flag columns. A hero with both flags set turns up in both lists until it
// is owned.
std::vector<int> UnlockHeroParameter::NotOwned(int HeroUnlockParam::*way) const {
    std::vector<int> heroes;
    for (const HeroUnlockParam& row : listHeroUnlockParam)
        if (row.*way == 1 && !PlayerProgress::Instance().IsHeroOwned(row.id)) heroes.push_back(row.id);
    return heroes;
}

// Looks at the player's progress alone; whether the hero comes with the campaign at all is for
// IsHeroUnlockByPlay to say. Reaching the map is enough: a hero of map 5 is available once map 5
// is open.
bool UnlockHeroParameter::IsHeroAvailableToUnlock(int heroID) const {
    return PlayerProgress::Instance().GetMapIDUnlocked() >= GetMapIDToUnlockHero(heroID);
}

// Having exactly the price is enough. Nothing is spent here.
bool UnlockHeroParameter::IsHeroAvailableToBuy(int heroID) const {
    return PlayerProgress::Instance().GetCurrentGem() >= GetGemAmountToUnlockHero(heroID);
}

void ReadDataUnlockHero::ReadHeroUnlockParameter() {
    ReadTable<HeroUnlockParam>("Parameters/hero_unlock_parameter", [](const HeroUnlockParam& row) {
        UnlockHeroParameter::Instance().SetHeroUnlockParamParameter(row);
    });
}

void ReadDataHeroCampConfig::ReadGameConfig() {
    ReadTable("Parameters/herocamp_config", [](const CSVReader::Row& row) {
        HeroCampConfig& camp = HeroCampConfig::Instance();
        // There is one set of limits, so a further row in the sheet would overwrite it. The titles
        // of the last two columns lack the "_max" that their fields have.
        camp.Health_max = row.Int("health_max");
        camp.Attack_damage_max = row.Int("attack_damage_max");
        camp.Physics_armor_max = row.Int("physics_armor_max");
        camp.Attack_speed_max = row.Int("attack_speed_max");
        camp.Magic_armor_max = row.Int("magic_armor_max");
        camp.Health_regen_max = row.Int("health_regen");
        camp.Movement_speed_max = row.Int("move_speed");
    });
}

COMPONENT(ReadDataHero) {}
COMPONENT(ReadDataUnlockHero) {}
COMPONENT(ReadDataHeroCampConfig) {}

}  // namespace varnholt
