// Introduces towers that the player meets for the first time: at the start of a campaign battle, or with a
// wave of a daily trial that allows them.
#pragma once

#include "app/Popups.h"

namespace runtime {
class FigureRenderer;
class Text;
}  // namespace runtime

namespace varnholt {

// A tower with its name and level.
class TowerAvatar : public Component {
public:
    Ref<FigureRenderer> figure;
    Ref<Text> towerNameText, towerLevelText;

    void Init(int towerID, int towerLevel);
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
};

// A card whose template says which tower it names.
class TowerAvatarController : public Component {
public:
    Ref<Text> towerNameText, towerLevelText;
    int towerID = 0, towerLevel = 0;

protected:
    void OnStart() override;
};

class TowerSlot : public Component {};  // marks a place in the panel, without any work

class NewTowerInformationPopup : public GameplayPopupController {
public:
    // Up to three towers with a sentence, or a branch with its two skills.
    std::vector<Ref<TowerAvatar>> listNormalTowerAvatars;
    Ref<SceneObject> normalDescriptionHolder;
    Ref<Text> normalDescription;
    Ref<TowerAvatar> ultimateTowerAvatars;
    Ref<SceneObject> ultimateDescriptionHolder;
    Ref<Text> generalDescription, ultimateDescription;

    void Init() override;
    void OpenWithScaleAnimation() override;
    void CloseWithScaleAnimation() override;

private:
    void InitNormalInformation_Campaign();
    void InitUltimateInformation_Campaign();
    void InitNormalInformation_DailyTrial();
};

class NewTowerInformationUIManager : public CustomComponent {
public:
    float delayTimeToCheck = 1;  // seconds after the battle's start

    void InitNewTowerInformationPanel();

protected:
    void OnStart() override;
};

}  // namespace varnholt
