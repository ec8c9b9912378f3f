/*
 * Shows one country of the world map at a time, marks which of its places are open and moves
 * between countries. The saved data decides both: the highest unlocked map and theme set the
 * locks, and the last theme played says which country is shown and marked. Arrows and country
 * buttons go through GoTo, which saves the theme before showing it, because the marker and the
 * arrows read it back from there. A tap on a place records map and theme and opens the battle
 * preparation. The scrolling part fits the map to the screen's shape and keeps it within its
 * limits.
 */
#include "screens/MapThemes.h"

#include <algorithm>
#include <cmath>

#include "app/LifetimeCanvas.h"
#include "app/MiddleDelivery.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"
#include "screens/LevelSelect.h"
#include "screens/ThemeUnlock.h"
#include "screens/WorldMap.h"

namespace varnholt {

// Map IDs run on across the countries, so theme 1 begins at map 6 and theme 2 at map 12.
constexpr int kMapsPerTheme = 6;

// --- a place ---------------------------------------------------------------------------------------------------

void MapButtonController::OnStart() {
    starGroupController->DisplayStarGroup(ReadWriteDataMap::Instance().GetStarEarnedByMap(mapID));
}

void MapButtonController::OnClick() {
    ButtonController::OnClick();
    // A place that is not there yet only gives a notice; nothing is recorded and no popup opens.
    if (lockMap) {
        LifetimeCanvas::Instance().notifyPopupController->Init("Coming soon!");
        return;
    }
    // Map and theme are recorded before the popup opens, so both are in place when the battle is
    // prepared.
    MiddleDelivery::Instance().MapIDSelected = mapID;
    ReadWriteDataTheme::Instance().SaveLastThemePlayed(themeID);
    WorldMap::UIRootController::Instance().mapLevelSelectPopupController().Init(mapID);
}

void MapButtonController::HideAllFlags() {
    for (const Ref<SceneObject>& flag : listFlagObject) flag->SetActive(false);
    for (const Ref<SceneObject>& look : {lockObject, openPlace, wonPlace}) look->SetActive(false);
}

void MapButtonController::ShowFlag(int flagID) {
    // An index without a flag object shows nothing instead of reading past the list.
    if (flagID >= 0 && flagID < int(listFlagObject.size())) listFlagObject[size_t(flagID)]->SetActive(true);
}

void MapButtonController::ViewLock() {
    button->interactable = false;
    HideAllFlags();
    // Must follow HideAllFlags, which hides the lock as well.
    ShowLockFlag();
}

void MapButtonController::ViewUnLock() {
    HideAllFlags();
    const ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    const int result = maps.GetMapModeResult(mapID);
    // Results count from 1 and flags from 0, so result 3 shows flag 2. No result yet is treated
    // like 1 and shows flag 0.
    ShowFlag(std::max(result, 1) - 1);
    // A progress that came back from the cloud has its stars, but no difficulties.
    (result > 0 || maps.GetStarEarnedByMap(mapID) > 0 ? wonPlace : openPlace)->SetActive(true);
    button->interactable = true;
}

void MapButtonsController::RefreshListMapButtons(int themeID) {
    if (themeID < 0 || themeID > ReadWriteDataTheme::themeIDMax) return;
    // Turns the highest unlocked map into an index within the theme. With map 8 unlocked, theme 1
    // gets 2 and opens its places 0 to 2; theme 0 gets 8 and opens them all; theme 2 gets -4 and
    // opens none.
    UnlockToMap(ReadWriteDataMap::Instance().GetMapIDUnlocked() - kMapsPerTheme * themeID);
}

void MapButtonsController::UnlockToMap(int currentMapIDUnlocked) {
    for (int i = 0; i < int(listButtons.size()); ++i)
        i > currentMapIDUnlocked ? listButtons[size_t(i)]->ViewLock() : listButtons[size_t(i)]->ViewUnLock();
}

void MapButtonsController::HideAll() {
    for (const Ref<MapButtonController>& button : listButtons) button->SetActive(false);
}

// --- countries -------------------------------------------------------------------------------------------------

void UnlockThemeButtonController::OnClick() {
    ButtonController::OnClick();
    InitUnlockThemePanel();
}

void UnlockThemeButtonController::InitUnlockThemePanel() {
    WorldMap::UIRootController::Instance().unlockThemePopupController().Init(themeIDToUnlock);
}

void UnlockThemeButtonController::Show() {
    SetActive(true);
    // Worked out anew at each Show, since the conditions may have been met since the last one.
    readyMark->SetActive(AreThemeConditionsMet(themeIDToUnlock));
}

void ThemeController::Init() {
    Show();
    RefreshUnlockThemeButton();
}

void ThemeController::RefreshUnlockThemeButton() {
    const auto& themes = ReadWriteDataTheme::Instance();
    // The button is needed only while there is a next country and it is still locked.
    if (themes.IsNextThemeUnlock(themeID) || themes.IsReachMaxTheme(themeID))
        unlockThemeButtonController->Hide();
    else
        unlockThemeButtonController->Show();
}

void MapThemesController::OnStart() {
    SpawnDefaultTheme();
    RefreshListMapButtons();
}

void MapThemesController::SpawnDefaultTheme() {
    SpawnTheme(ReadWriteDataTheme::Instance().GetLastThemeIDPlayed());
    RefreshSelectThemesButtonStatus();
}

// Copies the country's template on first use and returns the same copy afterwards. The index is
// not checked here, so callers must pass 0 to 2.
ThemeController& MapThemesController::Theme(int themeID) {
    const Ref<SceneObject> templates[] = {template_theme0, template_theme1, template_theme2};
    // A reference into the array, so the new copy is kept for the next call.
    Ref<ThemeController>& theme = themes[themeID];
    if (!theme) theme = SceneObject::Copy(*templates[themeID], themeHolder, {}).Ensure<ThemeController>();
    return *theme;
}

// An ID out of range leaves all countries hidden and shownTheme as it was.
void MapThemesController::SpawnTheme(int themeID) {
    HideAll();
    if (themeID >= 0 && themeID < int(std::size(themes))) {
        Theme(themeID).Init();
        // The first country simply appears, as shownTheme is still -1, and showing the same one
        // again does not slide either.
        if (shownTheme >= 0 && shownTheme != themeID) SlideOver(Theme(shownTheme), Theme(themeID));
        shownTheme = themeID;
    }
    RefreshListMapButtons();
}

// The old picture leaves towards the other side.
void MapThemesController::SlideOver(ThemeController& from, ThemeController& to) {
    constexpr float kWidth = 1280, kSeconds = 0.4f;
    // From theme 0 to 1 the new picture starts at 1280 and moves to 0, while the old one moves
    // from 0 to -1280. Going back, the signs are reversed.
    const float side = to.themeID > from.themeID ? kWidth : -kWidth;
    // SpawnTheme has just hidden every country, so the old one must be shown again to be seen
    // leaving.
    from.Show();
    to.transform().SetLocalPosition({side, 0, 0});
    Tween::LocalMoveX(to.transform(), 0, kSeconds).SetEase(Ease::OutCubic);
    Tween::LocalMoveX(from.transform(), -side, kSeconds)
        .SetEase(Ease::OutCubic)
        .OnComplete(from, &ThemeController::Hide);
}

void MapThemesController::HideAll() {
    for (const Ref<ThemeController>& theme : themes) {
        if (!theme) continue;
        // Ends a slide still under way; otherwise it would go on moving the picture after the
        // position is reset.
        Tween::StopAll(theme->object());
        theme->transform().SetLocalPosition({});
        theme->Hide();
    }
}

void MapThemesController::RefreshListMapButtons() {
    // Countries not made yet are skipped; SpawnTheme refreshes the places once it has made one.
    for (const Ref<ThemeController>& theme : themes)
        if (theme) theme->RefreshMapButtons(theme->themeID);
}

void MapThemesController::RefreshUnlockThemesStatus() {
    for (const Ref<ThemeController>& theme : themes)
        if (theme) theme->RefreshUnlockThemeButton();
}

void MapThemesController::RefreshSelectThemesButtonStatus() {
    selectThemeButtonGroupController->RefreshListThemesButton();
    selectThemeButtonGroupController->SetSelectedImage();
}

// --- how to get there ------------------------------------------------------------------------------------------

static void GoTo(int themeID, SelectThemeButtonGroupController& group) {
    // Has to come first, because DoSelect later finds the button to mark through the last theme
    // played.
    ReadWriteDataTheme::Instance().SaveLastThemePlayed(themeID);
    WorldMap::UIRootController::Instance().MapThemesController().SpawnTheme(themeID);
    group.SetSelectedImage();
}

void SelectThemeButtonController::SelectTheme() {
    ButtonController::OnClick();
    GoTo(themeID, *selectThemeButtonGroupController);
}

void SelectThemeButtonController::Display(bool unlocked) {
    Ensure<Button>().interactable = unlocked;
    picture->color = unlocked ? Color{} : Color{0.55f, 0.52f, 0.57f, 1};
    lockObject->SetActive(!unlocked);
}

void SelectThemeButtonGroupController::RefreshListThemesButton() {
    UnlockToTheme(ReadWriteDataTheme::Instance().GetThemeIDUnlocked());
}

void SelectThemeButtonGroupController::UnlockToTheme(int currentThemeIDUnlocked) {
    // The bound is inclusive: with theme 1 unlocked, buttons 0 and 1 are open and 2 is locked.
    for (int i = 0; i < int(listSelectThemeButtons.size()); ++i)
        i <= currentThemeIDUnlocked ? listSelectThemeButtons[size_t(i)]->ViewUnlock()
                                    : listSelectThemeButtons[size_t(i)]->ViewLock();
}

void SelectThemeButtonGroupController::DoSelect() {
    const auto theme = size_t(ReadWriteDataTheme::Instance().GetLastThemeIDPlayed());
    selectedImage->SetPosition(listSelectThemeButtons.at(theme)->transform().Position());
}

int SwitchThemeButtonController::Neighbour() const {
    const auto& themes = ReadWriteDataTheme::Instance();
    // The flags count as +1 and -1, so one method serves both arrows.
    const int wanted = themes.GetLastThemeIDPlayed() + int(isNext) - int(isPrevious);
    // At an end the result is the current theme itself: from theme 0 the previous arrow wants -1
    // and gets 0. The inner max keeps the upper bound from falling below the lower one, which
    // std::clamp does not permit.
    return std::clamp(wanted, 0, std::max(0, themes.GetThemeIDUnlocked()));
}
void SwitchThemeButtonController::OnClick() {
    ButtonController::OnClick();
    GoTo(Neighbour(), *selectThemeButtonGroupController);
}
void SwitchThemeButtonController::OnFrame() {
    // Checked each frame, so an arrow follows both a change of country and a new unlock. No
    // neighbour other than the current theme means it is off.
    Ensure<Button>().interactable = Neighbour() != ReadWriteDataTheme::Instance().GetLastThemeIDPlayed();
}

// --- scrolling -------------------------------------------------------------------------------------------------

void ScrollViewMapController::SetScrollViewBoundary() {
    // The width stays fixed and the height follows the screen: at 1280 wide, an aspect of 2 gives
    // 640.
    scrollViewHeight = originWidth / Camera::Aspect();
    scrollViewDimension = {originWidth, scrollViewHeight};
    RectTransform::Ensure(object()).SetSize(scrollViewDimension);
    transform().SetLocalScale(Ref(RectTransform::Above(object()))->Size().y /
                              scrollViewHeight);  // fills the screen
}

void ScrollViewMapController::OnFrame() {
    // The exact comparison works because the same calculation gives the same value until the
    // aspect or originWidth changes.
    if (scrollViewHeight != originWidth / Camera::Aspect()) SetScrollViewBoundary();
}

// The lower end may lie above the upper one; then the lower one counts.
static float Within(float value, float low, float high) { return value < low ? low : std::min(value, high); }

void WorldMapScrollViewSnap::ClampPosition() {
    const Vector2 position = Content->AnchoredPosition();
    const float scaleRatio = scrollViewMapController->originWidth / 1280;
    // How far the map may move up or down from the middle. With originWidth 1280, a Content 720
    // high in a viewPort 640 high leaves 40 each way.
    const float highest = (Content->Size().y - viewPort->Size().y / scaleRatio) * 0.5f;
    // A window may become wider and have room again.
    if (highest > 1 && std::abs(position.y - height) > 0.01f) wantedHeight = position.y;
    // Limits the wanted height without overwriting it. If 30 is wanted and the room shrinks to 10,
    // the map lies at 10 and returns to 30 when there is room again.
    height = Within(wantedHeight, -highest, highest);
    const Vector2 clamped{Within(position.x, contentMinValue, contentMaxValue), height};
    if (clamped != position) Content->SetAnchoredPosition(clamped);
}

// --- data ------------------------------------------------------------------------------------------------------

COMPONENT(MapButtonController, ButtonController) {
    FIELDS(mapID, themeID, starGroupController, listFlagObject, lockObject, openPlace, wonPlace, lockMap);
}
COMPONENT(MapButtonsController) { FIELDS(listButtons); }
COMPONENT(UnlockThemeButtonController, ButtonController) { FIELDS(themeIDToUnlock, readyMark); }
COMPONENT(ThemeStatueController) { FIELDS(themeID, listStatueLevel); }
COMPONENT(ThemeController) {
    FIELDS(mapButtonsController, themeStatueController, unlockThemeButtonController, themeID);
}
COMPONENT(MapThemesController) {
    FIELDS(selectThemeButtonGroupController, template_theme0, template_theme1, template_theme2, themeHolder);
}
COMPONENT(SelectThemeButtonController, ButtonController) {
    FIELDS(selectThemeButtonGroupController, themeID, picture, lockObject);
}
COMPONENT(SelectThemeButtonGroupController) { FIELDS(selectedImage, listSelectThemeButtons); }
COMPONENT(SwitchThemeButtonController, ButtonController) {
    FIELDS(selectThemeButtonGroupController, isNext, isPrevious);
}
COMPONENT(ScrollViewMapController) { FIELDS(originWidth); }
COMPONENT(WorldMapScrollViewSnap) {
    // The two remembered heights are not listed, as OnStart takes them from where Content lies.
    FIELDS(Content, viewPort, contentMinValue, contentMaxValue, scrollViewMapController);
}

}  // namespace varnholt
