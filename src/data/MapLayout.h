// What lies and stands on a battle map: Art/maps/map_<id>.json as it is written there, in world units
// around the middle.
#pragma once

#include <string>
#include <vector>

#include "runtime/base/Math.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

using namespace runtime;

// A picture or a figure on the ground.
struct MapThing {
    std::string name;  // of markers: "fisher", "boss"
    std::string picture, figure;
    float x = 0, y = 0, scale = 1;
    float rotation = 0;  // degrees, clockwise
    int flip = 0;
    int over = 0;    // a patch that lies on top of the roads
    int deep = 0;    // a patch that nobody can be sent into
    float spin = 0;  // degrees a second
    DESCRIBED_RECORD();
};

struct MapGate {
    std::string name, kind, picture;  // "gate_0"; "ground" or "air"
    float x = 0, y = 0, scale = 1;
    std::vector<Vector2> road;  // from the foot of the gate to the foot of the goal, its corners rounded
    bool IsAir() const { return kind == "air"; }
    DESCRIBED_RECORD();
};

struct MapSpot {  // where a tower can be built; soldiers gather at `rally` on the road
    float x = 0, y = 0;
    Vector2 rally;
    DESCRIBED_RECORD();
};

struct MapTunnel {  // in pairs: way in, way out
    float x = 0, y = 0, radius = 0.2f;
    DESCRIBED_RECORD();
};

struct MapRiver {
    std::vector<Vector2> points;  // rounded
    float width = 1;              // 0.5: a brook
    DESCRIBED_RECORD();
};

struct MapRoadLook {                   // instead of the theme's
    std::vector<std::string> colours;  // bank, edge, side, surface, rut
    std::vector<std::string> grit;     // pictures of pebbles
    DESCRIBED_RECORD();
};

struct MapLayout {
    int id = 0;
    std::string name, theme;  // "green", "desert", "snow"
    Vector2 view, ground;     // what a 16:9 screen shows, and how far the picture reaches
    float heroes = 2;         // so far before the goal the first of them waits
    std::vector<MapGate> gates;
    MapThing goal;
    std::vector<MapSpot> spots;  // best first
    std::vector<MapTunnel> tunnels;
    std::vector<MapRiver> rivers;
    std::vector<MapThing> bridges, patches, scenery, markers;
    MapRoadLook road;
    DESCRIBED_RECORD();

    // Read once and kept. Raises DataError.
    static const MapLayout& Load(int id);
};

}  // namespace varnholt
