// What the services in src/services/phone ask of a phone. A port fills it in and connects it before the first scene,
// which then carries Services/PhoneServices in place of Services/PlatformSpecificServices.
//
// Everything here is called on the main thread and returns at once. Answers and notices may come on any thread: late,
// twice or never. Whoever asks hears them through a PhoneEar.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "app/Outside.h"
#include "runtime/base/Data.h"
#include "runtime/render/Sprite.h"
#include "services/CloudDatabase.h"
#include "services/Purchases.h"

namespace varnholt {

struct PhoneAnswer {
    std::string error;         // none: it went well
    bool isCancelled = false;  // by the player
    runtime::Data data;        // what was asked for
    runtime::Sprite picture;
    bool IsDone() const { return error.empty() && !isCancelled; }
};
using PhoneCallback = std::function<void(PhoneAnswer)>;

// Notices of adverts, as the log calls them.
enum class AdvertNotice {
    RewardedVideoAdOpenedEvent,
    RewardedVideoAdClosedEvent,
    RewardedVideoAvailabilityChangedEvent,
    RewardedVideoAdStartedEvent,
    RewardedVideoAdEndedEvent,
    RewardedVideoAdRewardedEvent,
    RewardedVideoAdShowFailedEvent,
    InterstitialAdClosedEvent,
};

enum class Identity { GamesPlatform, SocialNetwork, Anonymous };

struct CloudUser {
    std::string id, name, email, phoneNumber;
    std::vector<Identity> identities;  // attached to this one user
};
struct GamesPlayer {
    std::string id, name, email, token;
};
struct SocialAccess {
    std::string userID, token;
    std::vector<std::string> permissions;
};

struct PhoneNotification {
    std::string title, message, ticker;
    int delaySeconds = 0;
    bool hasSound = true;
    std::vector<int> vibration;  // milliseconds
    int lightOn = 0, lightOff = 0;
    runtime::Color light, smallIconTint;
    std::string largeIcon, callbackData;
    bool isExact = false;
};

struct PhoneProduct {
    std::string title, description, priceText, currency;  // an ISO code
    Price price;
};
struct PhonePurchase {
    std::string productID, receipt;  // each purchase has a receipt of its own
};

class Phone {
public:
    using Settings = std::map<std::string, std::string>;
    using EventValues = std::map<std::string, std::variant<int, std::string>>;

    virtual ~Phone() = default;
    static void Connect(Phone* phone) { connected = phone; }
    static Phone& Instance();  // raises if there is none

    virtual bool Has(Outside thing) const = 0;  // at all, from the first scene on

    // Analytics: the engine's, and the cloud's
    virtual void SendEvent(std::string_view name, const EventValues& values) = 0;
    virtual void CollectCloudEvents() = 0;
    virtual void SendCloudEvent(std::string_view name) = 0;
    virtual void SendBeginCheckout(std::string_view value, std::string_view currency) = 0;

    // Adverts
    virtual void StartAdverts(const std::string& appKey, std::function<void(AdvertNotice)> notice) = 0;
    virtual void PauseAdverts(bool isPaused) = 0;
    virtual bool IsFilmReady() const = 0;
    virtual void ShowFilm() = 0;
    virtual void LoadInterstitial() = 0;
    virtual bool IsInterstitialReady() const = 0;
    virtual void ShowInterstitial() = 0;

    // The games platform
    virtual void StartGames() = 0;
    virtual void SignInToGames(PhoneCallback answer) = 0;
    virtual std::optional<GamesPlayer> Player() const = 0;
    virtual void SignOutOfGames() = 0;

    // The social network. It says when it hides the game and when it shows it again.
    virtual void StartSocial(std::function<void(bool isGameShown)> notice) = 0;
    virtual std::optional<SocialAccess> Social() const = 0;  // while logged in
    virtual void LogInToSocial(const std::vector<std::string>& permissions, PhoneCallback answer) = 0;
    virtual void LogOutOfSocial() = 0;
    virtual void AskSocial(const std::string& path, PhoneCallback answer) = 0;         // data, or a picture
    virtual void InviteFriends(const std::string& message, PhoneCallback answer) = 0;  // data: "to": "7,12"
    virtual void ShareLink(const std::string& link, PhoneCallback answer) = 0;
    virtual void PostPicture(const std::string& file, const std::string& name, PhoneCallback answer) = 0;

    // The cloud: its accounts, and the player's tree
    virtual void CheckCloud(PhoneCallback answer) = 0;  // an error says why it can't be used
    virtual std::shared_ptr<CloudDatabase> OpenCloud(const std::string& address) = 0;
    virtual void StartAccounts(std::function<void()> onUser, std::function<void()> onToken) = 0;
    virtual std::optional<CloudUser> User() const = 0;
    virtual void SignIn(Identity identity, const std::string& token, PhoneCallback answer) = 0;
    virtual void Link(Identity identity, const std::string& token, PhoneCallback answer) = 0;
    virtual void RefreshToken(PhoneCallback answer) = 0;  // data: the token
    virtual void SignOut() = 0;

    // Settings for everybody, which the maker can change from afar. Each notice has all of them.
    virtual void StartSettings(std::function<void(Settings)> notice) = 0;

    virtual void Notify(const PhoneNotification& notification) = 0;
    virtual void CancelNotifications() = 0;

    // The app store. Whatever was paid is reported, also in a later run, until it is confirmed.
    virtual void StartShop(std::function<void(PhonePurchase)> notice) = 0;
    virtual std::optional<PhoneProduct> Product(std::string_view productID) const = 0;
    virtual void Buy(const std::string& productID, PhoneCallback answer) = 0;  // once the player has decided
    virtual void Confirm(const std::string& receipt) = 0;

private:
    static inline Phone* connected = nullptr;
};

}  // namespace varnholt
