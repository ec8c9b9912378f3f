/*
 * Registers one set of services for the whole run and implements those that need nothing outside.
 * The registry hands out its parts by reference, and the rest of the game reaches them through
 * Services(). Adverts are granted at once and then held back for a while, the player's number is
 * worked out on the device, backups are passed on to the cloud saver, and notifications are only
 * logged. The surroundings object answers which outside things exist by asking the registered
 * services.
 */
#include "services/Services.h"

#include <algorithm>

#include "app/Config.h"
#include "app/GameTools.h"
#include "app/Outside.h"
#include "app/Products.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "save/UserProfile.h"
#include "services/CloudSaver.h"
#include "services/Purchases.h"
#include "services/Registration.h"
#include "services/SocialServices.h"

namespace varnholt {

// RegisterServices asks HasServices first, so a second registry normally never gets this far; a
// direct second call raises.
void PlatformSpecificServicesProvider::SetServices(IPlatformSpecificServices& registry) {
    if (services) throw std::logic_error("Services can not be set twice");
    services = registry;
}

void PlatformSpecificServicesEditor::OnCreate() { RegisterServices(object(), *this); }

std::string PlatformSpecificServicesEditor::StoreLink() const {
    return std::string(MarketingConfig::rateGameLink);
}
// Here and in the getters below the reference must have been set before the part is asked for.
IAnalytics& PlatformSpecificServicesEditor::Analytics() const { return *analyticsEditor; }
IInappPurchase& PlatformSpecificServicesEditor::InApPurchase() const { return *inappPurchaseEditor; }
IFacebookServices& PlatformSpecificServicesEditor::FacebookServices() const {
    return *facebookServicesEditor;
}
IAd& PlatformSpecificServicesEditor::Ad() const { return *adEditor; }
IUserProfile& PlatformSpecificServicesEditor::UserProfile() const { return *userProfileEditor; }
IDataCloudSaver& PlatformSpecificServicesEditor::DataCloudSaver() const { return *dataCloudSaverEditor; }
INotification& PlatformSpecificServicesEditor::GameNotification() const { return *gameNotificationEditor; }

static const class : public Surroundings {
    bool Has(Outside thing) const override {
        // Services() raises while nothing is registered, so this must be asked first; until then
        // nothing outside counts as present.
        if (!PlatformSpecificServicesProvider::HasServices()) return false;
        const IPlatformSpecificServices& services = Services();
        switch (thing) {
            case Outside::Films:
                return services.Ad().HasFilms();
            case Outside::Friends:
                return services.UserProfile().HasFriends();
            case Outside::Accounts:
                return services.UserProfile().HasAccounts();
            case Outside::Cloud:
                return services.DataCloudSaver().IsInCloud();
            case Outside::GemPacks:
                return services.InApPurchase().HasGemPacks();
            case Outside::Reminders:
                return services.GameNotification().HasReminders();
        }
        return false;
    }
} surroundings;

// --- adverts --------------------------------------------------------------------------------------------------

void AdEditor::RequestAds() { Log::Info("Editor Request all ads services!"); }

void AdEditor::ShowInterstitial() {
    Log::Info("Show Editor Ads Interstitial Success!");
    Analytics().SendEvent_WatchAds("interstitial");
}

static constexpr std::string_view kLastFilm = "lastFilm";

// A clock that was set back doesn't keep the next film waiting.
TimeSpan AdEditor::TimeToNextOffer() const {
    // The wait left is the whole wait less the time since the last film: with 5 minutes set and a
    // film 2 minutes ago, 3 minutes remain. An empty span means a film is available now, which is
    // what IsOfferVideoAvailable tests for.
    const std::int64_t rest = minutesToNextFilm * 60 * TimeSpan::kSecond;
    const TimeSpan passed = GameTools::GetNow() - GameTools::ReadTimeStamp(kLastFilm);
    if (passed.ticks < 0 || passed.ticks >= rest || Device::IsDevelopmentBuild()) return {};
    return {rest - passed.ticks};
}

void AdEditor::ShowOfferVideo(OfferVideoCallback offerVideoCallback) {
    // Without a receiver nobody could grant the reward, so no wait begins and nothing is reported.
    if (!offerVideoCallback) return;
    if (!IsOfferVideoAvailable()) return offerVideoCallback(false);
    // The stamp is written before the callback, so a screen that asks for the next offer from
    // within it already sees the new wait.
    GameTools::WriteTimeStamp(kLastFilm, GameTools::GetNow());
    offerVideoCallback(true);
    Analytics().SendEvent_WatchAds("rewarded video");
    Analytics().SendEvent_WatchedVideoReward();
}

// --- sign-in ----------------------------------------------------------------------------------------------------

// Cup and backup know the player by his number. It stays his, even if the device's is lost.
std::string UserProfileEditor::GetFireseBaseUserID() const {
    const std::string saved = ReadWriteDataUserProfile::Instance().GetUserID();
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    // A saved number wins over the device's. An empty one, or one with anything but digits in it,
    // is replaced by a number made from the device's id.
    if (!saved.empty() && std::ranges::all_of(saved, isDigit)) return saved;
    std::uint64_t number = 0;
    // Overflow is harmless here: unsigned arithmetic wraps around, and the same id still gives the
    // same number.
    for (const char letter : Device::UniqueId()) number = number * 31 + std::uint64_t(letter);
    // The result has eight digits, from 10000000 to 99999999. An id "ab" would give 97 * 31 + 98 =
    // 3105 and so 10003105.
    return std::to_string(10'000'000 + number % 90'000'000);
}
// Saves the number at the start; from then on the saved one is found first, and a changed device
// id no longer matters.
void UserProfileEditor::OnStart() { ReadWriteDataUserProfile::Instance().SetUserID(GetFireseBaseUserID()); }

void UserProfileEditor::GetUidsOfUserFriends(
    const std::function<void(const std::vector<std::string>&)>& callback) {
    // Answers at once, before returning, with an empty list: a receiver that waits for the friends
    // is not left hanging.
    callback({});
}
void UserProfileEditor::BackupData() { Services().DataCloudSaver().BackupData(); }
void UserProfileEditor::RestoreData() { Services().DataCloudSaver().RestoreData(); }

// --- notifications -------------------------------------------------------------------------------------------------

void NotificationEditor::PushNotify(std::string_view content, int delayTimeBySecond) {
    // The player's setting is looked up at each push, so a change applies from the next one on.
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
