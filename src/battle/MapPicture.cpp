/*
 * Builds the visible battle map from its MapLayout. Ground collects everything flat as a list of
 * sprite parts, with rivers and roads drawn as SVG strokes, and composes them into one sprite on
 * the ground layer. Place then makes a separate object for each standing thing and sorts it by its
 * height on the map. OnCreate runs both once, so the map number and the spots switch have to be
 * set before it.
 */
#include "battle/MapPicture.h"

#include <algorithm>
#include <random>

#include "data/Course.h"
#include "runtime/animation/Animator.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Format.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"

namespace varnholt {

namespace {

using Line = std::vector<Vector2>;

constexpr float kPixel = 0.01f;  // of the interface, in which widths and distances are given here

// --- the ground --------------------------------------------------------------------------------------------

// A road or river is stroked several times, each time narrower and in another colour.
struct Stroke {
    float width, down;  // pixels
    std::string colour, dashes;
};

std::string Strokes(const std::vector<Line>& lines, const std::vector<Stroke>& strokes) {
    // Points are written at 100 to a world unit and doubled here, which matches the 200 to a unit
    // of the viewBox in AddStrokes: x 1.5 becomes 150, then 300.
    std::string svg =
        "<g transform=\"scale(2)\" fill=\"none\" stroke-linejoin=\"round\" stroke-linecap=\"round\">";
    // Each stroke is drawn along all lines before the next begins. So crossing roads run into each
    // other, where line by line the bank of one would cut across the surface of another.
    for (const Stroke& stroke : strokes)
        for (const Line& line : lines) {
            svg += "<path transform=\"translate(0 " + ToText(stroke.down) + ")\" stroke=\"" + stroke.colour +
                   "\" stroke-width=\"" + ToText(stroke.width) + "\"";
            if (!stroke.dashes.empty()) svg += " stroke-dasharray=\"" + stroke.dashes + "\"";
            svg += " d=\"";
            // SVG counts y downwards and the map upwards, hence the minus. The first point is
            // known by its address, so a later point with the same coordinates doesn't start a new
            // path.
            for (const Vector2& point : line)
                svg += (&point == &line.front() ? "M" : "L") + ToText(point.x / kPixel) + " " +
                       ToText(-point.y / kPixel);
            svg += "\"/>";
        }
    return svg + "</g>";
}

// Collects all that lies flat, from below to above, and makes one picture of it.
class Ground {
public:
    // The order of these calls is the order of painting: what is added later covers what came
    // before. The map's origin is its middle, so a ground 20 wide starts at x -10, and with a view
    // 16 wide its picture is stretched by 1.25.
    explicit Ground(const MapLayout& map) : map(map), folder("map/" + map.theme + "/") {
        Add(folder + "ground", {map.ground.x / map.view.x, 0, 0, map.ground.y / map.view.y, -map.ground.x / 2,
                                map.ground.y / 2});
        AddPatches(false);
        for (const MapRiver& river : map.rivers) AddRiver(river);
        AddRoads();
        AddPatches(true);
        for (const MapThing& bridge : map.bridges) Add(bridge);
        Add("map/sunlight", {1, 0, 0, 1, -map.view.x / 2, map.view.y / 2}, 0.7f);
    }

    Sprite Picture() const { return Sprite::Compose("map/" + std::to_string(map.id), parts); }

private:
    void Add(const std::string& picture, const Matrix& place, float opacity = 1) {
        parts.push_back({Sprite::Load(picture), place, opacity});
    }

    // The mirror sign touches only the picture's own x axis, so a thing is flipped before it is
    // turned. Place gets the same with a negative x scale.
    void Add(const MapThing& thing) {
        const float c = std::cos(thing.rotation * kRadians) * thing.scale;
        const float s = std::sin(thing.rotation * kRadians) * thing.scale;
        const float side = thing.flip ? -1.f : 1.f;
        Add(thing.picture, {c * side, -s * side, s, c, thing.x, thing.y});
    }

    // Called once before the rivers and roads and once after them; each patch is added in just one
    // of the two passes.
    void AddPatches(bool over) {
        for (const MapThing& patch : map.patches)
            if ((patch.over != 0) == over) Add(patch);
    }

    void AddStrokes(const std::vector<Line>& lines, const std::vector<Stroke>& strokes) {
        const std::string size = ToText(map.ground.x * 200) + " " + ToText(map.ground.y * 200);
        const std::string corner = ToText(-map.ground.x * 100) + " " + ToText(-map.ground.y * 100);
        const std::string svg =
            "<svg viewBox=\"" + corner + " " + size + "\">" + Strokes(lines, strokes) + "</svg>";
        parts.push_back({Sprite::FromSvg("map/strokes" + std::to_string(parts.size()), svg), {}});
    }

