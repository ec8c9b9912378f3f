// The places of a map where towers can be built.
#pragma once

#include "app/SingletonComponent.h"
#include "battle/TapTarget.h"

namespace runtime {
class Collider;
}

namespace varnholt {

// A free one can be tapped, which opens the menu for a new tower there.
class BuildRegionController : public CustomComponent, public TapTarget {
public:
    int regionID = 0;  // its number among the map's spots
    Ref<SceneObject> buildableImage;
    Ref<Transform> spawnAllyPosition;  // where soldiers gather, on the road

    void TryToClick();
    void OnTap() override { TryToClick(); }
    void DisplayBuildable() { SetBuildable(true); }
    void DisplayNotBuildable() { SetBuildable(false); }

protected:
    void OnCreate() override;

private:
    void SetBuildable(bool free);

    Ref<Collider> boxCollider;
};

class BuildRegionManager : public SingletonComponent<BuildRegionManager> {
public:
    std::vector<Ref<BuildRegionController>> listRegions;  // they enter themselves
    int currentTowerRegionIDSelected = -1;                // tapped last, free or with a tower

    BuildRegionController& Region(int regionID) const { return *listRegions.at(size_t(regionID)); }
    void Occupy(int regionID, Transform& tower) const;                  // puts the tower there
    void InvokeClickk(int regionID) { Region(regionID).TryToClick(); }  // as if the player tapped it
};

}  // namespace varnholt
