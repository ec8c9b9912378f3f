/*
 * Numbers the build spots of a map, opens the buying menu for a tapped one and closes a spot once
 * a tower stands on it. Spots enter the manager's list when created, and the number they get there
 * is how the rest finds them.
 */
#include "towers/ui/BuildRegion.h"

#include "battle/UIRootController.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "towers/ui/BuyTowerPopup.h"

namespace varnholt {

void BuildRegionController::OnCreate() {
    boxCollider = GetComponent<Collider>();
    auto& all = BuildRegionManager::Instance().listRegions;
    // Taken before the push, so it equals the index: the first spot gets 0.
    regionID = int(all.size());
    all.push_back(this);
}

void BuildRegionController::TryToClick() {
    BuildRegionManager::Instance().currentTowerRegionIDSelected = regionID;
    Gameplay::UIRootController::Instance().buyTowerPopupController->Init(transform());
}

void BuildRegionController::SetBuildable(bool free) {
    // Without its collider an occupied spot takes no taps.
    boxCollider->SetEnabled(free);
    buildableImage->SetActive(free);
}

void BuildRegionManager::Occupy(int regionID, Transform& tower) const {
    BuildRegionController& region = Region(regionID);
    tower.SetPosition(region.transform().Position());
    region.DisplayNotBuildable();
}

COMPONENT(BuildRegionController) { FIELDS(buildableImage, spawnAllyPosition); }
COMPONENT(BuildRegionManager) {
    Single<&BuildRegionManager::Instance>();
    CALLS(InvokeClickk);
}

}  // namespace varnholt
