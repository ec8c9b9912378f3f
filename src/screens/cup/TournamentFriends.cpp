// The cup's other tab: the player among friends.
#include "runtime/base/Format.h"
#include "save/UserProfile.h"
#include "screens/cup/TournamentPopup.h"
#include "services/CloudDatabase.h"
#include "services/Services.h"

namespace varnholt {

static IUserProfile& Profile() { return Services().UserProfile(); }

// Runs on a click and again from ShowFriends when the answers are in, so it must bear repetition:
// a reading starts only if there is no list yet and none is under way. Without a sign-in the login
// part is shown, during the reading the loading icon, and after it the list.
void TournamentPopupController::OnFriendTabClicked() {
    groupTab->SetFocus(false);
    friendTab->SetFocus(true);
    friendRewardNotify->SetActive(false);
    const bool isSignedIn = Profile().IsLoggedIn_Facebook();
    if (isSignedIn && !areFriendsThere && !friendsReading.IsRunning()) friendsReading = ReadFriends();
    ShowList(friendPlayers, isSignedIn && areFriendsThere);
    // ShowList turns the icon on for a list that isn't there, but without a sign-in nothing is
    // being loaded.
    if (!isSignedIn) loadingIcon->SetActive(false);
    loginFbObj->SetActive(!isSignedIn);
    // The player's own row counts, too: if five are required, four friends who have played fill
    // the list and the invitation goes away.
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
    // Takes the way through TourSeasonGroup_Member so that ToPlayer turns the hero code and the
    // milliseconds into a row.
    return TourSeasonGroup_Member{heroes, name, milliseconds, country}.ToPlayer(isYou);
}

Routine TournamentPopupController::ReadFriends() {
    constexpr float kLongestWait = 20;
    const TourUserSelfInfo& self = GameTools::tourUserSelfInfo.value();
    friendsUserData.clear();
    friendPlayers = {Played(self.name, self.heroesCode, self.score, true, self.countryCode)};

    // Shared with the callback, which may come after the waiting is over or this routine has
    // ended; it then still writes into memory that it holds itself.
    const auto ids = std::make_shared<std::optional<std::vector<std::string>>>();
    Profile().GetUidsOfUserFriends([ids](const std::vector<std::string>& found) { *ids = found; });
    // One countdown for both waits: if the IDs take 15 of the 20 seconds, 5 are left for the
    // records.
    Countdown patience;
    patience.Start(kLongestWait);
    const auto areKnown = [&] { return ids->has_value() || patience.IsOver(); };
    if (!areKnown()) co_await Until(areKnown);

    std::vector<Routine> readings;
    // No answer counts as no friends. Then there is nothing to wait for, and the player is shown
    // alone.
    for (const std::string& id : ids->value_or(std::vector<std::string>()))
        if (IsCloudKey(id)) readings.push_back(ReadFriend(id));
    const auto areThere = [&] { return std::ranges::none_of(readings, &Routine::IsRunning); };
    const auto isEnough = [&] { return areThere() || patience.IsOver(); };
    co_await Until(isEnough);
    ShowFriends();
    if (areThere()) co_return;
    co_await Until(areThere);  // who answers late takes his place, too
    ShowFriends();
}

// Finds the player's ID by the friend's, then that player's record. The ID is taken by value, as
// the routine outlives the call.
Routine TournamentPopupController::ReadFriend(std::string id) {
    const CloudReading player("Tournament/FBToUid/" + id);
    co_await player;
    if (!IsCloudKey(player.As<std::string>())) co_return;
    const CloudReading record("Tournament/Users/" + player.As<std::string>());
    co_await record;
    if (!record.Found()) co_return;
    const auto user = record.As<TourUsers_UserData>();
    // Kept even without a score in this season, because TryReceiveFriendReward goes by the last
    // one.
    friendsUserData.push_back(user);
    if (user.score <= 0) co_return;
    friendPlayers.push_back(Played(user.name, user.heroes, user.score, false, user.country));
    GameTools::SortList(friendPlayers);
}

void TournamentPopupController::ShowFriends() {
    // The switch is cleared as it is read, so the testers come once. They join friendsUserData
    // alone: they count for last season's prize but don't appear in the current list.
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
    // In season 4 the last one is 3: a recFriendReward of 3, no time in that season, or a payment
    // noted on this device ends it here.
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
