#pragma once

#include "app/SingletonComponent.h"

namespace varnholt {

class TowerModel;

// Hands out towers and takes them back. Each kind and level has its pool; the template is
// Towers/tower_<id>_<level>.
class SpawnTower : public SingletonComponent<SpawnTower> {
public:
    void InitPoolTowers();  // for all that this battle allows

    // How far a tower of that kind may go in this battle, and in the wave that comes next. Below 0: it is
    // forbidden.
    static int HighestLevel(int id);
    static int HighestLevelNow(int id);

    // A working tower on a build spot. The caller has paid.
    TowerModel& Build(int id, int level, int regionID);
    TowerModel* Get(int id, int level);  // active, but not built yet
    void Push(SceneObject& object);      // a tower, or whatever else came from a pool
};

}  // namespace varnholt
