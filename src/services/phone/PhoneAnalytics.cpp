// Reports of how the game is played, sent to the services that count them.
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/EventTexts.h"
#include "services/phone/PhoneServices.h"

namespace varnholt {

// Switches the cloud's collection on. Nothing here remembers that it ran: LogEvent and
// LogEventBeginCheckout pass their calls on either way, so the order is the caller's to keep.
void FirebaseAnalyticsAndroid::FirebaseInit() {
    Log::Info("Enabling data collection.");
    Phone::Instance().CollectCloudEvents();
}
// Takes a name alone. An event with values has to go through Send, which leads to the engine's
// analytics and not to the cloud's.
void FirebaseAnalyticsAndroid::LogEvent(std::string_view eventName) {
    Phone::Instance().SendCloudEvent(eventName);
}
void FirebaseAnalyticsAndroid::LogEventBeginCheckout(double value, std::string_view currency) {
    // The phone takes the value as text. That text is a temporary which is gone after this
    // statement, so a port that needs it for longer has to copy it during the call.
    Phone::Instance().SendBeginCheckout(Format("{0}", value), currency);
}

// The one way from here to the engine's analytics; events without values leave out the second
// argument. The values are a map sorted by key, so the order in which they are written below is
// lost: Current Gem, Total Star, Max Map ID Unlocked is walked as Current Gem, Max Map ID
// Unlocked, Total Star. A key given twice is kept once.
static void Send(std::string_view name, const Phone::EventValues& values = {}) {
    Phone::Instance().SendEvent(name, values);
}
// An event value is an int or a std::string, and a string_view doesn't turn into a string by
// itself. The copy also frees the event from the lifetime of the caller's text.
static std::string Copy(std::string_view text) { return std::string(text); }

// Turns each call of the game into at most one event. Those with values go through Send to the
// engine's analytics; some that are a bare name go through firebaseAnalyticsAndroid to the
// cloud's. No event is held back or counted here, so calling a method twice reports twice.
class AnalyticsAndroid : public Component, public IAnalytics {
public:
    // Used without a check by the methods that report to the cloud, so it has to be set before the
    // first of them is called. Those that use Send do without it.
    Ref<FirebaseAnalyticsAndroid> firebaseAnalyticsAndroid;

