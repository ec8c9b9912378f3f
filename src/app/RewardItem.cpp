/*
 * Picks the picture for a reward by its type and ID, and scales it to suit the frame that its
 * parent may have.
 */
#include "app/RewardItem.h"

#include "runtime/base/Format.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::GameTools {

void SetRewardSprite(const RewardItem& reward, Image& image) {
    // Pictures are drawn in different sizes; in a round frame all of them fill it.
    static constexpr struct {
        std::string_view path;
        float scale;
    } kinds[] = {{"lucky_item_gem", 0.88f},  {"lucky_item_life", 0.88f},   {"lucky_item_money", 0.88f},
                 {"lucky_item_hero_{0}", 1}, {"lucky_item_pw_{0}", 0.57f}, {"h{0}", 0.58f}};
    // The type's number is the index, so the rows must keep the order of RewardType.
    const auto& kind = kinds[int(reward.rewardType)];
    // League pictures count from 1: itemID 2 loads "LuckyChest/Items/h3".
    const int id = reward.itemID + (reward.rewardType == RewardType::League);
    image.sprite = Sprite::Load(Format(Format("LuckyChest/Items/{0}", kind.path), id));
    const Transform* parent = image.transform().Parent();
    const Image* frame = parent ? parent->object().GetComponent<Image>() : nullptr;
    image.scale = (frame ? frame->scale : 1) * kind.scale;
}

}  // namespace varnholt::GameTools
