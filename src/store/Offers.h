// A hero who would like to stay: shown once, after a battle.
#pragma once

#include "app/LifetimeCanvas.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

enum class OfferType { OneTime, TimeCountDown };

struct OfferBundleSingleHero {
    std::string offerBundleName, offerBundleID;
    int saleRate = 0;  // percent
    int heroID = 0;
    std::vector<int> itemsAmount;  // of item 0, 1, 2 ...
    DESCRIBED_RECORD();
};
struct OfferBundleGemNItems {
    int saleRate = 0;
    OfferType offerType = OfferType::OneTime;
    int timeCountDownHours = 0;
    std::string offerBundleID;
    int gemAmount = 0;
    std::vector<int> itemsAmount;
    DESCRIBED_RECORD();
};
struct OfferComboHeroes {
    int saleRate = 0;
    OfferType offerType = OfferType::OneTime;
    int timeCountDownHours = 0;
    std::string offerBundleID;
    std::vector<int> listHeroesID;
    DESCRIBED_RECORD();
};
struct OfferBundle {
    std::vector<OfferBundleSingleHero> bundlesSingleHero;
    std::vector<OfferBundleGemNItems> bundlesItems;
    std::vector<OfferComboHeroes> bundlesComboHeroes;
    DESCRIBED_RECORD();
};

class ReadDataOfferBundle : public Component {
public:
    OfferBundle offerBundle;

    // The last one with that id; an empty one if there is none.
    OfferBundleSingleHero GetOfferBundleSingleHero(std::string_view bundleID) const;
    OfferBundleGemNItems GetOfferBundleItems(std::string_view bundleID) const;
    OfferComboHeroes GetOfferBundleComboHeroes(std::string_view bundleID) const;
};

// What one bundle holds, in places that a scene has for it.
class OfferContent : public Component {
public:
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
};

class ItemsGroupController : public OfferContent {
public:
    Ref<Text> gemAmount;
    std::vector<Ref<Image>> itemsAvatar;
    std::vector<Ref<Text>> itemsAmount;

    void InitValue(const std::string& bundleID);
};

class SingleHeroGroupController : public OfferContent {
public:
    Ref<Image> heroAvatar;
    std::vector<Ref<Image>> itemsAvatar;
    std::vector<Ref<Text>> itemsAmount;

    void InitValue(const std::string& bundleID);
};

class MultiHeroesGroupController : public OfferContent {
public:
    std::vector<Ref<Image>> heroesAvatar;

    void InitValue(const std::string& bundleID);
};

class SingleHeroOfferController : public GameplayPopupController {
public:
    Ref<Text> title, about;
    Ref<FigureRenderer> heroAvatar;
    std::vector<Ref<Image>> heroSkills, itemsAvatar;
    std::vector<Ref<Text>> itemsAmount;
    Ref<SceneObject> timeCountDown, notiOneTime;
    Ref<Text> oldPrice, newPrice, saleRate;
    std::string bundleID;

    using GameplayPopupController::Init;
    void Init(int heroID, OfferType offerType);
    bool GoBack() override {
        NotNow();
        return true;
    }
    void ProcessBuyItem();
    void NotNow();  // after a daily trial the way leads on to the world map

protected:
    void OnCreate() override;

private:
    void TakeGrant();
    void LeaveTrial();
    void InitAvatarHero();
    void InitBundleInformation();

    int heroID = -1;
};

class OfferPopupController : public CustomComponent {
public:
    Ref<varnholt::SingleHeroOfferController> singleHeroOfferController;

    varnholt::SingleHeroOfferController& SingleHeroOfferController() const {
        return *singleHeroOfferController;
    }
    // Nothing opens for a hero who is not offered.
    void InitSingleHeroOffer(int heroID, OfferType offerType);
};

}  // namespace varnholt
