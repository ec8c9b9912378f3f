// The camp, where heroes live between battles: who is there, how far they are, and what their next step costs. What
// each part of the screen shows is read anew whenever another hero is looked at or this one changes.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "app/ScreenParts.h"

namespace varnholt {

class HeroActionAvatarGroupController;
class HeroLevelInformation;
class HeroSkillGroupController;
class PetActionAvatarGroupController;
class SelectHeroButtonGroupController;
class UltimateUpgradePopupController;
class UpgradeNBuyGroupController;

class HeroCampPopupController : public GameplayPopupController {
public:
    OrderedEventDispatcher OnInitEvent;  // after each opening that is not for one hero
    Ref<HeroLevelInformation> heroLevelInformation;
    Ref<HeroSkillGroupController> heroSkillGroupController;
    Ref<SelectHeroButtonGroupController> selectHeroButtonGroupController;
    Ref<SelectedImageController> selectedHeroImage;
    Ref<UpgradeNBuyGroupController> upgradeNBuyGroupController;
    Ref<HeroActionAvatarGroupController> heroActionAvatarGroupController;
    Ref<PetActionAvatarGroupController> petActionAvatarGroupController;
    Ref<UltimateUpgradePopupController> ultimateUpgradePopupController;
    Ref<Animator> unlockedEffectAnimator;  // over the hero's button in the list
    Ref<Animator> levelUpAnimator;         // over the values
    int currentHeroID = -1;                // whom the player looks at

    static HeroCampPopupController& Instance() { return *instance; }  // once it has been opened

    void Init() override;
    void OpenFor(int heroID);  // somebody wants to see that hero, and no lesson about another
    void CloseWithScaleAnimation() override;
    void ChooseDefaultHero(int heroID);
    void RefreshHeroInformation();
    void TryToShowPetInfor();
    void ShowUnlockEffect(int heroID);
    Routine Greet(int heroID);  // who has just been bought, when his lock has dropped off
    void ShowLevelUpEffect() { levelUpAnimator->SetTrigger("Effect"); }
    void ShowSelectedHeroImage(Transform& target);
    void HideSelectedHeroImage() { selectedHeroImage->SetActive(false); }

protected:
    void OnCreate() override;

private:
    void NewHeroCame();  // from here or from the shop
    void SendEventOpenPanel() const;

    static inline Ref<HeroCampPopupController> instance;
};

// --- the list of heroes --------------------------------------------------------------------------------------------

class SelectHeroButtonController : public ButtonController {
public:
    int heroID = 0;
    Ref<Text> heroLevel;
    Ref<Image> portrait;
    Ref<SceneObject> lockImage;
    Ref<GeneralNotify> generalNotify;  // he can come, or learn a skill

    void OnClick() override;
    void Select();
    void UpdateHeroLevel();
    void UpdateNotifyHeroSkill();

protected:
    void OnCreate() override;
};

class SelectHeroButtonGroupController : public CustomComponent {
public:
    std::vector<Ref<SelectHeroButtonController>> listSelectHeroButton;

    void AutoChoseHero(int heroID);
    void Init();  // levels and locks
    void UpdateNotify();
    void PutOwnedFirst();

protected:
    void OnStart() override;
};

// Somebody on a podium.
class HeroActionAvatarController : public CustomComponent {
public:
    int HeroID() const { return heroID; }  // or the pet's
    void Init(int id) { heroID = id; }
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

private:
    int heroID = -1;
};

// All who may stand in one place, one at a time. Each is made when he first comes.
class HeroActionAvatarGroupController : public CustomComponent {
public:
    Ref<Transform> heroActionAvatarHolder;

    void ShowSelectedHeroActionAvatar(int heroID);
    void HideAll() { ShowSelectedHeroActionAvatar(-1); }

private:
    std::vector<Ref<HeroActionAvatarController>> listHeroActionAvatar;
};
class PetActionAvatarGroupController : public HeroActionAvatarGroupController {};

// --- the main button -------------------------------------------------------------------------------------------------

class BuyButtonController : public ButtonController {
public:
    Ref<Text> buyValue_Gem;

    void OnClick() override;
    void InitBuyPriceGem(int price) { buyValue_Gem->text = std::to_string(price); }

private:
    void BuyHeroByGem(int heroID, int price);
};

namespace HeroCamp {

class UpgradeButtonController : public ButtonController {
public:
    Ref<Text> statusText, upgradePriceText;
    Ref<SceneObject> miniGem;

    void OnClick() override;
    void Refresh(int heroID);

private:
    void LevelUpHero(int heroID, int price);
    void SendEventUpgradeHeroLevel(int heroID, int price) const;
};

}  // namespace HeroCamp

// One of three: the next level, the price of a hero, or the lock of one who joins on the road.
class UpgradeNBuyGroupController : public CustomComponent {
public:
    Ref<HeroCamp::UpgradeButtonController> upgradeButtonController;
    Ref<BuyButtonController> buyButtonController;
    Ref<SceneObject> lockButton;

    void RefreshStatus();
    void TellTheWay();  // how the hero is won
};

}  // namespace varnholt
