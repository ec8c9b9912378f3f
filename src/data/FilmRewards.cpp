/*
 * Looks up what a film pays by its reward id, in a list that the component holds as a described
 * field.
 */
#include "data/FilmRewards.h"

#include "app/LastRow.h"

namespace varnholt {

int ReadDataAdsReward::GetRewardValue(std::string_view rewardID) const {
    const AdReward* reward = LastRow(adsReward.listReward, &AdReward::rewardID, rewardID);
    return reward ? reward->rewardValue : -1;
}

RECORD(AdReward) { FIELDS(name, rewardID, rewardValue); }
RECORD(AdsReward) { FIELDS(listReward); }
COMPONENT(ReadDataAdsReward) { FIELDS(adsReward); }

}  // namespace varnholt
