/*
 * Hands lines to the painter as points with width and colour, or as a chain of sprites. A trail
 * collects the places of its object after each frame, ages them and drops the old ones, then draws
 * them like a line.
 */
#include "runtime/render/LineRenderer.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

namespace runtime {

void LineRenderer::Draw(Painter& painter) {
    const Matrix place = inWorld ? Matrix{} : transform().LocalToWorld();
    if (!pieces.empty()) return DrawPieces(painter, place);
    line.clear();
    for (size_t i = 0; i < points.size(); ++i) {
        // A single point would divide by zero.
        const float way = points.size() > 1 ? float(i) / float(points.size() - 1) : 0;
        line.push_back({points[i], Lerp(startWidth, endWidth, way), color});
    }
    painter.DrawLine(line, place);
}

void LineRenderer::DrawPieces(Painter& painter, const Matrix& place) const {
    const int change = int(Clock::Time() * double(flicker));
    // The first piece sets the length for all.
    const Rect box = pieces.front().Box();
    const float length = box.x + box.width;  // from its pivot to its right end
    if (length <= 0) return;
    for (size_t i = 1; i < points.size(); ++i) {
        const Vector2 from = points[i - 1], way = points[i] - from;
        // A stretch of 2.6 with pieces 1 long takes 3, each squeezed to 0.87. Their thickness is
        // unchanged, since `up` has length 1.
        const int count = std::max(1, int(std::lround(way.Length() / length)));
        const Vector2 along = way / float(count), up = Vector2{-way.y, way.x}.Normalized();
        for (int k = 0; k < count; ++k) {
            const Vector2 at = from + along * float(k), right = along / length;
            // Two of every four pieces are mirrored across the line, and this pattern moves along
            // with the flicker.
            const float side = (k + change) % 4 < 2 ? 1.f : -1.f;
            painter.Draw(pieces[size_t(k + change) % pieces.size()],
                         place * Matrix{right.x, right.y, up.x * side, up.y * side, at.x, at.y}, color);
        }
    }
}

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    // Otherwise a ribbon would stretch from where the object was last shown.
    Clear();
}

void TrailRenderer::OnLateFrame() {
    constexpr float kStep = 0.05f;
    for (Step& step : trail) step.age += Clock::DeltaTime();
    // Ages fall towards the end, so the first one young enough ends the part to erase.
    const auto alive =
        std::find_if(trail.begin(), trail.end(), [&](const Step& step) { return step.age < lifetime; });
    trail.erase(trail.begin(), alive);
    const Vector2 here = transform().Position();
    if (trail.empty() || Distance(trail.back().at, here) >= kStep) trail.push_back({here, 0});
}

void TrailRenderer::Draw(Painter& painter) {
    line.clear();
    const auto add = [&](Vector2 at, float age) {
        const float way = Clamp01(age / lifetime);
        line.push_back(
            {at, Lerp(startWidth, endWidth, way), {color.r, color.g, color.b, color.a * (1 - way)}});
    };
    for (const Step& step : trail) add(step.at, step.age);
    // Joins the ribbon to the object, which may have moved less than a step since the last entry.
    add(transform().Position(), 0);
    painter.DrawLine(line, {});
}

COMPONENT(LineRenderer, Renderer) { FIELDS(points, inWorld, startWidth, endWidth, pieces, flicker); }
COMPONENT(TrailRenderer, Renderer) {
    FIELDS(lifetime, startWidth, endWidth);
    CALLS(Clear);
}

}  // namespace runtime
