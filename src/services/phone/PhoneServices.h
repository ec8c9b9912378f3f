// The registry of a phone, what starts its cloud, and its two smallest services.
#pragma once

#include "services/phone/PhoneEar.h"
#include "services/Services.h"

namespace varnholt {

class PlatformSpecificServicesAndroid : public Component, public IPlatformSpecificServices {
public:
    Ref<IAnalytics> analyticsAndroid;
    Ref<IInappPurchase> inappPurchaseAndroid;  // the store's till
    Ref<class FacebookServicesAndroid> facebookServicesAndroid;
    Ref<class AdAndroid> adAndroid;
    Ref<class UserProfileAndroid> userProfileAndroid;
    Ref<class DataCloudSaverAndroid> dataCloudSaverAndroid;
    Ref<class NotificationAndroid> notificationAndroid;
    Ref<class GiftCodeServer> giftCodeServer;

    std::string StoreLink() const override;
    bool IsOnline() const override;
    IAnalytics& Analytics() const override { return *analyticsAndroid; }
    IInappPurchase& InApPurchase() const override { return *inappPurchaseAndroid; }
    IFacebookServices& FacebookServices() const override;
    IAd& Ad() const override;
    IUserProfile& UserProfile() const override;
    IDataCloudSaver& DataCloudSaver() const override;
    INotification& GameNotification() const override;
    GiftCodeService* GiftCodes() const override;

protected:
    void OnCreate() override;
};

// The cloud's part of the reports: events that have only a name, and purchases that begin.
class FirebaseAnalyticsAndroid : public Component {
public:
    void FirebaseInit();
    void LogEvent(std::string_view eventName);
    void LogEventBeginCheckout(double value, std::string_view currency);
};

// Until the cloud has answered that it can be used, nobody is signed in and nothing is kept there.
class FirebaseConstructor : public Component {
public:
    Ref<DataCloudSaverAndroid> dataCloudSaverAndroid;
    Ref<UserProfileAndroid> userProfileAndroid;
    Ref<FirebaseAnalyticsAndroid> firebaseAnalyticsAndroid;
    std::string databaseAddress;  // a setting of each release

protected:
    void OnStart() override { _InitializeFirebase(); }
    void OnFrame() override { ear.Listen(); }

private:
    Routine _InitializeFirebase();
    void InitializeFirebase();

    PhoneEar ear;
};

class AdAndroid : public Component, public IAd {
public:
    std::string mediationAppKey;  // a setting of each release

    bool HasFilms() const override { return Phone::Instance().Has(Outside::Films); }
    void RequestAds() override;
    bool IsOfferVideoAvailable() const override;
    void ShowInterstitial() override;
    void ShowOfferVideo(OfferVideoCallback callback) override;
    bool IsAbleToRequestAds() const;

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnAppPause(bool paused) override;

private:
    void Hear(AdvertNotice notice);
    void TellOfFilm(bool completed);

    OfferVideoCallback offerVideoCallback;
    bool eventRewardedCalled = false;
    std::optional<double> givesUpAt;  // when a closed film will bring no reward any more
    PhoneEar ear;
};

class NotificationAndroid : public Component, public INotification {
public:
    bool HasReminders() const override { return Phone::Instance().Has(Outside::Reminders); }
    void PushNotify(std::string_view content, int delayTimeBySecond) override;
    void CancelAllNotify() override;
};

}  // namespace varnholt
