#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

struct MapLayout;
struct MapThing;
struct MapSpot;

// Makes what a battle needs of a map from the data of its picture: places to tap, to build, to enter and to arrive. It
// stands behind the MapPicture on the same object.
class BattleMap : public CustomComponent {
public:
    Ref<SceneObject>
        spotTemplate;  // its child Rally goes to the road; its place among its siblings is the spot's number

protected:
    void OnCreate() override;

private:
    SceneObject& Add(const std::string& name, Vector2 place, const std::string& areaTag = "");
    void AddGround(const MapLayout& data);
    void AddPond(const MapThing& pond);
    void AddGates(const MapLayout& data);
    void AddTunnels(const MapLayout& data);
    void AddSpots(const MapLayout& data);
    void AddGoal(const MapLayout& data);
    void AddHeroes(const MapLayout& data);
    static void ShowRoofs(const MapLayout& data);
};

}  // namespace varnholt
