// The menu of a tower: its next level or its two branches, the skills of a branch, and what it is worth.
#pragma once

#include "towers/ui/TowerMenu.h"

namespace varnholt {

class CurrentLevelInformationPopup;
class TowerModel;
class UltimateInforGroup;

namespace Gameplay {

// The next level, or a branch.
class UpgradeButtonController : public ControllTowerButtonController {
public:
    bool isUltimateUpgrade = false;
    int ultimateBranch = 0;

    void Init(TowerModel& tower, bool isAllowedToUpgrade);
    void UpdateStatusButton();  // whenever there is more gold, or less
    void OnConfirm() override;

private:
    void Describe() override;

    Ref<TowerModel> towerModel;
    int nextLevel = 0;
};

}  // namespace Gameplay

class SellButtonController : public ControllTowerButtonController {
public:
    void Init(int value);
    void OnConfirm() override;
};

// One of the two skills of a branch, bought in three steps.
class TowerSkillUpgradeButtonController : public ControllTowerButtonController {
public:
    int skillID = 0;
    int maxUpgrade = 2;  // the last step
    Ref<SceneObject> tiersHolder;
    std::vector<Ref<SceneObject>> ultimateTiers;  // marks of the steps that were bought

    void Init(TowerModel& tower);  // hides itself if the tower has no such skill
    void UpdateStatusButton();
    void OnClickAvailable() override;
    void OnConfirm() override;

protected:
    void OnCreate() override;

private:
    void Describe() override;
    bool IsForSale() const { return upgradeCost >= 0; }

    Ref<TowerModel> towerModel;
    int upgradeCost = 0;  // below 0: all steps have been bought
};

class UpgradeTowerPopupController : public TowerMenu {
public:
    std::vector<Vector2> listOffsetTower;  // from the foot of each kind of tower to the middle of its ring
    float stripHeight = 0;                 // pixels above the ring, for what is told about the tower
    Ref<Gameplay::UpgradeButtonController> upgradeButtonController;
    std::vector<Ref<Gameplay::UpgradeButtonController>> ultimateUpgradeButtonController;
    std::vector<Ref<TowerSkillUpgradeButtonController>> skillUpgradeButtonController;
    Ref<SellButtonController> sellButton;
    Ref<SceneObject> buttonChangePosition;  // of barracks: where their soldiers stand
    Ref<SceneObject> ultimateInforButton;
    Ref<UltimateInforGroup> ultimateInforGroup;
    Ref<CurrentLevelInformationPopup> currentLevelInformationPopup;

    Ref<TowerModel> towerModel;  // the one chosen last

    void Init(TowerModel& tower);
    void Close() override;
    void HideNext() override;
    void OnUpgrade(int branch);
    void OnSell();

protected:
    void OnCreate() override;

private:
    void ShowWhatCanBePaid();
    bool HasRoomForStrip(float height) const;
    void SetUpgrateButtonFolowTower();
    void PlaceButtons(bool isBranch) const;
};

}  // namespace varnholt
