// Each hero's pet. It comes to one of the highest level, for gems.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "app/ScreenParts.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class PetActionAvatarGroupController;
class UltimateUpgradePopupController;

namespace HeroCamp::UltimateUpgrade {

class UpgradeButtonController : public ButtonController {
public:
    Ref<Text> upgradeValue;  // the price
    Ref<UltimateUpgradePopupController> ultimateUpgradePopupController;

    void Init(int newHeroID);
    void OnClick() override;
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

private:
    void TryToUnlockPet();
    void UnlockPet();
    void SendEvent_UnlockPet() const;

    int heroID = -1;
};

}  // namespace HeroCamp::UltimateUpgrade

class UltimateUpgradePopupController : public GeneralPopupController {
public:
    std::vector<Ref<Image>> heroAvatars;
    Ref<Text> petName, petDescription;
    Ref<NotificationDescriptionSetter> note;  // what it waits for
    Ref<PetActionAvatarGroupController> petActionAvatarGroupController;
    Ref<HeroCamp::UltimateUpgrade::UpgradeButtonController> upgradeButtonController;
    Ref<SceneObject> doneButton;  // in its place once the pet is there
    Ref<SceneObject> effectUpgrade;

    void Init() override;
    void Open() override;
    void Close() override;
    void UpdateUpgradeButtonState();
    void CastEffectUpgrade();

private:
    void InitHeroPetInformation();

    int heroID = -1, petID = -1;
};

class UltimateUpgradeButtonController : public ButtonController {
public:
    void OnClick() override;
};

}  // namespace varnholt
