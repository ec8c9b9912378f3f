#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

struct AdReward {
    std::string name, rewardID;
    int rewardValue = 0;
    DESCRIBED_RECORD();
};
struct AdsReward {
    std::vector<AdReward> listReward;
    DESCRIBED_RECORD();
};

// What a film pays in battle.
class ReadDataAdsReward : public CustomComponent {
public:
    AdsReward adsReward;

    int GetRewardValue(std::string_view rewardID) const;  // of the last such row; -1 without one
};

}  // namespace varnholt
