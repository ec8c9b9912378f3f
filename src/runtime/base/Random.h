// The one source of random numbers. A test sets the seed and gets the same battle every time.
#pragma once

#include "runtime/base/Math.h"

namespace runtime::Random {

void Seed(unsigned seed);
int Range(int low, int high);        // low to high - 1; low when both are equal
float Range(float low, float high);  // both ends included
Vector2 InsideUnitCircle();          // evenly by area
inline bool Percent(int chance) { return Range(0, 100) < chance; }

// The same as Range for what is only seen or heard: that must not change what happens.
int ForLooks(int low, int high);
float ForLooks(float low, float high);

}  // namespace runtime::Random
