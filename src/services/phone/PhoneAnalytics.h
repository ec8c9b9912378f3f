// Reports of how the game is played, sent to the services that count them.
#pragma once

#include "runtime/scene/Describe.h"
#include "services/Analytics.h"

namespace varnholt {

// Passes each call straight to the connected phone and keeps no state of its own. Without a
// connected phone, Phone::Instance() raises std::logic_error, and nothing here catches it.
class FirebaseAnalyticsAndroid : public Component {
public:
    // Turns on the cloud's collection of events. The two methods below don't check that this was
    // called.
    void FirebaseInit();
    // The name is only viewed, not copied, on its way to the phone.
    void LogEvent(std::string_view eventName);
    // The value is turned into text before it reaches the phone; the currency is passed on as it
    // was given.
    void LogEventBeginCheckout(double value, std::string_view currency);
};

// Reports either to the engine's analytics or, through the component below, to the cloud's. Which
// way an event takes is fixed in each method, and no event takes both.
class AnalyticsAndroid : public Component, public IAnalytics {
public:
    // Has to be set before an event for the cloud is reported, such as SendEvent_EndGame() without
    // arguments or SendEvent_BeginCheckout.
    Ref<FirebaseAnalyticsAndroid> firebaseAnalyticsAndroid;

    void SendEvent_OpenSceneMainMenu() override;
    void SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) override;
    void SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) override;
    void SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) override;
    void SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) override;
    void SendEvent_OpenGuide(int maxMapIDUnlocked) override;
    void SendEvent_OpenMapLevelSelect(int mapID) override;
    void SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) override;
    void SendEvent_StartGame_MapLevel(int mapID) override;
    void SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) override;
    // Reports nothing, whatever the arguments.
    void SendEvent_ResetGlobalUpgrade(int remainingStar, int totalStar) override;
    void SendEvent_UnlockedHero(std::string_view heroName) override;
    void SendEvent_ClickButtonBuyHero() override;
    void SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem, int currentGem,
                              int maxMapIDUnlocked, int heroOwnedAmount) override;
    void SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                    int currentHeroLevel, int maxMapIDUnlocked, int heroOwnedAmount) override;
    // The four quantities belong, in this order, to the frost gem, the meteor strike, the healing
    // ward and the gold chest. All are plain ints, so the compiler won't notice if two are
    // swapped.
    void SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                             std::string_view hero2Name, int hero2Level, std::string_view hero3Name,
                             int hero3Level, int puItem0Quantity, int puItem1Quantity, int puItem2Quantity,
                             int puItem3Quantity) override;
    // A bare event for the cloud; the overload with arguments is a separate report to the engine's
    // analytics.
    void SendEvent_EndGame() override;
    void SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) override;
    void SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) override;
    void SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) override;
    // This one and the two for tips send nothing.
    void SendEvent_CallEarlyEnemies(int mapID, int currentWave, std::string_view callType) override;
    void SendEvent_ShowTipsButton(std::string_view tipType, int id) override;
    void SendEvent_OpenTipsPopup(std::string_view tipType, int id) override;
    void SendEvent_UserSetting_Music(int music) override;
    void SendEvent_UserSetting_Sound(int sound) override;
    void SendEvent_UserSetting_Vibrate(int vibrate) override;
    void SendEvent_DoneTutorial(int step) override;
    // Also has the user profile pass on the buyer's details, so it should be called for purchases
    // and not merely to count something.
    void SendEvent_BuyItem(std::string_view productID) override;
    void SendEvent_UsePowerupItem(std::string_view itemName) override;
    void SendEvent_WatchGameplayVideoRewardComplete(int currentMapID, std::string_view rewardType) override;
    void SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) override;
    void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                            int currentMapIDUnlocked) override;
    void SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) override;
    void SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                     int mapIDCampaignUnlocked) override;
    void SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                             std::string_view petBoughtName) override;
    void SendEvent_WatchAds(std::string_view adsName) override;
    void SendEvent_WatchedVideoReward() override;
    void SendEvent_EndGameTournament() override;
    void SendEvent_ReceiveFriendReward() override;
    // Sends nothing.
    void SendEvent_CompleteEvent(int eventId) override;
    void SendEvent_BeginCheckout(double value, std::string_view currency) override;
    // Takes milliseconds. It isn't marked override, so it is called on this class and not counted
    // on through IAnalytics.
    void SendEvent_TimeLoading(int timeLoadingMilisecond);
};

}  // namespace varnholt
