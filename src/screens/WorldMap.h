// The world map: the place between battles. Its root makes the popups and closes them with the back key.
//
// A new screen joins in like this:
//   - Resources/Scenes/WorldMap.json names its template ("heroCampTemplate"), which is inactive and has the popup's class;
//   - in Resources/UI/WorldMap/hub.json its button, which waits there with all others, loses its "active": false and gets
//     the component and the "tap" that open the screen.
// The back key then closes it, too, and before it whatever popup is open inside of it.
#pragma once

#include <array>

#include "app/Buttons.h"
#include "app/Popups.h"
#include "runtime/ui/Canvas.h"

namespace varnholt {

class MapThemesController;
class NotifyUnit;

class HeroCampPopupController;
class MapLevelSelectPopupController;
class UpgradePopupController;
class GuidePopupController;
class UnlockThemePopupController;
class EndlessPopupController;
class TournamentPopupController;
class DailyTrialPopupController;
class EventQuestPopup;
class LinkGamePopupController;
class GiftCodePopupController;
class UserProfilePopupController;

namespace WorldMap {

// The popup itself is the plain base: sound, music, shaking, reminders and the language are parts of its template.
class SettingPopupController : public GameplayPopupController {
public:
    void Init() { OpenWithScaleAnimation(); }
};

// A popup of the scene. It is made from its template when it is first asked for.
class PopupOfMap {
public:
    explicit PopupOfMap(const Ref<SceneObject>& source) : source(source) {}
    SceneObject& Made();
    SceneObject* Existing() const { return made; }
    bool HasTemplate() const { return source; }

private:
    const Ref<SceneObject>& source;
    Ref<SceneObject> made;
};

// Only who calls it needs to include the popup's class.
template <class T>
class PopupAccessor : public PopupOfMap {
public:
    using PopupOfMap::PopupOfMap;
    T& operator()() { return *Made().template GetComponent<T>(); }
};

class UIRootController : public SingletonComponent<UIRootController> {
public:
    float delayTimeToInitPopups = 0;  // seconds
    Ref<Transform> popupParent;
    Ref<SceneObject> heroCampTemplate, mapLevelSelectTemplate, upgradeTemplate, settingTemplate,
        guideTemplate, unlockThemeTemplate, endlessTemplate, tournamentTemplate, dailyTrialTemplate,
        eventQuestTemplate, linkGameTemplate, giftCodeTemplate, userProfileTemplate;
    Ref<SceneObject> linkGameButton;
    Ref<CanvasGroup> hub;  // all buttons over the map; they make room for popups
    Ref<varnholt::MapThemesController> mapThemesController;
    Ref<SceneObject> buttonGroup_normal, buttonGroup_offer, buttonGroup_challenge;
    std::vector<Ref<SceneObject>> overlayPopups;  // what the back key closes first, in this order

    PopupAccessor<HeroCampPopupController> heroCampPopupController{heroCampTemplate};
    PopupAccessor<MapLevelSelectPopupController> mapLevelSelectPopupController{mapLevelSelectTemplate};
    PopupAccessor<UpgradePopupController> upgradePopupController{upgradeTemplate};
    PopupAccessor<SettingPopupController> settingPopupController{settingTemplate};
    PopupAccessor<GuidePopupController> guidePopupController{guideTemplate};
    PopupAccessor<UnlockThemePopupController> unlockThemePopupController{unlockThemeTemplate};
    PopupAccessor<EndlessPopupController> endlessPopupController{endlessTemplate};
    PopupAccessor<TournamentPopupController> tournamentPopupController{tournamentTemplate};
    PopupAccessor<DailyTrialPopupController> dailyTrialPopupController{dailyTrialTemplate};
    PopupAccessor<EventQuestPopup> eventQuestPopup{eventQuestTemplate};
    PopupAccessor<LinkGamePopupController> linkGamePopupController{linkGameTemplate};
    PopupAccessor<GiftCodePopupController> giftCodePopupController{giftCodeTemplate};
    PopupAccessor<UserProfilePopupController> userProfilePopupController{userProfileTemplate};
    varnholt::MapThemesController& MapThemesController() const { return *mapThemesController; }

    void InitDefaultButtonGroups();
    void InitDefaultPopups();  // makes the largest ones ahead, so that they open at once
    void RefrestLinkGameButtonStatus();
    void UpdateKeyBack();
    void OpenSceneMainMenu();
    void DoLoadSceneMainMenu();

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    // In the order in which the back key closes them. It leaves the errands alone.
    const std::array<const PopupOfMap*, 12> closedByBackKey{
        &heroCampPopupController, &mapLevelSelectPopupController, &upgradePopupController,
        &giftCodePopupController, &userProfilePopupController,    &settingPopupController,
        &guidePopupController,    &unlockThemePopupController,    &dailyTrialPopupController,
        &linkGamePopupController, &endlessPopupController,        &tournamentPopupController};
};

}  // namespace WorldMap

class WorldMapManager : public SingletonComponent<WorldMapManager> {
public:
    void SendEventOpenScene();

protected:
    void OnStart() override { SendEventOpenScene(); }
};

// Keeps the dots on the buttons up to date.
class WorldMapNotificationManager : public SingletonComponent<WorldMapNotificationManager> {
public:
    std::vector<Ref<NotifyUnit>> listNotifyUnit;

    void RefreshAllNotifyStatus();

protected:
    void OnStart() override;

private:
    void RefreshSoon();
};

class SettingButtonController : public ButtonController {
public:
    void OnClick() override;
};

class HomeButtonController : public ButtonController {
public:
    void OnClick() override;
};

}  // namespace varnholt
