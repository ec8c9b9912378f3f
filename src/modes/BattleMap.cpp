/*
 * Turns the layout of a map picture into the objects the battle needs. OnCreate reads the layout
 * once and passes it through a fixed series of steps, which create children of the map with tags
 * and colliders for roads, water, tunnels, building spots and the goal. Starting places of waves
 * and heroes and the goal are also entered in the lists of their managers. Last, the camera's
 * first view is raised if the highest towers need it.
 */
#include "modes/BattleMap.h"

#include "battle/BattleCamera.h"
#include "battle/MapPicture.h"
#include "data/Course.h"
#include "enemies/Lines.h"
#include "enemies/WaveButtons.h"
#include "heroes/HeroesManager.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void BattleMap::OnCreate() {
    const Ref<MapPicture> picture = GetComponent<MapPicture>();
    const MapLayout& data = picture->Data();
    AddGround(data);
    AddGates(data);
    AddTunnels(data);
    AddSpots(data);
    AddGoal(data);
    AddHeroes(data);
    ShowRoofs(data);
    if (SceneObject* boss = picture->Marker("boss")) boss->tag = "AnimBossInMap";
}

// The place is relative to the map, since the new object is its child.
SceneObject& BattleMap::Add(const std::string& name, Vector2 place, const std::string& areaTag) {
    SceneObject& added = SceneObject::Create(name, &transform());
    added.SetLocalPosition(place);
    added.tag = areaTag;
    return added;
}

// The points are relative to the object. Roads and rivers sit at the map's origin and can use the
// layout's points directly; a pond gives points around its own centre.
static void AddBand(SceneObject& area, const std::vector<Vector2>& points, float width) {
    area.layer = "Map";
    auto& band = area.AddComponent<BandCollider>();
    band.points = points;
    band.width = width;
}

// Soldiers can be posted on the roads; nobody can be sent into the water. A road that crosses a river lies above it.
void BattleMap::AddGround(const MapLayout& data) {
    constexpr float kRoad = 0.9f, kRiver = 1.1f;
    for (const MapGate& gate : data.gates)
        if (!gate.IsAir()) AddBand(Add("Road", {}, "Road"), gate.road, kRoad);
    for (const MapRiver& river : data.rivers) {
        SceneObject& water = Add("River", {}, "UnMoveable");
        // Roads stay at depth 0, and this 1 is what puts the water beneath them.
        water.SetLocalPosition({0, 0, 1});
        AddBand(water, river.points, kRiver * river.width);
    }
    for (const MapThing& patch : data.patches)
        if (patch.deep) AddPond(patch);
}

// Its banks can be walked on.
void BattleMap::AddPond(const MapThing& pond) {
    constexpr float kWithoutBanks = 0.85f;
    const Rect box = Sprite::Load(pond.picture).Box();
    const float width = box.width * pond.scale * kWithoutBanks,
                height = box.height * pond.scale * kWithoutBanks;
    // The band runs along the middle, shortened by its own thickness. A picture of 4 by 2 at scale
    // 1 gives 3.4 by 1.7 and a side of 0.85; half the thickness added at each end makes 3.4 again.
    // A pond taller than wide gets side 0, so both points coincide.
    const float side = std::max(0.f, width - height) / 2;
    SceneObject& water = Add("Pond", {pond.x, pond.y}, "UnMoveable");
    water.SetLocalPosition({pond.x, pond.y, 1});
    AddBand(water, {{-side, 0}, {side, 0}}, height);
}

void BattleMap::AddGates(const MapLayout& data) {
    constexpr float kDoor = 0.45f,
                    kAhead = 1.4f;  // how high the middle of the door is; where one looks from there
    auto& starts = StartWavePositionManager::Instance().listStartPosition;
    for (const MapGate& gate : data.gates) {
        // At scale 2 the start lies 0.9 above the gate's foot. It is turned towards the point 1.4
        // along the road, and starts are appended in the order of the gates.
        SceneObject& start = Add("Start", {gate.x, gate.y + kDoor * gate.scale});
        start.PointRightAlong(PointAt(gate.road, kAhead).place - Vector2(start.Position()));
        starts.push_back(start);
    }
}

