// After a basket with a hero: one more level for a film, or all levels, and then his pet.
#pragma once

#include "app/LifetimeCanvas.h"

namespace varnholt {

class AskToBuyPopupController : public GameplayPopupController {
public:
    std::string productIDBuyHeroMaxLevel, productIDBuyHeroPet;
    Ref<Text> priceBuyHero, priceBuyHeroPet;
    Ref<SceneObject> buyHeroMaxLevelGroup, buyHero1LevelGroup, buyHeroPet;
    std::vector<Ref<Image>> heroAvatars;  // one in each of the three

    // Of the bundle that he came with.
    void InitBuyHeroLevel(const std::string& heroProductID);
    void InitBuyHeroPet(const std::string& heroProductID);

    void PurchaseHeroMaxLevel();
    void PurchaseHeroOneLevel();
    void PurchaseHeroPet();
    void OfferVideoCallback_HeroOneLevel(bool completed);
    void HideAllGroups();

protected:
    void OnCreate() override;

private:
    void TakeGrant();
    void Show(SceneObject& group, const std::string& heroProductID);
    int HeroOfBundle() const;  // -1 unless there is just one

    std::string currentHeroProductID;
};

}  // namespace varnholt
