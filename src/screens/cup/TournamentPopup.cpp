/*
 * Runs the cup's main popup: reads season, player and group from the cloud, shows the standings
 * with their prizes, and keeps the remaining time fresh. Init decides whether the data of an
 * earlier visit, kept in GameTools, still holds; if not, Reload clears it and starts Load. Load's
 * steps depend on their order, since the player's record names the group to read. It ends in Show,
 * which lets SetupUI fill the popup and offer last season's prize. Meanwhile OnFrame gives up when
 * no answer comes, and reloads when the season ends. Troubles on the way are kept in notice and
 * told at the end.
 */
#include "screens/cup/TournamentPopup.h"

#include "app/GameEventCenter.h"
#include "app/Localization.h"
#include "app/Products.h"
#include "app/TestConfig.h"
#include "data/MapRules.h"
#include "data/ReadDataMapRule.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/UserProfile.h"
#include "screens/cup/StartGame.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/Services.h"
#include "services/TournamentResult.h"

namespace varnholt {

using GameTools::GetLocalization;

static std::string PlayerId() { return ReadWriteDataUserProfile::Instance().GetUserID(); }
constexpr float kRefreshEvery = 50;
// Throws while there is no player record, so it may be used only after TakeUser has stored one.
static TourUserSelfInfo& Self() { return GameTools::tourUserSelfInfo.value(); }

void TournamentPopupController::OnCreate() {
    entry = GetComponent<TournamentEntryController>();
    const std::string_view page = MarketingConfig::fbFanpageLinkWeb;
    chatButton->SetActive(page.find(".example/") == page.npos);  // else there is no such page yet
}

static bool IsSeasonOver() {
    // An unknown season doesn't count as over; the very moment of its end does.
    return GameTools::tourSeasonInfo && GameTools::tourSeasonInfo->seasonEndDate <= DateTime::DeviceNow();
}

// The first battle writes the name down for good.
static bool IsNewcomerRenamed() {
    const auto& own = GameTools::tourUserSelfInfo;
    // A curgroupid below -1 comes from NewPlayer, which sets -999. Such a player can still change
    // his name, and reading again takes the new one over.
    return own && own->curgroupid < -1 && own->name != ReadWriteDataUserProfile::Instance().GetStoredName();
}

void TournamentPopupController::Init() {
    OpenWithScaleAnimation();
    // Whoever has found it by himself hears no lesson about it later.
    ReadWriteDataTutorial::Instance().SetTutorialStatus(ReadWriteDataTutorial::TUTORIAL_ID_GO_TOURNAMENT,
                                                        true);
    // Another account, a finished season or a newcomer's new name makes the kept data worthless;
    // otherwise the popup opens without asking the cloud.
    if (GameTools::tourUserId != PlayerId() || IsSeasonOver() || IsNewcomerRenamed()) isInited = false;
    if (isInited)
        SetupTexts();  // the language may have changed
    else
        Reload();
    // Ends the countdown, so that OnFrame brings the time left and the entry up to date without
    // waiting for the next interval.
    refresh.Finish();
    OnGroupTabClicked();
    entry->LookForFilm();
    Analytics().SendEvent_EndGameTournament();
}

// --- what comes from the cloud ----------------------------------------------------------------------------------

void TournamentPopupController::Reload() {
    constexpr float kLongestWait = 20;
    StopRoutines();  // answers to earlier questions come too late
    isInited = areFriendsThere = false;
    prepareObject->SetActive(true);
    friendRewardNotify->SetActive(false);
    GameTools::tourSeasonInfo.reset();
    GameTools::tourUserSelfInfo.reset();
    GameTools::tourplayers.clear();
    GameTools::allGroupInfos.Clear();
    // Notes whose data is being read, for Init to compare at the next visit.
    GameTools::tourUserId = PlayerId();
    WorldMapData::Instance().ReadDataMapRule->ReadTournamentMapRule();
    WorldMapData::Instance().ReadDataMapRule->ReadTournamentPriceConstants();
    // Covers the whole chain of questions, not each one. It must start before Load, as OnFrame
    // gives up as soon as it is over.
    answers.Start(kLongestWait);
    Load();
}

// Whatever goes wrong ends in a message.
Routine TournamentPopupController::Load() {
    notice = {};
    isAnswered = true;
    co_await ReadSeason();
    // The season must be known first, and ReadGroup needs the record that ReadUser stores, because
    // it takes the group's number from Self.
    if (MayAskMore()) co_await ReadUser();
    if (MayAskMore()) co_await ReadGroup();
    if (!isAnswered) co_return;  // the time will be up
    const auto areRulesThere = [] {
        return MapRuleParameter::Instance().IsMapRuleRead && MapRuleParameter::Instance().IsPriceConstantRead;
    };
    // The rules are read apart from the cloud's answers and may come later than these; SetupUI
    // takes the blessed hero from them.
    co_await Until(areRulesThere);
    Show();
}

Routine TournamentPopupController::ReadSeason() {
    const CloudReading season("Tournament/Seasoninfo");
    co_await season;
    Take(season, 105, &TournamentPopupController::TakeSeason);
}

// Asks again while the record is being written.
Routine TournamentPopupController::ReadUser() {
    // TakeUser leaves tourUserSelfInfo empty for a half-written record, and each round asks with a
    // new CloudReading after a second. If the record never gets ready, OnFrame stops the loop when
    // its time is up, as long as the popup is open.
    while (true) {
        const CloudReading player("Tournament/Users/" + PlayerId());
        co_await player;
        Take(player, 110, &TournamentPopupController::TakeUser);
        if (GameTools::tourUserSelfInfo || !MayAskMore()) co_return;
        co_await Seconds{1};
    }
}

// Who hasn't played yet sees the people of his league all the same.
Routine TournamentPopupController::ReadGroup() {
    int id = Self().curgroupid;
    if (id < 0) {
        const CloudReading groups("Tournament/Groupinfo");
        co_await groups;
        Take(groups, 130, &TournamentPopupController::TakeGroupInfos);
        if (!MayAskMore()) co_return;
        // Without a group of his own the player reads the one numbered like his league: league 2
        // leads to group 2.
        id = Self().curtier;
    }
    const CloudReading group("Tournament/Curseasongroups/" + std::to_string(id));
    co_await group;
    Take(group, 120, &TournamentPopupController::TakeGroup);
}

// The common way for all answers. Without one it just clears isAnswered, which ends Load early. A
// DataError thrown by take becomes a final notice whose text is chosen by the error number: 105
// gives CUP_ERROR_105.
void TournamentPopupController::Take(const CloudReading& answer, int error,
                                     void (TournamentPopupController::*take)(const CloudReading&)) {
    isAnswered = answer.IsAnswered();
    if (!isAnswered) return;
    try {
        (this->*take)(answer);
    } catch (const DataError& fault) {
        Log::Error(fault.what());
        notice = {GetLocalization("CUP_ERROR_" + std::to_string(error)) + "\n" + GetLocalization("CUP_LATER"),
                  {},
                  true};
    }
}

void TournamentPopupController::Show() {
    // A notice normally keeps the popup from being set up. A development build goes on in spite of
    // it, if there is a player record. This must be settled before GiveUp, which closes a popup
    // that isn't inited.
    isInited = GameTools::tourUserSelfInfo && (notice.text.empty() || Device::IsDevelopmentBuild());
    if (isInited) SetupUI();
    refresh.Start(kRefreshEvery);
    if (!notice.text.empty()) GiveUp(notice.text, notice.whenRead);
}

void TournamentPopupController::TakeSeason(const CloudReading& answer) {
    constexpr double kTestDays = 6;
    // Without a season record a test season starts now and lasts six days; the remainder picks one
    // of the cups 0 to 5.
    if (!answer.Found()) {
        const int number = TestConfig::Get("TESTtourDefaultMap") % 6;
        const DateTime now = DateTime::DeviceNow();
        Log::Info("test default map id " + std::to_string(number));
        GameTools::tourSeasonInfo = {number, now, now + TimeSpan::FromSeconds(kTestDays * 86400)};
    } else {
        const auto season = answer.As<TourSeason_SeasonInfo>();
        if (season.number < 0 || season.number > kMost)
            throw DataError("there is no season " + std::to_string(season.number));
        if (season.lockTournament) {
            notice.text = (season.lockReason.empty() ? GetLocalization("CUP_CLOSED") : season.lockReason) +
                          "\n" + GetLocalization("CUP_SOON");
            notice.isFinal = !Device::IsDevelopmentBuild();
            // Leaves before the season is stored, so a closed cup has no season info. A
            // development build reads on and tells the notice at the end.
            if (notice.isFinal) return;
        }
        GameTools::tourSeasonInfo = {season.number, GameTools::FromUnixTime(season.startTime),
                                     GameTools::FromUnixTime(season.endTime), season.minVersion,
                                     season.groupBaseonTier};
        // The season is stored all the same. This notice takes the place of an earlier one, and
        // reading it opens the store.
        if (!GameTools::tourSeasonInfo->IsCurVersionUptodate())
            notice = {GetLocalization("CUP_NEWER_VERSION"), [] { Device::OpenLink(Services().StoreLink()); }};
    }
    TournamentResult::SendWhatIsLeft(GameTools::tourSeasonInfo->seasonNumber);
}

// Somebody who has never played, as far as the cup knows.
static TourUserSelfInfo NewPlayer() {
    ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
    TourUserSelfInfo self;
    self.curgroupid = -999;
    // With -1 as lastgroupid, OnReceiveLastSeasonReward returns at once: a newcomer has no last
    // group to read.
    self.lastgroupid = self.recFriendReward = self.recSeasonReward = -1;
    self.name = profile.GetStoredName();
    self.heroesCode = GameTools::GetEncodedHeroList(ReadWriteDataHero::Instance().GetListHeroIDOwned());
    self.countryCode = profile.GetUserRegionCode();
    return self;
}

static TourPlayerInfo Beginner(const TourUserSelfInfo& self) {
    return {self.name, ReadWriteDataHero::Instance().GetListHeroIDOwned(), {}, true, self.countryCode};
}

// The developer panel's switches.
static void TakeTestFlags(TourUserSelfInfo& self) {
    // The switch is cleared as it is read, so it works for one loading. Both the record and this
    // device's mark are set back, since either alone would hold the prize back.
    if (std::exchange(GameTools::isTestingSeasonReward, false)) {
        self.recSeasonReward = -1;
        TourReceiveRewardPopup::ForgetPaid(TournamentRewardType::SeasonReward);
    }
    // isTestingFriendReward stays set here, because ShowFriends still needs it to add its testers.
    if (!GameTools::isTestingFriendReward && !GameTools::isTestingFriendRewardNoFakeUser) return;
    self.recFriendReward = -1;
    // TryReceiveFriendReward turns away a player without a time in the last season.
    if (self.lastscore <= 0) self.lastscore = 123;
    GameTools::isTestingFriendRewardNoFakeUser = false;
}

void TournamentPopupController::TakeUser(const CloudReading& answer) {
    const auto record = answer.As<TourUsers_UserData>();
    if (record.name.empty()) {  // somebody who has only told where he lives is new, too
        GameTools::tourUserSelfInfo = NewPlayer();
        // The free entry counts from now, so a newcomer who hasn't paid needn't wait for it.
        if (!GameTools::HasPaidTourEntry())
            GameTools::WriteTimeStamp(TournamentEntryController::NEXT_FREE_TIME_KEY, DateTime::DeviceNow());
        return;
    }
    // Returning without a stored record is the sign for ReadUser to ask again.
    if (record.curgroupid < -1) return;  // it is being written just now
    // The values go by position, and swapped numbers would pass unnoticed, so their order must
    // match the fields of TourUserSelfInfo. GetLeague clamps the league here, so later uses of
    // curtier needn't.
    GameTools::tourUserSelfInfo = {record.curgroupid,      GameTools::GetLeague(record.curtier),
                                   record.lastgroupid,     record.recFriendReward,
                                   record.recSeasonReward, record.name,
                                   record.score,           record.lastscore,
                                   record.heroes,          record.country,
                                   record.tierup};
    TakeTestFlags(Self());
}

// A group that isn't there becomes a list of the player alone. Self is used for it, so TakeUser
// must have come first.
void TournamentPopupController::TakeGroup(const CloudReading& answer) {
    GameTools::tourplayers =
        answer.Found() ? GetTourGroupList(answer.As<TourGroup>(), PlayerId()) : std::vector{Beginner(Self())};
}

void TournamentPopupController::TakeGroupInfos(const CloudReading& answer) {
    GameTools::allGroupInfos = answer.As<Dictionary<std::string, Tour_GroupInfo>>();
}

void TournamentPopupController::GiveUp(const std::string& content, std::function<void()> callback) {
    // A popup that has been set up stays open behind the message; one with nothing to show is
    // closed.
    if (!isInited) CloseWithScaleAnimation();
    LifetimeCanvas::Instance().notifyPopupController->Init(content, GetLocalization("I_SEE"),
                                                           std::move(callback), {});
}

void TournamentPopupController::OnFrame() {
    GameplayPopupController::OnFrame();
    if (!isOpen) return;
    if (!isInited && answers.IsOver()) {
        StopRoutines();
        GiveUp(GetLocalization("CUP_NO_ANSWER"), {});
    }
    if (!isInited) return;
    const bool isLineUpOver = entry->lineUp->isOpen && IsSeasonOver();  // START would fight the next cup
    // Goes on once per interval, or at once if the season ends while the line-up is open.
    if (!refresh.IsOver() && !isLineUpOver) return;
    refresh.Start(kRefreshEvery);
    if (isLineUpOver) entry->lineUp->CloseWithScaleAnimation();
    if (IsSeasonOver()) return Reload();
    SetupSeasonTimeLeft();
    entry->Refresh();
}

// --- what is shown ----------------------------------------------------------------------------------------------

void TournamentPopupController::SetupUI() {
    const TourSeasonInfo& season = *GameTools::tourSeasonInfo;
    const int last = season.seasonNumber - 1;
    prepareObject->SetActive(false);
    // Set before the blessed hero is asked for, as GetBlessedHeroID is given no season.
    MapRuleParameter::Instance().SetCurrentSeasonID(season.seasonNumber);
    GameTools::blessedHeroId = MapRuleParameter::Instance().GetBlessedHeroID();
    GameTools::SetRewardSprite(RewardItem(RewardType::SingleHero, GameTools::blessedHeroId, 1, false),
                               *blessedHeroIcon);
    GameTools::WriteTimeStamp(END_SEASON_TIME_KEY, season.seasonEndDate);
    if (Self().score == 0) GameTools::ExpectNoPrize();
    leagueIcon->sprite = Sprite::Load(Format("ui/league_{0}", Self().curtier));

    // A reference, so the added row stays in tourplayers. It has to be there before SetupTexts,
    // which looks up the player's place for the prizes.
    std::vector<TourPlayerInfo>& group = GameTools::tourplayers;
    const int place = GameTools::GetYourIndex(group);
    if (place < 0 || !group[size_t(place)].isYou) {
        group.push_back(Beginner(Self()));
        GameTools::SortList(group);
    }
    SetupSeasonTimeLeft();
    entry->Refresh();
    SetupTexts();
    // Init has shown this tab while the list was still loading; now that isInited is true, the
    // same call puts the list in place of the icon.
    if (groupTab->isFocused) OnGroupTabClicked();
    // In season 4 the last one is 3: a recFriendReward of 2 shows the mark to a player who is
    // signed in, one of 3 doesn't.
    friendRewardNotify->SetActive(Self().recFriendReward < last &&
                                  Services().UserProfile().IsLoggedIn_Facebook());
    if (Self().recSeasonReward < last) OnReceiveLastSeasonReward();
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentTierUp);
}

