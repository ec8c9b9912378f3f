#include "runtime/render/SpriteRenderer.h"

#include "runtime/scene/Describe.h"

namespace runtime {

Rect SpriteRenderer::Bounds() const {
    Rect box = sprite.Box();
    const float x = size.x > 0 && box.width > 0 ? size.x / box.width : 1;
    const float y = size.y > 0 && box.height > 0 ? size.y / box.height : 1;
    return {box.x * x, box.y * y, box.width * x, box.height * y};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite) return;
    const Matrix flip{flipX ? -1.f : 1.f, 0, 0, flipY ? -1.f : 1.f, 0, 0};
    if (greyness > 0) painter.SetGreyness(greyness);
    painter.Draw(sprite, Bounds(), transform().LocalToWorld() * flip, color);
    if (greyness > 0) painter.SetGreyness(0);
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
    if (text != shown) {
        shown = text;
        block = TextBlock(text, style);
    }
    painter.DrawText(block, transform().LocalToWorld() * Matrix{0.01f, 0, 0, 0.01f, 0, 0}, color);
}

Rect WorldText::Bounds() const {
    const Vector2 size = TextBlock(text, style).Size() / 100;
    const float left = style.align == Align::Left ? 0 : style.align == Align::Center ? -size.x / 2 : -size.x;
    return {left, -size.y / 2, size.x, size.y};
}

COMPONENT(SpriteRenderer, Renderer) {
    Field("sprite", &Self::sprite);
    Field("flipX", &Self::flipX);
    Field("flipY", &Self::flipY);
    Field("size", &Self::size);
    Field("greyness", &Self::greyness);
    Call("SetSprite", &Self::SetSprite);
    Call("SetAlpha", &Self::SetAlpha);
}
COMPONENT(ScreenCover, Renderer) {
    Field("sprite", &Self::sprite);
    Call("SetAlpha", &Self::SetAlpha);
}
COMPONENT(WorldText, Renderer) {
    Field("text", &Self::text);
    Field("style", &Self::style);
    Call("SetText", &Self::SetText);
}

}  // namespace runtime
