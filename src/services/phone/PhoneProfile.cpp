/*
 * Signs the player in to the cloud with a token from the games platform or the social network. A
 * login asks the phone, the answer is heard when OnFrame listens, and its token goes to SignIn,
 * which links it to the present cloud user if the other identity is attached and otherwise signs
 * in anew. FirebaseInit has to come first: until it sets isReady, User() is empty and no sign-in
 * starts. The rest fetches friends and the avatar, and stops the clock while the game is hidden.
 */
#include "services/phone/PhoneProfile.h"

#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "save/UserProfile.h"
#include "services/CloudSaver.h"
#include "services/SocialServices.h"

namespace varnholt {

static ReadWriteDataUserProfile& Profile() { return ReadWriteDataUserProfile::Instance(); }

void UserProfileAndroid::OnStart() {
    // Always works out its argument types from a std::function, which it couldn't do from a bare
    // lambda, so the type is spelled out first.
    const std::function<void(bool)> onHide = [this](bool isGameShown) { OnHideGame(isGameShown); };
    Phone::Instance().StartSocial(ear.Always(onHide));
    Phone::Instance().StartGames();
}

// A paused battle is still paused when the game is seen again, and a fast one still fast.
void UserProfileAndroid::OnHideGame(bool isGameShown) {
    // Only the first of several hide notices counts. A second one would store the 0 set by the
    // first, and the game would stay frozen. At speed 2, hiding stores 2 and sets 0, hiding again
    // changes nothing, and showing restores 2 and empties the store, so a further show is passed
    // over too.
    if (!isGameShown && !speedBeforeHiding) {
        speedBeforeHiding = Clock::Scale();
        Clock::SetScale(0);
    } else if (isGameShown && speedBeforeHiding) {
        Clock::SetScale(*speedBeforeHiding);
        speedBeforeHiding.reset();
    }
}

// --- the user of the cloud -------------------------------------------------------------------------------------------

void UserProfileAndroid::FirebaseInit() {
    // From here on User() asks the phone, until OnDestroy closes it again.
    isReady = true;
    const std::function<void()> onUser = [this] { AuthStateChanged(); };
    const std::function<void()> onToken = [this] {
        // With nobody signed in there is nothing to refresh. The token itself isn't needed here,
        // so the answer is dropped.
        if (!User().id.empty()) Phone::Instance().RefreshToken(ear.Once([](const PhoneAnswer&) {}));
    };
    Phone::Instance().StartAccounts(ear.Always(onUser), ear.Always(onToken));
}
void UserProfileAndroid::AuthStateChanged() { OnLogStatusChangeEvent(); }

// Callers tell by the empty id that nobody is signed in, so they needn't ask about isReady as
// well.
CloudUser UserProfileAndroid::User() const {
    return isReady ? Phone::Instance().User().value_or(CloudUser()) : CloudUser();
}
bool UserProfileAndroid::IsAttached(Identity identity) const {
    // Kept in a local because both iterators below must come from the same list; two calls of
    // User() would give two lists.
    const CloudUser user = User();
    return std::ranges::find(user.identities, identity) != user.identities.end();
}

void UserProfileAndroid::SaveUser() {
    Profile().SetUserID(User().id);
    const std::string region = Device::Region();
    Log::Info("Region code  = " + region);
    // An unknown region leaves the one saved earlier in place.
    if (!region.empty()) Profile().SetRegionCode(region);
}

void UserProfileAndroid::FirebaseSignOut() {
    if (isReady) Phone::Instance().SignOut();
    // The saved ID goes even if the cloud was never started. The logins to the games platform and
    // the social network aren't touched.
    Profile().ClearUserID();
}

void UserProfileAndroid::TakePremiumUserInfor() {
    const CloudUser user = User();
    if (user.id.empty()) return;
    const GamesPlayer player = Phone::Instance().Player().value_or(GamesPlayer());
    // Each gap is filled on its own: a cloud user with an email but no name gets the player's name
    // and keeps his own email. The phone number has no second source and may be empty.
    Services().DataCloudSaver().ClaimPremiumUserInfor(user.id, user.name.empty() ? player.name : user.name,
                                                      user.email.empty() ? player.email : user.email,
                                                      user.phoneNumber);
}

// --- signing in. What never answers is given up by the overlay ---------------------------------------------

void UserProfileAndroid::LogIn_Google() {
    Overlay().Open();
    Phone::Instance().SignInToGames(ear.Once([this](const PhoneAnswer& answer) {
        const std::optional<GamesPlayer> player = Phone::Instance().Player();
        // A good answer alone isn't enough, since Player() may still be empty and its token is
        // needed below.
        if (!answer.IsDone() || !player) return Log::Info("Sign in google fail!");
        Log::Info("signed in to the games platform: " + player->id);
        SignIn(Identity::GamesPlatform, player->token);
    }));
}

void UserProfileAndroid::LogIn_Facebook() {
    Overlay().Open();
    // Whoever is already logged in isn't asked again; his present token is used.
    if (Phone::Instance().Social()) return TakeSocialIdentity();
    Phone::Instance().LogInToSocial({"public_profile", "email", "user_friends"},
                                    ear.Once([this](const PhoneAnswer&) {
                                        // What counts is whether there is access now, not what the
                                        // answer says.
                                        if (Phone::Instance().Social()) return TakeSocialIdentity();
                                        Log::Info("333");
                                    }));
}

void UserProfileAndroid::TakeSocialIdentity() {
    // Both callers have checked that Social() holds something; without that, this must not be
    // called.
    const SocialAccess access = *Phone::Instance().Social();
    Log::Info("logged in to the social network: " + access.userID);
    // The sign-in below doesn't wait for the name. It is saved whenever it comes, whether or not
    // the sign-in succeeds.
    Phone::Instance().AskSocial("/me?fields=name", ear.Once([](const PhoneAnswer& answer) {
        const Data* name = answer.data.Find("name");
        if (answer.IsDone() && name && name->IsText()) Profile().SetUserName(name->text);
    }));
    SignIn(Identity::SocialNetwork, access.token);
}

void UserProfileAndroid::SignIn(Identity identity, const std::string& token) {
    const Identity other =
        identity == Identity::SocialNetwork ? Identity::GamesPlatform : Identity::SocialNetwork;
    // With the games platform attached, a social token is linked to that same user; signing in
    // with it could bring up a different one. If only the same identity is attached, or none, it
    // is a fresh sign-in. Before the cloud is ready IsAttached is false, so linking is never
    // reached too early.
    if (IsAttached(other)) return LinkingAccount(identity, token);
    if (!isReady) return Log::Error("the cloud isn't ready to sign anybody in");
    Log::Info("a new sign-in");
    Phone::Instance().SignIn(identity, token, ear.Once([this](const PhoneAnswer& answer) {
        if (!answer.IsDone() || User().id.empty())
            return Log::Error("signing in to the cloud: " +
                              (answer.isCancelled ? "cancelled" : answer.error));
        Log::Info("signed in to the cloud: " + User().id);
        // Saved before the event, so that whatever the event sets off finds the new ID in the
        // profile.
        SaveUser();
        OnLogStatusChangeEvent();
        Log::Info("End Progress");
        Overlay().Close();
    }));
}

void UserProfileAndroid::LinkingAccount(Identity identity, const std::string& token) {
    Log::Info("the other identity is already signed in");
    Phone::Instance().Link(identity, token, ear.Once([this, identity](const PhoneAnswer& answer) {
        // Cancelling only leaves a line in the log; any other error also shows the popup.
        if (answer.isCancelled) return Log::Error("linking was cancelled");
        if (!answer.IsDone()) {
            Log::Error(answer.error);
            return LifetimeCanvas::Instance().notifyPopupController->Init(
                GameTools::GetLocalization("TITLE_DATABASE_EXIST"));
        }
        OnLogStatusChangeEvent();
        Log::Info(identity == Identity::SocialNetwork ? "the social network is linked to the games platform"
                                                      : "the games platform is linked to the social network");
    }));
    // Runs as soon as the link has been asked for; the answer above is heard later, in Listen.
    Log::Info("End Progress");
    Overlay().Close();
}

// The user of the cloud stays signed in.
void UserProfileAndroid::LogOut_Google() {
    if (IsLoggedIn_Google()) Phone::Instance().SignOutOfGames();
    // Sent even if there was nothing to sign out of.
    OnLogStatusChangeEvent();
}
void UserProfileAndroid::LogOut_Facebook() {
    if (IsLoggedIn_Facebook()) Phone::Instance().LogOutOfSocial();
    OnLogStatusChangeEvent();
}

// --- friends -----------------------------------------------------------------------------------------------

void UserProfileAndroid::InviteFriend_Facebook() { Services().FacebookServices().InviteFriend(); }
// The ID in the social network, not the cloud's, and empty while nobody is logged in there.
std::string UserProfileAndroid::GetUidOfUser() const {
    return Phone::Instance().Social().value_or(SocialAccess()).userID;
}

void UserProfileAndroid::GetUidsOfUserFriends(
    const std::function<void(const std::vector<std::string>&)>& callback) {
    // The callback hears only a list that could be read, so a caller mustn't wait for it after an
    // error. Entries without a text id are skipped: three friends, one of them without, give two
    // ids. An empty list still calls back, with no ids.
    Phone::Instance().AskSocial("/me/friends", ear.Once([callback](const PhoneAnswer& answer) {
        const Data* friends = answer.data.Find("data");
        if (!answer.IsDone() || !friends || !friends->IsList())
            return Log::Error("the list of friends can't be read. " + answer.error);
        std::vector<std::string> ids;
        for (const Data& person : friends->items)
            if (const Data* id = person.Find("id"); id && id->IsText()) ids.push_back(id->text);
        callback(ids);
    }));
}

// Doesn't wait for the picture: it returns the last one received, which is empty at first, and a
// later call returns the new one. A failed answer keeps the old picture.
Sprite UserProfileAndroid::GetUserAvatar() {
    if (Phone::Instance().Social())
        Phone::Instance().AskSocial("me/picture?type=square&height=128&width=128",
                                    ear.Once([this](const PhoneAnswer& answer) {
                                        if (answer.IsDone() && answer.picture)
                                            currentUserAvatar = answer.picture;
                                    }));
    return currentUserAvatar;
}

void UserProfileAndroid::BackupData() { Services().DataCloudSaver().BackupData(); }
void UserProfileAndroid::RestoreData() { Services().DataCloudSaver().RestoreData(); }

COMPONENT(UserProfileAndroid) {}

}  // namespace varnholt
