/*
 * Turns pictures, screen covers and texts into calls on the Painter. Draw and Bounds share the
 * same local box, and Draw then places it with the transform; a cover takes the camera's view
 * instead. A scrolled picture is painted as four pieces that wrap around within that box.
 */
#include "runtime/render/SpriteRenderer.h"

#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"

namespace runtime {

Rect SpriteRenderer::Bounds() const {
    Rect box = sprite.Box();
    // An axis without a size keeps the scale 1. The box's corner is scaled too, so the pivot stays
    // put: a box from -1, 2 wide, with size.x 4 becomes one from -2, 4 wide.
    const float x = size.x > 0 && box.width > 0 ? size.x / box.width : 1;
    const float y = size.y > 0 && box.height > 0 ? size.y / box.height : 1;
    return {box.x * x, box.y * y, box.width * x, box.height * y};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite) return;
    const Matrix flip{flipX ? -1.f : 1.f, 0, 0, flipY ? -1.f : 1.f, 0, 0};
    if (greyness > 0) painter.SetGreyness(greyness);
    // The flip comes first, in local space, so the picture is mirrored about its own pivot
    // wherever the transform puts it.
    const Matrix place = transform().LocalToWorld() * flip;
    if (scroll == Vector2{})
        painter.Draw(sprite, Bounds(), place, color);
    else
        DrawScrolled(painter, place);
    if (greyness > 0) painter.SetGreyness(0);
}

void SpriteRenderer::DrawScrolled(Painter& painter, const Matrix& place) const {
    // Its soft rim, a pixel wide, would show as a line where its ends meet. It is drawn larger by that, and cut off.
    const Rect box = Bounds();
    const float rim = painter.View().height / float(Screen::Height());
    const Rect whole{box.x - rim, box.y - rim, box.width + 2 * rim, box.height + 2 * rim};
    const Vector2 first{rim / whole.width, rim / whole.height};
    const Vector2 all{box.width / whole.width, box.height / whole.height};
    // What has moved on, and what has left and returns; the same from bottom to top.
    struct Piece {
        float from, size, shift;
    };
    // Expects scroll between 0 and 1. At scroll.x 0.25 the left 0.75 moves right by 0.25, and the
    // last 0.25 moves by -0.75 to fill the gap at the left.
    const Piece columns[] = {{0, 1 - scroll.x, scroll.x}, {1 - scroll.x, scroll.x, scroll.x - 1}};
    const Piece rows[] = {{0, 1 - scroll.y, scroll.y}, {1 - scroll.y, scroll.y, scroll.y - 1}};
    for (const Piece& column : columns)
        for (const Piece& row : rows)
            painter.Draw(sprite, whole,
                         place * Matrix{1, 0, 0, 1, column.shift * box.width, row.shift * box.height}, color,
                         {first.x + column.from * all.x, first.y + row.from * all.y, column.size * all.x,
                          row.size * all.y});
}

void ScreenCover::Draw(Painter& painter) {
    const Rect& view = painter.View();
    if (sprite) return painter.Draw(sprite, view, {}, color);
    const Vector2 corners[] = {{view.x, view.y},
                               {view.x + view.width, view.y},
                               {view.x + view.width, view.y + view.height},
                               {view.x, view.y + view.height}};
    painter.DrawPolygon(corners, {}, color);
}

void WorldText::Draw(Painter& painter) {
    // Layout is costly, so the block is kept until the text differs from the one last laid out.
    if (text != shown) {
        shown = text;
        block = TextBlock(text, style);
    }
    painter.DrawText(block, transform().LocalToWorld() * Matrix{0.01f, 0, 0, 0.01f, 0, 0}, color);
}

Rect WorldText::Bounds() const {
    // Measured afresh, so the size is right even before the first Draw. A centred text of 200 by
    // 50 pixels gives {-1, -0.25, 2, 0.5}.
    const Vector2 size = TextBlock(text, style).Size() / 100;
    const float left = style.align == Align::Left ? 0 : style.align == Align::Center ? -size.x / 2 : -size.x;
    return {left, -size.y / 2, size.x, size.y};
}

COMPONENT(SpriteRenderer, Renderer) {
    FIELDS(sprite, flipX, flipY, size, greyness, scroll);
    CALLS(SetSprite, SetAlpha);
}
COMPONENT(ScreenCover, Renderer) {
    FIELDS(sprite);
    CALLS(SetAlpha);
}
COMPONENT(WorldText, Renderer) {
    FIELDS(text, style);
    CALLS(SetText);
}

}  // namespace runtime
