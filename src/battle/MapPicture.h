// A battle map as it is seen: ground, rivers and roads as one picture below everybody; gates, scenery and
// what else stands there among the figures, nearer things in front. Whoever needs the map itself asks Data().
#pragma once

#include "data/MapLayout.h"

namespace varnholt {

class MapPicture : public Component {
public:
    int map = -1;
    bool spots = true;  // off: somebody else shows where towers can be built

    const MapLayout& Data() const { return MapLayout::Load(map); }
    // What stands at a marker: a picture, or a figure with an Animator. None if there is no such marker.
    SceneObject* Marker(std::string_view name) const { return transform().object().FindChild(name); }

    // For objects that stand on the map: nearer to the viewer is in front.
    static int OrderAt(float y) { return -int(std::lround(y * 100)); }

protected:
    void OnCreate() override;

private:
    SceneObject& Place(const MapThing& thing, int orderOffset = 0);
};

}  // namespace varnholt
