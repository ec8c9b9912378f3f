// What the player has earned, whatever it was for.
#pragma once

#include <vector>

#include "app/RewardItem.h"

namespace varnholt {

void GiveReward(const RewardItem& reward);  // gems or items; a hero joins through UnlockHero
void GiveAndShow(const std::vector<RewardItem>& rewards);

}  // namespace varnholt
