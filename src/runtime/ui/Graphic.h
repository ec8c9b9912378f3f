// What interface elements show. A canvas draws them in the order of its tree, parents before children.
#pragma once

#include <string>

#include "runtime/render/Painter.h"
#include "runtime/render/TextBlock.h"
#include "runtime/ui/Layout.h"

namespace runtime {

class Graphic : public LayoutElement {
public:
    Color color;
    bool taps = true;  // off: fingers reach what lies below

    // `place` leads from interface pixels around the pivot to the world.
    virtual void Draw(Painter& painter, const Matrix& place, float opacity) = 0;

protected:
    void OnPlaced() override;
    void OnEnable() override;
};

// Which part of a picture is there when it is filled partly: from a side, or clockwise around its middle.
enum class FillFrom { Left, Right, Bottom, Top, Around };

class Image : public Graphic {
public:
    Sprite sprite;
    Sprite overrideSprite;  // shown instead while it is set
    float cut = 0;          // borders that keep their shape when it is stretched, in SVG units
    bool bar = false;       // its round ends keep their shape
    float scale = 1;        // of the borders, and of the picture at its own size
    float fill = 1;
    FillFrom fillFrom = FillFrom::Left;
    float greyness = 0;

    Vector2 PreferredSize() const override;
    void Draw(Painter& painter, const Matrix& place, float opacity) override;

protected:
    void Fit() override;

private:
    Sprite fitted;
};

// Its box in its colour: for large areas, which would need large pictures.
class Area : public Graphic {
public:
    Vector2 PreferredSize() const override { return {}; }
    void Draw(Painter& painter, const Matrix& place, float opacity) override;
};

class Text : public Graphic {
public:
    std::string text;
    TextStyle style;
    Spot align;        // in its box. A text without a box stands there at its point
    float widest = 0;  // without a box: it shrinks to be no wider

    Text();
    Vector2 PreferredSize() const override;
    void Draw(Painter& painter, const Matrix& place, float opacity) override;

protected:
    void OnPlaced() override;
    void Fit() override;

private:
    const TextBlock& Block() const;  // laid out anew after a change of text, style or box

    mutable TextBlock block;
    mutable std::string shownText;
    mutable TextStyle shownStyle;
};

}  // namespace runtime
