#include "services/Analytics.h"

#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/EventTexts.h"

namespace varnholt {

template <class... V>
static void Tell(std::string_view text, const V&... values) {
    Log::Info("AnalyticsEditor.SendEvent:" + Format(text, values...));
}

void AnalyticsEditor::SendEvent_OpenSceneMainMenu() { Tell(" Open Scene MainMenu"); }
void AnalyticsEditor::SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) {
    Tell(" Open Scene WorldMap: totalGem: {0}, totalStar: {1}, maxMapIdUnlocked: {2}", totalGem, totalStar,
         maxMapIDUnlocked);
}
void AnalyticsEditor::SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) {
    Tell(" Open GlobalUpgrade: remainingStar: {0}, totalStar: {1}", remainingStar, totalStar);
}
void AnalyticsEditor::SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) {
    Tell(" Open HeroCamp: totalGem: {0}, max mapID Unlocked: {1}", totalGem, maxMapIDUnlocked);
}
void AnalyticsEditor::SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) {
    Tell(" Open Store: totalGem: {0}, max mapID Unlocked: {1}", totalGem, maxMapIDUnlocked);
}
void AnalyticsEditor::SendEvent_OpenGuide(int maxMapIDUnlocked) {
    Tell(" Open Guide: max mapID Unlocked: {0}", maxMapIDUnlocked);
}
void AnalyticsEditor::SendEvent_OpenMapLevelSelect(int mapID) {
    Tell(" Open Map level select at mapID : {0}", mapID);
}
void AnalyticsEditor::SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) {
    Tell(" Map level choose hero : {0}", heroName);
}
void AnalyticsEditor::SendEvent_StartGame_MapLevel(int mapID) {
    Tell(" Map level start at mapID: {0}", mapID);
}
void AnalyticsEditor::SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) {
    Tell(" Buy Powerup Item: item name: {0}, price: {1}", itemName, itemPrice);
}
void AnalyticsEditor::SendEvent_ResetGlobalUpgrade(int, int) {}
void AnalyticsEditor::SendEvent_UnlockedHero(std::string_view heroName) {
    Tell(" Unlock Hero: {0}", heroName);
}
void AnalyticsEditor::SendEvent_ClickButtonBuyHero() { Tell(" Click button buy Hero"); }
void AnalyticsEditor::SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem,
                                           int currentGem, int maxMapIDUnlocked, int heroOwnedAmount) {
    Tell(
        " Bought Hero ID {0} {1}, previous gem: {2}, current gem: {3}, max mapID unlocked: {4}, hero owned "
        "amound: {5}",
        heroID, heroName, previousGem, currentGem, maxMapIDUnlocked, heroOwnedAmount);
}
void AnalyticsEditor::SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                                 int currentHeroLevel, int maxMapIDUnlocked,
                                                 int heroOwnedAmount) {
    Tell(
        " Upgrade level Hero: {0}, previous gem: {1}, current gem: {2}, current hero level: {3}, max mapID "
        "unlocked : {4}, hero owned amount : {5}",
        heroName, previousGem, currentGem, currentHeroLevel, maxMapIDUnlocked, heroOwnedAmount);
}
void AnalyticsEditor::SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                                          std::string_view hero2Name, int hero2Level,
                                          std::string_view hero3Name, int hero3Level, int puItem0Quantity,
                                          int puItem1Quantity, int puItem2Quantity, int puItem3Quantity) {
    Tell(
        " Start Game:Map {0}\n hero1 name {1} hero1 level {2}\n hero2 name {3} hero2 level {4}\n hero3 name "
        "{5} hero3 level {6}\n item quantity = {7}_{8}_{9}_{10}",
        mapID, hero1Name, hero1Level, hero2Name, hero2Level, hero3Name, hero3Level, puItem0Quantity,
        puItem1Quantity, puItem2Quantity, puItem3Quantity);
}
void AnalyticsEditor::SendEvent_EndGame() { Tell(" End Game Campaign"); }
void AnalyticsEditor::SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) {
    Tell(" End Game:Map {0}\n Star Earned = {1}\n Gem collected = {2}\n Played count = {3}", mapID,
         starEarned, gemCollectInMap, playedAmount);
}
void AnalyticsEditor::SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) {
    Tell(" Restart Game at Setting: mapID: {0}, previous star earned: {1}", mapID, previousStarEarned);
}
void AnalyticsEditor::SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) {
    Tell(" Restart Game at End Game: mapID: {0}, previous star earned: {1}", mapID, previousStarEarned);
}
void AnalyticsEditor::SendEvent_CallEarlyEnemies(int, int, std::string_view) {}
void AnalyticsEditor::SendEvent_ShowTipsButton(std::string_view, int) {}
void AnalyticsEditor::SendEvent_OpenTipsPopup(std::string_view, int) {}
void AnalyticsEditor::SendEvent_UserSetting_Music(int music) { Tell(" User Setting Music: {0}", music); }
void AnalyticsEditor::SendEvent_UserSetting_Sound(int sound) { Tell(" User Setting Sound: {0}", sound); }
void AnalyticsEditor::SendEvent_UserSetting_Vibrate(int vibrate) {
    Tell(" User Setting Vibrate: {0}", vibrate);
}
void AnalyticsEditor::SendEvent_DoneTutorial(int step) { Tell(" Done Tut Start Game Step: {0}", step); }
void AnalyticsEditor::SendEvent_BuyItem(std::string_view productID) { Tell(" Buy Item: {0}", productID); }
void AnalyticsEditor::SendEvent_UsePowerupItem(std::string_view itemName) {
    Tell(" User Item: {0}", itemName);
}
void AnalyticsEditor::SendEvent_WatchGameplayVideoRewardComplete(int currentMapID,
                                                                 std::string_view rewardType) {
    Tell(" Get video reward : {1} at map : {0}", currentMapID, rewardType);
}
void AnalyticsEditor::SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) {
    Tell(" Share link game complete at scene: {0} mapID : {1}", TextOf(sceneName), mapID);
}
void AnalyticsEditor::SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                                         int currentMapIDUnlocked) {
    Tell(" Get free gem Type: {0} mapID unlocked : {1}", TextOf(freeResourcesType), currentMapIDUnlocked);
}
void AnalyticsEditor::SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) {
    Tell("Offer Free Chest: mapID - {0} , kiểu offer - {1} , lần thứ - {2} ", mapID, TextOf(type),
         offerCount);
}
void AnalyticsEditor::SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                                  int mapIDCampaignUnlocked) {
    Tell(" End Game Daily Trial:Current day = {0}\n wavePassed = {1}\n Playcount = {2}\n mapIdUnlock = {3}",
         currentDay, wavePassed, playCount, mapIDCampaignUnlocked);
}
void AnalyticsEditor::SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                                          std::string_view petBoughtName) {
    Tell(" Unlock Pet:Hero Owned Amount = {0}\n pet Owned Amount = {1}\n pet Bought Name = {2}",
         heroOwnedAmount, petOwnedAmount, petBoughtName);
}
void AnalyticsEditor::SendEvent_WatchAds(std::string_view adsName) {
    Tell(" Watch Ads:Ads name = {0}", adsName);
}
void AnalyticsEditor::SendEvent_WatchedVideoReward() { Tell(" Watch Video Reward"); }
void AnalyticsEditor::SendEvent_EndGameTournament() { Tell(" End Game Tournament"); }
void AnalyticsEditor::SendEvent_ReceiveFriendReward() { Tell(" ReceiveFriendReward"); }
void AnalyticsEditor::SendEvent_CompleteEvent(int) { Tell(" complete quest"); }
void AnalyticsEditor::SendEvent_BeginCheckout(double value, std::string_view currency) {
    Tell(" Begin Checkout  Value = {0} Currency = {1}", value, currency);
}

COMPONENT(AnalyticsEditor) {}

}  // namespace varnholt
