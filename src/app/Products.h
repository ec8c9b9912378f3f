// What the game shows outside of itself: links and addresses, the keys of remote settings, the products' ids in the app
// store, and what the bundles among them hold.
#pragma once

#include <array>
#include <string_view>

namespace varnholt {

struct SaleBundleConfigData;

struct MarketingConfig {
    // Settings of a release. Until there are real ones they lead nowhere.
    static constexpr std::string_view fbFanpageLinkWeb = "https://social.example/varnholt";
    static constexpr std::string_view fbFanpageLinkApp = "https://social.example/varnholt";
    static constexpr std::string_view fbFanpageID = "varnholt";
    static constexpr std::string_view fbGroupLinkWeb = "https://social.example/groups/varnholt";
    static constexpr std::string_view fbGroupLinkApp = "https://social.example/groups/varnholt";
    static constexpr std::string_view fbGroupID = "varnholt-friends";
    static constexpr std::string_view moreGameLink = "https://store.example/makers/varnholt";
    static constexpr std::string_view rateGameLink = "https://store.example/varnholt";
    static constexpr std::string_view appLink = "https://social.example/apps/varnholt";
    static constexpr std::string_view thumbnailLink = "https://store.example/varnholt.png";
    static constexpr std::string_view companyEmail = "supper@varnholt.example";
    static constexpr std::string_view feedbackTitle = "[VH]-Feedback";
    static constexpr std::string_view vexa_packageName = "example.vexa";
    static constexpr std::string_view vexa_trackingLink = "https://store.example/vexa?from=varnholt";
    // Whatever would open a link stays hidden while this answers no. Developers see it all.
    static bool LeadsSomewhere(std::string_view link);

    static constexpr std::string_view REMOTE_KEY_ADS_END_GAME = "chance_to_show_endgame_ads";
    static constexpr std::string_view REMOTE_KEY_ADS_LOADING = "chance_to_show_loading_ads";
    static constexpr std::string_view REMOTE_KEY_ASK_RATING = "chance_to_show_ask_rating";
    static constexpr std::string_view REMOTE_KEY_RATING_BEHAVIOR = "rating_behavior";
    static constexpr std::string_view REMOTE_KEY_HERO_BUNDLE_OPTION = "sale_hero_bundle_option";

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
