// The hero table, how heroes are won, and the length of the hero camp's bars.
#pragma once

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

struct PetConfigData;

constexpr int kHighestSkillLevel = 3;

// A hero at one level; also a pet, whose row is made from its sheet. Times are ms, ranges px.
struct Hero {
    int id = 0;        // 0 to 11; pets: 1000 + hero
    std::string name;  // the same in all languages; screens show HeroDescription's
    int level = 0;
    int exp_per_level = 0;  // total experience at which the hero leaves this level
    int respawn_time = 0;
    int health = 0, health_regen = 0, health_regen_cooldown = 0;
    int armor_physics = 0, armor_magic = 0, critical_strike_change = 0;  // percent
    int attack_physics_min = 0, attack_physics_max = 0;
    int attack_magic_min = 0, attack_magic_max = 0;
    int attack_cooldown = 0;
    int attack_range_min = 0, attack_range_average = 0;
    int attack_range_max = 0;  // above 100: shoots; below: strikes
    int activate_range = 0;
    int speed = 0;         // px a second
    int canAttackAir = 0;  // 1: yes
    int skillPointBonus = 0;

    static const Columns<Hero> kColumns;
};

// Rows stay where they are until the table is read again. Lookups need a level that the hero has; for an
// unknown hero they answer 0, false or "_".
class HeroParameter : public Singleton<HeroParameter> {
public:
    void SetHeroParameter(const Hero& hero);

    int GetNumberOfHero() const { return int(listHero.size()); }
    int GetNumberOfLevel() const { return listHero.empty() ? 0 : int(listHero[0].size()); }
    bool CheckParameter(int id, int level) const {
        return id >= 0 && id < GetNumberOfHero() && level >= 0 && level < GetNumberOfLevel();
    }
    std::vector<int> GetListHeroID() const;
    std::vector<int> GetListPetID() const;
    static int GetPetID(int heroID) { return heroID + 1000; }

    const Hero& GetHeroParameter(int id, int level) const { return OrEmpty(Find(listHero, id, level)); }
    static Hero GetPetParameter(const PetConfigData& pet);

    std::string GetHeroName(int heroId) const;
    int GetHeroHealth(int heroId, int heroLevel) const { return GetHeroParameter(heroId, heroLevel).health; }
    int GetHeroHealthRegen(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).health_regen;
    }
    int GetHeroAttackCooldown(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).attack_cooldown;
    }
    int GetHeroAttackRange(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).attack_range_max;
    }
    int GetHeroPhysicsArmor(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).armor_physics;
    }
    int GetHeroMagicArmor(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).armor_magic;
    }
    int GetHeroMovementSpeed(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).speed;
    }
    int GetHeroDamageMax(int heroId, int heroLevel) const;
    std::string GetHeroDamageRange(int heroId, int heroLevel) const;  // "12 - 18"
    bool IsPhysicsAttack(int heroId) const { return GetHeroParameter(heroId, 0).attack_physics_min > 0; }
    bool IsMagicAttack(int heroId) const { return GetHeroParameter(heroId, 0).attack_magic_min > 0; }
    bool CanAttackAir(int heroId) const { return GetHeroParameter(heroId, 0).canAttackAir == 1; }

    int GetEXPForCurrentLevel(int heroId, int heroLevel) const {
        return GetHeroParameter(heroId, heroLevel).exp_per_level;
    }
    int GetEXPForNextLevel(int heroId, int heroLevel) const;  // what this level alone takes
    int GetTotalSkillPoint(int heroID, int heroLevel) const;  // granted up to that level
    // How far that skill is in the current mode; -1 for an unknown hero.
    int GetSkillPoint(int heroId, int heroLevel, int skillId) const;

private:
    Levels<Hero> listHero;
};

class ReadDataHero : public TableReader {
public:
    void ReadHeroParameter();
    void ReadHeroSkillParameter();

protected:
    void OnCreate() override;
};

// How a hero is won.
struct HeroUnlockParam {
    int id = 0;
    std::string name;
    int isUnlockByPlay = 0;  // 1: comes with the campaign,
    int mapIDToUnlock = 0;   // once this map is open
    int isUnlockByGem = 0;   // 1: can be bought
    int gemAmountToUnlock = 0;

    static const Columns<HeroUnlockParam> kColumns;
};

class UnlockHeroParameter : public Singleton<UnlockHeroParameter> {
public:
    void SetHeroUnlockParamParameter(const HeroUnlockParam& row);  // ignored for a hero that is there already

    // false or -1 for an unknown hero.
    bool IsHeroUnlockByPlay(int heroID) const { return Value(heroID, &HeroUnlockParam::isUnlockByPlay) == 1; }
    bool IsHeroUnlockByGem(int heroID) const { return Value(heroID, &HeroUnlockParam::isUnlockByGem) == 1; }
    int GetMapIDToUnlockHero(int heroID) const { return Value(heroID, &HeroUnlockParam::mapIDToUnlock); }
    int GetGemAmountToUnlockHero(int heroID) const {
        return Value(heroID, &HeroUnlockParam::gemAmountToUnlock);
    }
    const HeroUnlockParam& GetWeapon(int heroID) const { return Get(listHeroUnlockParam, heroID); }

    // Heroes that the player could still get that way, in the order of the table.
    std::vector<int> GetListHeroNotOwnedByPlay() const { return NotOwned(&HeroUnlockParam::isUnlockByPlay); }
    std::vector<int> GetListHeroNotOwnedByGem() const { return NotOwned(&HeroUnlockParam::isUnlockByGem); }
    bool IsHeroAvailableToUnlock(int heroID) const;  // the player has come far enough
    bool IsHeroAvailableToBuy(int heroID) const;     // the player has the gems

private:
    int Value(int heroID, int HeroUnlockParam::*value) const;
    std::vector<int> NotOwned(int HeroUnlockParam::*way) const;
    std::vector<HeroUnlockParam> listHeroUnlockParam;
};

class ReadDataUnlockHero : public TableReader {
public:
    void ReadHeroUnlockParameter();

protected:
    void OnCreate() override { ReadHeroUnlockParameter(); }
};

// The values at which the hero camp's bars are full.
struct HeroCampConfig : Singleton<HeroCampConfig> {
    int Health_max = 0, Attack_damage_max = 0, Physics_armor_max = 0, Attack_speed_max = 0,
        Magic_armor_max = 0;
    int Health_regen_max = 0, Movement_speed_max = 0;
};

class ReadDataHeroCampConfig : public TableReader {
public:
    void ReadGameConfig();

protected:
    void OnCreate() override { ReadGameConfig(); }
};

}  // namespace varnholt
