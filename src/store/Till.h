// The till of the village shop. Nobody pays money here: what would cost 4.99 costs 499 gems. For developers everything
// is free, gem packs included, which players can't buy.
#pragma once

#include "runtime/scene/Describe.h"
#include "services/Purchases.h"

namespace varnholt {

using namespace runtime;

struct SaleBundleConfigData;
struct OfferBundleSingleHero;

struct GemPack {
    std::string name, gemPackID;
    int gemPackValue = 0;
    DESCRIBED_RECORD();
};
struct HeroItem {
    std::string name;
    int heroID = 0;
    std::string heroItemID;
    DESCRIBED_RECORD();
};
struct ShopItemAttribute {
    std::vector<GemPack> listGemPack;
    std::vector<HeroItem> listHeroItem;
    DESCRIBED_RECORD();
};

class ReadDataShopItemAttribute : public Component {
public:
    ShopItemAttribute shopItemAttribute;

    // Of the last one with that id; -1 or empty if there is none.
    int GetGemPackValue(std::string_view productID) const;
    int GetHeroID(std::string_view productID) const;
    std::string GetHeroItemID(int heroID) const;

    // What developers see in place of an app store's texts.
    std::string GetGemPackTitle(std::string_view) const { return "Test Title"; }
    std::string GetGemPackDescription(std::string_view) const { return "Test Description"; }
    std::string GetGemPackPriceString(std::string_view) const { return "$0.01"; }
};

class ReadDataOfferBundle;

class InappPurchaseEditor : public Component, public IInappPurchase {
public:
    Ref<ReadDataShopItemAttribute> readDataShopItemAttribute;
    Ref<ReadDataOfferBundle> readDataOfferBundle;

    bool TakesGems() const override { return true; }
    bool HasGemPacks() const override;
    void PurchaseGem(std::string_view productID) override;
    void PurchaseOfferBundle(std::string_view productID) override;
    void PurchaseHero(std::string_view productID) override;
    void PurchaseSaleBundle(std::string_view productID) override;
    void PurchaseHeroMaxLevel(std::string_view productID, std::string_view heroItemID) override;
    void PurchaseHeroPet(std::string_view productID, std::string_view heroItemID) override;

    std::string GetLocalizedProductTitle(std::string_view productID) const override;
    std::string GetLocalizedProductDescription(std::string_view productID) const override;
    bool IsWithinReach(std::string_view productID) const override;
    Price GetLocalizedProductPrice(std::string_view productID) const override;
    std::string GetLocalizedProductPriceString(std::string_view productID) const override;
    std::string GetISOCurrencyCode(std::string_view productID) const override;
    std::string GetFormatedProductPrice(std::string_view currency, double amount,
                                        int decimals) const override;

protected:
    // Gives what was paid, and shows it.
    void GrantGems(std::string_view productID);
    void GrantOfferBundle(const OfferBundleSingleHero& offer);
    void GrantHero(int hero);
    void GrantSaleBundle(const SaleBundleConfigData& bundle);
    void GrantAllLevels(int hero);
    void GrantPet(int hero);
    static int OnlyHeroOf(std::string_view heroItemID);  // -1 if the bundle has none, or several

private:
    int PriceInGems(std::string_view productID) const;  // 0: not for sale
    void Sell(std::string_view productID, const std::function<void()>& give) const;
};

// A product's price as all screens write it.
std::string PriceText(std::string_view productID);

}  // namespace varnholt
