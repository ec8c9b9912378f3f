#pragma once

#include "app/Sheets.h"

namespace runtime {
class Image;
}

namespace varnholt {

// One reward as it is granted and shown.
struct RewardItem {
    RewardType rewardType = RewardType::Gem;
    int itemID = 0;  // of the hero, the power-up item or the league
    int value = 0;   // how many
    bool isDisplayQuantity = false;

    RewardItem() = default;
    RewardItem(RewardType type, int quantity, bool isDisplayQuantity)
        : RewardItem(type, 0, quantity, isDisplayQuantity) {}
    RewardItem(RewardType type, int itemID, int quantity, bool isDisplayQuantity)
        : rewardType(type), itemID(itemID), value(quantity), isDisplayQuantity(isDisplayQuantity) {}
    bool operator==(const RewardItem&) const = default;
};

namespace GameTools {
void SetRewardSprite(const RewardItem& reward, runtime::Image& image);
}

}  // namespace varnholt
