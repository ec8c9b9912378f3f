/*
 * Fills the rules popup and the list of all leagues' prizes, and pays out what a finished season
 * has won. A prize-giving starts in Init, which reads the player's last group from the cloud, or
 * in InitFriendReward, which gets its list ready-made. Both go through Open, which clears the
 * former state, and arrive at SetupLeaderboard, which settles curReward. The button then pays
 * curReward out. A mark in KeyValueStore, one for each type of reward, keeps this device from
 * paying a season twice, and the cloud is told afterwards.
 */
#include "screens/cup/Prizes.h"

#include "app/Localization.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Rewards.h"
#include "save/UserProfile.h"
#include "services/CloudReading.h"
#include "services/Services.h"
#include "services/TournamentRecords.h"

namespace varnholt {

void TourRulePopupController::OpenWithScaleAnimation() {
    friendRuleText->text =
        Format(GameTools::GetLocalization("RULE_CONTENT_2"), GameTools::GetGemsForFriends());
    GameplayPopupController::OpenWithScaleAnimation();
}

// --- all prizes -------------------------------------------------------------------------------------------------

void TourAllPrizeLeagueEntry::Init(int league, bool isOwn) {
    own->SetActive(isOwn);
    leagueTitleText->text = GameTools::GetLocalization("LEAGUE_" + std::to_string(league));
    leagueIcon->sprite = Sprite::Load(Format("ui/league_{0}", league));
    const std::vector<TournamentPrizeConfigData> prizes = GameTools::GetLeagueAllPrize(league);
    const size_t count = std::min(prizes.size(), prizeBlocks.size());
    // The smaller of the two sizes bounds both indexes. With four rows and four blocks, row 0 goes
    // into block 3 and row 3 into block 0.
    for (size_t row = 0; row < count; ++row) prizeBlocks[count - 1 - row]->Init(prizes[row]);
}

void TourAllPrizePopupController::Init(int currentLeague) {
    OpenWithScaleAnimation();
    const int leagues = GameTools::GetNumberOfLeagues();
    leagueEntries.Show(size_t(leagues), *sampleEntry, scrollContent->transform());
    for (int league = 0; league < leagues; ++league)
        leagueEntries[size_t(league)].Init(league, league == currentLeague);
    // Shifts the content by one entryHeight for each league before the player's own: league 3 with
    // a height of 200 gives 600, league 0 leaves the list at its start.
    scrollContent->SetAnchoredPosition({0, entryHeight * float(currentLeague)});
}

// --- the prize-giving -------------------------------------------------------------------------------------------

static IDataCloudSaver& Cloud() { return Services().DataCloudSaver(); }

// Each season begins at a moment of its own, also when its number comes again.
static std::string SeasonMark() {
    // The player's ID is part of the mark, so another account on the same device doesn't count as
    // paid. The season must have been read before, as value() throws without it.
    return ReadWriteDataUserProfile::Instance().GetUserID() + " " +
           GameTools::tourSeasonInfo.value().seasonStartDate.ToText();
}
static std::string_view PaidKey(TournamentRewardType type) {
    return type == TournamentRewardType::SeasonReward ? "cupSeasonPaid" : "cupFriendsPaid";
}
// Compares the whole mark, so one left from an earlier season or by another account counts as
// unpaid.
bool TourReceiveRewardPopup::IsPaid(TournamentRewardType type) {
    return KeyValueStore::GetText(PaidKey(type)) == SeasonMark();
}
void TourReceiveRewardPopup::ForgetPaid(TournamentRewardType type) { KeyValueStore::Remove(PaidKey(type)); }

// Stopping the reading first keeps the answer to an earlier opening from filling this one. The
// button and the list stay hidden until SetupLeaderboard has settled the prize. Seasons count from
// 0, so number 4 is shown as 5.
void TourReceiveRewardPopup::Open(TournamentRewardType type, int seasonNumber) {
    reading.Stop();
    tourRewardType = type;
    lastSeasonNumber = seasonNumber;
    curReward.clear();
    GetBtnObj->SetActive(false);
    leaderboard->SetActive(false);
    seasonInfoText->text = Format("{0} {1}", GameTools::GetLocalization("SEASON"), seasonNumber + 1);
    OpenWithScaleAnimation();
}

void TourReceiveRewardPopup::Init(int seasonNumber) {
    if (seasonNumber < 0) return SetActive(false);
    Open(TournamentRewardType::SeasonReward, seasonNumber);
    loadingIcon->SetActive(true);
    reading = ReadLastTournamentGroup();
}

// If nobody answers the prize stays where it is, and the next visit asks again.
Routine TourReceiveRewardPopup::ReadLastTournamentGroup() {
    constexpr float kLongestWait = 20;
    const TourUserSelfInfo& own = GameTools::tourUserSelfInfo.value();
    const CloudReading group("Tournament/Lastseasongroups/" + std::to_string(own.lastgroupid));
    Countdown patience;
    patience.Start(kLongestWait);
    const auto isEnough = [&] { return group.IsAnswered() || patience.IsOver(); };
    co_await Until(isEnough);
    loadingIcon->SetActive(false);
    try {
        // The prizes are those of the league the season was played in: a curtier of 3 with a
        // tierup of 1 gives league 2. GetLeague clamps the difference to leagues that exist.
        if (group.Found())
            co_return SetupLeaderboard(
                GameTools::GetLeagueAllPrize(GameTools::GetLeague(own.curtier - own.tierup)),
                GetTourGroupList(group.As<TourGroup>(), ReadWriteDataUserProfile::Instance().GetUserID()));
        CloseWithScaleAnimation();
        // A group that is answered but not there closes the popup without a word; silence or an
        // unreadable record goes on to the message below.
        if (group.IsAnswered()) co_return;
    } catch (const DataError& error) {
        Log::Error(error.what());
        CloseWithScaleAnimation();
    }
    LifetimeCanvas::Instance().notifyPopupController->Init(GameTools::GetLocalization("CUP_NO_ANSWER"));
}

void TourReceiveRewardPopup::InitFriendReward(int seasonNumber, std::vector<TourPlayerInfo> friends) {
    // Not a league but the key of the friends' prizes. It must not go through GetLeague, which
    // would clamp it to the last league.
    constexpr int kFriends = 1000;
    if (seasonNumber < 0) return SetActive(false);
    Open(TournamentRewardType::FriendReward, seasonNumber);
    loadingIcon->SetActive(false);
    GameTools::SortList(friends);
    if (GameTools::GetYourIndex(friends) < GameTools::requiredNumOfTourFriend)
        Analytics().SendEvent_ReceiveFriendReward();
    SetupLeaderboard(GameTools::GetLeagueAllPrize(kFriends), std::move(friends));
}

void TourReceiveRewardPopup::SetupLeaderboard(const std::vector<TournamentPrizeConfigData>& prizes,
                                              std::vector<TourPlayerInfo> players) {
    const TourUserSelfInfo& own = GameTools::tourUserSelfInfo.value();
    int place = GameTools::GetYourIndex(players);
    // The row at the index has to be the player's own as well. If it isn't, a row without a time
    // is added, and the place is looked up again because sorting moves the rows.
    if (place < 0 || !players[size_t(place)].isYou) {
        players.push_back({own.name, {2}, {}, true, own.countryCode});
        GameTools::SortList(players);
        place = GameTools::GetYourIndex(players);
    }
    leaderboard->SetActive(true);
    leaderboard->SetupLeaderboard(players);
    GetBtnObj->SetActive(true);

    // Without a prize table curReward stays empty, as Open has left it; the button still works and
    // marks the season as paid.
    if (prizes.empty()) return;
    const size_t won = GameTools::GetPrizeRow(prizes, place, prizes.size() - 1);
    curReward = GameTools::GetTournamentRewardList(prizes[won]);
}

// Writes the number of the rewarded season. The tournament popup later compares it with the last
// season to see whether a prize is still due.
void TourReceiveRewardPopup::TellTheCloud() const {
    const std::string player = ReadWriteDataUserProfile::Instance().GetUserID();
    const bool isSeason = tourRewardType == TournamentRewardType::SeasonReward;
    Cloud().UpdateData(
        {{Format("Tournament/Users/{0}/{1}", player, isSeason ? "recSeasonReward" : "recFriendReward"),
          lastSeasonNumber}},
        "");
}

// Paid here and now. Should the cloud never hear of it, this device still knows.
void TourReceiveRewardPopup::OnGetRewardBtnClicked() {
    if (!isOpen || IsPaid(tourRewardType)) return;
    // The mark is written before anything is given, so a second tap ends at the check above, and a
    // break in between can't lead to a second payment.
    KeyValueStore::SetText(PaidKey(tourRewardType), SeasonMark());
    TourUserSelfInfo& own = GameTools::tourUserSelfInfo.value();
    (tourRewardType == TournamentRewardType::SeasonReward ? own.recSeasonReward : own.recFriendReward) =
        lastSeasonNumber;
    for (const RewardItem& reward : curReward) GiveReward(reward);
    TellTheCloud();
    if (const auto& rewards = LifetimeCanvas::Instance().rewardPopupController)
        rewards->Init(curReward);
    else
        Log::Warning("null reward popup");
    CloseWithScaleAnimation();
}

COMPONENT(TourRulePopupController, GameplayPopupController) { FIELDS(friendRuleText); }
COMPONENT(TourAllPrizeLeagueEntry) { FIELDS(leagueTitleText, leagueIcon, own, prizeBlocks); }
COMPONENT(TourAllPrizePopupController, GameplayPopupController) {
    FIELDS(sampleEntry, entryHeight, scrollContent);
}
COMPONENT(TourReceiveRewardPopup, GameplayPopupController) {
    FIELDS(GetBtnObj, loadingIcon, leaderboard, seasonInfoText);
    CALLS(OnGetRewardBtnClicked);
}

}  // namespace varnholt
