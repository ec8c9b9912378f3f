// Searches over lists of units. They are templates because the classes of the units stand in the rooms above.
#pragma once

#include <vector>

#include "runtime/scene/SceneObject.h"

namespace varnholt::FieldSearch {

using namespace runtime;

inline float SqrDistance2D(Vector2 a, Vector2 b) { return (a - b).SquaredLength(); }

template <class Enemy>
void EnemiesInRange(const std::vector<Enemy*>& enemies, Vector2 center, float range,
                    std::vector<Enemy*>& result) {
    result.clear();
    for (Enemy* enemy : enemies)
        if (!enemy->IsUnderground && SqrDistance2D(enemy->transform().Position(), center) <= range * range)
            result.push_back(enemy);
}

template <class Enemy>
void EnemiesOnScreen(const std::vector<Enemy*>& enemies, std::vector<Enemy*>& result) {
    result.clear();
    for (Enemy* enemy : enemies)
        if (const Vector2 at = enemy->transform().Position(); std::abs(at.x) < 6 && std::abs(at.y) < 4)
            result.push_back(enemy);
}

// Of those on the ground, and of those who fly or are below it if they can be reached.
template <class Enemy>
Enemy* HighestHealth(const std::vector<Enemy*>& enemies, bool isFlyEnemy, bool isUndergroundEnemy) {
    Enemy* best = nullptr;
    for (Enemy* enemy : enemies) {
        if ((enemy->IsAir && !isFlyEnemy) || (enemy->IsUnderground && !isUndergroundEnemy)) continue;
        if (!best || enemy->healthController->CurrentHealth() > best->healthController->CurrentHealth())
            best = enemy;
    }
    return best;
}

template <class Tower>
void TowersInRange(const std::vector<Tower*>& towers, Vector2 center, float range,
                   std::vector<Tower*>& result) {
    result.clear();
    for (Tower* tower : towers)
        if (SqrDistance2D(tower->transform().Position(), center) <= range * range) result.push_back(tower);
}

// The first `maxTowers` towers, each later one in place of the first that is farther away. So they are near,
// but neither sorted nor always the nearest.
template <class Tower>
void NearestTowers(const std::vector<Tower*>& towers, Vector2 center, int maxTowers,
                   std::vector<Tower*>& result, std::vector<float>& sqrDistances) {
    result.clear();
    sqrDistances.clear();
    for (Tower* tower : towers) {
        const float distance = SqrDistance2D(tower->CachedPosition, center);
        if (int(result.size()) < maxTowers) {
            result.push_back(tower);
            sqrDistances.push_back(distance);
            continue;
        }
        for (size_t i = 0; i < result.size(); ++i) {
            if (sqrDistances[i] <= distance) continue;
            result[i] = tower;
            sqrDistances[i] = distance;
            break;
        }
    }
}

}  // namespace varnholt::FieldSearch
