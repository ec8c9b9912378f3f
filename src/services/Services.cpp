#include "services/Services.h"

#include "app/Config.h"
#include "app/GameTools.h"
#include "app/Products.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/UserProfile.h"
#include "services/CloudSaver.h"
#include "services/Purchases.h"
#include "services/Registration.h"
#include "services/SocialServices.h"

namespace varnholt {

void PlatformSpecificServicesProvider::SetServices(IPlatformSpecificServices& registry) {
    if (services) throw std::logic_error("Services can not be set twice");
    services = registry;
}

void PlatformSpecificServicesEditor::OnCreate() { RegisterServices(object(), *this); }

std::string PlatformSpecificServicesEditor::StoreLink() const {
    return std::string(MarketingConfig::rateGameLink);
}
IAnalytics& PlatformSpecificServicesEditor::Analytics() const { return *analyticsEditor; }
IInappPurchase& PlatformSpecificServicesEditor::InApPurchase() const { return *inappPurchaseEditor; }
IFacebookServices& PlatformSpecificServicesEditor::FacebookServices() const {
    return *facebookServicesEditor;
}
IAd& PlatformSpecificServicesEditor::Ad() const { return *adEditor; }
IUserProfile& PlatformSpecificServicesEditor::UserProfile() const { return *userProfileEditor; }
IDataCloudSaver& PlatformSpecificServicesEditor::DataCloudSaver() const { return *dataCloudSaverEditor; }
INotification& PlatformSpecificServicesEditor::GameNotification() const { return *gameNotificationEditor; }

static IAnalytics& Analytics() { return PlatformSpecificServicesProvider::Services().Analytics(); }

// --- adverts --------------------------------------------------------------------------------------------------

void AdEditor::RequestAds() { Log::Info("Editor Request all ads services!"); }

void AdEditor::ShowInterstitial() {
    Log::Info("Show Editor Ads Interstitial Success!");
    Analytics().SendEvent_WatchAds("interstitial");
}

static constexpr std::string_view kLastFilm = "lastFilm";

// A clock that was set back doesn't keep the next film waiting.
bool AdEditor::IsOfferVideoAvailable() const {
    const std::int64_t rest = minutesToNextFilm * 60 * TimeSpan::kSecond;
    const TimeSpan passed = GameTools::GetNow() - GameTools::ReadTimeStamp(kLastFilm);
    return passed.ticks < 0 || passed.ticks >= rest || Device::IsDevelopmentBuild();
}

void AdEditor::ShowOfferVideo(OfferVideoCallback offerVideoCallback) {
    if (!offerVideoCallback) return;
    if (!IsOfferVideoAvailable()) return offerVideoCallback(false);
    GameTools::WriteTimeStamp(kLastFilm, GameTools::GetNow());
    offerVideoCallback(true);
    Analytics().SendEvent_WatchAds("rewarded video");
    Analytics().SendEvent_WatchedVideoReward();
}

// --- sign-in ----------------------------------------------------------------------------------------------------

static constexpr std::string_view kGoogle = "user_login_google", kFacebook = "user_login_facebook";

void UserProfileEditor::SetLogStatus(std::string_view key, bool loggedIn) {
    KeyValueStore::SetInt(key, loggedIn);
    OnLogStatusChangeEvent();
    Log::Info(std::string(key) + (loggedIn ? ": signed in" : ": signed out"));
}

// Cup and backup know the player by his id.
void UserProfileEditor::LogIn(std::string_view key) {
    ReadWriteDataUserProfile::Instance().SetUserID(GetFireseBaseUserID());
    SetLogStatus(key, true);
}

void UserProfileEditor::LogIn_Google() { LogIn(kGoogle); }
void UserProfileEditor::LogOut_Google() { SetLogStatus(kGoogle, false); }
bool UserProfileEditor::IsLoggedIn_Google() const { return KeyValueStore::GetInt(kGoogle) == 1; }
void UserProfileEditor::LogIn_Facebook() { LogIn(kFacebook); }
void UserProfileEditor::LogOut_Facebook() { SetLogStatus(kFacebook, false); }
bool UserProfileEditor::IsLoggedIn_Facebook() const { return KeyValueStore::GetInt(kFacebook) == 1; }
void UserProfileEditor::InviteFriend_Facebook() {
    PlatformSpecificServicesProvider::Services().FacebookServices().InviteFriend();
}
void UserProfileEditor::GetUidsOfUserFriends(
    const std::function<void(const std::vector<std::string>&)>& callback) {
    callback({});
}
void UserProfileEditor::BackupData() {
    PlatformSpecificServicesProvider::Services().DataCloudSaver().BackupData();
}
void UserProfileEditor::RestoreData() {
    PlatformSpecificServicesProvider::Services().DataCloudSaver().RestoreData();
}
void UserProfileEditor::FirebaseSignOut() {
    ReadWriteDataUserProfile::Instance().ClearUserID();
    Log::Info("signed out of the cloud");
}

// --- notifications -------------------------------------------------------------------------------------------------

void NotificationEditor::PushNotify(std::string_view content, int delayTimeBySecond) {
    if (!Config::Instance().AllowPushNoti()) {
        Log::Info("User not allow push notify");
        return;
    }
    Log::Info("User allow push notify: Editor Notify with country code: " +
              ReadWriteDataUserProfile::Instance().GetUserRegionCode() + " content: " + std::string(content) +
              " delay time: " + std::to_string(delayTimeBySecond));
}

void NotificationEditor::CancelAllNotify() { Log::Info("Cancel all notifications!"); }

COMPONENT(PlatformSpecificServicesEditor) {
    FIELDS(analyticsEditor, inappPurchaseEditor, facebookServicesEditor, adEditor, userProfileEditor,
           dataCloudSaverEditor, gameNotificationEditor);
}
COMPONENT(AdEditor) { FIELDS(minutesToNextFilm); }
COMPONENT(UserProfileEditor) {}
COMPONENT(NotificationEditor) {}

}  // namespace varnholt
