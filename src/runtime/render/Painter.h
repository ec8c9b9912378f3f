// What draws itself gets a painter for the frame. It collects triangles and sends them out in few calls, as
// long as their pictures lie on the same atlas page. `place` leads from the drawing's own units to the world,
// y up.
#pragma once

#include <memory>
#include <span>

#include "runtime/render/Sprite.h"

namespace runtime {

class TextBlock;

class Painter {
public:
    // At its own size: pivot at the origin, in world units.
    void Draw(const Sprite& sprite, const Matrix& place, Color tint = {});
    // Stretched over `box`. Of a filling image only a part is shown, as fractions from its lower left corner.
    void Draw(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint = {},
              const Rect& part = {0, 0, 1, 1});
    // A clockwise cover such as a cooldown: `fill` from 0 to 1, starting at the top.
    void DrawRadial(const Sprite& sprite, float fill, const Rect& box, const Matrix& place, Color tint = {});

    // These three measure in interface pixels. In a canvas that is what all have; elsewhere 100 of them are
    // one unit. Stretched over `box`, but the borders, `cut` SVG units wide, keep their shape; `scale`
    // enlarges them.
    void DrawNine(const Sprite& sprite, const Rect& box, float cut, const Matrix& place, Color tint = {},
                  float scale = 1);
    // A bar: its round ends keep their shape whatever its height.
    void DrawBar(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint = {});
    // The origin is the middle of the text's height and its left edge, middle or right edge, as it is
    // aligned.
    void DrawText(const TextBlock& text, const Matrix& place, Color tint = {});

    void DrawLine(Vector2 from, Vector2 to, float width, const Matrix& place, Color color);
    void DrawPolygon(std::span<const Vector2> points, const Matrix& place, Color color);  // convex

    // Grey pictures: 0 leaves the colours, 1 takes them away. Stays until it is set again.
    void SetGreyness(float amount);
    // Nothing outside of `box` is painted until EndClip. Clips may lie inside one another.
    void BeginClip(const Rect& box, const Matrix& place);
    void EndClip();

    const Rect& View() const;  // what the camera sees, in world units

private:
    friend class Screen;
};

}  // namespace runtime
