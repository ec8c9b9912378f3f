// The cup: its season, the player's group and friends, what there is to win, and the way into a battle. All of that
// comes from the cloud when it is opened for the first time. Whatever goes wrong there is said in a message.
#pragma once

#include "app/Buttons.h"
#include "runtime/time/Countdown.h"
#include "screens/cup/Prizes.h"
#include "services/CloudSaver.h"
#include "services/TournamentRecords.h"

namespace varnholt {

class StartGamePopupController;

class TournamentPopupController : public GameplayPopupController {
public:
    Ref<StartGamePopupController> startGamePopupController;
    Ref<TourAllPrizePopupController> tourAllPrizePopup;
    Ref<TourReceiveRewardPopup> tourReceiveRewardPopup;
    Ref<TourTabManager> groupTab, friendTab;
    Ref<SceneObject> friendRewardNotify;
    Ref<Text> cupName, seasonInfoText, seasonTimeLeftText;
    Ref<TourLeaderboard> leaderboard;
    Ref<Text> leagueTitleText;
    Ref<Image> leagueIcon;
    Ref<TourRankPrizeManager> curPrizeBlock, nextPrizeBlock;
    Ref<Image> blessedHeroIcon;
    Ref<Text> gemQuantityToStartGameText;
    Ref<SceneObject> unavailableAdBtnBg;
    Ref<Text> nextFreeEntryText;
    Ref<SceneObject> prepareObject;  // covers all until it is there
    Ref<SceneObject> loadingIcon, inviteFbObj, freeChairs, loginFbObj;
    Ref<Text> inviteFriendDescText, requireLoginFBDescText;
    Ref<SceneObject> chatButton;

    static constexpr std::string_view NEXT_FREE_TIME_KEY = "NEXTFTKEY", END_SEASON_TIME_KEY = "ENDSSTKEY";

    void Init() override;
    void OnGroupTabClicked();
    void OnFriendTabClicked();
    void OnAllPrizeBtnClicked();
    void OnChatButtonClicked();
    void OnLoginFbButtonClicked();
    void OnInviteFriendClicked();

    // --- the way into a battle
    void OnStartWithGemButtonClicked();
    void OnStartWithAdsButtonClicked();
    bool IsReadyToStart() const;  // tells the player if the cloud is out of reach
    void Enter();
    void IncreaseNumOfPlayTime();
    void OpenStartGamePopup();

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    // --- what comes from the cloud
    using Take = void (TournamentPopupController::*)(const std::string& json);
    void Load();
    void Read(const std::string& path, int error, Take take);
    void ReadSeasonInfoData();
    void TakeSeason(const std::string& json);
    void ReadUserSelfData();
    void TakeUser(const std::string& json);
    void TakeGroup(const std::string& json);
    void TakeGroupInfos(const std::string& json);
    void OnFinishReadingTournamentMapRule() { isBlessedHeroRetrieved = true; }
    void OnFinishReadingTournamentPriceConstants() { isPriceConstantsRetrieved = true; }
    void Notify(std::string content, std::function<void()> callback = {});
    void OnErrorOccur(int error);
    bool IsAllThere() const;
    void AwaitAnswers();
    void GiveUp(const std::string& content, std::function<void()> callback);

    // --- what is shown
    void SetupUI();
    void SetupSeasonTimeLeft();
    void SetupNextFreeEntryTimeLeft();
    void SetupPrice();
    void SetupCurrentPrizeAndNextPrize();
    void OnReceiveLastSeasonReward();
    void ShowList(const std::vector<TourPlayerInfo>& players, bool isThere);

    // --- friends
    void ReadTournamentFriends();
    void GetTourFriendList(const std::vector<std::string>& ids);
    void LookUp(const std::string& path, std::function<void(const std::string& json)> found);
    void TakeFriend(const std::string& json);
    void FinishFriends();
    void TryReceiveFriendReward();

    std::vector<TourUsers_UserData> friendsUserData;
    std::vector<TourPlayerInfo> friendPlayers;
    bool areFriendsThere = false, isReadingFbFriendScores = false;
    int lookUps = 0;  // under way
    Countdown friendWait;

    int attempt = 0;                          // answers to an earlier one come too late
    bool isInited = false, hasEnded = false;  // this attempt
    bool isSeasonInfoRetrieved = false, isUserSelfInfoRetrieved = false, isGroupPlayerRetrieved = false,
         isBlessedHeroRetrieved = false, isPriceConstantsRetrieved = false;
    std::string notifyContent;
    std::function<void()> notifyCallback;
    Countdown answers, refresh;
    bool isStartTourWithAdsAvai = false;
};

}  // namespace varnholt
