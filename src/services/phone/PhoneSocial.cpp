/*
 * Opens pages, invites friends and shares links or pictures through the phone's social network.
 * Shares and invitations wait for the phone's answer and go on only when it says that they were
 * done; pages are counted as soon as they open. Most rewards are left to the
 * FacebookServicesEditor method of the same name, while invitations are counted and paid here.
 * Pictures need a session, so they pass through WhenLoggedIn first.
 */
#include "services/phone/PhoneSocial.h"

#include "app/FreeResourceConfig.h"
#include "app/GameEventCenter.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/render/Screen.h"
#include "runtime/resources/Resources.h"
#include "runtime/storage/Files.h"
#include "save/Calendar.h"
#include "save/Rewards.h"
#include "services/ApplicationEntry.h"

namespace varnholt {

using Store = ReadWriteDataFreeResources;

// A remote switch for rewards. With it off, pages still open and links can still be shared, but
// they bring nothing.
static bool AreGemsGiven() {
    return ApplicationEntry::Instance().ReadWriteRemoteSettingData().isDisplayFreeGem();
}

// With a session, next runs before this method returns; without one, it runs after the log-in.
// Whatever next captures must therefore outlive the caller.
void FacebookServicesAndroid::WhenLoggedIn(std::function<void()> next) {
    if (Phone::Instance().Social()) return next();
    Phone::Instance().LogInToSocial({"public_profile", "email", "user_friends"},
                                    ear.Once([next = std::move(next)](const PhoneAnswer&) {
                                        // The session itself decides here, not the answer. Without
                                        // one, next is dropped and the player has to start again.
                                        if (Phone::Instance().Social()) return next();
                                        Log::Info("User cancelled read permission login");
                                    }));
}
void FacebookServicesAndroid::LogIn() {
    WhenLoggedIn([this] { FacebookServicesEditor::LogIn(); });
}

// --- pages: nobody can tell what the player does there -------------------------------------------------------------

bool FacebookServicesAndroid::OpenPage(std::string_view inApp, std::string_view inBrowser) const {
    if (!StaticMethod::IsInternetConnectionAvailable()) {
        Log::Info("No Internet Connection!");
        return false;
    }
    // The link is opened before the switch for gems is read, so the page appears in either case.
    // True means that it opened and that a reward may follow, not that the player did anything
    // there.
    return Device::OpenLink(
               std::string(StaticMethod::CheckPackageAppIsPresent(appPackage) ? inApp : inBrowser)) &&
           AreGemsGiven();
}
void FacebookServicesAndroid::LikeFanpage() {
    if (!OpenPage(MarketingConfig::fbFanpageLinkApp, MarketingConfig::fbFanpageLinkWeb)) return;
    // Tested after the page has opened: whoever has had the reward can visit again but isn't paid
    // twice.
    if (Store::Instance().IsUserGetReward_LikeFanpage()) return Log::Info("Đã nhận thưởng like fanpage!");
    FacebookServicesEditor::LikeFanpage();
}
void FacebookServicesAndroid::InviteToGroup() {
    if (!OpenPage(MarketingConfig::fbGroupLinkApp, MarketingConfig::fbGroupLinkWeb)) return;
    if (Store::Instance().IsUserGetReward_JoinGroup()) return Log::Info("Đã nhận thưởng join group!");
    FacebookServicesEditor::InviteToGroup();
}

// --- invitations ---------------------------------------------------------------------------------------------------

static bool IsDone(const PhoneAnswer& answer, const std::string& errorText, const std::string& cancelText) {
    // These lines only write the log. The result comes from IsDone of the answer, and callers stop
    // when it is false.
    if (!answer.error.empty())
        Log::Info(errorText + " Error: " + answer.error);
    else if (answer.isCancelled)
        Log::Info("User cancelled " + cancelText + "!");
    return answer.IsDone();
}

// Counts the entries of a list separated by commas: "12,15,9" has two commas and gives 3. A
// missing list, one that isn't text and an empty one give 0.
static int CountNames(const Data* list) {
    if (!list || !list->IsText()) return 0;
    Log::Info(list->text);
    return list->text.empty() ? 0 : 1 + int(std::ranges::count(list->text, ','));
}

void FacebookServicesAndroid::InviteFriend() {
    Phone::Instance().InviteFriends("Let's play Varnholt!", ear.Once([this](const PhoneAnswer& answer) {
        if (!IsDone(answer, "Invite Friend", "Invite")) return;
        const int count = CountNames(answer.data.Find("to"));
        Log::Info("requested count = " + std::to_string(count));
        // Sent for each completed invitation, whether or not gems are given for it.
        GameEventCenter::Instance().Trigger(GameEventType::EventInviteFriend,
                                            EventTriggerData(EventTriggerType::InviteFriend, count, true));
        if (AreGemsGiven()) PayInvitations(count);
    }));
}

void FacebookServicesAndroid::PayInvitations(int count) {
    const int collected = Store::Instance().GetCurrentGemCollectedByInvite();
    const int each = GetFreeResources(FreeResourceConfig::REWARD_ID_INVITE_FRIEND);
    // Nothing is paid once the collected gems have reached the limit, or when the reward read for
    // an invitation is negative. Below the limit the whole count is paid: 3 friends at 5 gems each
    // would give 15.
    if (collected >= Store::MAX_INVITE_GEM || each < 0) return;
    const int gems = count * each;
    // The new total is stored before the gems are given, and the next invitation is measured
    // against it.
    Store::Instance().SetCurrentGemCollectedByInvite(collected + gems);
    Log::Info("invitations: " + std::to_string(gems) + " gems");
    GiveAndShow({RewardItem(RewardType::Gem, gems, true)});
    SendEvent_GetFreeResourcesComplete(FreeResourcesType::InviteFriend);
}

// --- shares ----------------------------------------------------------------------------------------------------------

void FacebookServicesAndroid::Share(std::string_view link, std::string_view what, std::function<void()> pay) {
    // Both texts come in as views and are copied, since the answer may arrive when the caller's
    // text is gone. The reward needs a completed share and the switch for gems.
    Phone::Instance().ShareLink(
        std::string(link),
        ear.Once([what = std::string(what), pay = std::move(pay)](const PhoneAnswer& answer) {
            if (IsDone(answer, what, what) && AreGemsGiven()) pay();
        }));
}
void FacebookServicesAndroid::ShareFanpage() {
    Share(MarketingConfig::fbFanpageLinkWeb, "Share fanpage",
          [this] { FacebookServicesEditor::ShareFanpage(); });
}
void FacebookServicesAndroid::ShareLinkGame(SceneName sceneName, int currentMapID) {
    Share(MarketingConfig::rateGameLink, "Share link game",
          [=, this] { FacebookServicesEditor::ShareLinkGame(sceneName, currentMapID); });
}

// Whoever may not post a picture shares the page.
void FacebookServicesAndroid::Post(std::string_view what, std::function<std::string()> picture,
                                   std::string name, std::function<void()> pay) {
    // Everything is captured by value, because a log-in may come between this call and the
    // posting.
    const auto post = [=, this, what = std::string(what)] {
        // Social() can be dereferenced here because WhenLoggedIn runs this step only with a
        // session.
        const std::vector<std::string> permissions = Phone::Instance().Social()->permissions;
        if (std::ranges::find(permissions, "publish_actions") == permissions.end()) {
            ShareFanpage();
            return Log::Info("no publish actions, share fanpage link");
        }
        // The picture is made only now, so no screenshot is taken for a player who shares the page
        // instead.
        Phone::Instance().PostPicture(picture(), name, ear.Once([=](const PhoneAnswer& answer) {
            if (IsDone(answer, "Share " + what, "Share " + what)) pay();
        }));
    };
    WhenLoggedIn(post);
}
void FacebookServicesAndroid::SharePromotionImage(int imageID) {
    // Image 3 is read from "Publish/promotion_3.png". The name passed to Post below is the same
    // for each image.
    const auto picture = [imageID] {
        Log::Info("Share promotion image with publish actions");
        return Resources::File("Publish/promotion_" + std::to_string(imageID) + ".png");
    };
    Post("Promotion", picture, "Promotion.png",
         [=, this] { FacebookServicesEditor::SharePromotionImage(imageID); });
}
void FacebookServicesAndroid::ShareScreenShot() {
    const auto picture = [] {
        Log::Info("Share screenshot with publish actions");
        const std::string file = Files::PrivateFolder() + "/Screenshot.png";
        Screen::SavePicture(file);
        return file;
    };
    Post("Screenshot", picture, "Screenshot.png", [this] { FacebookServicesEditor::ShareScreenShot(); });
}

// The reward data is a field of the base class; only the package name is declared here.
COMPONENT(FacebookServicesAndroid) { FIELDS(readDataFacebookServicesReward, appPackage); }

}  // namespace varnholt
