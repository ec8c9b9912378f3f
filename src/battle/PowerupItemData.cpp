/*
 * Takes the uses counted so far from the map rules' limit, never below zero: limit 3, 5 used,
 * gives 0.
 */
#include "battle/PowerupItemData.h"

#include "data/MapRules.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

int PowerupItemData::Left() const {
    return std::max(0, MapRuleParameter::Instance().GetPowerupItemLimit() - totalPowerupItemUsed);
}

COMPONENT(PowerupItemData) {}

}  // namespace varnholt
