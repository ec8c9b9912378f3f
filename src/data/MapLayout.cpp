/*
 * Reads a battle map from its JSON file, rounds the corners of its roads and rivers, and keeps the
 * result for later calls. The RECORD lists at the end name the fields that ReadValue can fill.
 */
#include "data/MapLayout.h"

#include <algorithm>
#include <map>

#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"

namespace varnholt {

// Straight pieces with round corners that begin `radius` before a point, or halfway to its neighbour.
static std::vector<Vector2> Rounded(const std::vector<Vector2>& corners, float radius) {
    // Each inner corner becomes a quadratic curve of 9 points, with the corner itself as its
    // control point.
    constexpr int kSteps = 8;
    std::vector<Vector2> line{corners.front()};
    const auto add = [&](Vector2 point) {  // where two corners meet there is one point, not two
        if ((point - line.back()).Length() > 0.001f) line.push_back(point);
    };
    for (size_t i = 1; i + 1 < corners.size(); ++i) {
        const Vector2 corner = corners[i], back = corners[i - 1] - corner, on = corners[i + 1] - corner;
        // Stopping halfway keeps neighbouring curves from overlapping: on a piece 1 long, a radius
        // of 0.6 is cut to 0.5.
        const Vector2 begin = corner + back.Normalized() * std::min(radius, back.Length() / 2);
        const Vector2 end = corner + on.Normalized() * std::min(radius, on.Length() / 2);
        for (int k = 0; k <= kSteps; ++k) {
            const float u = float(k) / kSteps, v = 1 - u;
            add(begin * (v * v) + corner * (2 * u * v) + end * (u * u));
        }
    }
    add(corners.back());
    return line;
}

// The check has to come first, because Rounded takes the first and last corner without asking.
static void Round(std::vector<Vector2>& line, float radius) {
    if (line.size() < 2) throw DataError("a road or river needs two points");
    line = Rounded(line, radius);
}

const MapLayout& MapLayout::Load(int id) {
    // References handed out stay valid, since a std::map does not move its entries when others are
    // added. A map that fails to load is not stored, so the next call reads it again.
    static std::map<int, MapLayout> all;
    if (const auto known = all.find(id); known != all.end()) return known->second;

    const std::string file = "Art/maps/map_" + std::to_string(id) + ".json";
    const Data data = Data::Parse(Resources::Text(file), file);
    // Only references need an object to start from, and a map has none.
    static SceneObject& nobody = Template::FromText("map", "{}");
    Reading reading(nobody);
    MapLayout map;
    try {
        ReadValue(data, map, reading);
        for (MapGate& gate : map.gates) Round(gate.road, 0.6f);
        for (MapRiver& river : map.rivers) Round(river.points, 0.9f);
        // Tunnels are listed as way in, way out, so an odd number leaves one without a partner.
        if (map.tunnels.size() % 2) throw DataError("a tunnel without its way out");
    } catch (const DataError& error) {
        throw DataError(file + ": " + error.what());
    }
    return all[id] = std::move(map);
}

RECORD(MapThing) { FIELDS(name, picture, figure, x, y, scale, rotation, flip, over, deep, spin); }

RECORD(MapGate) { FIELDS(name, kind, picture, x, y, scale, road); }

RECORD(MapSpot) { FIELDS(x, y, rally); }

RECORD(MapTunnel) { FIELDS(x, y, radius); }

RECORD(MapRiver) { FIELDS(points, width); }

RECORD(MapRoadLook) { FIELDS(colours, grit); }

RECORD(MapLayout) {
    FIELDS(id, name, theme, view, ground, heroes, gates, goal, spots, tunnels, rivers, bridges, patches,
           scenery, markers, road);
}

}  // namespace varnholt
