/*
 * Reads a map from its JSON file when it is first asked for and keeps it for the rest of the run.
 * The RECORD tables at the end tie the keys of the file to fields. After reading, the corner
 * points of roads and rivers are replaced by rounded lines, so users of the map get many more
 * points than the file holds. Faults in the values come out as a DataError with the file's name in
 * front.
 */
#include "runtime/animation/MapData.h"

#include <algorithm>
#include <map>

#include "runtime/resources/Resources.h"
#include "runtime/scene/Template.h"

namespace runtime {

// Straight pieces with round corners that begin `radius` before a point, or halfway to its neighbour.
static std::vector<Vector2> Rounded(const std::vector<Vector2>& corners, float radius) {
    constexpr int kSteps = 8;
    std::vector<Vector2> line{corners.front()};
    const auto add = [&](Vector2 point) {  // where two corners meet there is one point, not two
        if ((point - line.back()).Length() > 0.001f) line.push_back(point);
    };
    // The first and last points have no corner to round, so a line of two points stays straight.
    for (size_t i = 1; i + 1 < corners.size(); ++i) {
        const Vector2 corner = corners[i], back = corners[i - 1] - corner, on = corners[i + 1] - corner;
        // Half the way to the neighbour is the limit, so that the curves of two adjacent corners
        // cannot overlap. With radius 0.6 and corners 1 apart, each curve takes 0.5 and they meet
        // in the middle.
        const Vector2 begin = corner + back.Normalized() * std::min(radius, back.Length() / 2);
        const Vector2 end = corner + on.Normalized() * std::min(radius, on.Length() / 2);
        for (int k = 0; k <= kSteps; ++k) {
            const float u = float(k) / kSteps, v = 1 - u;
            // A quadratic Bezier curve with the corner as its control point. Halfway, at u = 0.5,
            // the weights are 0.25, 0.5 and 0.25, so the line cuts inside the corner and does not
            // touch it.
            add(begin * (v * v) + corner * (2 * u * v) + end * (u * u));
        }
    }
    add(corners.back());
    return line;
}

static void Round(std::vector<Vector2>& line, float radius) {
    // This has to come before the rounding, which reads the first and last point and must not get
    // an empty list.
    if (line.size() < 2) throw DataError("a road or river needs two points");
    line = Rounded(line, radius);
}

const MapData& MapData::Load(int id) {
    static std::map<int, MapData> all;
    if (const auto known = all.find(id); known != all.end()) return known->second;

    const std::string file = "Art/maps/map_" + std::to_string(id) + ".json";
    const Data data = Data::Parse(Resources::Text(file), file);
    // Only references need an object to start from, and a map has none.
    static SceneObject& nobody = Template::FromText("map", "{}");
    Reading reading(nobody);
    MapData map;
    try {
        ReadValue(data, map, reading);
        for (MapGate& gate : map.gates) Round(gate.road, 0.6f);
        for (MapRiver& river : map.rivers) Round(river.points, 0.9f);
        // Tunnel mouths belong together in pairs, so an odd number means that one has no partner.
        if (map.tunnels.size() % 2) throw DataError("a tunnel without its way out");
    } catch (const DataError& error) {
        throw DataError(file + ": " + error.what());
    }
    // A map gets into the table only after all checks; if one throws, the next call reads the file
    // again. Entries of a std::map stay where they are when others are added, so references given
    // out earlier remain valid.
    return all[id] = std::move(map);
}

RECORD(MapThing) {
    Field("name", &Self::name);
    Field("picture", &Self::picture);
    Field("figure", &Self::figure);
    Field("x", &Self::x);
    Field("y", &Self::y);
    Field("scale", &Self::scale);
    Field("rotation", &Self::rotation);
    Field("flip", &Self::flip);
    Field("over", &Self::over);
    Field("spin", &Self::spin);
}

RECORD(MapGate) {
    Field("name", &Self::name);
    Field("kind", &Self::kind);
    Field("picture", &Self::picture);
    Field("x", &Self::x);
    Field("y", &Self::y);
    Field("scale", &Self::scale);
    Field("road", &Self::road);
}

RECORD(MapSpot) {
    Field("x", &Self::x);
    Field("y", &Self::y);
    Field("rally", &Self::rally);
}

RECORD(MapTunnel) {
    Field("x", &Self::x);
    Field("y", &Self::y);
    Field("radius", &Self::radius);
}

RECORD(MapRiver) {
    Field("points", &Self::points);
    Field("width", &Self::width);
}

RECORD(MapRoadLook) {
    Field("colours", &Self::colours);
    Field("grit", &Self::grit);
}

RECORD(MapData) {
    Field("id", &Self::id);
    Field("name", &Self::name);
    Field("theme", &Self::theme);
    Field("view", &Self::view);
    Field("ground", &Self::ground);
    Field("gates", &Self::gates);
    Field("goal", &Self::goal);
    Field("spots", &Self::spots);
    Field("tunnels", &Self::tunnels);
    Field("rivers", &Self::rivers);
    Field("bridges", &Self::bridges);
    Field("patches", &Self::patches);
    Field("scenery", &Self::scenery);
    Field("markers", &Self::markers);
    Field("road", &Self::road);
}

}  // namespace runtime
