// A text laid out: wrapped, aligned and with markup, ready to be drawn. Layout is done when it is made, so
// keep it and make a new one only when the text or its style changes. Markup: <color=#rrggbb>, <color=lime>,
// <size=120%>, each with its end </color>, </size>, and <sprite=N>.
#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "runtime/base/Math.h"

namespace runtime {

struct Data;
class Field;
class Reading;

enum class Align { Left, Center, Right };
constexpr auto NamesOf(Align) {
    using Name = std::pair<std::string_view, Align>;
    return std::array{Name("Left", Align::Left), Name("Center", Align::Center), Name("Right", Align::Right)};
}

struct TextStyle {
    float size = 17;  // height of a capital letter, in interface pixels
    Color color;
    Align align = Align::Center;
    float width = 0, height = 0;  // of the box in interface pixels; 0: as needed
    bool wrap = true;             // at the box's width
    float smallest = 0.7f;        // how far it may shrink to fit into the box
    float lineHeight = 1.65f;     // from line to line, in capitals
    bool title = false;           // heavy capitals with a rim
    float outline = 0;            // in interface pixels
    Color outlineColor{0.231f, 0.137f, 0.208f, 1};
    bool markup = true;  // off for texts from outside, such as other players' names

    bool operator==(const TextStyle&) const = default;
    static const std::vector<std::unique_ptr<Field>>& DescribedFields();  // so that data can set it
};
// The looks of the house have names, and stand in UI/styles.json: "label", or {"like": "label", "size": 20}.
void ReadValue(const Data& data, TextStyle& value, Reading& reading);

class TextBlock {
public:
    TextBlock();
    TextBlock(std::string_view text, const TextStyle& style);
    ~TextBlock();
    TextBlock(TextBlock&&) noexcept;
    TextBlock& operator=(TextBlock&&) noexcept;

    Vector2 Size() const;  // of what is written, in interface pixels

    struct Layout;

private:
    friend class Painter;
    std::unique_ptr<Layout> layout;
};

}  // namespace runtime
