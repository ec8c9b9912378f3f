// The till of a phone's app store, where money is paid. What was paid is given once, in whatever run the store reports
// it.
#pragma once

#include "services/phone/PhoneEar.h"
#include "store/Till.h"

namespace varnholt {

// Replaces the ways of buying and the labels of InappPurchaseEditor with those of the phone's
// store. The Purchase methods merely start a payment and return; nothing has been given by then.
// Callers learn of the goods through OnGranted, which Take calls later.
class InappPurchaseAndroid : public InappPurchaseEditor {
public:
    bool TakesGems() const override { return false; }
    bool HasGemPacks() const override { return Phone::Instance().Has(Outside::GemPacks); }
    // Gems have no owner to check, so this goes straight to Buy, whereas the three below first ask
    // whether the heroes are owned.
    void PurchaseGem(std::string_view productID) override { Buy(productID); }
    void PurchaseOfferBundle(std::string_view productID) override { BuyHeroes(productID); }
    void PurchaseHero(std::string_view productID) override { BuyHeroes(productID); }
    void PurchaseSaleBundle(std::string_view productID) override { BuyHeroes(productID); }
    void PurchaseHeroMaxLevel(std::string_view productID, std::string_view heroItemID) override;
    void PurchaseHeroPet(std::string_view productID, std::string_view heroItemID) override;

    std::string GetLocalizedProductTitle(std::string_view productID) const override;
    std::string GetLocalizedProductDescription(std::string_view productID) const override;
    bool IsWithinReach(std::string_view) const override { return true; }  // it is paid with money
    Price GetLocalizedProductPrice(std::string_view productID) const override;
    std::string GetLocalizedProductPriceString(std::string_view productID) const override;
    std::string GetISOCurrencyCode(std::string_view productID) const override;
    std::string GetFormatedProductPrice(std::string_view currency, double amount,
                                        int decimals) const override;

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    bool IsBeingPaid(std::string_view productID) const;
    void Buy(std::string_view productID);
    void BuyHeroes(std::string_view productID);
    void BuyFor(std::string_view productID, std::string_view heroItemID);
    std::vector<int> HeroesOf(const std::string& productID) const;
    void Take(const PhonePurchase& purchase);
    // False when the product is unknown or its hero cannot be found; the receipt then stays open.
    bool Grant(const std::string& productID);
    void ProcessDataAfterPurchase(const SaleBundleConfigData& bundle);
    bool ProcessDataAfterPurchaseHeroMaxLevel(const std::string& heroItemID);
    bool ProcessDataAfterPurchaseHeroPet(const std::string& heroItemID);

    // Kept in memory only and handed back to Take by OnFrame.
    std::vector<PhonePurchase> waiting;                    // until a trial is over
    // From product ID to a moment of Clock::RealTime. The transparent std::less<> lets a
    // string_view be looked up without building a string.
    std::map<std::string, double, std::less<>> beingPaid;  // and when nobody waits for it any longer
    // Its callbacks capture this and use the two members above. Declared last, it is destroyed
    // first, while they still exist.
    PhoneEar ear;
};

}  // namespace varnholt