    void AddRiver(const MapRiver& river) {
        const std::string bank = map.theme == "green"  ? "#5f8a3f"
                                 : map.theme == "snow" ? "#8fabc0"
                                                       : "#b07a3c";
        // The banks of a brook are as wide as those of a river.
        const float w = river.width;
        // Blends between a full river and a bare rim. At width 1 the two outer strokes are 128 and
        // 118 wide; at 0.5 they are 75 and 66, so the rim they leave shrinks only from 10 to 9.
        const auto width = [&](float of, float banks) { return of * w + banks * (1 - w); };
        AddStrokes({river.points}, {{width(128, 22), -3, bank, ""},
                                    {width(118, 14), 0, "#c9a86a", ""},
                                    {width(108, 7), 4, "#3d8fa8", ""},
                                    {98 * w, 6, "#58b4c4", ""},
                                    {60 * w, 6, "#74cad0", ""}});
        // Ripples lie at most 22 * 1.9 = 41.8 from the middle, inside the 49 that the stroke of 98
        // reaches. Both scale with the river's width.
        Scatter({river.points}, 0, {22 * w, 44, 0.9f}, {"map/green/ripple"}, 5);
    }

    void AddRoads() {
        std::vector<Line> roads;
        for (const MapGate& gate : map.gates)
            if (!gate.IsAir()) roads.push_back(gate.road);
        // The strokes below use indices 0 to 4, so a list of any other length gives way to the
        // theme's colours.
        const std::vector<std::string> colours =
            map.road.colours.size() == 5 ? map.road.colours : ThemeColours();
        // The last stroke covers the middle of the dashed one. Of the 46 only (46 - 38) / 2 = 4
        // pixels stay visible on either side, as two broken ruts.
        AddStrokes(roads, {{112, 3, colours[0], ""},
                           {101, 1, colours[1], ""},
                           {90, 2, colours[2], ""},
                           {70, 1, colours[3], ""},
                           {46, 1, colours[4], "70 26 40 50"},
                           {38, 1, colours[3], ""}});
        std::vector<std::string> grit = map.road.grit;
        if (grit.empty()) grit = {folder + "pebble", folder + "pebble2"};
        // Grit falls 16.8 to 39.2 pixels from the middle, on the road itself; tufts fall 47.4 to
        // 54.6 from it, along the bank, whose stroke ends at 56.
        for (size_t i = 0; i < roads.size(); ++i) {
            Scatter(roads, i, {28, 60, 0.4f}, grit, 7);
            Scatter(roads, i, {51, 20, 0.07f}, {folder + "tuft", folder + "tuft2"}, 3);
        }
    }

    std::vector<std::string> ThemeColours() const {  // bank, edge, side, surface, rut
        if (map.theme == "desert") return {"#c78747", "#a35a3c", "#f3d9ab", "#fdeccb", "#f0d5a8"};
        if (map.theme == "snow") return {"#a9c3d6", "#86706f", "#c6a78f", "#d6bca4", "#c6a890"};
        return {"#6f9a41", "#a9773f", "#e2bd7e", "#efd298", "#e2be82"};
    }

    struct Scattering {
        float side, step;  // pixels from the middle of the line, pixels from one picture to the next
        float spread;      // how much the first varies
    };
    // Small pictures on both sides along a line, so that it does not look ruled. Nothing grows on another
    // road, and a stretch that two share is planted once. A map always looks the same.
    void Scatter(const std::vector<Line>& lines, size_t which, const Scattering& how,
                 const std::vector<std::string>& pictures, unsigned seed) {
        // The standard fixes the numbers that mt19937 yields for a seed, and the remainders below
        // keep them alike everywhere, which the library's distributions don't promise. Adding,
        // dropping or moving a draw changes everything scattered after it.
        std::mt19937 random(seed + unsigned(which));
        const auto between = [&](float low, float high) {
            return low + (high - low) * float(random() % 1000) / 1000;
        };
        const Line& line = lines[which];
        // Counts pixels from the start of the present segment and is carried over the corners. If
        // it reaches 150 on a segment of 100, the next picture stands 50 into the following one,
        // so short segments don't upset the spacing.
        float next = how.step / 2;
        for (size_t i = 1; i < line.size(); ++i) {
            const float length = (line[i] - line[i - 1]).Length() / kPixel;
            // Two equal points give no direction to normalize. Nothing is taken from the carried
            // distance either.
            if (length < 0.01f) continue;
            const Vector2 along = (line[i] - line[i - 1]).Normalized(), aside{along.y, -along.x};
            for (; next < length; next += how.step * between(0.6f, 1.4f))
                for (const float side : {-1.f, 1.f}) {
                    if (random() % 10 < 4) continue;
                    const float distance = how.side * between(1 - how.spread, 1 + how.spread);
                    const float scale = between(0.7f, 1.1f);
                    const Vector2 middle = line[i - 1] + along * (next * kPixel);
                    const Vector2 at = middle + aside * (side * distance * kPixel);
                    // The first test is only for what lies beyond 45 pixels, such as tufts: they
                    // keep 44 from every road, their own included, as it may bend back towards
                    // them. The second finds stretches within 8 pixels of an earlier line, which
                    // has planted them already. Only earlier lines count, else both would leave
                    // the stretch bare.
                    bool taken = false;
                    for (size_t k = 0; k < lines.size() && !taken; ++k)
                        taken = (how.side > 45 && IsNear(lines[k], at, 44 * kPixel)) ||
                                (k < which && IsNear(lines[k], middle, 8 * kPixel));
                    if (taken) continue;
                    const float flip = random() % 2 ? 1.f : -1.f;
                    Add(pictures[random() % pictures.size()], {flip * scale, 0, 0, scale, at.x, at.y});
                }
            next -= length;
        }
    }

