#pragma once

#include <span>
#include <string>
#include <vector>

namespace varnholt {

// What lies in a chest, as it is shown: the name of its picture, and a number unless that is 0.
struct Prize {
    std::string picture;
    int value = 0;
    int offeredHero = -1;  // who would like to stay, once the chest is open
    int newHero = -1;      // who stays
};

// How far a hero is: his level, and the part of the way to the next one.
struct HeroProgress {
    int hero = -1, level = 0;
    float part = 0;

    static HeroProgress Of(int hero);
};

// What a victory brought. The player has it already; it remains to be shown.
struct BattleResult {
    int stars = 0;
    // Without what lies in the chests.
    std::vector<HeroProgress> heroesBefore, heroesAfter;
    std::vector<Prize> prizes;  // one for each key that isn't used yet

    // Whatever a key opens belongs to the player as soon as he has the key.
    void FillChests();
    Prize OpenChest();
    int UnseenGems() const;  // in chests that are still closed

    static int AnyOtherHero();  // whom a chest may bring; -1: nobody is left
    // The kind of prize for a draw from 0 to 99; -1 for none. Rates are added up from kind to kind.
    static int GetRewardByRate(std::span<const int> rates, int draw);
};

}  // namespace varnholt
