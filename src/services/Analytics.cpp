/*
 * Turns analytics events into lines of the log. Each method fills a fixed text with its arguments
 * and passes it through Write, which puts a common prefix in front; a few events are accepted and
 * dropped. The class keeps no state, so events may come in any order and none depends on an
 * earlier one. Labels differ from event to event, so whoever searches the log needs the exact text
 * of each.
 */
#include "services/Analytics.h"

#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/EventTexts.h"

namespace varnholt {

// The numbers in braces are positions in values, counted from 0, and not the order in the text. A
// new value therefore goes at the end, or all later numbers must change. The prefix is added after
// formatting and ends in a colon, which is why most texts begin with a space.
template <class... V>
static void Write(std::string_view text, const V&... values) {
    Log::Info("AnalyticsEditor.SendEvent:" + Format(text, values...));
}

// Without a service to send to, each event is a line in the log.
class AnalyticsEditor : public Component, public IAnalytics {
public:
    void SendEvent_OpenSceneMainMenu() override { Write(" Open Scene MainMenu"); }
    // With 120 gems, 7 stars and map 3, the line ends in "totalGem: 120, totalStar: 7,
    // maxMapIdUnlocked: 3".
    void SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) override {
        Write(" Open Scene WorldMap: totalGem: {0}, totalStar: {1}, maxMapIdUnlocked: {2}", totalGem,
              totalStar, maxMapIDUnlocked);
    }
    void SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) override {
        Write(" Open GlobalUpgrade: remainingStar: {0}, totalStar: {1}", remainingStar, totalStar);
    }
    void SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) override {
        Write(" Open HeroCamp: totalGem: {0}, max mapID Unlocked: {1}", totalGem, maxMapIDUnlocked);
    }
    void SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) override {
        Write(" Open Store: totalGem: {0}, max mapID Unlocked: {1}", totalGem, maxMapIDUnlocked);
    }
    void SendEvent_OpenGuide(int maxMapIDUnlocked) override {
        Write(" Open Guide: max mapID Unlocked: {0}", maxMapIDUnlocked);
    }
    void SendEvent_OpenMapLevelSelect(int mapID) override {
        Write(" Open Map level select at mapID : {0}", mapID);
    }
    void SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) override {
        Write(" Map level choose hero : {0}", heroName);
    }
    void SendEvent_StartGame_MapLevel(int mapID) override { Write(" Map level start at mapID: {0}", mapID); }
    void SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) override {
        Write(" Buy Powerup Item: item name: {0}, price: {1}", itemName, itemPrice);
    }
    // Writes nothing, and its parameters have no names because none is read.
    void SendEvent_ResetGlobalUpgrade(int, int) override {}
    void SendEvent_UnlockedHero(std::string_view heroName) override { Write(" Unlock Hero: {0}", heroName); }
    // Only the click. A purchase is reported on its own by SendEvent_BoughtHero, so the two can be
    // counted against each other.
    void SendEvent_ClickButtonBuyHero() override { Write(" Click button buy Hero"); }
    // The price isn't written, but the change in gems can be worked out: 500 before and 150 after
    // make 350.
    void SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem, int currentGem,
                              int maxMapIDUnlocked, int heroOwnedAmount) override {
        Write(
            " Bought Hero ID {0} {1}, previous gem: {2}, current gem: {3}, max mapID unlocked: {4}, hero "
            "owned amound: {5}",
            heroID, heroName, previousGem, currentGem, maxMapIDUnlocked, heroOwnedAmount);
    }
    void SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                    int currentHeroLevel, int maxMapIDUnlocked,
                                    int heroOwnedAmount) override {
        Write(
            " Upgrade level Hero: {0}, previous gem: {1}, current gem: {2}, current hero level: {3}, max "
            "mapID unlocked : {4}, hero owned amount : {5}",
            heroName, previousGem, currentGem, currentHeroLevel, maxMapIDUnlocked, heroOwnedAmount);
    }
    // Eleven values, {0} to {10}. The line breaks spread one event over five lines of text, and
    // only the first has the prefix, so a filter by prefix loses the heroes and items. Quantities
    // 1, 0, 2 and 3 come out as 1_0_2_3.
    void SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                             std::string_view hero2Name, int hero2Level, std::string_view hero3Name,
                             int hero3Level, int puItem0Quantity, int puItem1Quantity, int puItem2Quantity,
                             int puItem3Quantity) override {
        Write(
            " Start Game:Map {0}\n hero1 name {1} hero1 level {2}\n hero2 name {3} hero2 level {4}\n hero3 "
            "name {5} hero3 level {6}\n item quantity = {7}_{8}_{9}_{10}",
            mapID, hero1Name, hero1Level, hero2Name, hero2Level, hero3Name, hero3Level, puItem0Quantity,
            puItem1Quantity, puItem2Quantity, puItem3Quantity);
    }
    // The number of arguments picks the overload: this one says only that a campaign game ended,
    // the next one gives the result of a map.
    void SendEvent_EndGame() override { Write(" End Game Campaign"); }
    void SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) override {
        Write(" End Game:Map {0}\n Star Earned = {1}\n Gem collected = {2}\n Played count = {3}", mapID,
              starEarned, gemCollectInMap, playedAmount);
    }
    // Carries the same values as SendEvent_RestartGame_EndGame; only the text tells where the
    // restart came from.
    void SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) override {
        Write(" Restart Game at Setting: mapID: {0}, previous star earned: {1}", mapID, previousStarEarned);
    }
    void SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) override {
        Write(" Restart Game at End Game: mapID: {0}, previous star earned: {1}", mapID, previousStarEarned);
    }
    // This event and the next two leave no trace in the log, so their absence there doesn't mean
    // that they weren't sent.
    void SendEvent_CallEarlyEnemies(int, int, std::string_view) override {}
    void SendEvent_ShowTipsButton(std::string_view, int) override {}
    void SendEvent_OpenTipsPopup(std::string_view, int) override {}
    // The three settings are written as the plain numbers they come as, without turning them into
    // on or off.
    void SendEvent_UserSetting_Music(int music) override { Write(" User Setting Music: {0}", music); }
    void SendEvent_UserSetting_Sound(int sound) override { Write(" User Setting Sound: {0}", sound); }
    void SendEvent_UserSetting_Vibrate(int vibrate) override { Write(" User Setting Vibrate: {0}", vibrate); }
    void SendEvent_DoneTutorial(int step) override { Write(" Done Tut Start Game Step: {0}", step); }
    void SendEvent_BuyItem(std::string_view productID) override { Write(" Buy Item: {0}", productID); }
    void SendEvent_UsePowerupItem(std::string_view itemName) override { Write(" User Item: {0}", itemName); }
    // The text names the reward first though it is the second argument, hence {1} before {0}.
    void SendEvent_WatchGameplayVideoRewardComplete(int currentMapID, std::string_view rewardType) override {
        Write(" Get video reward : {1} at map : {0}", currentMapID, rewardType);
    }
    // TextOf turns the enum into words, so the log shows a name and not a number.
    void SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) override {
        Write(" Share link game complete at scene: {0} mapID : {1}", TextOf(sceneName), mapID);
    }
    void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                            int currentMapIDUnlocked) override {
        Write(" Get free gem Type: {0} mapID unlocked : {1}", TextOf(freeResourcesType),
              currentMapIDUnlocked);
    }
    // This text has no leading space, so it follows the colon of the prefix directly. It also
    // holds Vietnamese letters, so the encoding of the source must be kept.
    void SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) override {
        Write("Offer Free Chest: mapID - {0} , kiểu offer - {1} , lần thứ - {2} ", mapID, TextOf(type),
              offerCount);
    }
    // One event over four lines, again with the prefix on the first only.
    void SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                     int mapIDCampaignUnlocked) override {
        Write(
            " End Game Daily Trial:Current day = {0}\n wavePassed = {1}\n Playcount = {2}\n mapIdUnlock = "
            "{3}",
            currentDay, wavePassed, playCount, mapIDCampaignUnlocked);
    }
    void SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                             std::string_view petBoughtName) override {
        Write(" Unlock Pet:Hero Owned Amount = {0}\n pet Owned Amount = {1}\n pet Bought Name = {2}",
              heroOwnedAmount, petOwnedAmount, petBoughtName);
    }
    void SendEvent_WatchAds(std::string_view adsName) override {
        Write(" Watch Ads:Ads name = {0}", adsName);
    }
    void SendEvent_WatchedVideoReward() override { Write(" Watch Video Reward"); }
    void SendEvent_EndGameTournament() override { Write(" End Game Tournament"); }
    void SendEvent_ReceiveFriendReward() override { Write(" ReceiveFriendReward"); }
    // The argument isn't written, so different quests leave the same line.
    void SendEvent_CompleteEvent(int) override { Write(" complete quest"); }
    // Value and currency are written side by side as they come; nothing is converted or rounded
    // here.
    void SendEvent_BeginCheckout(double value, std::string_view currency) override {
        Write(" Begin Checkout  Value = {0} Currency = {1}", value, currency);
    }
};

COMPONENT(AnalyticsEditor) {}

}  // namespace varnholt
