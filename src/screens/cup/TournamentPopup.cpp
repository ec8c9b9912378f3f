#include "screens/cup/TournamentPopup.h"

#include "app/GameEventCenter.h"
#include "app/Localization.h"
#include "app/Products.h"
#include "data/MapRules.h"
#include "data/ReadDataMapRule.h"
#include "runtime/base/Format.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Heroes.h"
#include "save/UserProfile.h"
#include "screens/cup/StartGame.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/Services.h"
#include "services/TournamentResult.h"

namespace varnholt {

using GameTools::GetLocalization;

static IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
static std::string PlayerId() { return ReadWriteDataUserProfile::Instance().GetUserID(); }
static TourUserSelfInfo& Self() { return GameTools::tourUserSelfInfo.value(); }

void TournamentPopupController::OnCreate() {
    Subscribe(GameEventType::OnTournamentMapRuleReceived, *this,
              &TournamentPopupController::OnFinishReadingTournamentMapRule);
    Subscribe(GameEventType::OnTournamentPriceConstantsReceived, *this,
              &TournamentPopupController::OnFinishReadingTournamentPriceConstants);
    const std::string_view page = MarketingConfig::fbFanpageLinkWeb;
    chatButton->SetActive(page.find(".example/") == page.npos);  // else there is no such page yet
}

static bool IsSeasonOver() {
    return GameTools::tourSeasonInfo && GameTools::tourSeasonInfo->seasonEndDate <= DateTime::DeviceNow();
}

void TournamentPopupController::Init() {
    OpenWithScaleAnimation();
    if (GameTools::tourUserId != PlayerId() || IsSeasonOver()) isInited = false;
    if (!isInited) Load();
    refresh.Finish();
    OnGroupTabClicked();
    isStartTourWithAdsAvai = Services().Ad().IsOfferVideoAvailable();
    unavailableAdBtnBg->SetActive(!isStartTourWithAdsAvai);
    Services().Analytics().SendEvent_EndGameTournament();
}

// --- what comes from the cloud ----------------------------------------------------------------------------------

void TournamentPopupController::Load() {
    constexpr float kLongestWait = 20;
    isInited = false;
    prepareObject->SetActive(true);
    ++attempt;
    hasEnded = isReadingFbFriendScores = areFriendsThere = false;
    isSeasonInfoRetrieved = isUserSelfInfoRetrieved = isGroupPlayerRetrieved = false;
    isBlessedHeroRetrieved = isPriceConstantsRetrieved = false;
    notifyContent.clear();
    notifyCallback = nullptr;
    answers.Start(kLongestWait);
    friendRewardNotify->SetActive(false);
    GameTools::tourSeasonInfo.reset();
    GameTools::tourUserSelfInfo.reset();
    GameTools::tourplayers.clear();
    GameTools::allGroupInfos.Clear();
    GameTools::tourUserId = PlayerId();
    WorldMapData::Instance().ReadDataMapRule->ReadTournamentMapRule();
    WorldMapData::Instance().ReadDataMapRule->ReadTournamentPriceConstants();
    ReadSeasonInfoData();
}

// An answer that is an error is like none.
void TournamentPopupController::Read(const std::string& path, int error, Take take) {
    const auto hear = [screen = Ref<TournamentPopupController>(*this), asked = attempt, error,
                       take](const IDataSnapshot& found) {
        if (!screen || asked != screen->attempt || found.IsFaulted()) return;
        try {
            (screen.Get()->*take)(found.GetRawJsonValue());
        } catch (const DataError& fault) {
            Log::Error(fault.what());
            screen->OnErrorOccur(error);
        }
    };
    Services().DataCloudSaver().RetrieveDataWithMainThreadCallback(path, hear);
}

void TournamentPopupController::Notify(std::string content, std::function<void()> callback) {
    notifyContent = std::move(content);
    notifyCallback = std::move(callback);
}

// Nothing more is awaited then.
void TournamentPopupController::OnErrorOccur(int error) {
    Notify(GetLocalization("CUP_ERROR_" + std::to_string(error)) + "\n" + GetLocalization("CUP_LATER"));
    isSeasonInfoRetrieved = isUserSelfInfoRetrieved = isGroupPlayerRetrieved = true;
}

void TournamentPopupController::ReadSeasonInfoData() {
    Read("Tournament/Seasoninfo", 105, &TournamentPopupController::TakeSeason);
}

void TournamentPopupController::TakeSeason(const std::string& json) {
    constexpr double kTestDays = 6;
    if (json.empty()) {
        const int number = KeyValueStore::GetInt("TESTtourDefaultMap") % 6;
        const DateTime now = DateTime::DeviceNow();
        Log::Info("test default map id " + std::to_string(number));
        GameTools::tourSeasonInfo = {number, now, now + TimeSpan::FromSeconds(kTestDays * 86400)};
    } else {
        const auto season = FromData<TourSeason_SeasonInfo>(Data::Parse(json, "season"), "season");
        if (season.number < 0 || season.number > kMost)
            throw DataError("there is no season " + std::to_string(season.number));
        if (season.lockTournament) {
            Notify((season.lockReason.empty() ? GetLocalization("CUP_CLOSED") : season.lockReason) + "\n" +
                   GetLocalization("CUP_SOON"));
            if (!Device::IsDevelopmentBuild()) {
                isSeasonInfoRetrieved = isUserSelfInfoRetrieved = isGroupPlayerRetrieved = true;
                return;
            }
        }
        GameTools::tourSeasonInfo = {season.number, GameTools::FromUnixTime(season.startTime),
                                     GameTools::FromUnixTime(season.endTime), season.minVersion,
                                     season.groupBaseonTier};
        if (!GameTools::tourSeasonInfo->IsCurVersionUptodate())
            Notify(GetLocalization("CUP_NEWER_VERSION"), [] { Device::OpenLink(Services().StoreLink()); });
    }
    isSeasonInfoRetrieved = true;
    TournamentResult::SendWhatIsLeft(GameTools::tourSeasonInfo->seasonNumber);
    ReadUserSelfData();
}

void TournamentPopupController::ReadUserSelfData() {
    Read("Tournament/Users/" + PlayerId(), 110, &TournamentPopupController::TakeUser);
}

// Somebody who has never played, as far as the cup knows.
static TourUserSelfInfo NewPlayer() {
    ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
    TourUserSelfInfo self;
    self.curgroupid = -999;
    self.lastgroupid = self.recFriendReward = self.recSeasonReward = -1;
    self.name = profile.GetUserName();
    self.heroesCode = GameTools::GetEncodedHeroList(ReadWriteDataHero::Instance().GetListHeroIDOwned());
    self.countryCode = profile.GetUserRegionCode();
    return self;
}

static TourPlayerInfo Beginner(const TourUserSelfInfo& self) {
    return {self.name, ReadWriteDataHero::Instance().GetListHeroIDOwned(), {}, true, self.countryCode};
}

// The developer panel's switches.
static void TakeTestFlags(TourUserSelfInfo& self) {
    if (std::exchange(GameTools::isTestingSeasonReward, false)) self.recSeasonReward = -1;
    if (!GameTools::isTestingFriendReward && !GameTools::isTestingFriendRewardNoFakeUser) return;
    self.recFriendReward = -1;
    if (self.lastscore <= 0) self.lastscore = 123;
    GameTools::isTestingFriendRewardNoFakeUser = false;
}

void TournamentPopupController::TakeUser(const std::string& json) {
    const auto record = json.empty() ? TourUsers_UserData()
                                     : FromData<TourUsers_UserData>(Data::Parse(json, "player"), "player");
    if (record.name.empty()) {  // somebody who has only told where he lives is new, too
        GameTools::tourUserSelfInfo = NewPlayer();
        GameTools::WriteTimeStamp(NEXT_FREE_TIME_KEY, DateTime::DeviceNow());
    } else if (record.curgroupid < -1) {
        CustomInvoke(&TournamentPopupController::ReadUserSelfData, 1);  // is being written just now
        return;
    } else {
        GameTools::tourUserSelfInfo = {record.curgroupid,      GameTools::GetLeague(record.curtier),
                                       record.lastgroupid,     record.recFriendReward,
                                       record.recSeasonReward, record.name,
                                       record.score,           record.lastscore,
                                       record.heroes,          record.country,
                                       record.tierup};
        TakeTestFlags(Self());
    }
    isUserSelfInfoRetrieved = true;
    if (Self().curgroupid >= 0)
        return Read("Tournament/Curseasongroups/" + std::to_string(Self().curgroupid), 120,
                    &TournamentPopupController::TakeGroup);
    GameTools::tourplayers = {Beginner(Self())};
    Read("Tournament/Groupinfo", 130, &TournamentPopupController::TakeGroupInfos);
}

void TournamentPopupController::TakeGroup(const std::string& json) {
    GameTools::tourplayers =
        json.empty() ? std::vector{Beginner(Self())}
                     : GetTourGroupList(FromData<TourGroup>(Data::Parse(json, "group"), "group"), PlayerId());
    isGroupPlayerRetrieved = true;
}

void TournamentPopupController::TakeGroupInfos(const std::string& json) {
    if (!json.empty())
        GameTools::allGroupInfos =
            FromData<Dictionary<std::string, Tour_GroupInfo>>(Data::Parse(json, "groups"), "groups");
    isGroupPlayerRetrieved = true;
}

bool TournamentPopupController::IsAllThere() const {
    return isSeasonInfoRetrieved && isUserSelfInfoRetrieved && isGroupPlayerRetrieved &&
           isBlessedHeroRetrieved && isPriceConstantsRetrieved;
}

void TournamentPopupController::GiveUp(const std::string& content, std::function<void()> callback) {
    hasEnded = true;
    if (!isInited) {
        ++attempt;
        CloseWithScaleAnimation();
    }
    LifetimeCanvas::Instance().notifyPopupController->Init(content, GetLocalization("I_SEE"),
                                                           std::move(callback), {});
}

void TournamentPopupController::AwaitAnswers() {
    if (!IsAllThere()) {
        if (answers.IsOver()) GiveUp(GetLocalization("CUP_NO_ANSWER"), {});
        return;
    }
    const bool isUsable = GameTools::tourSeasonInfo && GameTools::tourUserSelfInfo;
    isInited = isUsable && (notifyContent.empty() || Device::IsDevelopmentBuild());
    if (isInited) SetupUI();
    if (!notifyContent.empty()) GiveUp(notifyContent, notifyCallback);
}

void TournamentPopupController::OnFrame() {
    constexpr float kRefreshEvery = 50;
    GameplayPopupController::OnFrame();
    if (!isOpen) return;
    if (!isInited && !hasEnded) AwaitAnswers();
    if (!isInited) return;
    if (isReadingFbFriendScores && !areFriendsThere && friendWait.IsOver()) FinishFriends();
    if (!refresh.IsOver()) return;
    refresh.Start(kRefreshEvery);
    if (IsSeasonOver()) return Load();
    SetupSeasonTimeLeft();
    SetupNextFreeEntryTimeLeft();
}

// --- what is shown ----------------------------------------------------------------------------------------------

void TournamentPopupController::SetupUI() {
    const TourSeasonInfo& season = *GameTools::tourSeasonInfo;
    const int last = season.seasonNumber - 1;
    prepareObject->SetActive(false);
    MapRuleParameter::Instance().SetCurrentSeasonID(season.seasonNumber);
    GameTools::blessedHeroId = MapRuleParameter::Instance().GetBlessedHeroID();
    GameTools::SetRewardSprite(RewardItem(RewardType::SingleHero, GameTools::blessedHeroId, 1, false),
                               *blessedHeroIcon);
    cupName->text = GetLocalization("CUP_NAME_" + std::to_string(season.seasonNumber % 6));
    seasonInfoText->text = Format("{0} {1} : {2:dd.MM.yyyy}", GetLocalization("SEASON"),
                                  season.seasonNumber + 1, season.seasonStartDate);
    GameTools::WriteTimeStamp(END_SEASON_TIME_KEY, season.seasonEndDate);
    leagueTitleText->text = GetLocalization("LEAGUE_" + std::to_string(Self().curtier));
    leagueIcon->sprite = Sprite::Load(Format("ui/league_{0}", Self().curtier));

    std::vector<TourPlayerInfo>& group = GameTools::tourplayers;
    const int place = GameTools::GetYourIndex(group);
    if (place < 0 || !group[size_t(place)].isYou) {
        group.push_back(Beginner(Self()));
        GameTools::SortList(group);
    }
    SetupSeasonTimeLeft();
    SetupNextFreeEntryTimeLeft();
    SetupCurrentPrizeAndNextPrize();
    if (groupTab->isFocused) OnGroupTabClicked();
    inviteFriendDescText->text =
        Format(GetLocalization("INVITE_FRIEND_REQUIRE"), GameTools::GetGemsForFriends());
    requireLoginFBDescText->text =
        Format(GetLocalization("FB_LOGIN_REQUIRE"), GameTools::GetGemsForFriends());
    friendRewardNotify->SetActive(Self().recFriendReward < last &&
                                  Services().UserProfile().IsLoggedIn_Facebook());
    if (Self().recSeasonReward < last) OnReceiveLastSeasonReward();
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentTierUp);
}

