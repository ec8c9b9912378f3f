/*
 * Places a map's first towers, fills the bar of a tower under construction and shows how many
 * towers are active.
 */
#include "towers/Building.h"

#include "battle/GameData.h"
#include "runtime/ui/Graphic.h"
#include "towers/SpawnTower.h"

namespace varnholt {

void TowerPrebuilder::OnStart() {
    for (const auto& [id, level, regionID] : listTowersPrebuild)
        SpawnTower::Instance().Build(id, level, regionID);
}

Routine BuildTowerAnim::Fill(float duration) {
    constexpr int kSteps = 100;
    statusBar->SetLocalScale(0);
    for (int step = 1; step <= kSteps; ++step) {
        statusBar->SetLocalScale({float(step) / kSteps, 1, 1});
        // The waits add up to the duration: for 2 seconds, 100 waits of 0.02.
        co_await Seconds{duration / kSteps};
    }
    object().Destroy();
}

void TowerCounter::OnFrame() {
    const int count = int(GameData::Instance().ListActiveTower.size());
    // shown starts at -1, so even 0 towers are written once; later only changes are.
    if (count != shown) text->text = std::to_string(shown = count);
}

RECORD(TowerPrebuild) { FIELDS(towerID, towerLevel, buildRegionID); }

COMPONENT(TowerPrebuilder) { FIELDS(listTowersPrebuild); }
COMPONENT(BuildTowerAnim) { FIELDS(statusBar); }
COMPONENT(TowerCounter) { FIELDS(text); }

}  // namespace varnholt
