/*
 * Connects the game's service interfaces to the single Phone object. The registry hands out
 * references to the other services, and FirebaseConstructor opens the cloud and then starts the
 * three services that depend on it. Adverts run in two steps: notices from the phone change a
 * little state in Hear, and OnFrame turns that state into one answer for whoever asked for a film.
 * What the phone reports is registered through an ear, whose owner calls Listen once per frame.
 */
#include "services/phone/PhoneServices.h"

#include "app/Config.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "services/ApplicationEntry.h"
#include "services/CloudSaver.h"
#include "services/phone/PhoneProfile.h"
#include "services/phone/PhoneSettings.h"
#include "services/phone/PhoneSocial.h"
#include "services/Registration.h"

namespace varnholt {

void PlatformSpecificServicesAndroid::OnCreate() { RegisterServices(object(), *this); }
std::string PlatformSpecificServicesAndroid::StoreLink() const {
    return std::string(MarketingConfig::rateGameLink);
}
bool PlatformSpecificServicesAndroid::IsOnline() const {
    return StaticMethod::IsInternetConnectionAvailable();
}
// The getters return references and so can't say that a service is absent. Each Ref has to be set
// before anyone asks for its service.
IFacebookServices& PlatformSpecificServicesAndroid::FacebookServices() const {
    return *facebookServicesAndroid;
}
IAd& PlatformSpecificServicesAndroid::Ad() const { return *adAndroid; }
IUserProfile& PlatformSpecificServicesAndroid::UserProfile() const { return *userProfileAndroid; }
IDataCloudSaver& PlatformSpecificServicesAndroid::DataCloudSaver() const { return *dataCloudSaverAndroid; }
INotification& PlatformSpecificServicesAndroid::GameNotification() const { return *notificationAndroid; }
// The one service that may be absent. Without an address the result is null, so callers have to
// test the pointer before they post a code.
GiftCodeService* PlatformSpecificServicesAndroid::GiftCodes() const {
    return giftCodeServer->address.empty() ? nullptr : &*giftCodeServer;
}

// --- the cloud -------------------------------------------------------------------------------------------------

bool DataCloudSaverAndroid::IsInCloud() const { return Phone::Instance().Has(Outside::Cloud); }

// Two frames pass first, so the check isn't made from within OnStart itself. If the phone answers
// that the cloud can't be used, that is logged and none of the three services gets its
// FirebaseInit.
Routine FirebaseConstructor::_InitializeFirebase() {
    co_await NextFrame{};
    co_await NextFrame{};
    Phone::Instance().CheckCloud(ear.Once([this](const PhoneAnswer& answer) {
        if (answer.IsDone())
            InitializeFirebase();
        else
            Log::Error("the cloud can't be used: " + answer.error);
    }));
}

void FirebaseConstructor::InitializeFirebase() {
    // The cloud is opened as the argument of this call, so it is open before the profile and the
    // analytics are started, which get nothing passed in.
    dataCloudSaverAndroid->FirebaseInit(Phone::Instance().OpenCloud(databaseAddress));
    userProfileAndroid->FirebaseInit();
    firebaseAnalyticsAndroid->FirebaseInit();
    Log::Info("the cloud's services are ready");
}

// --- adverts -----------------------------------------------------------------------------------------------------

bool AdAndroid::IsAbleToRequestAds() const {
    // One chance above zero is enough. With both at zero, RequestAds loads nothing.
    const ReadWriteRemoteSettingData& settings = ApplicationEntry::Instance().ReadWriteRemoteSettingData();
    return settings.ChanceToShowInterAds_EndGame() > 0 || settings.ChanceToShowInterAds_Loading() > 0;
}

void AdAndroid::OnStart() {
    const std::function<void(AdvertNotice)> hear = [this](AdvertNotice notice) { Hear(notice); };
    // Registered with Always because notices come again and again, unlike the single answer of the
    // cloud check. The handler is in place before the first advert is requested.
    Phone::Instance().StartAdverts(mediationAppKey, ear.Always(hear));
    RequestAds();
}
void AdAndroid::OnAppPause(bool paused) { Phone::Instance().PauseAdverts(paused); }

void AdAndroid::RequestAds() {
    if (IsAbleToRequestAds()) Phone::Instance().LoadInterstitial();
}

// The try block spans the whole body, so a standard exception from the phone ends in the log and
// the caller simply goes on.
void AdAndroid::ShowInterstitial() try {
    const bool isReady = Phone::Instance().IsInterstitialReady();
    Log::Info(isReady ? "the interstitial is shown" : "no interstitial is loaded");
    if (isReady) Phone::Instance().ShowInterstitial();
} catch (const std::exception& error) {
    Log::Error(error.what());
}

bool AdAndroid::IsOfferVideoAvailable() const { return Phone::Instance().IsFilmReady(); }

void AdAndroid::ShowOfferVideo(OfferVideoCallback callback) {
    // A deadline left over from the film before would otherwise report this one as unrewarded. The
    // callback is stored before the film starts, so that an early notice finds it.
    givesUpAt.reset();
    offerVideoCallback = std::move(callback);
    Phone::Instance().ShowFilm();
}

void AdAndroid::Hear(AdvertNotice notice) {
    // Indexed by the numeric value of the notice, so the order has to match AdvertNotice. The
    // closed interstitial has no name here and must return before the lookup.
    static constexpr std::string_view names[] = {
        "RewardedVideoAdOpenedEvent",
        "RewardedVideoAdClosedEvent",
        "RewardedVideoAvailabilityChangedEvent",
        "RewardedVideoAdStartedEvent",
        "RewardedVideoAdEndedEvent",
        "RewardedVideoAdRewardedEvent",
        "RewardedVideoAdShowFailedEvent",
    };
    if (notice == AdvertNotice::InterstitialAdClosedEvent) return Phone::Instance().LoadInterstitial();
    Log::Info(std::string(names[size_t(notice)]));
    // Just a mark. OnFrame passes the reward on, while a film that couldn't be shown is reported
    // at once.
    if (notice == AdvertNotice::RewardedVideoAdRewardedEvent) eventRewardedCalled = true;
    if (notice == AdvertNotice::RewardedVideoAdShowFailedEvent) TellOfFilm(false);
    // The reward may be reported after the end. Whoever waits for the film must hear of it in any case.
    constexpr double kPatience = 1;  // seconds, also in a paused battle
    // A film closed at 20.0 may still bring its reward until 21.0. A reward at 20.4 is told as
    // completed and clears the deadline; without one, the first frame at or after 21.0 tells of
    // failure.
    if (notice == AdvertNotice::RewardedVideoAdClosedEvent) givesUpAt = Clock::RealTime() + kPatience;
}

void AdAndroid::OnFrame() {
    ear.Listen();
    // The reward is looked at before the deadline, so it wins when both fall into the same frame.
    // The exchange clears the mark, which keeps the next frame from telling it again.
    if (std::exchange(eventRewardedCalled, false))
        TellOfFilm(true);
    else if (givesUpAt && Clock::RealTime() >= *givesUpAt)
        TellOfFilm(false);
}

// Once for each film, however often its reward is reported.
void AdAndroid::TellOfFilm(bool completed) {
    givesUpAt.reset();
    // The callback is taken out before it is called. A second report then finds none, and a
    // callback that starts another film can store a new one without losing it here.
    if (const OfferVideoCallback callback = std::exchange(offerVideoCallback, {})) callback(completed);
}

// --- notifications -------------------------------------------------------------------------------------------------

void NotificationAndroid::PushNotify(std::string_view content, int delayTimeBySecond) {
    if (!Config::Instance().AllowPushNoti()) return Log::Info("User not allow push notify");
    const std::string text(content);
    Log::Info("User allow push notify: Editor Notify with  content: " + text +
              " delay time: " + std::to_string(delayTimeBySecond));
    PhoneNotification notification;
    notification.title = "Varnholt";
    notification.message = notification.ticker = text;
    notification.delaySeconds = delayTimeBySecond;
    // Six entries of 500 each, not the other way round.
    notification.vibration.assign(6, 500);
    notification.lightOn = notification.lightOff = 1000;
    notification.light = {0, 1, 0, 1};
    notification.smallIconTint = {0, 0.5f, 0, 1};
    notification.largeIcon = "anp_licon";
    notification.callbackData = "notification created at " + DateTime::DeviceNow().ToText();
    Phone::Instance().Notify(notification);
}

void NotificationAndroid::CancelAllNotify() {
    Log::Info("Cancel all notifications");
    Phone::Instance().CancelNotifications();
}

COMPONENT(PlatformSpecificServicesAndroid) {
    FIELDS(analyticsAndroid, inappPurchaseAndroid, facebookServicesAndroid, adAndroid, userProfileAndroid,
           dataCloudSaverAndroid, notificationAndroid, giftCodeServer);
}
COMPONENT(FirebaseConstructor) {
    FIELDS(dataCloudSaverAndroid, userProfileAndroid, firebaseAnalyticsAndroid, databaseAddress);
}
COMPONENT(DataCloudSaverAndroid) {}
// The film's state and the ear aren't listed; they come about while the game runs.
COMPONENT(AdAndroid) { FIELDS(mediationAppKey); }
COMPONENT(NotificationAndroid) {}

}  // namespace varnholt
