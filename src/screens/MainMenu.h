// The title screen: its buttons, its panels and the way to the world map.
#pragma once

#include "app/Buttons.h"
#include "app/ScenePopups.h"
#include "app/Singleton.h"

namespace varnholt {

class LanguageButtonController;

// Languages, together with the switches of the settings.
class LanguageChoosePanelController : public GeneralPopupController {};
class CreditPopupController : public GeneralPopupController {};

class PolicyPopupController : public GeneralPopupController {
public:
    Ref<SceneObject> policy_general, policy_korean, policy_japanese;

    void Init() override;
    void InitPolicyContent();
};

class AskToQuitPopupController : public GeneralPopupController {
public:
    void QuitGame();
};

class MainMenuManager : public SingletonComponent<MainMenuManager> {
public:
    void SendEventOpenScene();

protected:
    void OnStart() override { SendEventOpenScene(); }
};

// Shows the buttons one after the other.
class MainMenuButtonsGroupController : public CustomComponent {
public:
    std::vector<Ref<SceneObject>> listButtons;
    float delayTimeToStart = 0, delayTimeBetweenObjects = 0;

    Routine ShowGroupButtons();

protected:
    void OnStart() override { ShowGroupButtons(); }
};

namespace MainMenu {

class UIRootController : public SingletonComponent<UIRootController> {
public:
    Ref<LanguageButtonController> languageButtonController;

    static constexpr PopupAccessor<LanguageChoosePanelController> languageChoosePanelController{};
    static constexpr PopupAccessor<CreditPopupController> creditPopupController{};
    static constexpr PopupAccessor<PolicyPopupController> policyPopupController{};
    static constexpr PopupAccessor<AskToQuitPopupController> askToQuitPopupController{};
};

class StartButtonController : public ButtonController {
public:
    float timeToOpen = 0;

    void OnClick() override;
    Routine StartGame();

private:
    bool isStarting = false;
};

// An advert now and then on the way to the world map, but not on the first day out.
class VideoPlayerManager : public Singleton<VideoPlayerManager> {
public:
    void TryToShowInterstitialAds_Loading();
};

}  // namespace MainMenu
}  // namespace varnholt
