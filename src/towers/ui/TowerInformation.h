// What the player is told about towers during a battle.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace runtime {
class FollowWorld;
}

namespace varnholt {

struct Tower;
class TowerModel;

// The numbers of a tower. Each text stands in a line of its own, its parent, which is seen where it matters:
// barracks have soldiers, the mint makes gold, all others shoot.
class TowerAbilities : public Component {
public:
    Ref<Text> damageText, healthText, armorText, reloadText, attackRangeText;
    Ref<Text> goldProduceText, timeProduceText, autoCollectGoldText;
    Ref<Image> iconDamage;
    Sprite physicsDamageIcon, magicDamageIcon;

    void Show(const Tower& row) const;
};

// The tower that was chosen, at the upper edge of the screen.
class CurrentLevelInformationPopup : public CustomComponent {
public:
    Ref<Image> avatar;
    Ref<Text> nameText, typeText;  // of its kind

    void Init(const TowerModel& tower, bool atUpperEdge);  // of the screen; or at the lower one
    bool IsAtUpperEdge() const { return isAtUpperEdge; }
    void Close() { SetActive(false); }

private:
    void LeaveTheFight();

    bool isAtUpperEdge = true;
};

// The tower that an armed button would build, beside the menu.
class NextLevelInformationPopup : public CustomComponent {
public:
    Ref<Text> nameText;   // of its kind
    Ref<Text> levelText;  // its own, if it has one
    Ref<Text> descriptionText;
    Ref<Text> whereText;  // a locked one comes, in place of its numbers
    Ref<SceneObject> numbers;
    // Pixels from the middle of the menu to that of the panel, towards the middle of the screen.
    float distance = 325;

    void Init(int towerID, int level, Transform& menu, const std::string& where = "");
    void Close() { SetActive(false); }

protected:
    void OnFrame() override { SetPositionFolowTower(); }

private:
    void SetPositionFolowTower() const;

    Ref<Transform> target;  // the menu
};

// What the skills of a branch do, in words.
class UltimateInforItem : public Component {
public:
    Ref<Text> ultimateName, ultimateDescription;

    void Init(int towerID, int towerLevel, int skillID);
};

class UltimateInforGroup : public CustomComponent {
public:
    std::vector<Ref<UltimateInforItem>> listUltiInforItem;

    void TogglePopup();      // both
    void Show(int skillID);  // only that one
    void HideList() { SetActive(false); }

private:
    void ShowAll();
    void PlaceBesideMenu() const;
};

}  // namespace varnholt
