// What the player has earned, whatever it was for.
#pragma once

#include "app/RewardItem.h"

namespace varnholt {

void GiveReward(const RewardItem& reward);  // gems or items

}  // namespace varnholt
