#include "battle/PowerupItemData.h"

#include "data/MapRules.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

bool PowerupItemData::IsReachedLimitUse() const {
    return totalPowerupItemUsed >= MapRuleParameter::Instance().GetPowerupItemLimit();
}

COMPONENT(PowerupItemData) {}

}  // namespace varnholt
