// The menus around a tower or a build spot, and what their buttons have in common.
#pragma once

#include "app/Popups.h"
#include "battle/GameplayButtonController.h"
#include "runtime/ui/Control.h"

namespace varnholt {

class NextLevelInformationPopup;

// A ring of buttons around a place on the map. It grows from there; a finger lifted beside it closes it. It
// needs a FollowWorld and a CanvasGroup on the same object.
class TowerMenu : public GameplayPopupController, public TapCatcher {
public:
    Ref<Transform> target;  // none while it is closed
    Ref<NextLevelInformationPopup> nextLevelInfomationPopoup;
    float heroesHeight = 0;  // pixels below the ring, for the heroes' faces

    // What a button would build, and how far it would reach. Of a locked one also where it comes.
    void ShowNext(int towerID, int level, bool isLocked);
    virtual void HideNext();

    void Close() override;
    void OnClickOutsideUp() override;
    void OnClick() override;
    bool Catch() override;

protected:
    void OnFrame() override;
    void OpenAt(Transform& place, Vector2 offset);
    void ShowRange(float radius);

private:
    void KeepAboveHeroes(float height) const;
    void TryToFocusTowerPosition() const;
    void FollowTarget(Vector2 offset) const;
    bool IsBeside(const Vector2& point) const;
    void OnCloseComplete() { SetActive(false); }

    Vector2 pressed;  // where a finger went down
};

// The first tap on a button arms it and shows what it would do, the second does it. At most one is armed.
class ControllTowerButtonController : public GameplayButtonController {
public:
    ControllTowerButtonController() : GameplayButtonController(ClickedObjectType::TowerControlBtn) {}

    Ref<Image> picture;
    Ref<Text> textPrice;
    Ref<SceneObject> lockImage;  // of those that the rules can forbid

    void OnClickAvailable() override;
    void OnConfirm() override { DisableConfirmAllButton(); }
    static void DisableConfirmAllButton();

protected:
    void OnCreate() override;
    virtual void Describe() {}                // beside the menu, also while it can't be had
    void KeepColors(const Transform& below);  // however grey the button is

    // A price below 0 is not shown.
    void ShowPrice(int price);
    void ShowAllowed(bool allowed);        // otherwise it is locked
    void ShowAffordable(bool affordable);  // otherwise it is grey

    Ref<TowerMenu> menu;
    bool isAllowed = true;  // by the rules

private:
    void OnRefused();

    Ref<Button> button;
    std::vector<Image*> images;  // all that turn grey with it
    static inline Ref<ControllTowerButtonController> armed;
};

}  // namespace varnholt
