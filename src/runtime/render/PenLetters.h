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

    // In white. A capital of this `weight` becomes `capital` pixels high, without the `rim`, which is given in units like the
    // weight. `corner` is where the upper left corner lies, in pixels from the point on the baseline where the letter begins.
    SDL_Surface* Draw(float weight, float rim, int capital, Vector2& corner) const;
};

char32_t NextLetter(
    std::string_view& text);  // takes it off an UTF-8 text; what cannot be read becomes U+FFFD
char32_t Capital(char32_t letter);

}  // namespace runtime
