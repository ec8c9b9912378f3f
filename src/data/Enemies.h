// The enemy table: one row for each enemy and difficulty.
#pragma once

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

struct Enemy {
    int id = 0;
    std::string name{};
    int level = 0;  // 0 to 2: easy, normal, hard
    int health = 0;
    int size = 0;                            // class of its effects
    int body_size = 0;                       // px, half its width
    int armor_physics = 0, armor_magic = 0;  // percent
    int attack_physics_min = 0, attack_physics_max = 0;
    int attack_magic_min = 0, attack_magic_max = 0;
    int attack_cooldown = 0;       // ms
    int attack_range_average = 0;  // px; negative: it shoots
    int attack_range_max = 0;
    int change_avoid_melee = 0;  // percent
    int speed = 0;               // px a second
    int value = 0;               // gold
    int lifeTaken = 0, lifeCount = 0;
    bool isBoss = false, isAir = false, isUnderGround = false;
    int dropGemPercent = 0, dropGemAmountMin = 0, dropGemAmountMax = 0;

    static const Columns<Enemy> kColumns;
};

// Rows stay where they are until the table is read again.
class EnemyParameterManager : public Singleton<EnemyParameterManager> {
public:
    void SetEnemyParameter(const Enemy& enemy);

    int GetNumberOfEnemy() const { return int(listEnemy.size()); }
    bool CheckParameter(int id) const { return id < GetNumberOfEnemy(); }
    std::vector<int> GetAllEnemyIds() const;

    // An empty row for an unknown enemy; the lookups of single values answer -1 or false.
    const Enemy& GetEnemyParameter(int id, int level) const { return OrEmpty(Find(listEnemy, id, level)); }
    // As strong as after that many passes of the tournament's endless loop.
    Enemy GetEnemyParameterForEndlessMode(int id, int level, int loopAmount) const;

    int GetHealth(int enemyID, int level) const { return Value(enemyID, level, &Enemy::health); }
    int GetPhysicsArmor(int enemyID, int level) const { return Value(enemyID, level, &Enemy::armor_physics); }
    int GetMagicArmor(int enemyID, int level) const { return Value(enemyID, level, &Enemy::armor_magic); }
    int GetSpeed(int enemyID, int level) const { return Value(enemyID, level, &Enemy::speed); }
    int GetLifeTaken(int enemyID, int level) const { return Value(enemyID, level, &Enemy::lifeTaken); }
    int GetMinDamage(int enemyID, int level) const;  // physical, if it has any, else magic
    int GetMaxDamage(int enemyID, int level) const;
    int GetValue(int enemyID) const { return Value(enemyID, 0, &Enemy::value); }

    bool isPhysicsAttack(int enemyID) const { return GetEnemyParameter(enemyID, 0).attack_physics_max > 0; }
    bool IsBoss(int enemyID) const { return GetEnemyParameter(enemyID, 0).isBoss; }
    bool IsWaveHaveBoss(const std::vector<int>& enemyIDs) const;
    // Whether it leaves the battle with all its lives at once: those that fall into pieces.
    bool IsEnemyHasMoreThanOneLife(int enemyID) const { return GetEnemyParameter(enemyID, 0).lifeCount > 1; }

    // Of the battle's waves. Gates come in the order of their first use; there are none past the last wave.
    std::vector<int> getListEnemyGate(int wave) const;
    bool IsFlyEnemyInGate(int wave, int gate) const;

private:
    int Value(int id, int level, int Enemy::*value) const;

    Levels<Enemy> listEnemy;
};

class ReadDataEnemy : public TableReader {
public:
    void ReadEnemyParameter();

protected:
    void OnCreate() override { ReadEnemyParameter(); }
};

}  // namespace varnholt
