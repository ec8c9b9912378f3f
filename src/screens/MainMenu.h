// The title screen: its buttons, its panels and the way to the world map.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "app/Singleton.h"

namespace varnholt {

class LanguageButtonController;

// Languages, together with the switches of the settings.
class LanguageChoosePanelController : public GeneralPopupController {
public:
    void Init() { Open(); }
};

class CreditPopupController : public GeneralPopupController {
public:
    void Init() { Open(); }
};

class PolicyPopupController : public GeneralPopupController {
public:
    Ref<SceneObject> policy_general, policy_korean, policy_japanese;

    void Init();
    void InitPolicyContent();
};

class AskToQuitPopupController : public GeneralPopupController {
public:
    void Init() { Open(); }
    void QuitGame();
};

class CreditButtonController : public ButtonController {
public:
    void OnClick() override;
};

class PolicyButtonController : public ButtonController {
public:
    void OnClick() override;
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
    Ref<SceneObject> languageChooseTemplate, creditTemplate, policyTemplate, askToQuitTemplate;
    Ref<LanguageButtonController> languageButtonController;

    // Each is made when it is first asked for.
    LanguageChoosePanelController& languageChoosePanelController() {
        return Panel(languages, languageChooseTemplate);
    }
    CreditPopupController& creditPopupController() { return Panel(credits, creditTemplate); }
    PolicyPopupController& policyPopupController() { return Panel(policy, policyTemplate); }
    AskToQuitPopupController& askToQuitPopupController() { return Panel(question, askToQuitTemplate); }

    void UpdateKeyBack();

protected:
    void OnFrame() override { UpdateKeyBack(); }

private:
    template <class T>
    T& Panel(Ref<T>& panel, const Ref<SceneObject>& source) {
        if (!panel) panel = SceneObject::Copy(*source, &transform()).template GetComponent<T>();
        return *panel;
    }

    Ref<LanguageChoosePanelController> languages;
    Ref<CreditPopupController> credits;
    Ref<PolicyPopupController> policy;
    Ref<AskToQuitPopupController> question;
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
