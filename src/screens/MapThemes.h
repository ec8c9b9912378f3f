// The three countries of the world map with their places, and how one gets from one to the other.
#pragma once

#include "app/Buttons.h"
#include "app/ScreenParts.h"
#include "runtime/ui/Control.h"

namespace varnholt {

// A place on the map: a campaign battle. Its button opens the preparation.
class MapButtonController : public ButtonController {
public:
    int mapID = 0, themeID = 0;
    Ref<StarGroupController> starGroupController;
    std::vector<Ref<SceneObject>> listFlagObject;  // of a victory: easy, normal, hard
    Ref<SceneObject> lockObject;
    Ref<SceneObject> openPlace, wonPlace;  // before the first victory and after it, with the flags
    bool lockMap = false;                  // not there yet

    void OnClick() override;
    void ViewLock();
    void ViewUnLock();
    void HideAllFlags();
    void ShowFlag(int flagID);
    void ShowLockFlag() { lockObject->SetActive(true); }

protected:
    void OnCreate() override { button = GetComponent<Button>(); }
    void OnStart() override;

private:
    Ref<Button> button;
};

class MapButtonsController : public CustomComponent {
public:
    std::vector<Ref<MapButtonController>> listButtons;

    void RefreshListMapButtons(int themeID);
    void UnlockToMap(int currentMapIDUnlocked);  // counted within the theme
    void HideAll();
};

// Opens what unlocks the next country.
class UnlockThemeButtonController : public ButtonController {
public:
    int themeIDToUnlock = 0;
    Ref<SceneObject> readyMark;  // all that it asks for has been done

    void OnClick() override;
    void InitUnlockThemePanel();
    void Show();
    void Hide() { SetActive(false); }
};

// Statues only stand there.
class ThemeStatueController : public CustomComponent {
public:
    int themeID = 0;
    std::vector<Ref<SceneObject>> listStatueLevel;
};

class ThemeController : public CustomComponent {
public:
    Ref<MapButtonsController> mapButtonsController;
    Ref<ThemeStatueController> themeStatueController;
    Ref<UnlockThemeButtonController> unlockThemeButtonController;
    int themeID = 0;

    void Init();
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
    void RefreshUnlockThemeButton();
    void RefreshMapButtons(int theme) { mapButtonsController->RefreshListMapButtons(theme); }
};

class SelectThemeButtonGroupController;

class MapThemesController : public CustomComponent {
public:
    Ref<SelectThemeButtonGroupController> selectThemeButtonGroupController;
    Ref<SceneObject> template_theme0, template_theme1, template_theme2;
    Ref<Transform> themeHolder;

    // Each is made when it is first shown.
    ThemeController& theme0Controller() { return Theme(0); }
    ThemeController& theme1Controller() { return Theme(1); }
    ThemeController& theme2Controller() { return Theme(2); }

    void SpawnTheme(int themeID);
    void SpawnDefaultTheme();
    void RefreshListMapButtons();
    void RefreshUnlockThemesStatus();
    void RefreshSelectThemesButtonStatus();
    void HideAll();

protected:
    void OnStart() override;

private:
    ThemeController& Theme(int themeID);
    void SlideOver(ThemeController& from, ThemeController& to);

    Ref<ThemeController> themes[3];
    int shownTheme = -1;
};

class SelectThemeButtonController : public ButtonController {
public:
    Ref<SelectThemeButtonGroupController> selectThemeButtonGroupController;
    int themeID = 0;
    Ref<Image> picture;
    Ref<SceneObject> lockObject;

    void OnClick() override { SelectTheme(); }
    void SelectTheme();
    void ViewLock() { Display(false); }
    void ViewUnlock() { Display(true); }

private:
    void Display(bool unlocked);
};

class SelectThemeButtonGroupController : public CustomComponent {
public:
    Ref<SceneObject> selectedImage;
    std::vector<Ref<SelectThemeButtonController>> listSelectThemeButtons;

    void RefreshListThemesButton();
    void UnlockToTheme(int currentThemeIDUnlocked);
    void SetSelectedImage() { CustomInvoke(&SelectThemeButtonGroupController::DoSelect, 0.2f); }
    void DoSelect();
};

// An arrow to the next or previous country; off where there is none to go to.
class SwitchThemeButtonController : public ButtonController {
public:
    Ref<SelectThemeButtonGroupController> selectThemeButtonGroupController;
    bool isNext = false, isPrevious = false;

    void OnClick() override;

protected:
    void OnFrame() override;

private:
    int Neighbour() const;
};

// The window onto the map. On wide screens the map is larger, and part of it lies above and below.
class ScrollViewMapController : public CustomComponent {
public:
    float originWidth = 1280;  // as the map was drawn
    float scrollViewHeight = 0;
    Vector2 scrollViewDimension;

    void SetScrollViewBoundary();

protected:
    void OnStart() override { SetScrollViewBoundary(); }
    void OnFrame() override;
};

// Keeps the scrolled map within that window.
class WorldMapScrollViewSnap : public CustomComponent {
public:
    Ref<RectTransform> Content, viewPort;
    float contentMinValue = 0, contentMaxValue = 0;
    Ref<ScrollViewMapController> scrollViewMapController;

    void ClampPosition();

protected:
    void OnStart() override { wantedHeight = height = Content->AnchoredPosition().y; }
    void OnFrame() override { ClampPosition(); }

private:
    float wantedHeight = 0, height = 0;  // where it lies if there is room, and where it was put
};

}  // namespace varnholt