void BattleMap::AddTunnels(const MapLayout& data) {
    for (size_t i = 0; i < data.tunnels.size(); ++i) {
        const MapTunnel& tunnel = data.tunnels[i];
        // Entrances and exits alternate: 0 is an entrance, 1 an exit, 2 an entrance again. The
        // layout has to list them in that order.
        auto& area = Add("Tunnel", {tunnel.x, tunnel.y}, i % 2 ? "TunnelOut" : "TunnelIn")
                         .AddComponent<CircleCollider>();
        area.radius = tunnel.radius;
        area.touches = "Enemy";
    }
}

void BattleMap::AddSpots(const MapLayout& data) {
    constexpr int kFlat = -30;  // whoever stands on one is in front of it
    SceneObject& spots = Add("Spots", {});
    for (const MapSpot& spot : data.spots) {
        SceneObject& placed = SceneObject::Copy(*spotTemplate, &spots, {spot.x, spot.y});
        if (auto* picture = placed.GetComponentInChildren<SpriteRenderer>(true))
            picture->sortingOrder = MapPicture::OrderAt(spot.y) + kFlat;
        // The template must have a child of this name. Its place is set directly, not as an offset
        // from the spot.
        const Ref<SceneObject> rally = placed.FindChild("Rally");
        rally->SetPosition(spot.rally);
    }
}

void BattleMap::AddGoal(const MapLayout& data) {
    constexpr float kDoor = 0.3f;
    SceneObject& goal = Add("Destination", {data.goal.x, data.goal.y});
    auto& area = goal.AddComponent<CircleCollider>();
    area.radius = kDoor;
    area.touches = "Enemy";
    // Replaces the whole list, whereas gates and heroes are appended to theirs.
    MapController::Instance().listMapDestination = {goal.AddComponent<MapDestinationController>()};
}

static bool WouldBeHidden(Vector2 hero, const MapLayout& data) {
    constexpr float kAside = 0.6f, kBehind = 1.35f;  // from a tower: there he is seen
    return std::ranges::any_of(data.spots, [&](const MapSpot& spot) {
        // A larger y is further back. With a tower at (2, 1), a hero at (2.3, 2) is 1 behind and
        // 0.3 aside, so he is hidden; at the same height as the tower he isn't.
        const float behind = hero.y - spot.y;
        return behind > 0 && behind < kBehind && std::abs(hero.x - spot.x) < kAside;
    });
}

// They wait on the road, in front of the last house, where no tower will hide them.
void BattleMap::AddHeroes(const MapLayout& data) {
    constexpr size_t kHeroes = 3;
    constexpr float kBetween = 0.95f, kStep = 0.05f;
    const std::vector<Vector2>& road = data.gates.at(0).road;
    auto& starts = HeroStartPositionManager::Instance().listStartPosition;
    // Walks back from the end of the first gate's road. With a length of 12 and data.heroes at 2
    // it tries 10 first: if that is free, the next try is 9.05, and if it is hidden, 9.95. A short
    // road can run out before there are three places.
    float way = LengthOf(road) - data.heroes;
    while (starts.size() < kHeroes && way > 0) {
        const Vector2 place = PointAt(road, way).place;
        const bool isHidden = WouldBeHidden(place, data);
        if (!isHidden) starts.push_back(Add("Hero", place));
        way -= isHidden ? kStep : kBetween;
    }
}

// The view begins a little higher where the screen's edge would cut what is built on the highest spots.
void BattleMap::ShowRoofs(const MapLayout& data) {
    constexpr float kTower = 1.85f;
    if (!CameraController::Existing()) return;
    PinchZoomFov& view = *CameraController::Instance().pinchZoomFov;
    // Needs at least one spot, as the maximum of an empty range is undefined.
    const float highest = std::ranges::max(data.spots, {}, &MapSpot::y).y;
    // With a view 10 high on a map 12 high and the highest spot at 4, 0.85 of the tower would be
    // cut off and the view can rise by up to 1, so it begins 0.85 higher. A spot at 4.5 would need
    // 1.35 and gets 1.
    const float hidden = highest + kTower - data.view.y / 2, room = (view.mapHeight - data.view.y) / 2;
    if (hidden > 0) view.BeginAt(std::min(hidden, room));
}

COMPONENT(BattleMap) { FIELDS(spotTemplate); }

}  // namespace varnholt
