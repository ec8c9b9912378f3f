/*
 * Runs the map scene between battles. On start the root shows the button groups that the player's
 * progress allows, decides on the link button and prepares the listed popups after a delay. Beside
 * it, a notification component keeps the dots current: save events, a new day and a repeating
 * timer all end in the same full check. The way out to the main menu passes through the loading
 * screen first.
 */
#include "screens/WorldMap.h"

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/Products.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/Badges.h"
#include "screens/gift/GiftCodes.h"
#include "screens/MapThemes.h"
#include "screens/tutorial/WorldMapTutorial.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"

namespace varnholt {

namespace WorldMap {

void UIRootController::OnStart() {
    InitDefaultButtonGroups();
    RefrestLinkGameButtonStatus();
    CustomInvoke(&UIRootController::InitDefaultPopups, delayTimeToInitPopups);
}

void UIRootController::InitDefaultButtonGroups() {
    // With 0 unlocked, all three groups stay hidden; 1 brings the normal group, and from 2 up the
    // offers and challenges join it.
    const int unlocked = ReadWriteDataMap::Instance().GetMapIDUnlocked();
    buttonGroup_normal->SetActive(unlocked > 0);
    buttonGroup_offer->SetActive(unlocked > 1);
    buttonGroup_challenge->SetActive(unlocked > 1);
}

void UIRootController::InitDefaultPopups() {
    for (const Ref<SceneObject>& popup : popupsMadeAhead)
        ScenePopups::Made(*popup).Ensure<GameplayPopupController>().DefaultInit();
}

void UIRootController::RefrestLinkGameButtonStatus() {
    // A scene may leave this button out. Where it exists, it needs both a link that leads
    // somewhere and an offer not yet processed.
    if (linkGameButton)
        linkGameButton->SetActive(
            MarketingConfig::LeadsSomewhere(MarketingConfig::vexa_trackingLink) &&
            !ReadWriteDataOffers::Instance().IsOfferProcessed(ReadWriteDataOffers::KEY_INSTALL_VEXA));
}

void UIRootController::OpenSceneMainMenu() {
    Loading::Instance().ShowLoading(ReadWriteDataMap::Instance().NextMap());
    // The scene change waits one second, so the loading screen is already up when it starts.
    CustomInvoke(&UIRootController::DoLoadSceneMainMenu, 1);
}

void UIRootController::DoLoadSceneMainMenu() {
    GameApplication::Instance().LoadScene(GameApplication::MainMenuSceneName);
}

}  // namespace WorldMap

void WorldMapManager::SendEventOpenScene() {
    auto& currency = ReadWriteDataPlayerCurrency::Instance();
    // The saved id counts from 0 and the report from 1, so id 4 is sent as 5.
    Analytics().SendEvent_OpenSceneWorldMap(currency.GetCurrentGem(), currency.GetCurrentStar(),
                                            ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1);
}

void WorldMapNotificationManager::OnStart() {
    // The events below tell of later changes only, so the state at opening needs this first check.
    RefreshAllNotifyStatus();
    using Self = WorldMapNotificationManager;
    ReadWriteDataPlayerCurrency::Instance().OnGemChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataPowerUpItem::Instance().OnItemQuantityChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataGlobalUpgrade::Instance().OnStarChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataHero::Instance().OnSkillPointChangeEvent.Add(*this, &Self::RefreshSoon);
    ReadWriteDataHero::Instance().OnBuyNewHero.Add(*this, &Self::RefreshSoon);
    ApplicationEntry::dayBegan.Add(*this, &Self::RefreshSoon);
    LookAgain();
}

// Some things only take their time.
Routine WorldMapNotificationManager::LookAgain() {
    // A condition that ripens with time alone can show its dot up to 20 seconds late.
    constexpr float kSeconds = 20;
    for (;;) {
        co_await Seconds{kSeconds};
        RefreshAllNotifyStatus();
    }
}

void WorldMapNotificationManager::RefreshSoon() {
    // Puts the check off by the length of a frame, so it runs outside the event that asked for it.
    CustomInvoke(&WorldMapNotificationManager::RefreshAllNotifyStatus, Clock::DeltaTime());
}

void WorldMapNotificationManager::RefreshAllNotifyStatus() {
    for (const Ref<NotifyUnit>& unit : listNotifyUnit) unit->CheckCondition();
}

void HomeButtonController::OnClick() {
    ButtonController::OnClick();
    WorldMap::UIRootController::Instance().OpenSceneMainMenu();
}

COMPONENT(WorldMap::SettingPopupController, GameplayPopupController) {}
COMPONENT(WorldMap::UIRootController) {
    FIELDS(delayTimeToInitPopups, popupsMadeAhead, linkGameButton, mapThemesController, buttonGroup_normal,
           buttonGroup_offer, buttonGroup_challenge);
    CALLS(OpenSceneMainMenu);
}
COMPONENT(WorldMapManager) { FIELDS(worldMapTutorial, giftCodeManager); }
COMPONENT(WorldMapNotificationManager) { FIELDS(listNotifyUnit); }
COMPONENT(HomeButtonController, ButtonController) {}

}  // namespace varnholt