    // The time is passed on in milliseconds, unconverted: two and a half seconds are sent as 2500.
    // Alone among the SendEvent methods here it isn't marked override, and CALLS names it at the
    // end of the file.
    void SendEvent_TimeLoading(int timeLoadingMilisecond) {
        Send("Scene Loading Time", {{"Total Time in Milisecond", timeLoadingMilisecond}});
    }
    void SendEvent_OpenSceneMainMenu() override { Send("Open Main Menu"); }
    void SendEvent_OpenSceneWorldMap(int totalGem, int totalStar, int maxMapIDUnlocked) override {
        Send("Open WorldMap", {{"Current Gem", totalGem},
                               {"Total Star", totalStar},
                               {"Max Map ID Unlocked", maxMapIDUnlocked}});
    }
    void SendEvent_OpenGlobalUpgrade(int remainingStar, int totalStar) override {
        Send("Open Global Upgrade", {{"Remaining Star", remainingStar}, {"Total Star", totalStar}});
    }
    void SendEvent_OpenHeroCamp(int totalGem, int maxMapIDUnlocked) override {
        Send("Open HeroCamp", {{"Current Gem", totalGem}, {"Max Map ID Unlocked", maxMapIDUnlocked}});
    }
    void SendEvent_OpenStore(int totalGem, int maxMapIDUnlocked) override {
        Send("Open Store", {{"Current Gem", totalGem}, {"Max Map ID Unlocked", maxMapIDUnlocked}});
    }
    void SendEvent_OpenGuide(int maxMapIDUnlocked) override {
        Send("Open Guide", {{"Max Map ID Unlocked", maxMapIDUnlocked}});
    }
    void SendEvent_OpenMapLevelSelect(int mapID) override {
        Send("Open Map Level Select", {{"Current Map ID", mapID}});
    }
    void SendEvent_ChooseHeroAtMapLevelSelect(std::string_view heroName) override {
        Send("Select Hero At Map Level", {{"Hero Name", Copy(heroName)}});
    }
    void SendEvent_StartGame_MapLevel(int mapID) override {
        Send("Start Game At Map Level", {{"Current Map ID", mapID}});
    }
    void SendEvent_BuyPowerupItem(std::string_view itemName, int itemPrice) override {
        Send("Bought Powerup Item", {{"Item Name", Copy(itemName)}, {"Item Price", itemPrice}});
    }
    // Calls end here: nothing reaches the phone, and the arguments have no names because they
    // aren't used.
    void SendEvent_ResetGlobalUpgrade(int, int) override {}
    void SendEvent_UnlockedHero(std::string_view heroName) override {
        Send("Unlock Hero", {{"Hero Name", Copy(heroName)}});
    }
    // LogEvent has no room for values, so the report doesn't tell which hero the button was for.
    void SendEvent_ClickButtonBuyHero() override {
        firebaseAnalyticsAndroid->LogEvent("Click button Buy Hero");
    }
    void SendEvent_BoughtHero(int heroID, std::string_view heroName, int previousGem, int currentGem,
                              int maxMapIDUnlocked, int heroOwnedAmount) override {
        // No price is sent. It can be worked out from the two gem counts if the caller takes them
        // just before and just after the purchase: 900 and 400 mean that 500 were spent.
        Send("Bought Hero", {{"Hero ID", heroID},
                             {"Hero Name", Copy(heroName)},
                             {"Previous Gem", previousGem},
                             {"Current Gem", currentGem},
                             {"Max MapId Unlocked", maxMapIDUnlocked},
                             {"Hero Owned Amount", heroOwnedAmount}});
    }
    void SendEvent_UpgradeHeroLevel(std::string_view heroName, int previousGem, int currentGem,
                                    int currentHeroLevel, int maxMapIDUnlocked,
                                    int heroOwnedAmount) override {
        Send("Upgrade Hero Level", {{"Hero Name", Copy(heroName)},
                                    {"Previous Gem", previousGem},
                                    {"Current Gem", currentGem},
                                    {"Current Hero Level", currentHeroLevel},
                                    {"Max MapId Unlocked", maxMapIDUnlocked},
                                    {"Hero Owned Amount", heroOwnedAmount}});
    }
    void SendEvent_StartGame(int mapID, std::string_view hero1Name, int hero1Level,
                             std::string_view hero2Name, int hero2Level, std::string_view hero3Name,
                             int hero3Level, int puItem0Quantity, int puItem1Quantity, int puItem2Quantity,
                             int puItem3Quantity) override {
        // The map is part of the event's name and not one of its values: map 7 reports "Start Game
        // 7", so every map has an event of its own. All three heroes are sent whatever they hold,
        // an empty name as an empty text. The item names are bound to the quantities by position,
        // 0 to 3, so a caller that reorders its items would have them counted under the wrong
        // names.
        Send("Start Game " + std::to_string(mapID), {{"Hero 1 Name", Copy(hero1Name)},
                                                     {"Hero 1 Level", hero1Level},
                                                     {"Hero 2 Name", Copy(hero2Name)},
                                                     {"Hero 2 Level", hero2Level},
                                                     {"Hero 3 Name", Copy(hero3Name)},
                                                     {"Hero 3 Level", hero3Level},
                                                     {"Item Frost Gem Quantity", puItem0Quantity},
                                                     {"Item Meteor Strike Quantity", puItem1Quantity},
                                                     {"Item Healing Ward Quantity", puItem2Quantity},
                                                     {"Item Gold Chest Quantity", puItem3Quantity}});
    }
    // Goes to the cloud, while the overload below goes to the engine's analytics. Neither calls
    // the other, so a caller who wants both reports has to make both calls.
    void SendEvent_EndGame() override { firebaseAnalyticsAndroid->LogEvent("End Game Campaign Mode"); }
    void SendEvent_EndGame(int mapID, int starEarned, int gemCollectInMap, int playedAmount) override {
        // Named like the start of a game: map 7 gives "End Game 7", which lets the two be matched
        // by their number.
        Send("End Game " + std::to_string(mapID), {{"Star Earned", starEarned},
                                                   {"Gem Collected", gemCollectInMap},
                                                   {"Played Amount", playedAmount}});
    }
    void SendEvent_RestartGame_Setting(int mapID, int previousStarEarned) override {
        Send("Replay Game In Setting", {{"Map ID", mapID}, {"Previous Star Earned", previousStarEarned}});
    }
    void SendEvent_RestartGame_EndGame(int mapID, int previousStarEarned) override {
        Send("Replay Game At EndGame", {{"Map ID", mapID}, {"Previous Star Earned", previousStarEarned}});
    }
    // Like the next two, this takes the call and sends nothing.
    void SendEvent_CallEarlyEnemies(int, int, std::string_view) override {}
    void SendEvent_ShowTipsButton(std::string_view, int) override {}
    void SendEvent_OpenTipsPopup(std::string_view, int) override {}
    void SendEvent_UserSetting_Music(int music) override { Send("Music Setting", {{"Set", music}}); }
    void SendEvent_UserSetting_Sound(int sound) override { Send("Sound Setting", {{"Set", sound}}); }
    void SendEvent_UserSetting_Vibrate(int vibrate) override { Send("Vibrate Setting", {{"Set", vibrate}}); }
    // Every step reports under the same name; only the value of Step tells them apart.
    void SendEvent_DoneTutorial(int step) override { Send("Start Game Tutorial", {{"Step", step}}); }
    void SendEvent_BuyItem(std::string_view productID) override {
        Send("Purchase Item", {{"Product ID", Copy(productID)}});
        // More than a report: the profile now hands the buyer's name, email and phone number to
        // the cloud saver. UserProfileAndroid returns early there if no cloud user is signed in.
        // It comes after Send, so if Send raises, this step is not reached.
        Services().UserProfile().TakePremiumUserInfor();
    }
    void SendEvent_UsePowerupItem(std::string_view itemName) override {
        Send("Use Item", {{"Item Name", Copy(itemName)}});
    }
    void SendEvent_WatchGameplayVideoRewardComplete(int currentMapID, std::string_view rewardType) override {
        Send("Watch Gameplay Video Reward Completed!",
             {{"Current mapID", currentMapID}, {"Reward Type", Copy(rewardType)}});
    }
    void SendEvent_ShareLinkGameComplete(SceneName sceneName, int mapID) override {
        // TextOf gives the scene as words, so the report doesn't depend on the numbering of the
        // enum. The other enums below are sent the same way.
        Send("Share Link Game Completed!",
             {{"Scene name", Copy(TextOf(sceneName))}, {"Current mapID", mapID}});
    }
    void SendEvent_GetFreeResourcesComplete(FreeResourcesType freeResourcesType,
                                            int currentMapIDUnlocked) override {
        Send("Get Free Resouces Completed!", {{"Resource type", Copy(TextOf(freeResourcesType))},
                                              {"Current mapID Unlocked", currentMapIDUnlocked}});
    }
    void SendEvent_FreeChestOffer(int mapID, FreeChestOfferType type, int offerCount) override {
        Send("Free chest offer!",
             {{"Map ID", mapID}, {"Offer type", Copy(TextOf(type))}, {"Turn", offerCount}});
    }
    void SendEvent_EndGameDailyTrial(int currentDay, int wavePassed, int playCount,
                                     int mapIDCampaignUnlocked) override {
        // The day is in the name, as the map is elsewhere: day 3 reports "End Game Daily Trial
        // Day: 3".
        Send("End Game Daily Trial Day: " + std::to_string(currentDay),
             {{"Wave passed", wavePassed},
              {"Play count", playCount},
              {"Map ID Campaign Unlocked", mapIDCampaignUnlocked}});
    }
    void SendEvent_UnlockPet(int heroOwnedAmount, int petOwnedAmount,
                             std::string_view petBoughtName) override {
        Send("Unlock pet!", {{"Hero owned amount", heroOwnedAmount},
                             {"Pet owned amount", petOwnedAmount},
                             {"Pet name", Copy(petBoughtName)}});
    }
    void SendEvent_WatchAds(std::string_view adsName) override {
        Send("Watch Ads", {{"Ads Provider Type", Copy(adsName)}});
    }
    void SendEvent_WatchedVideoReward() override { firebaseAnalyticsAndroid->LogEvent("Watch Video Reward"); }
    void SendEvent_EndGameTournament() override { firebaseAnalyticsAndroid->LogEvent("End Game Tournament"); }
    void SendEvent_ReceiveFriendReward() override {
        firebaseAnalyticsAndroid->LogEvent("Receive Friend Reward");
    }
    void SendEvent_CompleteEvent(int) override {}
    // Goes to the cloud only. The amount stays a double up to LogEventBeginCheckout, which makes
    // it text.
    void SendEvent_BeginCheckout(double value, std::string_view currency) override {
        firebaseAnalyticsAndroid->LogEventBeginCheckout(value, currency);
    }
};

COMPONENT(FirebaseAnalyticsAndroid) {}
// The field and the method are listed by their identifiers, so renaming either one above means
// renaming it here.
COMPONENT(AnalyticsAndroid) {
    FIELDS(firebaseAnalyticsAndroid);
    CALLS(SendEvent_TimeLoading);
}

}  // namespace varnholt
