/*
 * Sizes pictures, areas and texts to their contents and draws them into their boxes. Fit runs once
 * on placing; OnEnable signs up for more only where the box depends on the contents. Draw then
 * takes the box as it stands and multiplies the canvas's opacity into the alpha. Texts keep their
 * layout between calls, since measuring and drawing share it.
 */
#include "runtime/ui/Graphic.h"

#include <array>

#include "runtime/scene/Describe.h"

namespace runtime {

void Graphic::OnPlaced() {
    LayoutElement::OnPlaced();
    Fit();
}

// Most have a box of their own and need no look in every frame.
void Graphic::OnEnable() {
    if (Rectangle().FitsWidth() || Rectangle().FitsHeight()) LayoutElement::OnEnable();
}

static Color Faded(const Color& color, float opacity) {
    return {color.r, color.g, color.b, color.a * opacity};
}

// --- pictures -----------------------------------------------------------------------------------------------------

constexpr float kPixelsPerUnit = 100;

Vector2 Image::PreferredSize() const {
    const Rect box = sprite.Box();
    // A sprite box 0.64 wide gives 64 pixels at scale 1 and 128 at scale 2.
    return Vector2{box.width, box.height} * (kPixelsPerUnit * scale);
}

void Image::Fit() {
    // `fitted` starts empty, so an image without a sprite ends here, as does one whose sprite is
    // unchanged.
    if (sprite == fitted || !Rectangle().FitsWidth()) return;
    fitted = sprite;
    Rectangle().FitContents(PreferredSize());
    // Puts the pivot on the sprite's own origin: x = -0.2 with width 0.8 gives 0.25. An empty box
    // would divide by zero.
    if (const Rect box = sprite.Box(); box.width > 0 && box.height > 0)
        Rectangle().SetPivot({-box.x / box.width, -box.y / box.height});
}

void Image::Draw(Painter& painter, const Matrix& place, float opacity) {
    const Sprite& shown = overrideSprite ? overrideSprite : sprite;
    if (!shown || fill <= 0) return;
    const Color tint = Faded(color, opacity);
    Rect box = Rectangle().LocalRect();
    // The painter keeps this for whatever is drawn next, so there must be no return before it is
    // set back to 0 below.
    if (greyness > 0) painter.SetGreyness(greyness);
    if (fillFrom == FillFrom::Around && fill < 1) {
        painter.DrawRadial(shown, fill, box, place, tint);
    } else {
        // The part is in fractions of the box, from its lower left corner. A quarter from the
        // right has x = 0.75 and width 0.25; in a box from -100 to 100 that is 50 to 100. Around
        // comes here only when full and keeps the whole.
        Rect part{0, 0, 1, 1};
        if (fillFrom == FillFrom::Left || fillFrom == FillFrom::Right) part.width = Clamp01(fill);
        if (fillFrom == FillFrom::Bottom || fillFrom == FillFrom::Top) part.height = Clamp01(fill);
        if (fillFrom == FillFrom::Right) part.x = 1 - part.width;
        if (fillFrom == FillFrom::Top) part.y = 1 - part.height;
        box = {box.x + part.x * box.width, box.y + part.y * box.height, part.width * box.width,
               part.height * box.height};
        // `bar` goes before `cut`. Both get just the narrowed box, so their ends or borders are
        // fitted to what is filled; only the plain picture is also given the part.
        if (bar)
            painter.DrawBar(shown, box, place, tint);
        else if (cut > 0)
            painter.DrawNine(shown, box, cut, place, tint, scale);
        else
            painter.Draw(shown, box, place, tint, part);
    }
    if (greyness > 0) painter.SetGreyness(0);
}

void Area::Draw(Painter& painter, const Matrix& place, float opacity) {
    const Rect box = Rectangle().LocalRect();
    const float right = box.x + box.width, top = box.y + box.height;
    // In order around the edge; swapping two would make the outline cross itself.
    const Vector2 corners[] = {{box.x, box.y}, {right, box.y}, {right, top}, {box.x, top}};
    painter.DrawPolygon(corners, place, Faded(color, opacity));
}

constexpr auto NamesOf(FillFrom) {
    using Name = std::pair<std::string_view, FillFrom>;
    // A new FillFrom value needs its name here and its case in Image::Draw.
    return std::array{Name("left", FillFrom::Left), Name("right", FillFrom::Right),
                      Name("bottom", FillFrom::Bottom), Name("top", FillFrom::Top),
                      Name("around", FillFrom::Around)};
}

// --- texts --------------------------------------------------------------------------------------------------------

constexpr float kUnset = -1;

Text::Text() {
    taps = false;
    // No real colour has this alpha, so OnPlaced can tell an unset colour from one made invisible
    // with 0.
    color.a = kUnset;
}

void Text::OnPlaced() {
    if (color.a == kUnset) color = style.color;
    Graphic::OnPlaced();
    RectTransform& rect = Rectangle();
    // Where the box fits the text, it grows away from its point: with align.x = 1 the pivot is the
    // right edge and longer texts reach further left.
    rect.SetPivot({rect.FitsWidth() ? align.x : rect.pivot.x, rect.FitsHeight() ? align.y : rect.pivot.y});
}

void Text::Fit() { Rectangle().FitContents(PreferredSize()); }

Vector2 Text::PreferredSize() const { return Block().Size(); }

const TextBlock& Text::Block() const {
    const RectTransform& rect = Rectangle();
    TextStyle wanted = style;
    // The alpha stays out of the layout and is applied in Draw; otherwise each step of a fade
    // would lay the text out anew.
    wanted.color = Faded(color, 0);
    wanted.color.a = 1;
    wanted.align = align.x < 0.25f ? Align::Left : align.x > 0.75f ? Align::Right : Align::Center;
    wanted.width = rect.FitsWidth() ? widest : rect.Size().x;
    // A line may be higher than its box: that of a label is drawn as high as its capitals.
    wanted.height = !style.wrap || rect.FitsHeight() ? 0 : rect.Size().y;
    // Compares with the derived style, so a new box width or alignment counts as a change, too.
    if (text != shownText || wanted != shownStyle) {
        shownText = text;
        shownStyle = wanted;
        block = TextBlock(text, wanted);
    }
    return block;
}

void Text::Draw(Painter& painter, const Matrix& place, float opacity) {
    if (text.empty()) return;
    const TextBlock& laidOut = Block();
    const Rect box = Rectangle().LocalRect();
    const float height = laidOut.Size().y;
    // The y is the middle of the text: for a box from -50 to 50, height 40 and align.y = 1 it is
    // 30, which puts the text's top at 50.
    const Vector2 at{box.x + box.width * align.x, box.y + height / 2 + (box.height - height) * align.y};
    painter.DrawText(laidOut, place * Matrix{1, 0, 0, 1, at.x, at.y}, {1, 1, 1, color.a * opacity});
}

// --- data ---------------------------------------------------------------------------------------------------------

COMPONENT(Graphic) { FIELDS(color, taps); }
COMPONENT(Image, Graphic) { FIELDS(sprite, overrideSprite, cut, bar, scale, fill, fillFrom, greyness); }
COMPONENT(Area, Graphic) {}
COMPONENT(Text, Graphic) { FIELDS(text, style, align, widest); }

}  // namespace runtime
