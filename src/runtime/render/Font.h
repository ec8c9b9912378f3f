// The letters of all languages: our own for Latin and Cyrillic, Droid Sans Fallback for Chinese, Japanese and
// Korean, Comfortaa for what neither has. The last two are fonts of the system.
// All measures are in capitals: 1 is the height of an H.
#pragma once

#include "runtime/render/Atlas.h"

namespace runtime::Font {

enum class Hand { Text, Title };

bool IsThere(char32_t letter);  // others are left out where they stand in a text
float Advance(char32_t letter, Hand hand);
// As it is when a capital is `capital` pixels high, with a rim of `rim` capitals around it.
const Atlas::Letter& Find(Atlas& atlas, char32_t letter, Hand hand, float capital, float rim);

}  // namespace runtime::Font
