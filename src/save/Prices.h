// What the next step costs, and whether the player has enough.
#pragma once

namespace varnholt {

// In gems. A level can be bought before enough experience is there.
class HeroesLevelGemCalculator {
public:
    static constexpr float expToGemRatio = 0.5f;

    static int GetGemAmountToLevelUp(int heroID);
    static bool IsEnoughGemToUpgrade(int heroID);  // never at the highest level
    static int GetGemAmountToUnlockPet(int heroID);
    static bool IsEnoughGemToUnlockPet(int heroID);
};

// The stars earned that no global upgrade has taken yet.
class UpgradeStarCalculator {
public:
    static int GetCurrentStar();
};

}  // namespace varnholt
