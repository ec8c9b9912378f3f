// Pictures and texts that stand in the world.
#pragma once

#include "runtime/render/Renderer.h"
#include "runtime/render/TextBlock.h"

namespace runtime {

class SpriteRenderer : public Renderer {
public:
    Sprite sprite;
    bool flipX = false, flipY = false;
    Vector2 size;        // stretched to that, in world units, around the same pivot; 0: as it was drawn
    float greyness = 0;  // 0 in colour, 1 grey
    Vector2
        scroll;  // how far the picture has run to the right and up, in parts of its size; it returns behind

    void SetSprite(const std::string& path) { sprite = Sprite::Load(path); }
    void SetAlpha(float alpha) { color.a = alpha; }
    void Draw(Painter& painter) override;
    Rect Bounds() const override;

private:
    void DrawScrolled(Painter& painter, const Matrix& place) const;
};

// Covers all that the camera sees: a fade, frost, the dark rim of a map. Without a picture it is one colour.
class ScreenCover : public Renderer {
public:
    Sprite sprite;

    ScreenCover() { sortingLayer = SortingLayer::Cover; }
    void SetAlpha(float alpha) { color.a = alpha; }
    void Draw(Painter& painter) override;
};

class WorldText : public Renderer {
public:
    std::string text;
    TextStyle style;  // in interface pixels, 100 of which are one unit

    void SetText(const std::string& newText) { text = newText; }
    void Draw(Painter& painter) override;
    Rect Bounds() const override;

private:
    TextBlock block;
    std::string shown;
};

}  // namespace runtime
