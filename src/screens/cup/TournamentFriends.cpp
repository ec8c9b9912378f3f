// The cup's other tab: the player among friends.
#include "runtime/base/Format.h"
#include "save/UserProfile.h"
#include "screens/cup/TournamentPopup.h"
#include "services/CloudDatabase.h"
#include "services/Services.h"

namespace varnholt {

static IUserProfile& Profile() { return PlatformSpecificServicesProvider::Services().UserProfile(); }

void TournamentPopupController::OnFriendTabClicked() {
    groupTab->SetFocus(false);
    friendTab->SetFocus(true);
    friendRewardNotify->SetActive(false);
    const bool isSignedIn = Profile().IsLoggedIn_Facebook();
    if (isSignedIn && !areFriendsThere && !isReadingFbFriendScores) ReadTournamentFriends();
    ShowList(friendPlayers, isSignedIn && areFriendsThere);
    if (!isSignedIn) loadingIcon->SetActive(false);
    loginFbObj->SetActive(!isSignedIn);
    const bool hasRoom =
        isSignedIn && areFriendsThere && int(friendPlayers.size()) < GameTools::requiredNumOfTourFriend;
    inviteFbObj->SetActive(hasRoom);
    freeChairs->SetActive(hasRoom);
    if (isSignedIn && areFriendsThere) TryReceiveFriendReward();
}

void TournamentPopupController::OnInviteFriendClicked() { Profile().InviteFriend_Facebook(); }

// --- who they are -----------------------------------------------------------------------------------------------

static TourPlayerInfo Played(const std::string& name, int heroes, int milliseconds, bool isYou,
                             const std::string& country) {
    return TourSeasonGroup_Member{heroes, name, milliseconds, country}.ToPlayer(isYou);
}

void TournamentPopupController::ReadTournamentFriends() {
    constexpr float kLongestWait = 20;
    const TourUserSelfInfo& self = GameTools::tourUserSelfInfo.value();
    isReadingFbFriendScores = true;
    friendWait.Start(kLongestWait);
    friendsUserData.clear();
    friendPlayers = {Played(self.name, self.heroesCode, self.score, true, self.countryCode)};
    Profile().GetUidsOfUserFriends([screen = Ref<TournamentPopupController>(*this),
                                    asked = attempt](const std::vector<std::string>& ids) {
        if (screen && asked == screen->attempt) screen->GetTourFriendList(ids);
    });
}

void TournamentPopupController::LookUp(const std::string& path,
                                       std::function<void(const std::string& json)> found) {
    ++lookUps;
    const auto hear = [screen = Ref<TournamentPopupController>(*this), asked = attempt,
                       found = std::move(found)](const IDataSnapshot& answer) {
        if (!screen || asked != screen->attempt) return;
        try {
            const std::string json = answer.GetRawJsonValue();
            if (!answer.IsFaulted() && !json.empty()) found(json);
        } catch (const DataError& fault) {
            Log::Warning(fault.what());
        }
        if (--screen->lookUps == 0) screen->FinishFriends();
    };
    PlatformSpecificServicesProvider::Services().DataCloudSaver().RetrieveDataWithMainThreadCallback(path,
                                                                                                     hear);
}

void TournamentPopupController::GetTourFriendList(const std::vector<std::string>& ids) {
    lookUps = 1;  // this one
    for (const std::string& id : ids) {
        if (!IsCloudKey(id)) continue;
        LookUp("Tournament/FBToUid/" + id, [this](const std::string& json) {
            const auto player = FromData<std::string>(Data::Parse(json, "friend"), "friend");
            if (IsCloudKey(player))
                LookUp("Tournament/Users/" + player,
                       [this](const std::string& record) { TakeFriend(record); });
        });
    }
    if (--lookUps == 0) FinishFriends();
}

void TournamentPopupController::TakeFriend(const std::string& json) {
    const auto user = FromData<TourUsers_UserData>(Data::Parse(json, "friend"), "friend");
    friendsUserData.push_back(user);
    if (user.score <= 0) return;
    friendPlayers.push_back(Played(user.name, user.heroes, user.score, false, user.country));
    GameTools::SortList(friendPlayers);
}

// Also when some of them never answered; and once more if they do in the end.
void TournamentPopupController::FinishFriends() {
    if (std::exchange(GameTools::isTestingFriendReward, false))
        for (int i = 0; i < 5; ++i) {
            TourUsers_UserData tester;
            tester.name = "tester" + std::to_string(i);
            tester.score = i + 1;
            tester.lastscore = (i + 1) * 100;
            tester.country = "us";
            friendsUserData.push_back(tester);
        }
    areFriendsThere = true;
    if (isOpen && friendTab->isFocused) OnFriendTabClicked();
}

// --- what they win ----------------------------------------------------------------------------------------------

void TournamentPopupController::TryReceiveFriendReward() {
    const TourUserSelfInfo& self = GameTools::tourUserSelfInfo.value();
    const int last = GameTools::tourSeasonInfo->seasonNumber - 1;
    if (last < 0 || self.recFriendReward >= last || self.lastscore <= 0 ||
        TourReceiveRewardPopup::IsPaid(TournamentRewardType::FriendReward))
        return;
    std::vector<TourPlayerInfo> friends = {
        Played(self.name, self.heroesCode, self.lastscore, true, self.countryCode)};
    for (const TourUsers_UserData& user : friendsUserData)
        if (user.lastscore > 0)
            friends.push_back(Played(user.name, user.heroes, user.lastscore, false, user.country));
    if (int(friends.size()) >= GameTools::requiredNumOfTourFriend)
        tourReceiveRewardPopup->InitFriendReward(last, std::move(friends));
}

}  // namespace varnholt
