// From the units of the tables to those of the battle.
#pragma once

#include "battle/GameData.h"

namespace varnholt {

constexpr float InUnits(float px) { return px / GameData::PIXEL_PER_UNIT; }
constexpr float InSeconds(float ms) { return ms / 1000; }
constexpr float AsPart(int percent) { return float(percent) / 100; }

}  // namespace varnholt
