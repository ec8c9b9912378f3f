// What is sold by its product id. Purchases answer nothing: what was bought arrives in the player's progress, at once or
// later, and then OnGranted tells.
#pragma once

#include <string>
#include <string_view>

#include "runtime/scene/Event.h"

namespace varnholt {

using runtime::Event;

// As it is written: 3.99 has two decimals.
struct Price {
    double amount = 0;
    int decimals = 0;
};

class IInappPurchase {
public:
    static Event<>& OnGranted() {
        static Event<> granted;
        return granted;
    }

    virtual ~IInappPurchase() = default;
    virtual bool TakesGems() const = 0;  // in place of money
    virtual bool HasGemPacks() const = 0;
    virtual void PurchaseGem(std::string_view productID) = 0;
    virtual void PurchaseOfferBundle(std::string_view productID) = 0;
    virtual void PurchaseHero(std::string_view productID) = 0;
    virtual void PurchaseSaleBundle(std::string_view productID) = 0;
    // For the hero of the bundle that he came with.
    virtual void PurchaseHeroMaxLevel(std::string_view productID, std::string_view heroItemID) = 0;
    virtual void PurchaseHeroPet(std::string_view productID, std::string_view heroItemID) = 0;

    virtual std::string GetLocalizedProductTitle(std::string_view productID) const = 0;
    virtual std::string GetLocalizedProductDescription(std::string_view productID) const = 0;
    // Whether the player could pay it now, as far as the game knows.
    virtual bool IsWithinReach(std::string_view) const { return true; }
    virtual Price GetLocalizedProductPrice(std::string_view productID) const = 0;
    virtual std::string GetLocalizedProductPriceString(std::string_view productID) const = 0;
    virtual std::string GetISOCurrencyCode(std::string_view productID) const = 0;
    virtual std::string GetFormatedProductPrice(std::string_view currency, double amount,
                                                int decimals) const = 0;
};

}  // namespace varnholt
