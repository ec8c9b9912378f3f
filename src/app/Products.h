// What is sold for money: the products' ids in the app store, and what the bundles among them hold.
#pragma once

#include <array>
#include <string_view>

namespace varnholt {

struct SaleBundleConfigData;

struct MarketingConfig {
    // By hero; "null" is no product.
    static constexpr std::array<std::string_view, 10> productIDHeroPackOffer = {
        "vh.offer.luckychests.wukong",
        "null",
        "null",
        "vh.offer.luckychests.shamanking",
        "vh.offer.luckychests.golem",
        "vh.offer.luckychests.naturequeen",
        "vh.offer.luckychests.thor",
        "vh.offer.luckychests.ninjaassain",
        "vh.offer.luckychests.tristana",
        "vh.offer.luckychests.junglelord"};
    static constexpr std::array<std::string_view, 9> productIDHeroPackSale = {
        "vh.sale.bundle.shamanking", "vh.sale.bundle.golem",         "vh.sale.bundle.naturequeen",
        "vh.sale.bundle.thor",       "vh.sale.bundle.njnjaassassin", "vh.sale.bundle.tristana",
        "vh.sale.bundle.junglelord", "vh.sale.bundle.steeldragon",   "vh.sale.bundle.phoenix"};
    // In the order in which they are offered.
    static constexpr std::array<std::string_view, 9> productIDSpecialPack = {
        "vh.sale.bundle.starter",
        "vh.sale.bundle.comboherotrinity",
        "vh.sale.bundle.comboherolanskyduo",
        "vh.sale.bundle.comboherotwogod",
        "vh.sale.bundle.dailybooster",
        "vh.sale.hero.max.level",
        "vh.sale.hero.pet",
        "vh.sale.bundle.boosterone",
        "vh.sale.bundle.boostertwo"};
    static constexpr std::array<std::string_view, 2> productIDHeroPack = {"vh.hero.dragon",
                                                                          "vh.hero.phoenix"};
    static constexpr std::array<std::string_view, 1> productIDItemsPack = {"vh.offer.worldmap.starterbundle"};
    static constexpr std::array<std::string_view, 1> productIDComboHeroes = {"vh.offer.worldmap.special"};
};

struct StoreBundleData {
    // None for a product that is no bundle.
    static const SaleBundleConfigData* GetDataSaleBundle(std::string_view productID);
};

}  // namespace varnholt
