// What the game tells about how it is played: one operation for each event. Nothing comes back.
#pragma once

#include <string_view>

#include "app/GameApplication.h"

namespace varnholt {

// The values number themselves from WatchAds as 0 to LikeFanpage as 5, so a new one put in the
// middle would shift those after it for an implementation that sends the number.
enum class FreeResourcesType { WatchAds, Login, InviteFriend, JoinGroup, ShareFanpage, LikeFanpage };
enum class FreeChestOfferType { WatchVideo, PayGem };

// Every event is pure virtual: a class that leaves one out stays abstract, and an event added here
// has to be added to each implementation as well.
class IAnalytics {
public:
    // Lets an implementation be deleted through a pointer to this interface with its own
    // destructor run.
    virtual ~IAnalytics() = default;
    virtual void SendEvent_OpenSceneMainMenu() = 0;
    virtual void SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) = 0;
    virtual void SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) = 0;
    virtual void SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) = 0;
    virtual void SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) = 0;
    virtual void SendEvent_OpenGuide(int maxMapIDUnlocked) = 0;
    virtual void SendEvent_OpenMapLevelSelect(int mapID) = 0;
    // Names come as views that do not own their characters: an implementation that sends later has
    // to copy them into a string first.
    virtual void SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) = 0;
    virtual void SendEvent_StartGame_MapLevel(int mapID) = 0;
    virtual void SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) = 0;
    virtual void SendEvent_ResetGlobalUpgrade(int remainingStar, int totalStar) = 0;
    virtual void SendEvent_UnlockedHero(std::string_view heroName) = 0;
    virtual void SendEvent_ClickButtonBuyHero() = 0;
    // The gems before and after stand side by side as plain ints, so the compiler lets them be
    // swapped; 500 and then 380 tells of 120 gems spent.
    virtual void SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem, int currentGem,
                                      int maxMapIDUnlocked, int heroOwnedAmount) = 0;
    virtual void SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                            int currentHeroLevel, int maxMapIDUnlocked,
                                            int heroOwnedAmount) = 0;
    // After the map come three pairs of name and level, then four quantities counted from 0. Their
    // order is all that tells the ints apart at a call.
    virtual void SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                                     std::string_view hero2Name, int hero2Level, std::string_view hero3Name,
                                     int hero3Level, int puItem0Quantity, int puItem1Quantity,
                                     int puItem2Quantity, int puItem3Quantity) = 0;
    // Both overloads have to be implemented. Giving all four ints of the other one a default would
    // make a call without arguments ambiguous.
    virtual void SendEvent_EndGame() = 0;
    virtual void SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) = 0;
    virtual void SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) = 0;
    // Takes the same arguments as the restart above; the name alone keeps the two apart.
    virtual void SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) = 0;
    virtual void SendEvent_CallEarlyEnemies(int mapID, int currentWave, std::string_view callType) = 0;
    virtual void SendEvent_ShowTipsButton(std::string_view tipType, int id) = 0;
    virtual void SendEvent_OpenTipsPopup(std::string_view tipType, int id) = 0;
    virtual void SendEvent_UserSetting_Music(int music) = 0;
    virtual void SendEvent_UserSetting_Sound(int sound) = 0;
    virtual void SendEvent_UserSetting_Vibrate(int vibrate) = 0;
    virtual void SendEvent_DoneTutorial(int step) = 0;
    virtual void SendEvent_BuyItem(std::string_view productID) = 0;
    virtual void SendEvent_UsePowerupItem(std::string_view itemName) = 0;
    virtual void SendEvent_WatchGameplayVideoRewardComplete(int currentMapID,
                                                            std::string_view rewardType) = 0;
    // SceneName is what this header needs GameApplication.h for.
    virtual void SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) = 0;
    virtual void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                                    int currentMapIDUnlocked) = 0;
    virtual void SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) = 0;
    virtual void SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                             int mapIDCampaignUnlocked) = 0;
    virtual void SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                                     std::string_view petBoughtName) = 0;
    virtual void SendEvent_WatchAds(std::string_view adsName) = 0;
    virtual void SendEvent_WatchedVideoReward() = 0;
    virtual void SendEvent_EndGameTournament() = 0;
    virtual void SendEvent_ReceiveFriendReward() = 0;
    virtual void SendEvent_CompleteEvent(int eventId) = 0;
    // The amount is a double so that it can carry fractions such as 4.99; it says little without
    // the currency beside it.
    virtual void SendEvent_BeginCheckout(double value, std::string_view currency) = 0;
};

}  // namespace varnholt