void TournamentPopupController::OnReceiveLastSeasonReward() {
    const int last = GameTools::tourSeasonInfo->seasonNumber - 1;
    if (last < 0 || Self().lastgroupid < 0 ||
        TourReceiveRewardPopup::IsPaid(TournamentRewardType::SeasonReward))
        return;
    tourReceiveRewardPopup->Init(last);
}

void TournamentPopupController::SetupSeasonTimeLeft() {
    const TimeSpan left =
        std::max(TimeSpan(), GameTools::tourSeasonInfo->seasonEndDate - DateTime::DeviceNow());
    seasonTimeLeftText->text = Format("{0}d {1}h {2}m", left.Days(), left.Hours(), left.Minutes());
}

void TournamentPopupController::SetupCurrentPrizeAndNextPrize() {
    const std::vector<TournamentPrizeConfigData> prizes = GameTools::GetLeagueAllPrize(Self().curtier);
    if (prizes.size() < 2) return;
    const size_t current = GameTools::GetPrizeRow(prizes, GameTools::GetYourIndex(GameTools::tourplayers), 1);
    curPrizeBlock->Init(prizes[current]);
    nextPrizeBlock->Init(prizes[current > 0 ? current - 1 : 0]);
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

void TournamentPopupController::OnLoginFbButtonClicked() {
    CloseWithScaleAnimation();
    WorldMap::UIRootController::userProfilePopupController().Init();
}

COMPONENT(TournamentPopupController, GameplayPopupController) {
    FIELDS(startGamePopupController, tourAllPrizePopup, tourReceiveRewardPopup, groupTab, friendTab,
           friendRewardNotify, cupName, seasonInfoText, seasonTimeLeftText, leaderboard, leagueTitleText,
           leagueIcon, curPrizeBlock, nextPrizeBlock, blessedHeroIcon, gemQuantityToStartGameText,
           unavailableAdBtnBg, nextFreeEntryText, prepareObject, loadingIcon, inviteFbObj, freeChairs,
           loginFbObj, inviteFriendDescText, requireLoginFBDescText, chatButton);
    CALLS(OnGroupTabClicked, OnFriendTabClicked, OnAllPrizeBtnClicked, OnChatButtonClicked,
          OnLoginFbButtonClicked, OnInviteFriendClicked, OnStartWithGemButtonClicked,
          OnStartWithAdsButtonClicked);
}

}  // namespace varnholt
