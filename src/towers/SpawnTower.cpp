/*
 * Makes towers from pooled templates, one template for each id and level. InitPoolTowers registers
 * what the battle mode allows, Get takes out a bare tower, and Build also sets it up and occupies
 * its region.
 */
#include "towers/SpawnTower.h"

#include "battle/BattleMode.h"
#include "data/Towers.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"
#include "units/Effects.h"

namespace varnholt {

static const SceneObject& TemplateFor(int id, int level) {
    // Tower 2 at level 0 loads "Towers/tower_2_0".
    return Template::Load("Towers/tower_" + std::to_string(id) + "_" + std::to_string(level));
}

int SpawnTower::HighestLevel(int id) { return BattleMode::Current().HighestTowerLevel(id); }
int SpawnTower::HighestLevelNow(int id) { return BattleMode::Current().HighestTowerLevelNow(id); }

void SpawnTower::InitPoolTowers() {
    SpawnFX::InitFX(SpawnFX::EFFECT_BUILD_TOWER);
    // Levels start at 0 and include the highest, so a highest level of 3 registers four templates.
    for (int id = 0; id < TowerParameter::Instance().GetNumberOfTower(); ++id)
        for (int level = 0, highest = HighestLevel(id); level <= highest; ++level)
            Pool::Register(TemplateFor(id, level), 1);
}

TowerModel* SpawnTower::Get(int id, int level) {
    SceneObject& object = Pool::For(TemplateFor(id, level)).Take();
    object.SetParent(&transform());
    // Adds a TowerModel if the template has none, so the result isn't null.
    return &object.Ensure<TowerModel>();
}

TowerModel& SpawnTower::Build(int id, int level, int regionID) {
    TowerModel& tower = *Get(id, level);
    // Id, level and region are handed over before the tower appears, and the region is occupied
    // last, with the tower already set up.
    tower.StartBuild(id, level, regionID);
    tower.Appear();
    BuildRegionManager::Instance().Occupy(regionID, tower.transform());
    return tower;
}

void SpawnTower::Push(SceneObject& object) { Pool::GiveBack(object); }

COMPONENT(SpawnTower) {}

}  // namespace varnholt
