#include "data/FilmRewards.h"

namespace varnholt {

int ReadDataAdsReward::GetRewardValue(std::string_view rewardID) const {
    int value = -1;
    for (const AdReward& reward : adsReward.listReward)
        if (reward.rewardID == rewardID) value = reward.rewardValue;
    return value;
}

RECORD(AdReward) { FIELDS(name, rewardID, rewardValue); }
RECORD(AdsReward) { FIELDS(listReward); }
COMPONENT(ReadDataAdsReward) { FIELDS(adsReward); }

}  // namespace varnholt
