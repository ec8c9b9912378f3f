#include "screens/WorldMap.h"

#include <algorithm>

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/BackKey.h"
#include "screens/Badges.h"
#include "screens/MapThemes.h"
#include "services/Services.h"

namespace varnholt {

namespace WorldMap {

SceneObject& PopupOfMap::Made() {
    if (!made) made = SceneObject::Copy(*source, UIRootController::Instance().popupParent, {});
    return *made;
}

void UIRootController::OnStart() {
    InitDefaultButtonGroups();
    RefrestLinkGameButtonStatus();
    CustomInvoke(&UIRootController::InitDefaultPopups, delayTimeToInitPopups);
}

void UIRootController::InitDefaultButtonGroups() {
    const int unlocked = ReadWriteDataMap::Instance().GetMapIDUnlocked();
    buttonGroup_normal->SetActive(unlocked > 0);
    buttonGroup_offer->SetActive(unlocked > 1);
    buttonGroup_challenge->SetActive(unlocked > 1);
}

void UIRootController::InitDefaultPopups() {
    for (PopupOfMap* popup : std::initializer_list<PopupOfMap*>{
             &heroCampPopupController, &upgradePopupController, &guidePopupController})
        if (popup->HasTemplate()) popup->Made().GetComponent<GameplayPopupController>()->DefaultInit();
}

void UIRootController::RefrestLinkGameButtonStatus() {
    if (linkGameButton)
        linkGameButton->SetActive(
            !ReadWriteDataOffers::Instance().IsOfferProcessed(ReadWriteDataOffers::KEY_INSTALL_VEXA));
}

void UIRootController::OnFrame() {
    UpdateKeyBack();
    const Transform& popups = *popupParent;
    const bool covered = std::any_of(popups.Children().begin(), popups.Children().end(),
                                     [](const SceneObject* popup) { return popup->IsActive(); });
    constexpr float kFadeSeconds = 0.15f;
    const float step = Clock::UnscaledDeltaTime() / kFadeSeconds;
    hub->alpha = Clamp01(hub->alpha + (covered ? -step : step));
}

void UIRootController::UpdateKeyBack() {
    if (!Input::BackWentUp() || Loading::Instance().IsLoading()) return;
    for (const Ref<SceneObject>& popup : overlayPopups)
        if (BackKey::Close(popup)) return;
    for (const PopupOfMap* popup : closedByBackKey)
        if (BackKey::Close(popup->Existing())) return;
    OpenSceneMainMenu();
}

void UIRootController::OpenSceneMainMenu() {
    Loading::Instance().ShowLoading();
    CustomInvoke(&UIRootController::DoLoadSceneMainMenu, 1);
}

void UIRootController::DoLoadSceneMainMenu() {
    GameApplication::Instance().LoadScene(GameApplication::MainMenuSceneName);
}

}  // namespace WorldMap

void WorldMapManager::SendEventOpenScene() {
    auto& currency = ReadWriteDataPlayerCurrency::Instance();
    PlatformSpecificServicesProvider::Services().Analytics().SendEvent_OpenSceneWorldMap(
        currency.GetCurrentGem(), currency.GetCurrentStar(),
        ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1);
}

void WorldMapNotificationManager::OnStart() {
    RefreshAllNotifyStatus();
    using Self = WorldMapNotificationManager;
    ReadWriteDataPlayerCurrency::Instance().OnGemChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataGlobalUpgrade::Instance().OnStarChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataHero::Instance().OnSkillPointChangeEvent.Add(*this, &Self::RefreshSoon);
}

void WorldMapNotificationManager::RefreshSoon() {
    CustomInvoke(&WorldMapNotificationManager::RefreshAllNotifyStatus, Clock::DeltaTime());
}

void WorldMapNotificationManager::RefreshAllNotifyStatus() {
    for (const Ref<NotifyUnit>& unit : listNotifyUnit) unit->CheckCondition();
}

void SettingButtonController::OnClick() {
    ButtonController::OnClick();
    WorldMap::UIRootController::Instance().settingPopupController().OpenWithScaleAnimation();
}

void HomeButtonController::OnClick() {
    ButtonController::OnClick();
    WorldMap::UIRootController::Instance().OpenSceneMainMenu();
}

COMPONENT(WorldMap::SettingPopupController, GameplayPopupController) {}
COMPONENT(WorldMap::UIRootController) {
    FIELDS(delayTimeToInitPopups, popupParent, heroCampTemplate, mapLevelSelectTemplate, upgradeTemplate,
           settingTemplate, guideTemplate, unlockThemeTemplate, endlessTemplate, tournamentTemplate,
           dailyTrialTemplate, eventQuestTemplate, linkGameTemplate, giftCodeTemplate, userProfileTemplate,
           linkGameButton, hub, mapThemesController, buttonGroup_normal, buttonGroup_offer,
           buttonGroup_challenge, overlayPopups);
}
COMPONENT(WorldMapManager) {}
COMPONENT(WorldMapNotificationManager) { FIELDS(listNotifyUnit); }
COMPONENT(SettingButtonController, ButtonController) {}
COMPONENT(HomeButtonController, ButtonController) {}

}  // namespace varnholt
