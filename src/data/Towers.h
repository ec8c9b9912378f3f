// The tower table and the tables of the towers' skills.
#pragma once

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

struct Tower {
    int id = 0;
    std::string name{};
    int level = 0;
    bool unlockUlti2 = false;
    int price = 0;                             // gold, to build it or to step up to this level
    int reload = 0;                            // ms
    int ignoreReloadChance = 0;                // chances are percent
    int attackRangeMax = 0;                    // px, as all ranges
    int goldProduce = 0, autoCollectTime = 0;  // gold each time; ms
    int damage_Physics_min = 0, damage_Physics_max = 0, damage_Magic_min = 0, damage_Magic_max = 0;
    int instantKillChance = 0, criticalStrikeChance = 0, ignoreArmorChance = 0;
    // Its soldiers.
    int unit_health = 0, unit_armor_physics = 0, unit_armor_magic = 0;
    int unit_attackCooldown = 0;  // ms
    int unit_attack_range_min = 0, unit_attack_range_average = 0, unit_attack_range_max = 0;
    int unit_moveSpeed = 0, unit_dodge_chance = 0, unit_ignore_armor_chance = 0;
    std::string debuffKey{};  // what its hits do besides, such as "Slow"
    int debuffEffectValue = 0, debuffEffectDuration = 0, debuffChance = 0;
    bool isRoundAttack = false, isAirAttack = false, isMagicAttack = false;
    int bulletAoe = 0;  // px
    int value = 0;      // gold back when it is sold

    static const Columns<Tower> kColumns;
};

// The rows carry the global upgrades that had been bought when the table was read; so each battle reads it
// again.
class TowerParameter : public Singleton<TowerParameter> {
public:
    void SetTowerParameter(const Tower& tower);  // with the upgrades added
    Tower ApplyBuff(Tower tower) const;
    void ModifyTowerParameter(int id, int level, const Tower& newParameter);

    int GetNumberOfTower() const { return int(listTower.size()); }
    int GetNumberOfLevel() const { return listTower.empty() ? 0 : int(listTower[0].size()); }
    bool CheckParameter(int id, int level) const {
        return id >= 0 && id < GetNumberOfTower() && level >= 0 && level < GetNumberOfLevel();
    }

    // An empty row for an unknown tower or level; the lookups of single values answer -1 or false.
    const Tower& GetTowerParameter(int id, int level) const { return OrEmpty(Find(listTower, id, level)); }
    int GetMinDamage(int towerID, int towerLevel) const;  // physical, if it has any, else magic
    int GetMaxDamage(int towerID, int towerLevel) const;
    float GetCooldownTime(int id, int level) const { return Seconds(Value(id, level, &Tower::reload)); }
    int GetAttackSpeed(int id, int level) const { return Value(id, level, &Tower::reload); }
    int GetRangeMax(int id, int level) const { return Value(id, level, &Tower::attackRangeMax); }
    int GetUnitHealth(int id, int level) const { return Value(id, level, &Tower::unit_health); }
    int GetUnitArmor(int id, int level) const { return Value(id, level, &Tower::unit_armor_physics); }
    int GetPrice(int id, int level) const { return Value(id, level, &Tower::price); }
    int GetGoldProduce(int id, int level) const { return Value(id, level, &Tower::goldProduce); }
    float GetAutoCollectProduceGoldTime(int id, int level) const {
        return Seconds(Value(id, level, &Tower::autoCollectTime));
    }
    bool isPhysicsAttack(int towerID) const { return GetTowerParameter(towerID, 0).damage_Physics_max > 0; }
    bool GetIsAirAttack(int id) const { return GetTowerParameter(id, 0).isAirAttack; }

    // Levels 0 to 2 follow one another, 3 and 4 are the two branches of level 2.
    static constexpr int kFirstBranch = 3, kBranches = 2;
    static constexpr bool IsBranch(int level) { return level >= kFirstBranch; }
    static constexpr int GetNextLevel(int level, int branch = 0) { return level + 1 + branch; }
    static constexpr int GetUltimateBranchByLevel(int level) {
        return level >= kFirstBranch && level < kFirstBranch + kBranches ? level - kFirstBranch : -1;
    }

private:
    int Value(int id, int level, int Tower::*value) const;
    static float Seconds(int milliseconds) { return milliseconds < 0 ? -1 : float(milliseconds) / 1000; }

    Levels<Tower> listTower;
};

// What a skill means by these values stands with the skill.
struct TowerDefaultSkill {
    int id = 0, towerID = 0, towerLevel = 0;
    std::string name{};
    int skillParam0 = 0, skillParam1 = 0, skillParam2 = 0, skillParam3 = 0, skillParam4 = 0;
    std::string skillName{};

    static const Columns<TowerDefaultSkill> kColumns;
};

// Skills that every tower of a level has.
class TowerDefaultSkillParameter : public Singleton<TowerDefaultSkillParameter> {
public:
    void SetParameter(const TowerDefaultSkill& row);  // ignored if that id is there already
    // The last one, or an empty row.
    const TowerDefaultSkill& GetTowerParameter(int towerID, int towerLevel) const;

private:
    std::vector<TowerDefaultSkill> listTowerDefaultSkillParams;
};

struct TowerSkillParam {
    int towerID = 0, ultimateBranch = 0, skillID = 0, skillLevel = 0;
    std::string towerName, skillName;
    int upgradeCost = 0;
    std::string paramPreview;  // "0_2_": which of the values the guide shows
    int param0 = 0, param1 = 0, param2 = 0, param3 = 0, param4 = 0;

    bool Is(int tower, int branch, int skill) const;
    static const Columns<TowerSkillParam> kColumns;
};

// Skills of the ultimate branches, bought in three steps. Here times are seconds.
class TowerSkillParameter : public Singleton<TowerSkillParameter> {
public:
    void ClearTowerSkillData() { listTowerSkillParams.clear(); }
    void SetParameter(const TowerSkillParam& row) { listTowerSkillParams.push_back(row); }

    // -1 if there is no such value.
    int GetParamBySkillLevel(int towerID, int ultimateBranch, int skillID, int skillLevel, int paramID) const;
    int GetUltimateSkillUpgradeCost(int towerID, int ultimateBranch, int skillID, int skillLevel) const;
    std::vector<int> GetListParamNumber(int towerID, int ultimateBranch, int skillID, int skillLevel) const;
    // The value at all three skill levels: "10/20/30".
    std::string GetParam(int towerID, int ultimateBranch, int skillID, int paramID) const;

private:
    const TowerSkillParam* FindRow(int towerID, int ultimateBranch, int skillID, int skillLevel) const;
    std::vector<TowerSkillParam> listTowerSkillParams;
};

class ReadDataTower : public TableReader {
public:
    static ReadDataTower* Instance() { return instance; }  // the one created last
    void ReadTowerParameter();
    void ReadTowerDefaultSkillParameter();
    void ReadTowerSkillParameter();

protected:
    void OnCreate() override;

private:
    static inline Ref<ReadDataTower> instance;
};

}  // namespace varnholt
