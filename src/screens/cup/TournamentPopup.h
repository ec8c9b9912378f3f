// The cup: its season, the player's group and friends, what there is to win, and the way into a battle. All of that
// comes from the cloud when it is opened for the first time. Whatever goes wrong there is said in a message.
#pragma once

#include "app/Buttons.h"
#include "runtime/time/Countdown.h"
#include "screens/cup/Prizes.h"
#include "services/CloudReading.h"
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
    struct Notice {  // what the player must read instead of the cup, or before it
        std::string text;
        std::function<void()> whenRead = {};
        bool isFinal = false;  // there is nothing more to ask
    };
    void Reload();
    Routine Load();
    Notice TakeSeason(const CloudReading& answer);
    static bool IsBeingWritten(const CloudReading& answer);  // the player's record, just now
    void TakeUser(const CloudReading& answer);
    void TakeGroup(const CloudReading& answer);
    void TakeGroupInfos(const CloudReading& answer);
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
    Routine ReadFriends();
    Routine ReadFriend(std::string id);
    void ShowFriends();
    void TryReceiveFriendReward();

    std::vector<TourUsers_UserData> friendsUserData;
    std::vector<TourPlayerInfo> friendPlayers;
    bool areFriendsThere = false;

    bool isInited = false;
    Routine friendsReading;
    Countdown answers, refresh;
    bool isStartTourWithAdsAvai = false;
};

}  // namespace varnholt