void TournamentPopupController::SetupTexts() {
    const TourSeasonInfo& season = *GameTools::tourSeasonInfo;
    // Six cups take turns: season 7 has the name of cup 1 and is shown as number 8.
    cupName->text = GetLocalization("CUP_NAME_" + std::to_string(season.seasonNumber % 6));
    seasonInfoText->text = Format("{0} {1} : {2:dd.MM.yyyy}", GetLocalization("SEASON"),
                                  season.seasonNumber + 1, season.seasonStartDate);
    leagueTitleText->text = GetLocalization("LEAGUE_" + std::to_string(Self().curtier));
    inviteFriendDescText->text =
        Format(GetLocalization("INVITE_FRIEND_REQUIRE"), GameTools::GetGemsForFriends());
    requireLoginFBDescText->text =
        Format(GetLocalization("FB_LOGIN_REQUIRE"), GameTools::GetGemsForFriends());
    SetupCurrentPrizeAndNextPrize();
}

void TournamentPopupController::OnReceiveLastSeasonReward() {
    const int last = GameTools::tourSeasonInfo->seasonNumber - 1;
    // The first season has none before it, and a negative lastgroupid means there is no group to
    // read. IsPaid covers a prize paid here that the cloud hasn't recorded.
    if (last < 0 || Self().lastgroupid < 0 ||
        TourReceiveRewardPopup::IsPaid(TournamentRewardType::SeasonReward))
        return;
    tourReceiveRewardPopup->Init(last);
}

