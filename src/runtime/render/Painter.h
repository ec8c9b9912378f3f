// What draws itself gets a painter for the frame. It collects triangles and sends them out in few calls, as long as
// their pictures lie on the same atlas page. `place` leads from the drawing's own units (world units, y up) to the world.
#pragma once

#include <span>

#include "runtime/render/Sprite.h"

namespace runtime {

class TextBlock;

class Painter {
public:
    void Draw(const Sprite& sprite, const Matrix& place, Color tint = {});
    // Stretches the sprite over `box`. Its borders, `cut` SVG units wide, keep their shape; `scale` enlarges them.
    void DrawNine(const Sprite& sprite, const Rect& box, float cut, float scale, const Matrix& place, Color tint = {});
    // Only the part that a filling image shows: both as fractions of the sprite's box, from its lower left corner.
    void DrawPart(const Sprite& sprite, const Rect& part, const Rect& box, const Matrix& place, Color tint = {});
    // A clockwise cover such as a cooldown: `fill` from 0 to 1, starting at the top.
    void DrawRadial(const Sprite& sprite, float fill, const Rect& box, const Matrix& place, Color tint = {});
    void DrawText(const TextBlock& text, const Matrix& place, Color tint = {});
    void DrawLine(Vector2 from, Vector2 to, float width, Color color);
    void DrawPolygon(std::span<const Vector2> points, const Matrix& place, Color color);  // convex

    // Grey pictures: 0 leaves the colours, 1 takes them away. Stays until it is set again.
    void SetGreyness(float amount);
    // Nothing outside of `box` is painted until EndClip. Clips may lie inside one another.
    void BeginClip(const Rect& box, const Matrix& place);
    void EndClip();
};

}  // namespace runtime
