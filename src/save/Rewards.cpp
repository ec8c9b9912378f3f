/*
 * Books rewards in the stores of currencies and power-up items, and for a whole list opens the
 * popup afterwards.
 */
#include "save/Rewards.h"

#include "app/LifetimeCanvas.h"
#include "save/Currencies.h"

namespace varnholt {

void GiveReward(const RewardItem& reward) {
    if (reward.rewardType == RewardType::Gem)
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(reward.value, true);
    if (reward.rewardType == RewardType::Item)
        ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(reward.itemID, reward.value);
}

void GiveAndShow(const std::vector<RewardItem>& rewards) {
    // A kind that GiveReward passes over is still in the list the popup gets.
    for (const RewardItem& reward : rewards) GiveReward(reward);
    LifetimeCanvas::Instance().rewardPopupController->Init(rewards);
}

}  // namespace varnholt