void TournamentPopupController::SetupSeasonTimeLeft() {
    // Never below zero, for the season may end between two refreshes.
    const TimeSpan left =
        std::max(TimeSpan(), GameTools::tourSeasonInfo->seasonEndDate - DateTime::DeviceNow());
    seasonTimeLeftText->text = GameTools::GetTimeText(left);
}

void TournamentPopupController::SetupCurrentPrizeAndNextPrize() {
    const std::vector<TournamentPrizeConfigData> prizes = GameTools::GetLeagueAllPrize(Self().curtier);
    // The row 1 used as a fallback below needs at least two rows.
    if (prizes.size() < 2) return;
    const size_t current = GameTools::GetPrizeRow(prizes, GameTools::GetYourIndex(GameTools::tourplayers), 1);
    curPrizeBlock->Init(prizes[current]);
    const bool hasPlayed = Self().score > 0;
    curPrizeBlock->SetActive(hasPlayed);
    beforeFirstBattle->SetActive(!hasPlayed);
    // The next prize is one row up: from row 3 it is row 2. In row 0, or before the first battle,
    // the row itself is shown.
    nextPrizeBlock->Init(prizes[hasPlayed && current > 0 ? current - 1 : current]);
}

void TournamentPopupController::ShowList(const std::vector<TourPlayerInfo>& players, bool isThere) {
    leaderboard->SetActive(isThere);
    loadingIcon->SetActive(!isThere);
    if (isThere) leaderboard->SetupLeaderboard(players);
}

