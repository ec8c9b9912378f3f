/*
 * Draws what lies in a victory's chests and books it at once. FillChests makes one prize for each
 * key that has none: Draw picks a kind from the table's rates, and Give changes the save and
 * answers a Prize that tells the screen what to show. OpenChest later just takes the first of them
 * from the list. An offered hero is the exception, since the prize merely names him and nothing is
 * booked for him here.
 */
#include "battle/BattleResult.h"

#include <algorithm>
#include <array>

#include "app/LifetimeCanvas.h"
#include "battle/GameData.h"
#include "data/Heroes.h"
#include "data/LuckyChests.h"
#include "runtime/base/Random.h"
#include "save/Currencies.h"
#include "save/Heroes.h"

namespace varnholt {

HeroProgress HeroProgress::Of(int hero) {
    const ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    const int level = heroes.GetCurrentHeroLevel(hero);
    const int span = HeroParameter::Instance().GetEXPForNextLevel(hero, level);
    float part = 1;  // also at the highest level
    // 30 of 120 points give 0.25. A span of 0 is kept away from the division and counts as a full
    // bar.
    if (level < ReadWriteDataHero::maxLevel && span > 0)
        part = float(heroes.GetCurrentExp(hero)) / float(span);
    return {hero, level, part};
}

// --- chests -----------------------------------------------------------------------------------------------

// Pip and Wren have chests of their own. -1: the player has everybody.
int BattleResult::AnyOtherHero() {
    std::vector<int> heroes = ReadWriteDataHero::Instance().GetListHeroIDNotOwned();
    std::erase_if(heroes, [](int hero) { return hero < 2; });
    return heroes.empty() ? -1 : heroes[size_t(Random::Range(0, int(heroes.size())))];
}

namespace {

Prize GiveGems(int value) {
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(value, false);
    return {"gem", value};
}

Prize GiveItem(int item, int value) {
    ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(item, value);
    return {"pw_" + std::to_string(item), value};
}

// At the highest level gems take the place of the rise, so the chest isn't empty.
Prize GiveLevel(int hero, int gemsInstead) {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    if (heroes.GetCurrentHeroLevel(hero) == ReadWriteDataHero::maxLevel) return GiveGems(gemsInstead);
    heroes.LevelUp(hero);
    return {"hero_" + std::to_string(hero) + "_max"};
}

Prize GiveHero(int hero, int gemsInstead) {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    if (heroes.IsHeroOwned(hero)) return GiveGems(gemsInstead);
    heroes.UnlockHero(hero);
    return {.picture = "hero_" + std::to_string(hero), .newHero = hero};
}

// Nobody finds a price in a chest that he can't pay, nor somebody whom he may just have taken in out of another.
Prize Offer(int hero, int gemsInstead) {
    // Looks through the prizes still closed, to which FillChests adds one at a time, so a second
    // draw of the same hero turns into gems. Without a store that can offer him it is gems too.
    StoreDoor* store = StoreDoor::Existing();
    const bool isNew = !std::ranges::count(GameData::Instance().Result.prizes, hero, &Prize::offeredHero);
    return isNew && store && store->CanOffer(hero) ? Prize{"hero_offer", 0, hero} : GiveGems(gemsInstead);
}

// One of those who can be met in the daily trials.
Prize OfferAnyHero(int gemsInstead) {
    constexpr int kFirst = 3, kLast = 9;
    std::vector<int> heroes = ReadWriteDataHero::Instance().GetListHeroIDNotOwned();
    std::erase_if(heroes, [](int hero) { return hero < kFirst || hero > kLast; });
    if (heroes.empty()) return GiveGems(gemsInstead);
    return Offer(heroes[size_t(Random::Range(0, int(heroes.size())))], gemsInstead);
}

// For gems and items the value is an amount; for heroes it is the gems paid when there is nobody
// to give or to offer. The two kinds that raise a level take gemsForTheTop instead.
Prize Give(int kind, int value, int gemsForTheTop) {
    switch (kind) {
        case 0: {
            const int hero = BattleResult::AnyOtherHero();
            return hero < 0 ? GiveGems(value) : GiveHero(hero, value);
        }
        case 1:
            return ReadWriteDataHero::Instance().IsHeroOwned(0) ? GiveGems(value) : Offer(0, value);
        case 2:
            return GiveLevel(1, gemsForTheTop);
        case 3:
            return GiveLevel(2, gemsForTheTop);
        case 7:
            return GiveItem(0, value);
        case 8:
        case 11:
            return GiveItem(1, value);
        case 9:
            return GiveItem(2, value);
        case 10:
            return GiveItem(3, value);
        case 12:
            return GiveHero(0, value);
        case 13:
            return GiveHero(1, value);
        case 14:
            return OfferAnyHero(value);
        default:
            return GiveGems(value);
    }
}

}  // namespace

// Neighbouring ranges share their bound, and the later kind wins it. With rates 10, 30, 60 a draw
// of 9 gives kind 0, 10 gives 1, 30 gives 2, and 61 gives -1. There must be at least one rate.
int BattleResult::GetRewardByRate(std::span<const int> rates, int draw) {
    int kind = draw < rates[0] ? 0 : -1;
    for (size_t i = 1; i < rates.size(); ++i)
        if (rates[i - 1] <= draw && draw <= rates[i]) kind = int(i);
    return kind;
}

static Prize Draw() {
    const LuckyChestParameter& table = LuckyChestParameter::Instance();
    // The table has a column for each round of keys: 0 with both offers left, 1 after the first, 2
    // after the second.
    const int stage = 2 - GameData::Instance().CurrentOpenChestOffer;
    std::array<int, LuckyChestParameter::kKinds> rates;
    for (int i = 0; i < int(rates.size()); ++i) rates[size_t(i)] = table.GetChestRate(i, stage);
    const int kind = BattleResult::GetRewardByRate(rates, Random::Range(0, 100));
    // A prize without a picture still fills its chest, so that prizes and keys stay equal in
    // number.
    if (kind < 0) return {};
    // The table has no gems for those who have everybody who is offered, nor for a hero who can't rise any more: they get
    // what the other offer is worth.
    const int value = table.GetChestValue(kind, stage), otherwise = table.GetChestValue(1, stage);
    // A kind worth 0 in the table takes the value of kind 1: with 0 and 50, 50 is passed on.
    return Give(kind, value > 0 ? value : otherwise, otherwise);
}

// Adds just what is missing, so it can be called at any change of the keys: with 3 keys and 1
// prize it draws twice, and a second call draws nothing.
void BattleResult::FillChests() {
    while (int(prizes.size()) < GameData::Instance().CurrentOpenChestTurn) prizes.push_back(Draw());
}

// These gems are in the player's balance already, though he hasn't seen them.
int BattleResult::UnseenGems() const {
    int sum = 0;
    for (const Prize& prize : prizes)
        if (prize.picture == "gem") sum += prize.value;
    return sum;
}

// Throws if no prize is left, so the caller has to ask for a key first. Prizes come out in the
// order they were drawn.
Prize BattleResult::OpenChest() {
    Prize prize = std::move(prizes.at(0));
    prizes.erase(prizes.begin());
    return prize;
}

}  // namespace varnholt
