#pragma once

#include <string>

#include "app/SingletonComponent.h"

namespace varnholt {

class EnemyModel;

// Brings enemies onto the field and takes them off it. Each kind has its pool; the template is
// Enemies/enemy_<id>.
class SpawnEnemy : public SingletonComponent<SpawnEnemy> {
public:
    void InitPoolEnemies();               // for all that occur in the battle's waves
    void InitAdditionEnemy(int enemyID);  // for one that may not

    // An enemy that everybody sees from now on, but whose run has not begun. None for an id below 0.
    EnemyModel* Get(int id);
    // One that enters at a gate, on any of its lines, and begins to walk.
    EnemyModel* SpawnAdditionEnemyAtGate(int id, int gate);
    Routine Push(Ref<EnemyModel> enemy, float delayTime);  // back into its pool, after so many seconds
};

}  // namespace varnholt
