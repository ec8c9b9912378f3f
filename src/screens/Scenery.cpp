/*
 * Draws still pictures and dotted trails, and enlarges a backdrop on wide screens. A picture's
 * line of data becomes a matrix once, when it is read, so drawing only multiplies it by the
 * element's own. A trail lays out its dots when it is enabled, raises the number shown from frame
 * to frame, and draws that many.
 */
#include "screens/Scenery.h"

#include <sstream>

#include "runtime/scene/Describe.h"

namespace varnholt {

constexpr float kWorldUnit = 100;  // in interface pixels

// "map/green/pine 490 512 0.6" gives the matrix {60, 0, 0, 60, -150, -152}: 490 - 640 across and
// 360 - 512 up. With "flip" the first 60 turns negative. Data that isn't text is read as an empty
// line and fails.
void ReadValue(const Data& data, PlacedPicture& value, Reading& reading) {
    std::istringstream line(data.IsText() ? data.text : "");
    std::string picture, side;
    float x = 0, y = 0, scale = 0;
    if (!(line >> picture >> x >> y >> scale))
        reading.Fail("expected \"picture x y size\", found " + data.ToText());
    line >> side;
    value.sprite = Sprite::Load(picture);
    const float size = scale * kWorldUnit;
    value.place = {side == "flip" ? -size : size, 0, 0, size, x - 640, 360 - y};
}

void Scenery::Draw(Painter& painter, const Matrix& place, float opacity) {
    const Color tint{color.r, color.g, color.b, color.a * opacity};
    for (const PlacedPicture& picture : pictures) painter.Draw(picture.sprite, place * picture.place, tint);
}

// --- the trail -------------------------------------------------------------------------------------------------

static Vector2 Toward(Vector2 from, Vector2 to, float distance) {
    // Half the way at most, so that the curves at two neighbouring corners can't overlap: with
    // places 60 apart, 40 becomes 30.
    const Vector2 way = to - from;
    return from + way * std::min(0.5f, distance / way.Length());
}

// From place to place, in a curve past each.
void Trail::Walk() {
    constexpr float kRounding = 40, kStep = 23, kLongest = 10'000;
    dots.clear();
    const auto placeAt = [this](size_t i) {
        return Vector2(transform().InverseTransformPoint(places[i]->Position()));
    };
    if (places.empty()) return;
    // Carried over from stretch to stretch, which keeps the dots evenly spaced round corners: a
    // first stretch of 50 gets dots at 23 and 46 and leaves 19. It stays above 0, so a stretch
    // without length gets no dot and divides nothing.
    float untilDot = kStep;
    Vector2 at = placeAt(0);
    const auto goTo = [&](Vector2 to) {
        const Vector2 way = to - at;
        const float length = std::min(way.Length(), kLongest);  // else a place far away would take all memory
        for (; untilDot <= length; untilDot += kStep) dots.push_back(at + way * (untilDot / length));
        untilDot -= length;
        at = to;
    };
    for (size_t i = 1; i < places.size(); ++i) {
        const Vector2 corner = placeAt(i);
        if (i + 1 == places.size()) {
            goTo(corner);
            break;
        }
        const Vector2 before = Toward(corner, placeAt(i - 1), kRounding),
                      after = Toward(corner, placeAt(i + 1), kRounding);
        // A quadratic curve pulled toward the corner. Its first point, t = 0, also brings the
        // straight stretch up to the curve.
        for (int part = 0; part <= 8; ++part) {
            const float t = float(part) / 8;
            goTo(before * ((1 - t) * (1 - t)) + corner * (2 * t * (1 - t)) + after * (t * t));
        }
    }
}

void Trail::OnEnable() {
    Graphic::OnEnable();
    Walk();
    shown = 0;
}

void Trail::OnFrame() {
    if (shown < float(dots.size())) shown += Clock::UnscaledDeltaTime() / secondsPerDot;
}

void Trail::Draw(Painter& painter, const Matrix& place, float opacity) {
    for (size_t i = 0; i < dots.size() && float(i) < shown; ++i)
        painter.Draw(dot, place * Matrix{kWorldUnit, 0, 0, kWorldUnit, dots[i].x, dots[i].y},
                     {1, 1, 1, color.a * opacity});
}

// --- screens of all widths ----------------------------------------------------------------------------------------

void Backdrop::Fit() {
    // A width of 1600 gives 1.25; 1280 or less stays at 1.
    const float scale = std::max(1.f, Ref(RectTransform::Above(object()))->Size().x / 1280);
    if (transform().LocalScale().x != scale) transform().SetLocalScale(scale);
}

COMPONENT(Scenery, Graphic) { FIELDS(pictures); }
COMPONENT(SceneryChoice, Scenery) { FIELDS(choices); }
COMPONENT(Trail, Graphic) { FIELDS(places, dot, secondsPerDot); }
COMPONENT(Backdrop) {}

}  // namespace varnholt