void TournamentPopupController::OnGroupTabClicked() {
    groupTab->SetFocus(true);
    friendTab->SetFocus(false);
    for (const auto& part : {loginFbObj, inviteFbObj, freeChairs}) part->SetActive(false);
    ShowList(GameTools::tourplayers, isInited);
}

// --- other ways -------------------------------------------------------------------------------------------------

void TournamentPopupController::OnAllPrizeBtnClicked() { tourAllPrizePopup->Init(Self().curtier); }

void TournamentPopupController::OnChatButtonClicked() {
    Device::OpenLink(std::string(MarketingConfig::fbFanpageLinkWeb));
}

// The sign-in takes place in the profile popup, so this one makes way. If the player's ID is
// another one afterwards, the next Init reads everything again.
void TournamentPopupController::OnLoginFbButtonClicked() {
    CloseWithScaleAnimation();
    WorldMap::UIRootController::userProfilePopupController().Init();
}

COMPONENT(TournamentPopupController, GameplayPopupController) {
    FIELDS(tournamentRulePopup, tourAllPrizePopup, tourReceiveRewardPopup, groupTab, friendTab,
           friendRewardNotify, cupName, seasonInfoText, seasonTimeLeftText, leaderboard, leagueTitleText,
           leagueIcon, curPrizeBlock, nextPrizeBlock, beforeFirstBattle, blessedHeroIcon, prepareObject,
           loadingIcon, inviteFbObj, freeChairs, loginFbObj, inviteFriendDescText, requireLoginFBDescText,
           chatButton);
    CALLS(OnGroupTabClicked, OnFriendTabClicked, OnTourRuleButtonClicked, OnAllPrizeBtnClicked,
          OnBestPlayerButtonClicked, OnChatButtonClicked, OnLoginFbButtonClicked, OnInviteFriendClicked);
}

}  // namespace varnholt
