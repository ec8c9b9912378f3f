#include "screens/MainMenu.h"

#include "app/Config.h"
#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/ReadWriteData.h"
#include "app/UISoundManager.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"
#include "screens/BackKey.h"
#include "screens/Languages.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"

namespace varnholt {

// --- panels ----------------------------------------------------------------------------------------------------

void PolicyPopupController::Init() {
    Open();
    InitPolicyContent();
}

void PolicyPopupController::InitPolicyContent() {
    const std::string language = Config::Instance().LanguageID();
    const bool korean = language == Config::LANGUAGE_KEY_KOREAN;
    const bool japanese = language == Config::LANGUAGE_KEY_JAPANESE;
    policy_general->SetActive(!korean && !japanese);
    policy_korean->SetActive(korean);
    policy_japanese->SetActive(japanese);
}

void AskToQuitPopupController::QuitGame() { App::Quit(); }

void CreditButtonController::OnClick() {
    ButtonController::OnClick();
    MainMenu::UIRootController::Instance().creditPopupController().Init();
}

void PolicyButtonController::OnClick() {
    ButtonController::OnClick();
    MainMenu::UIRootController::Instance().policyPopupController().Init();
}

// --- the scene -------------------------------------------------------------------------------------------------

void MainMenuManager::SendEventOpenScene() {
    PlatformSpecificServicesProvider::Services().Analytics().SendEvent_OpenSceneMainMenu();
}

Routine MainMenuButtonsGroupController::ShowGroupButtons() {
    co_await Seconds(delayTimeToStart);
    for (const Ref<SceneObject>& button : listButtons) {
        button->SetActive(true);
        co_await Seconds(delayTimeBetweenObjects);
    }
}

namespace MainMenu {

void UIRootController::UpdateKeyBack() {
    if (!Input::BackWentUp() || Loading::Instance().IsLoading()) return;
    const auto close = [](GeneralPopupController* panel) {
        return panel && BackKey::Close(&panel->object());
    };
    if (!close(languages) && !close(policy) && !close(credits) && !close(question))
        askToQuitPopupController().Init();
}

void StartButtonController::OnClick() {
    ButtonController::OnClick();
    if (isStarting) return;
    isStarting = true;
    StartGame();
}

Routine StartButtonController::StartGame() {
    UISoundManager::Instance().PlayStartGameAtMainMenu();
    co_await Seconds(timeToOpen);
    Loading::Instance().ShowLoading();
    co_await Seconds(1);
    VideoPlayerManager::Instance().TryToShowInterstitialAds_Loading();
    GameApplication::Instance().LoadScene(GameApplication::WorldMapSceneName);
}

void VideoPlayerManager::TryToShowInterstitialAds_Loading() {
    const int chance =
        ApplicationEntry::Instance().ReadWriteRemoteSettingData().ChanceToShowInterAds_Loading();
    if (!Random::Percent(chance) || ReadWriteData::Instance().GetPlayCount() <= 1) return;
    PlatformSpecificServicesProvider::Services().Ad().ShowInterstitial();
    Log::Info("Show Interstitial Ads");
}

}  // namespace MainMenu

// --- data ------------------------------------------------------------------------------------------------------

COMPONENT(LanguageChoosePanelController, GeneralPopupController) {}
COMPONENT(CreditPopupController, GeneralPopupController) {}
COMPONENT(PolicyPopupController, GeneralPopupController) {
    Field("policy_general", &Self::policy_general);
    Field("policy_korean", &Self::policy_korean);
    Field("policy_japanese", &Self::policy_japanese);
}
COMPONENT(AskToQuitPopupController, GeneralPopupController) { Call("QuitGame", &Self::QuitGame); }
COMPONENT(CreditButtonController, ButtonController) {}
COMPONENT(PolicyButtonController, ButtonController) {}
COMPONENT(MainMenuManager) {}
COMPONENT(MainMenuButtonsGroupController) {
    Field("listButtons", &Self::listButtons);
    Field("delayTimeToStart", &Self::delayTimeToStart);
    Field("delayTimeBetweenObjects", &Self::delayTimeBetweenObjects);
}
COMPONENT(MainMenu::UIRootController) {
    Field("languageChooseTemplate", &Self::languageChooseTemplate);
    Field("creditTemplate", &Self::creditTemplate);
    Field("policyTemplate", &Self::policyTemplate);
    Field("askToQuitTemplate", &Self::askToQuitTemplate);
    Field("languageButtonController", &Self::languageButtonController);
}
COMPONENT(MainMenu::StartButtonController, ButtonController) { Field("timeToOpen", &Self::timeToOpen); }

}  // namespace varnholt
