// From the units of the tables to those of the battle.
#pragma once

#include "battle/GameData.h"

namespace varnholt {

constexpr float InUnits(int px) { return float(px) / GameData::PIXEL_PER_UNIT; }
constexpr float InSeconds(int ms) { return float(ms) / 1000; }
constexpr float AsPart(int percent) { return float(percent) / 100; }

}  // namespace varnholt
