/*
 * Stores the enemy rows by id and level and answers questions about single enemies, waves and
 * gates. ReadDataEnemy fills the store when it is created. Questions about gates join these rows
 * with the wave entries of BattleStage, and the endless mode takes its percentages from
 * MapRuleParameter, so both have to be filled before those methods are asked.
 */
#include "data/Enemies.h"

#include <algorithm>
#include <cmath>

#include "data/BattleStage.h"
#include "data/MapRules.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// Some headings differ from their fields, such as life_taken, boss, air and underground, so
// renaming a field must leave the string alone.
const Columns<Enemy> Enemy::kColumns = {
    {"id", &Enemy::id},
    {"name", &Enemy::name},
    {"level", &Enemy::level},
    {"health", &Enemy::health},
    {"size", &Enemy::size},
    {"body_size", &Enemy::body_size},
    {"armor_physics", &Enemy::armor_physics},
    {"armor_magic", &Enemy::armor_magic},
    {"attack_physics_min", &Enemy::attack_physics_min},
    {"attack_physics_max", &Enemy::attack_physics_max},
    {"attack_magic_min", &Enemy::attack_magic_min},
    {"attack_magic_max", &Enemy::attack_magic_max},
    {"attack_cooldown", &Enemy::attack_cooldown},
    {"attack_range_average", &Enemy::attack_range_average},
    {"attack_range_max", &Enemy::attack_range_max},
    {"change_avoid_melee", &Enemy::change_avoid_melee},
    {"speed", &Enemy::speed},
    {"value", &Enemy::value},
    {"life_taken", &Enemy::lifeTaken},
    {"life_count", &Enemy::lifeCount},
    {"boss", &Enemy::isBoss},
    {"air", &Enemy::isAir},
    {"underground", &Enemy::isUnderGround},
    {"drop_gem_percent", &Enemy::dropGemPercent},
    {"drop_gem_amount_min", &Enemy::dropGemAmountMin},
    {"drop_gem_amount_max", &Enemy::dropGemAmountMax},
};

void EnemyParameterManager::SetEnemyParameter(const Enemy& enemy) {
    Put(listEnemy, enemy.id, enemy.level, enemy);
}

std::vector<int> EnemyParameterManager::GetAllEnemyIds() const {
    std::vector<int> ids;
    // The id is read from the enemy's first row, so each entry of listEnemy must have at least
    // one.
    for (const auto& levels : listEnemy) ids.push_back(levels[0].id);
    return ids;
}

Enemy EnemyParameterManager::GetEnemyParameterForEndlessMode(int id, int level, int loopAmount) const {
    // A copy, so that the table's own row keeps its values for normal battles and for the next
    // call.
    Enemy enemy = GetEnemyParameter(id, level);
    const MapRuleParameter& rules = MapRuleParameter::Instance();
    // The percentages may come from a download: whatever they are, the result stays a number of health
    // points.
    const auto raise = [&](int& value, int percentage) {
        // Growth is linear, not compounded: 200 health with 50 percent after 3 loops gains 200 *
        // 1.5 = 300 and ends at 500. With a loopAmount of 0 nothing changes.
        const float more = float(value) * (float(loopAmount) * (float(percentage) / 100));
        // The sum is made and limited as a double, because converting a number beyond the range of
        // int is undefined. Too large a result stops at the greatest int, and a strongly negative
        // percentage at 0.
        value = int(std::clamp(double(value) + std::trunc(double(more)), 0., 2147483647.));
    };
    raise(enemy.health, rules.GetEndlessHealthIncreasePercentage());
    // An attack value of 0 stays 0, so the loop gives no enemy a kind of damage that it lacked.
    for (int Enemy::*attack : {&Enemy::attack_physics_min, &Enemy::attack_physics_max,
                               &Enemy::attack_magic_min, &Enemy::attack_magic_max})
        raise(enemy.*attack, rules.GetEndlessDamageIncreasePercentage());
    return enemy;
}

int EnemyParameterManager::Value(int id, int level, int Enemy::*value) const {
    // The member pointer picks the column, which lets the single-value getters share one lookup
    // and its -1 for a missing row.
    const Enemy* enemy = Find(listEnemy, id, level);
    return enemy ? enemy->*value : -1;
}

int EnemyParameterManager::GetMinDamage(int enemyID, int level) const {
    // Compared with 0 and not by sign, so the -1 of an unknown enemy is handed on as it is.
    // Physical 0 and magic 12 gives 12.
    const int physical = Value(enemyID, level, &Enemy::attack_physics_min);
    return physical != 0 ? physical : Value(enemyID, level, &Enemy::attack_magic_min);
}

int EnemyParameterManager::GetMaxDamage(int enemyID, int level) const {
    const int physical = Value(enemyID, level, &Enemy::attack_physics_max);
    return physical != 0 ? physical : Value(enemyID, level, &Enemy::attack_magic_max);
}

bool EnemyParameterManager::IsWaveHaveBoss(const std::vector<int>& enemyIDs) const {
    return std::any_of(enemyIDs.begin(), enemyIDs.end(), [this](int id) { return IsBoss(id); });
}

std::vector<int> EnemyParameterManager::getListEnemyGate(int wave) const {
    std::vector<int> gates;
    const BattleStage& battle = BattleStage::Instance();
    // Tested before the entries are fetched, so BattleStage is not asked for a wave past its last
    // one.
    if (wave >= battle.TotalWave()) return gates;
    // Each gate is added at its first entry only: entries at gates 2, 0, 2 give {2, 0}.
    for (const EnemyData& entry : battle.GetListEnemyWithWave(wave))
        if (std::find(gates.begin(), gates.end(), entry.gate) == gates.end()) gates.push_back(entry.gate);
    return gates;
}

bool EnemyParameterManager::IsFlyEnemyInGate(int wave, int gate) const {
    const auto entries = BattleStage::Instance().GetListEnemyWithWave(wave);
    // Level 0 speaks for all difficulties here, as it does in IsBoss. An unknown id gives the
    // empty row, which does not fly.
    return std::any_of(entries.begin(), entries.end(), [&](const EnemyData& entry) {
        return entry.gate == gate && GetEnemyParameter(entry.id, 0).isAir;
    });
}

void ReadDataEnemy::ReadEnemyParameter() {
    ReadTable<Enemy>("Parameters/enemy_parameter",
                     [](const Enemy& enemy) { EnemyParameterManager::Instance().SetEnemyParameter(enemy); });
}

COMPONENT(ReadDataEnemy) {}

}  // namespace varnholt
