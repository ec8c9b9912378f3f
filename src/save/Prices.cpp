/*
 * Derives gem prices and the balance of free stars from what the stores hold at the moment of the
 * call. It takes no payment itself, and the stores must be open first.
 */
#include "save/Prices.h"

#include <cmath>

#include "app/CommonData.h"
#include "save/Currencies.h"
#include "save/Heroes.h"

namespace varnholt {

// At a ratio of 0.5, 25 missing points cost 12 gems (12.5) and 27 cost 14 (13.5).
int HeroesLevelGemCalculator::GetGemAmountToLevelUp(int heroID) {
    // Halves go to the even neighbour.
    return int(std::nearbyint(float(ReadWriteDataHero::Instance().GetExpToLevelUp(heroID)) * expToGemRatio));
}

bool HeroesLevelGemCalculator::IsEnoughGemToUpgrade(int heroID) {
    return !ReadWriteDataHero::Instance().IsReachMaxLevel(heroID) &&
           ReadWriteDataPlayerCurrency::Instance().GetCurrentGem() >= GetGemAmountToLevelUp(heroID);
}

int HeroesLevelGemCalculator::GetGemAmountToUnlockPet(int heroID) {
    return CommonData::Instance().petConfig.dataArray.at(size_t(heroID)).price;
}

bool HeroesLevelGemCalculator::IsEnoughGemToUnlockPet(int heroID) {
    return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem() >= GetGemAmountToUnlockPet(heroID);
}

int UpgradeStarCalculator::GetCurrentStar() {
    int stars = ReadWriteDataPlayerCurrency::Instance().GetCurrentStar();
    auto& upgrades = ReadWriteDataGlobalUpgrade::Instance();
    // Spent stars are worked out from the levels: a tower at level 2 takes off tiers 2, 1 and 0,
    // one at -1 nothing.
    for (int tower = 0; tower < 4; ++tower)
        for (int tier = upgrades.GetCurrentUpgradeLevel(tower); tier >= 0; --tier)
            stars -= upgrades.GetStarRequireForUpgrade(tower, tier);
    return stars;
}

}  // namespace varnholt
