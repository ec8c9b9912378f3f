#pragma once

#include "app/Buttons.h"
#include "screens/guide/Guide.h"

namespace varnholt {

class GuideTowerController;
class UltimateInforItem;

class SelectTowerButtonController : public ButtonController {
public:
    int towerID = 0, towerLevel = 0;
    Ref<SceneObject> lockImage, normalImage;
    Ref<SceneObject> mark;  // the player looks at it
    Ref<Image> towerAvatar;
    Ref<GuideTowerController> page;

    void Init(int newTowerID, int newTowerLevel);
    void SetLocked(bool locked);
    void OnClick() override;
};

// What is known of the chosen tower. Those without skills have the whole height for their picture.
class TowerInformationController : public CustomComponent {
public:
    Ref<FittedFigure> figure;
    Ref<Text> towerName, description;
    Ref<RectTransform> picture;
    Ref<SceneObject> ultimates;
    std::vector<Ref<UltimateInforItem>> ultimateDescriptions;
    std::vector<Ref<Image>> ultimateIcons;

    void Init(int towerID, int towerLevel);
};

class GuideTowerController : public GuidePage {
public:
    std::vector<Ref<Transform>> listButtonsHolder;  // by tower
    Ref<TowerInformationController> towerInformationController;
    std::vector<std::vector<Ref<SelectTowerButtonController>>> listSelectTower;

    void Init() override;
    void Select(SelectTowerButtonController& tower);

private:
    void MakeButtons();

    Ref<SelectTowerButtonController> selected;
};

}  // namespace varnholt
