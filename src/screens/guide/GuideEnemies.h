/*
 * Declares the page of enemies, its buttons and its panel of details. Buttons and page point to
 * each other: the page lists its buttons, and each button reports its click to the page.
 */
#pragma once

#include "app/Buttons.h"
#include "screens/guide/Guide.h"

namespace varnholt {

class GuideEnemyController;

// A Mood. Before the player has met it there is only its shadow.
class SelectEnemyButtonController : public ButtonController {
public:
    int enemyID = 0;
    Ref<Image> frame, enemyAvatar;
    // Must be set before the first click.
    Ref<GuideEnemyController> page;

    void Init(int newEnemyID);
    void SetLocked(bool locked);
    void OnClick() override;
};

class EnemyInformationController : public CustomComponent {
public:
    Ref<FittedFigure> figure;
    Ref<Text> enemyName, description, specialAbilityDescription;
    Ref<Text> health, damage, physicsArmor, magicArmor, movementSpeed, lifeTaken;
    Ref<Image> iconDamage;
    Sprite physicsDamageIcon, magicDamageIcon;

    void Init(int enemyID);
};

class GuideEnemyController : public GuidePage {
public:
    Ref<Transform> listButtonsHolder;
    Ref<EnemyInformationController> enemyInformationController;
    Ref<SelectedImageController> selectedEnemyImage;
    // In the order of GetAllEnemyIds, which the locks rely on. Empty until the page is first
    // opened.
    std::vector<Ref<SelectEnemyButtonController>> listSelectEnemy;

    void Init() override;
    void Select(SelectEnemyButtonController& enemy);

private:
    void MakeButtons();
};

}  // namespace varnholt
