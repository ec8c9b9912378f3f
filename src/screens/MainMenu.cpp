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
    FIELDS(policy_general, policy_korean, policy_japanese);
}
COMPONENT(AskToQuitPopupController, GeneralPopupController) { CALLS(QuitGame); }
COMPONENT(CreditButtonController, ButtonController) {}
COMPONENT(PolicyButtonController, ButtonController) {}
COMPONENT(MainMenuManager) {}
COMPONENT(MainMenuButtonsGroupController) { FIELDS(listButtons, delayTimeToStart, delayTimeBetweenObjects); }
COMPONENT(MainMenu::UIRootController) {
    FIELDS(languageChooseTemplate, creditTemplate, policyTemplate, askToQuitTemplate,
           languageButtonController);
}
COMPONENT(MainMenu::StartButtonController, ButtonController) { FIELDS(timeToOpen); }

}  // namespace varnholt
