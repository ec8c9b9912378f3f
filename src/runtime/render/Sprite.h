// A picture ready to be drawn: a handle that is cheap to copy. Pictures are SVG files below Resources/Art; their point
// (0,0) is the pivot, 200 of their units are one unit of the world, 2 are one pixel of the interface.
#pragma once

#include <string>
#include <string_view>

#include "runtime/base/Math.h"

namespace runtime {

struct Data;
class Reading;
class Picture;

class Sprite {
public:
    Sprite() = default;
    // "hero_0/head". A missing picture is logged once and gives an empty sprite, which draws nothing.
    static Sprite Load(std::string_view path);

    explicit operator bool() const { return picture; }
    bool operator==(const Sprite&) const = default;
    // Where it lies around its pivot, in world units, y up.
    Rect Box() const;
    const std::string& Path() const;

private:
    friend class Painter;
    const Picture* picture = nullptr;
};

void ReadValue(const Data& data, Sprite& value, Reading& reading);

}  // namespace runtime
