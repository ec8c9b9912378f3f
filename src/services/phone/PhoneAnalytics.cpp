#include "services/phone/PhoneAnalytics.h"

#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "services/EventTexts.h"
#include "services/phone/Phone.h"
#include "services/Services.h"

namespace varnholt {

void FirebaseAnalyticsAndroid::FirebaseInit() {
    Log::Info("Enabling data collection.");
    Phone::Instance().CollectCloudEvents();
}
void FirebaseAnalyticsAndroid::LogEvent(std::string_view eventName) {
    Phone::Instance().SendCloudEvent(eventName);
}
void FirebaseAnalyticsAndroid::LogEventBeginCheckout(double value, std::string_view currency) {
    Phone::Instance().SendBeginCheckout(Format("{0}", value), currency);
}

static void Send(std::string_view name, const Phone::EventValues& values = {}) {
    Phone::Instance().SendEvent(name, values);
}
static std::string Text(std::string_view text) { return std::string(text); }

void AnalyticsAndroid::SendEvent_TimeLoading(int timeLoadingMilisecond) {
    Send("Scene Loading Time", {{"Total Time in Milisecond", timeLoadingMilisecond}});
}
void AnalyticsAndroid::SendEvent_OpenSceneMainMenu() { Send("Open Main Menu"); }
void AnalyticsAndroid::SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) {
    Send("Open WorldMap",
         {{"Current Gem", totalGem}, {"Total Star", totalStar}, {"Max Map ID Unlocked", maxMapIDUnlocked}});
}
void AnalyticsAndroid::SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) {
    Send("Open Global Upgrade", {{"Remaining Star", remainingStar}, {"Total Star", totalStar}});
}
void AnalyticsAndroid::SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) {
    Send("Open HeroCamp", {{"Current Gem", totalGem}, {"Max Map ID Unlocked", maxMapIDUnlocked}});
}
void AnalyticsAndroid::SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) {
    Send("Open Store", {{"Current Gem", totalGem}, {"Max Map ID Unlocked", maxMapIDUnlocked}});
}
void AnalyticsAndroid::SendEvent_OpenGuide(int maxMapIDUnlocked) {
    Send("Open Guide", {{"Max Map ID Unlocked", maxMapIDUnlocked}});
}
void AnalyticsAndroid::SendEvent_OpenMapLevelSelect(int mapID) {
    Send("Open Map Level Select", {{"Current Map ID", mapID}});
}
void AnalyticsAndroid::SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) {
    Send("Select Hero At Map Level", {{"Hero Name", Text(heroName)}});
}
void AnalyticsAndroid::SendEvent_StartGame_MapLevel(int mapID) {
    Send("Start Game At Map Level", {{"Current Map ID", mapID}});
}
void AnalyticsAndroid::SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) {
    Send("Bought Powerup Item", {{"Item Name", Text(itemName)}, {"Item Price", itemPrice}});
}
void AnalyticsAndroid::SendEvent_ResetGlobalUpgrade(int, int) {}
void AnalyticsAndroid::SendEvent_UnlockedHero(std::string_view heroName) {
    Send("Unlock Hero", {{"Hero Name", Text(heroName)}});
}
void AnalyticsAndroid::SendEvent_ClickButtonBuyHero() {
    firebaseAnalyticsAndroid->LogEvent("Click button Buy Hero");
}
void AnalyticsAndroid::SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem,
                                            int currentGem, int maxMapIDUnlocked, int heroOwnedAmount) {
    Send("Bought Hero", {{"Hero ID", heroID},
                         {"Hero Name", Text(heroName)},
                         {"Previous Gem", previousGem},
                         {"Current Gem", currentGem},
                         {"Max MapId Unlocked", maxMapIDUnlocked},
                         {"Hero Owned Amount", heroOwnedAmount}});
}
void AnalyticsAndroid::SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                                  int currentHeroLevel, int maxMapIDUnlocked,
                                                  int heroOwnedAmount) {
    Send("Upgrade Hero Level", {{"Hero Name", Text(heroName)},
                                {"Previous Gem", previousGem},
                                {"Current Gem", currentGem},
                                {"Current Hero Level", currentHeroLevel},
                                {"Max MapId Unlocked", maxMapIDUnlocked},
                                {"Hero Owned Amount", heroOwnedAmount}});
}
void AnalyticsAndroid::SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                                           std::string_view hero2Name, int hero2Level,
                                           std::string_view hero3Name, int hero3Level, int puItem0Quantity,
                                           int puItem1Quantity, int puItem2Quantity, int puItem3Quantity) {
    Send("Start Game " + std::to_string(mapID), {{"Hero 1 Name", Text(hero1Name)},
                                                 {"Hero 1 Level", hero1Level},
                                                 {"Hero 2 Name", Text(hero2Name)},
                                                 {"Hero 2 Level", hero2Level},
                                                 {"Hero 3 Name", Text(hero3Name)},
                                                 {"Hero 3 Level", hero3Level},
                                                 {"Item Frost Gem Quantity", puItem0Quantity},
                                                 {"Item Meteor Strike Quantity", puItem1Quantity},
                                                 {"Item Healing Ward Quantity", puItem2Quantity},
                                                 {"Item Gold Chest Quantity", puItem3Quantity}});
}
void AnalyticsAndroid::SendEvent_EndGame() { firebaseAnalyticsAndroid->LogEvent("End Game Campaign Mode"); }
void AnalyticsAndroid::SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) {
    Send("End Game " + std::to_string(mapID),
         {{"Star Earned", starEarned}, {"Gem Collected", gemCollectInMap}, {"Played Amount", playedAmount}});
}
void AnalyticsAndroid::SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) {
    Send("Replay Game In Setting", {{"Map ID", mapID}, {"Previous Star Earned", previousStarEarned}});
}
void AnalyticsAndroid::SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) {
    Send("Replay Game At EndGame", {{"Map ID", mapID}, {"Previous Star Earned", previousStarEarned}});
}
void AnalyticsAndroid::SendEvent_CallEarlyEnemies(int, int, std::string_view) {}
void AnalyticsAndroid::SendEvent_ShowTipsButton(std::string_view, int) {}
void AnalyticsAndroid::SendEvent_OpenTipsPopup(std::string_view, int) {}
void AnalyticsAndroid::SendEvent_UserSetting_Music(int music) { Send("Music Setting", {{"Set", music}}); }
void AnalyticsAndroid::SendEvent_UserSetting_Sound(int sound) { Send("Sound Setting", {{"Set", sound}}); }
void AnalyticsAndroid::SendEvent_UserSetting_Vibrate(int vibrate) {
    Send("Vibrate Setting", {{"Set", vibrate}});
}
void AnalyticsAndroid::SendEvent_DoneTutorial(int step) { Send("Start Game Tutorial", {{"Step", step}}); }
void AnalyticsAndroid::SendEvent_BuyItem(std::string_view productID) {
    Send("Purchase Item", {{"Product ID", Text(productID)}});
    PlatformSpecificServicesProvider::Services().UserProfile().TakePremiumUserInfor();
}
void AnalyticsAndroid::SendEvent_UsePowerupItem(std::string_view itemName) {
    Send("Use Item", {{"Item Name", Text(itemName)}});
}
void AnalyticsAndroid::SendEvent_WatchGameplayVideoRewardComplete(int currentMapID,
                                                                  std::string_view rewardType) {
    Send("Watch Gameplay Video Reward Completed!",
         {{"Current mapID", currentMapID}, {"Reward Type", Text(rewardType)}});
}
void AnalyticsAndroid::SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) {
    Send("Share Link Game Completed!", {{"Scene name", Text(TextOf(sceneName))}, {"Current mapID", mapID}});
}
void AnalyticsAndroid::SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                                          int currentMapIDUnlocked) {
    Send("Get Free Resouces Completed!", {{"Resource type", Text(TextOf(freeResourcesType))},
                                          {"Current mapID Unlocked", currentMapIDUnlocked}});
}
void AnalyticsAndroid::SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) {
    Send("Free chest offer!", {{"Map ID", mapID}, {"Offer type", Text(TextOf(type))}, {"Turn", offerCount}});
}
void AnalyticsAndroid::SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                                   int mapIDCampaignUnlocked) {
    Send("End Game Daily Trial Day: " + std::to_string(currentDay),
         {{"Wave passed", wavePassed},
          {"Play count", playCount},
          {"Map ID Campaign Unlocked", mapIDCampaignUnlocked}});
}
void AnalyticsAndroid::SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                                           std::string_view petBoughtName) {
    Send("Unlock pet!", {{"Hero owned amount", heroOwnedAmount},
                         {"Pet owned amount", petOwnedAmount},
                         {"Pet name", Text(petBoughtName)}});
}
void AnalyticsAndroid::SendEvent_WatchAds(std::string_view adsName) {
    Send("Watch Ads", {{"Ads Provider Type", Text(adsName)}});
}
void AnalyticsAndroid::SendEvent_WatchedVideoReward() {
    firebaseAnalyticsAndroid->LogEvent("Watch Video Reward");
}
void AnalyticsAndroid::SendEvent_EndGameTournament() {
    firebaseAnalyticsAndroid->LogEvent("End Game Tournament");
}
void AnalyticsAndroid::SendEvent_ReceiveFriendReward() {
    firebaseAnalyticsAndroid->LogEvent("Receive Friend Reward");
}
void AnalyticsAndroid::SendEvent_CompleteEvent(int) {}
void AnalyticsAndroid::SendEvent_BeginCheckout(double value, std::string_view currency) {
    firebaseAnalyticsAndroid->LogEventBeginCheckout(value, currency);
}

COMPONENT(FirebaseAnalyticsAndroid) {}
COMPONENT(AnalyticsAndroid) { FIELDS(firebaseAnalyticsAndroid); }

}  // namespace varnholt
