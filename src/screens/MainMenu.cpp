/*
 * Runs the title screen and the departure for the world map. The timed steps are coroutines that
 * wait with co_await, so the game goes on drawing meanwhile. A tap on start leads through a sound,
 * the loading screen and perhaps an advert to the loading of the world map. The panels add little
 * to their base class beyond the policy text and the way to quit.
 */
#include "screens/MainMenu.h"

#include "app/Config.h"
#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/ReadWriteData.h"
#include "app/UISoundManager.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"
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
    // One of the three texts is active at a time: Korean and Japanese have their own, and other
    // languages get the general one.
    const std::string language = Config::Instance().LanguageID();
    const bool korean = language == Config::LANGUAGE_KEY_KOREAN;
    const bool japanese = language == Config::LANGUAGE_KEY_JAPANESE;
    policy_general->SetActive(!korean && !japanese);
    policy_korean->SetActive(korean);
    policy_japanese->SetActive(japanese);
}

void AskToQuitPopupController::QuitGame() { App::Quit(); }

// --- the scene -------------------------------------------------------------------------------------------------

void MainMenuManager::SendEventOpenScene() { Analytics().SendEvent_OpenSceneMainMenu(); }

// Activates the buttons in list order. With a start delay of 0.5 and 0.1 between them, the third
// appears after about 0.7 seconds.
Routine MainMenuButtonsGroupController::ShowGroupButtons() {
    co_await Seconds{delayTimeToStart};
    for (const Ref<SceneObject>& button : listButtons) {
        button->SetActive(true);
        co_await Seconds{delayTimeBetweenObjects};
    }
}

namespace MainMenu {

void StartButtonController::OnClick() {
    ButtonController::OnClick();
    // The departure takes at least a second, and a further tap in that time would start a second
    // routine. The flag is not cleared, as the scene is being left.
    if (isStarting) return;
    isStarting = true;
    StartGame();
}

Routine StartButtonController::StartGame() {
    UISoundManager::Instance().PlayStartGameAtMainMenu();
    co_await Seconds{timeToOpen};
    // The loading screen goes up a second before the advert and the scene load, so both happen
    // behind it.
    Loading::Instance().ShowLoading(ReadWriteDataMap::Instance().NextMap());
    co_await Seconds{1};
    VideoPlayerManager::Instance().TryToShowInterstitialAds_Loading();
    GameApplication::Instance().LoadScene(GameApplication::WorldMapSceneName);
}

void VideoPlayerManager::TryToShowInterstitialAds_Loading() {
    const int chance =
        ApplicationEntry::Instance().ReadWriteRemoteSettingData().ChanceToShowInterAds_Loading();
    // With a play count of 0 or 1 no advert is shown, whatever the chance says.
    if (!Random::Percent(chance) || ReadWriteData::Instance().GetPlayCount() <= 1) return;
    Services().Ad().ShowInterstitial();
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
COMPONENT(MainMenuManager) {}
COMPONENT(MainMenuButtonsGroupController) { FIELDS(listButtons, delayTimeToStart, delayTimeBetweenObjects); }
COMPONENT(MainMenu::UIRootController) { FIELDS(languageButtonController); }
COMPONENT(MainMenu::StartButtonController, ButtonController) { FIELDS(timeToOpen); }

}  // namespace varnholt
