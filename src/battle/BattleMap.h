#pragma once

#include "app/CustomComponent.h"

namespace runtime {
struct MapData;
struct MapSpot;
}  // namespace runtime

namespace varnholt {

// Makes what a battle needs of a map from the data of its picture: places to tap, to build, to enter and to arrive. It stands
// behind the MapPicture on the same object.
class BattleMap : public CustomComponent {
public:
    Ref<SceneObject>
        spotTemplate;  // its child Rally goes to the road; its place among its siblings is the spot's number

protected:
    void OnCreate() override;

private:
    SceneObject& Add(const std::string& name, Vector2 place, const std::string& areaTag = "");
    void AddGround(const runtime::MapData& data);
    void AddGates(const runtime::MapData& data);
    void AddTunnels(const runtime::MapData& data);
    void AddSpots(const runtime::MapData& data);
    void AddGoal(const runtime::MapData& data);
    void AddHeroes(const runtime::MapData& data);
};

}  // namespace varnholt