    // Only a reference, so the layout has to outlive this object. OnCreate uses it as a temporary
    // and keeps just the finished sprite.
    const MapLayout& map;
    const std::string folder;
    std::vector<SpritePart> parts;
};

}  // namespace

// --- what stands -------------------------------------------------------------------------------------------

// Trees sway and hens peck, if Maps/life says so; each keeps its own time.
static SceneObject& Make(const MapThing& thing, Transform& map) {
    // The part after the last slash. Without a slash rfind gives npos, and adding 1 wraps to 0, so
    // the whole name is kept.
    const std::string kind = thing.picture.substr(thing.picture.rfind('/') + 1);
    const SceneObject* living = kind.empty() ? nullptr : Template::Load("Maps/life").FindChild(kind);
    if (!living) return SceneObject::Create(kind, &map);
    SceneObject& made = SceneObject::Copy(*living, &map);
    // Speeds lie between 0.8 and 1.2 and depend on the position alone, so the same thing moves
    // alike each time the map is built.
    made.Ensure<Animator>().speed = 1 + 0.2f * std::sin(thing.x * 7 + thing.y * 13);
    return made;
}

SceneObject& MapPicture::Place(const MapThing& thing, int orderOffset) {
    SceneObject& placed = Make(thing, transform());
    placed.name = thing.name.empty() ? thing.picture : thing.name;
    placed.SetLocalPosition({thing.x, thing.y});
    placed.SetLocalScale({thing.flip ? -thing.scale : thing.scale, thing.scale, 1});
    placed.SetLocalAngles({0, 0, -thing.rotation});
    Renderer* shown = nullptr;
    if (thing.figure.empty()) {
        auto& sprite = placed.AddComponent<SpriteRenderer>();
        sprite.sprite = Sprite::Load(thing.picture);
        shown = &sprite;
    } else {
        auto& figure = placed.AddComponent<FigureRenderer>();
        figure.figure.SetFigure(&Figure::Load(thing.figure));
        placed.AddComponent<Animator>();
        shown = &figure;
    }
    // Lower on the map is in front: y -1.5 gives 150 and y 2 gives -200. An offset of -30
    // therefore sorts a thing as if it stood 0.3 units farther up.
    shown->sortingOrder = OrderAt(thing.y) + orderOffset;
    // Spin is in degrees per second: 90 makes a full turn in 4 seconds. Ending on the starting
    // angle at even speed hides the seam between loops. Zero has to be left out, as it is the
    // divisor.
    if (thing.spin != 0)
        Tween::Rotate(placed, -thing.rotation - std::copysign(360.f, thing.spin), 360 / std::abs(thing.spin))
            .SetEase(Ease::Linear)
            .SetLoops(-1);
    return placed;
}

void MapPicture::OnCreate() {
    const MapLayout& data = Data();
    auto& ground = object().AddComponent<SpriteRenderer>();
    ground.sprite = Ground(data).Picture();
    ground.sortingLayer = SortingLayer::Ground;

    // Whoever steps out of a gate or into the house is in front of it.
    constexpr int kBehindWalkers = -10;
    for (const MapGate& gate : data.gates)
        Place({gate.name, gate.picture, "", gate.x, gate.y, gate.scale}, kBehindWalkers);
    for (const MapThing& thing : data.scenery) Place(thing);
    // A marker with neither picture nor figure gets no object; its position can still be read from
    // Data().
    for (const MapThing& thing : data.markers)
        if (!thing.picture.empty() || !thing.figure.empty()) Place(thing);
    Place(data.goal, kBehindWalkers);
    // Flat on the ground, so whoever stands on one is in front of it.
    constexpr int kBehind = -30;
    if (spots)
        for (const MapSpot& spot : data.spots) Place({"spot", "map/spot", "", spot.x, spot.y}, kBehind);

    auto& rim = SceneObject::Create("Vignette", &transform()).AddComponent<ScreenCover>();
    rim.sprite = Sprite::Load("map/vignette");
    rim.SetAlpha(0.65f);
}

COMPONENT(MapPicture) { FIELDS(map, spots); }

}  // namespace varnholt
