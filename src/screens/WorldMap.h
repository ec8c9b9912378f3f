// The world map: the place between battles. Its root makes the popups and closes them with the back key.
//
// A new screen joins in like this: its template is named in Resources/Scenes/WorldMap.json ("heroCampTemplate"), and its
// button in Resources/UI/WorldMap/hub.json, where it waits with all others, loses its "active": false and calls what opens the
// screen. The back key then closes the screen, too, and before it whatever popup is open inside of it.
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

    varnholt::MapThemesController& MapThemesController() const { return *mapThemesController; }

    // Each popup is made when it is first asked for. Only who asks needs to include its class.
    template <class T = HeroCampPopupController>
    T& heroCampPopupController() {
        return Popup<T>(HeroCamp, heroCampTemplate);
    }
    template <class T = MapLevelSelectPopupController>
    T& mapLevelSelectPopupController() {
        return Popup<T>(MapLevelSelect, mapLevelSelectTemplate);
    }
    template <class T = UpgradePopupController>
    T& upgradePopupController() {
        return Popup<T>(Upgrade, upgradeTemplate);
    }
    template <class T = SettingPopupController>
    T& settingPopupController() {
        return Popup<T>(Setting, settingTemplate);
    }
    template <class T = GuidePopupController>
    T& guidePopupController() {
        return Popup<T>(Guide, guideTemplate);
    }
    template <class T = UnlockThemePopupController>
    T& unlockThemePopupController() {
        return Popup<T>(UnlockTheme, unlockThemeTemplate);
    }
    template <class T = EndlessPopupController>
    T& endlessPopupController() {
        return Popup<T>(Endless, endlessTemplate);
    }
    template <class T = TournamentPopupController>
    T& tournamentPopupController() {
        return Popup<T>(Tournament, tournamentTemplate);
    }
    template <class T = DailyTrialPopupController>
    T& dailyTrialPopupController() {
        return Popup<T>(DailyTrial, dailyTrialTemplate);
    }
    template <class T = varnholt::EventQuestPopup>
    T& eventQuestPopup() {
        return Popup<T>(EventQuest, eventQuestTemplate);
    }
    template <class T = LinkGamePopupController>
    T& linkGamePopupController() {
        return Popup<T>(LinkGame, linkGameTemplate);
    }
    template <class T = GiftCodePopupController>
    T& giftCodePopupController() {
        return Popup<T>(GiftCode, giftCodeTemplate);
    }
    template <class T = UserProfilePopupController>
    T& userProfilePopupController() {
        return Popup<T>(UserProfile, userProfileTemplate);
    }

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
    enum Place {
        HeroCamp,
        MapLevelSelect,
        Upgrade,
        GiftCode,
        UserProfile,
        Setting,
        Guide,
        UnlockTheme,
        DailyTrial,
        LinkGame,
        Endless,
        Tournament,
        ClosedByBackKey,
        EventQuest = ClosedByBackKey,
        Count
    };
    template <class T>
    T& Popup(Place place, const Ref<SceneObject>& source) {
        return *Made(place, source).template GetComponent<T>();
    }
    SceneObject& Made(Place place, const Ref<SceneObject>& source);

    std::array<Ref<SceneObject>, Count> popups;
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
