// The world map: the place between battles. A new screen joins in with two lines of data:
// Resources/Scenes/WorldMap.json lists its template among the "popups", and its button, in
// Resources/UI/WorldMap/hub.json, opens it.
#pragma once

#include "app/Buttons.h"
#include "app/ScenePopups.h"

namespace varnholt {

class GiftCodeManager;
class MapThemesController;
class NotifyUnit;
class WorldMapTutorial;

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
class SettingPopupController : public GameplayPopupController {};

class UIRootController : public SingletonComponent<UIRootController> {
public:
    float delayTimeToInitPopups = 0;                // seconds
    std::vector<Ref<SceneObject>> popupsMadeAhead;  // the largest ones, so that they open at once
    Ref<SceneObject> linkGameButton;
    Ref<varnholt::MapThemesController> mapThemesController;
    Ref<SceneObject> buttonGroup_normal, buttonGroup_offer, buttonGroup_challenge;

    static constexpr PopupAccessor<HeroCampPopupController> heroCampPopupController{};
    static constexpr PopupAccessor<MapLevelSelectPopupController> mapLevelSelectPopupController{};
    static constexpr PopupAccessor<UpgradePopupController> upgradePopupController{};
    static constexpr PopupAccessor<SettingPopupController> settingPopupController{};
    static constexpr PopupAccessor<GuidePopupController> guidePopupController{};
    static constexpr PopupAccessor<UnlockThemePopupController> unlockThemePopupController{};
    static constexpr PopupAccessor<EndlessPopupController> endlessPopupController{};
    static constexpr PopupAccessor<TournamentPopupController> tournamentPopupController{};
    static constexpr PopupAccessor<DailyTrialPopupController> dailyTrialPopupController{};
    static constexpr PopupAccessor<EventQuestPopup> eventQuestPopup{};
    static constexpr PopupAccessor<LinkGamePopupController> linkGamePopupController{};
    static constexpr PopupAccessor<GiftCodePopupController> giftCodePopupController{};
    static constexpr PopupAccessor<UserProfilePopupController> userProfilePopupController{};
    varnholt::MapThemesController& MapThemesController() const { return *mapThemesController; }

    void InitDefaultButtonGroups();
    void InitDefaultPopups();
    void RefrestLinkGameButtonStatus();
    void OpenSceneMainMenu();
    void DoLoadSceneMainMenu();

protected:
    void OnStart() override;
};

}  // namespace WorldMap

class WorldMapManager : public SingletonComponent<WorldMapManager> {
public:
    Ref<varnholt::WorldMapTutorial> worldMapTutorial;
    Ref<varnholt::GiftCodeManager> giftCodeManager;
    varnholt::WorldMapTutorial& WorldMapTutorial() const { return *worldMapTutorial; }
    varnholt::GiftCodeManager& GiftCodeManager() const { return *giftCodeManager; }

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
    Routine LookAgain();
};

class HomeButtonController : public ButtonController {
public:
    void OnClick() override;
};

}  // namespace varnholt
