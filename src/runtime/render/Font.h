// The letters of all languages: Comfortaa for Latin, Vietnamese and Cyrillic, Droid Sans Fallback for
// Chinese, Japanese and Korean. Both are fonts of the system. All measures are in capitals: 1 is the height
// of an H.
#pragma once

#include "runtime/base/Math.h"
#include "runtime/render/Atlas.h"

namespace runtime::Font {

float Advance(char32_t letter);
float Kerning(char32_t left, char32_t right);  // usually 0

// A letter as it is when an H is `capital` pixels high, with a rim of `rim` pixels around it.
const Atlas::Letter& Find(Atlas& atlas, char32_t letter, float capital, int rim);

}  // namespace runtime::Font
