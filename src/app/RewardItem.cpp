#include "app/RewardItem.h"

#include "runtime/base/Format.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::GameTools {

void SetRewardSprite(const RewardItem& reward, Image& image) {
    static constexpr std::string_view paths[] = {"gem", "life", "money", "hero_{0}", "pw_{0}"};
    const std::string path =
        reward.rewardType == RewardType::League
            ? Format("LuckyChest/Items/h{0}", reward.itemID + 1)
            : "LuckyChest/Items/lucky_item_" + Format(paths[int(reward.rewardType)], reward.itemID);
    image.sprite = Sprite::Load(path);
}

}  // namespace varnholt::GameTools
