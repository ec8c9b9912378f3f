// Everything outside of the game that it talks to: adverts, sign-in, friends, the cloud, notifications,
// analytics. Screens reach it through Services() at the moment of use.
#pragma once

#include "runtime/base/DateTime.h"
#include "runtime/render/Sprite.h"
#include "runtime/scene/Event.h"
#include "services/Analytics.h"

namespace varnholt {

class IDataCloudSaver;    // CloudSaver.h
class IFacebookServices;  // SocialServices.h
class IInappPurchase;     // Purchases.h
class GiftCodeService;    // GiftCodeService.h

using OfferVideoCallback = std::function<void(bool completed)>;

class IAd {
public:
    virtual ~IAd() = default;
    virtual bool HasFilms() const = 0;  // where there are none, what they would pay is a present
    virtual void RequestAds() = 0;
    virtual bool IsOfferVideoAvailable() const = 0;
    virtual TimeSpan TimeToNextOffer() const { return {}; }  // none: it is there, or nobody knows
    virtual void ShowInterstitial() = 0;
    virtual void ShowOfferVideo(OfferVideoCallback offerVideoCallback) = 0;  // reward only what was completed
};

class IUserProfile {
public:
    Event<> OnLogStatusChangeEvent;

    virtual ~IUserProfile() = default;
    // To sign in to and out of. Where there are none, there is one player, who is signed in.
    virtual bool HasAccounts() const = 0;
    virtual bool HasFriends() const = 0;  // in a social network
    virtual void LogIn_Google() = 0;
    virtual void LogOut_Google() = 0;
    virtual bool IsLoggedIn_Google() const = 0;
    virtual void LogIn_Facebook() = 0;
    virtual void LogOut_Facebook() = 0;
    virtual bool IsLoggedIn_Facebook() const = 0;
    virtual void InviteFriend_Facebook() = 0;
    virtual std::string GetUidOfUser() const = 0;  // in the social network; empty when signed out there
    virtual void GetUidsOfUserFriends(
        const std::function<void(const std::vector<std::string>&)>& callback) = 0;
    virtual Sprite GetUserAvatar() = 0;  // none until it has arrived
    virtual void BackupData() = 0;
    virtual void RestoreData() = 0;
    virtual std::string GetFireseBaseUserID() const = 0;  // empty when signed out
    virtual void FirebaseSignOut() = 0;
    virtual void TakePremiumUserInfor() = 0;  // after a purchase
};

class INotification {
public:
    virtual ~INotification() = default;
    virtual bool HasReminders() const = 0;
    virtual void PushNotify(std::string_view content, int delayTimeBySecond) = 0;
    virtual void CancelAllNotify() = 0;
};

class IPlatformSpecificServices {
public:
    virtual ~IPlatformSpecificServices() = default;
    virtual std::string StoreLink() const = 0;
    virtual bool IsOnline() const = 0;  // whether they can be reached
    virtual IAnalytics& Analytics() const = 0;
    virtual IInappPurchase& InApPurchase() const = 0;
    virtual IFacebookServices& FacebookServices() const = 0;
    virtual IAd& Ad() const = 0;
    virtual IUserProfile& UserProfile() const = 0;
    virtual IDataCloudSaver& DataCloudSaver() const = 0;
    virtual INotification& GameNotification() const = 0;
    virtual GiftCodeService* GiftCodes() const { return nullptr; }  // none: the codes of the house hold
};

class PlatformSpecificServicesProvider {
public:
    // Raises before the first scene has registered its services.
    static IPlatformSpecificServices& Services() { return *services; }
    static bool HasServices() { return services; }
    static void SetServices(IPlatformSpecificServices& registry);

private:
    static inline Ref<IPlatformSpecificServices> services;
};

inline IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
inline IAnalytics& Analytics() { return Services().Analytics(); }

// The services that run without anything outside. What an outside service would confirm is granted at once.
class PlatformSpecificServicesEditor : public Component, public IPlatformSpecificServices {
public:
    Ref<IAnalytics> analyticsEditor;
    Ref<IInappPurchase> inappPurchaseEditor;  // the store's till
    Ref<class FacebookServicesEditor> facebookServicesEditor;
    Ref<class AdEditor> adEditor;
    Ref<class UserProfileEditor> userProfileEditor;
    Ref<class DataCloudSaverEditor> dataCloudSaverEditor;
    Ref<class NotificationEditor> gameNotificationEditor;

    std::string StoreLink() const override;
    bool IsOnline() const override { return true; }
    IAnalytics& Analytics() const override;
    IInappPurchase& InApPurchase() const override;
    IFacebookServices& FacebookServices() const override;
    IAd& Ad() const override;
    IUserProfile& UserProfile() const override;
    IDataCloudSaver& DataCloudSaver() const override;
    INotification& GameNotification() const override;

protected:
    void OnCreate() override;
};

// Has no films: what they would pay is given at once. Then the next present takes its time.
class AdEditor : public Component, public IAd {
public:
    int minutesToNextFilm = 0;  // developers don't wait

    bool HasFilms() const override { return false; }
    void RequestAds() override;
    bool IsOfferVideoAvailable() const override { return TimeToNextOffer().ticks == 0; }
    TimeSpan TimeToNextOffer() const override;
    void ShowInterstitial() override;
    void ShowOfferVideo(OfferVideoCallback offerVideoCallback) override;
};

// Nobody is asked who the player is: he has a number from the first start, but no friends and no picture.
class UserProfileEditor : public Component, public IUserProfile {
public:
    bool HasAccounts() const override { return false; }
    bool HasFriends() const override { return false; }
    void LogIn_Google() override {}
    void LogOut_Google() override {}
    bool IsLoggedIn_Google() const override { return true; }
    void LogIn_Facebook() override {}
    void LogOut_Facebook() override {}
    bool IsLoggedIn_Facebook() const override { return false; }
    void InviteFriend_Facebook() override {}
    std::string GetUidOfUser() const override { return {}; }
    void GetUidsOfUserFriends(const std::function<void(const std::vector<std::string>&)>& callback) override;
    Sprite GetUserAvatar() override { return {}; }
    void BackupData() override;
    void RestoreData() override;
    std::string GetFireseBaseUserID() const override;
    void FirebaseSignOut() override {}
    void TakePremiumUserInfor() override {}

protected:
    void OnStart() override;
};

class NotificationEditor : public Component, public INotification {
public:
    bool HasReminders() const override { return false; }
    void PushNotify(std::string_view content, int delayTimeBySecond) override;
    void CancelAllNotify() override;
};

}  // namespace varnholt
