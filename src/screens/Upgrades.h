// The stars of the campaign make towers better for good: four towers, five steps each, one after the other. The next
// battle reads them with its towers.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "app/ScreenParts.h"

namespace varnholt {

class UpgradeGroupController;
class UpgradePopupController;

// One step. Its picture is dark while another one must come first.
class TierUpgradeController : public ButtonController {
public:
    Ref<UpgradePopupController> popup;
    int towerID = 0, tierID = 0;
    int upgradeAbilityID = 0;  // its texts and value
    Ref<Text> starRequire;
    Ref<SceneObject> starHolder, upgradedImage;
    Ref<SceneObject> glow;  // it could be built now
    Ref<SceneObject> mark;  // the player looks at it
    Ref<Image> frame, image;

    void OnClick() override;
    void Display(int currentUpgradeLevel, int freeStars);
    int Price() const;

protected:
    void OnStart() override;
};

// The steps of a tower.
class UpgradeGroupController : public CustomComponent {
public:
    std::vector<Ref<TierUpgradeController>> listTierUpgrade;
    int currentUpgradeLevel = -1;

    void RefreshListTier(int freeStars);
};

// What the chosen step does.
class UpgradeInformationController : public CustomComponent {
public:
    Ref<Image> upgradeTierIcon, towerPicture;
    Ref<Text> upgradeTierTitle, upgradeTierDescription;

    void InitData(const TierUpgradeController& tier);
};

namespace Upgrade {

class UpgradeButtonController : public ButtonController {
public:
    Ref<UpgradePopupController> upgradePopupController;
    Ref<Text> starRequired;

    void OnClick() override;
    void RefreshButtonStatus();  // grey as long as the step can't be built

private:
    bool CanUpgrade() const;
    void DoUpgrade();
};

class ResetButtonController : public ButtonController {
public:
    Ref<UpgradePopupController> upgradePopupController;

    void OnClick() override;
};

}  // namespace Upgrade

class UpgradePopupController : public GameplayPopupController {
public:
    OrderedEventDispatcher OnInitEvent;  // after each opening
    Ref<UpgradeInformationController> upgradeInformationController;
    std::vector<Ref<UpgradeGroupController>> upgradeGroupControllers;  // by tower
    Ref<Animator> upgradedEffectAnimator;
    Ref<Upgrade::UpgradeButtonController> upgradeButton;
    Ref<Text> playerStar;
    Ref<TierUpgradeController> selected;  // none: all are built
    int currentStar = 0;                  // left to spend

    void Init() override;
    void CloseWithScaleAnimation() override;
    void Select(TierUpgradeController* tier);  // none: all are built
    void SelectNext(int tower);                // what can be built now
    void SaveLevel(int towerID, int level);
    void RefreshStars();
    void ShowUpgradedEffect();
    void Reset();

private:
    void TryShowButtonUpgrade();
};

}  // namespace varnholt
