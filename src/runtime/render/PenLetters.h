// The game's own letters, drawn as strokes of a pen: Art/font/letters.txt. They can have any weight and any rim.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Math.h"

struct SDL_Surface;

namespace runtime {

struct PenLetter {
    struct Stroke {
        std::string path;
        Vector2 at;
        float weight = 1;  // a part of the whole letter's
    };
    float width = 0;  // the capital is 100 high
    std::vector<Stroke> strokes;

    static const PenLetter* Find(char32_t letter);

    // In white. A capital of this weight becomes `capital` pixels high; the rim, given like the weight, is added.
    // `corner` is the upper left one, in pixels from the point on the baseline where the letter begins.
    SDL_Surface* Draw(float weight, float rim, int capital, Vector2& corner) const;
};

// Takes the first letter off an UTF-8 text; what cannot be read becomes U+FFFD.
char32_t NextLetter(std::string_view& text);
char32_t Capital(char32_t letter);

}  // namespace runtime
