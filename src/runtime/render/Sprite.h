// A picture ready to be drawn: a handle that is cheap to copy. Pictures are SVG files below Resources/Art.
// Their point (0,0) is the pivot; 200 of their units are one unit of the world, 2 one pixel of the interface.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Math.h"

namespace runtime {

struct Data;
struct SpritePart;
class Reading;
class Picture;

class Sprite {
public:
    Sprite() = default;
    // "hero_0/head", a name from Art/names.json such as "HeroesAvatar/avatar_hero_0", or a whole figure:
    // "hero_0". A missing picture is logged once and gives an empty sprite, which draws nothing.
    static Sprite Load(std::string_view path);
    static bool Exists(std::string_view path);
    // Pictures that the game makes itself, such as the ground of a map; Load finds them by that name, too.
    // The same name once more replaces the picture, also for those who have it already.
    static Sprite FromSvg(std::string_view name, std::string svg);
    static Sprite Compose(std::string_view name, std::span<const SpritePart> parts);

    explicit operator bool() const { return picture; }
    bool operator==(const Sprite&) const = default;
    // Where it lies around its pivot, in world units, y up.
    Rect Box() const;
    const std::string& Path() const;

    // Supplies whole figures, standing still: what Load puts together for a folder with a figure.txt.
    using FigureParts = std::vector<SpritePart> (*)(std::string_view figure);
    static inline FigureParts figureParts = nullptr;

private:
    friend class Painter;
    explicit Sprite(Picture* picture) : picture(picture) {}
    Picture* picture = nullptr;
};

// Parts are painted one over the other, each where Painter::Draw would put it.
struct SpritePart {
    Sprite sprite;
    Matrix place;
    float opacity = 1;
};

void ReadValue(const Data& data, Sprite& value, Reading& reading);

}  // namespace runtime
