// What a sprite points to: a picture as SVG text.
#pragma once

#include <string>
#include <string_view>

#include "runtime/base/Math.h"

struct SDL_Surface;

namespace runtime {

class Picture {
public:
    // Raises DataError if the text has no viewBox.
    Picture(std::string path, std::string svg);

    int id = 0;  // a new one for each text
    std::string path;
    Rect box;  // its viewBox: SVG units, y down, around the pivot

    const std::string& Text() const { return svg; }
    std::string_view Inside() const;  // all that stands within <svg ..> and </svg>
    // The part of the picture that lies in `area`, `width` x `height` pixels large; none if the text is no
    // SVG. May be called from several threads at once.
    SDL_Surface* Rasterise(const Rect& area, int width, int height) const;

private:
    std::string svg;
    size_t numbers = 0, numbersEnd = 0;  // of the viewBox, in the text
};

}  // namespace runtime
