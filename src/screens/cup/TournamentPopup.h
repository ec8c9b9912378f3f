// The cup: its season, the player's group and friends, and what there is to win. All of that comes from the cloud when it
// is opened for the first time. Whatever goes wrong there is said in a message.
#pragma once

#include "app/Buttons.h"
#include "runtime/time/Countdown.h"
#include "screens/cup/Entry.h"
#include "screens/cup/Prizes.h"
#include "services/CloudReading.h"
#include "services/TournamentRecords.h"

namespace varnholt {

class TournamentPopupController : public GameplayPopupController {
public:
    Ref<TournamentEntryController> entry;  // beside it
    Ref<TourRulePopupController> tournamentRulePopup;
    Ref<TourAllPrizePopupController> tourAllPrizePopup;
    Ref<TourReceiveRewardPopup> tourReceiveRewardPopup;
    Ref<TourTabManager> groupTab, friendTab;
    Ref<SceneObject> friendRewardNotify;
    Ref<Text> cupName, seasonInfoText, seasonTimeLeftText;
    Ref<TourLeaderboard> leaderboard;
    Ref<Text> leagueTitleText;
    Ref<Image> leagueIcon;
    Ref<TourRankPrizeManager> curPrizeBlock, nextPrizeBlock;
    Ref<SceneObject> beforeFirstBattle;  // stands where the current prize will be
    Ref<Image> blessedHeroIcon;
    Ref<SceneObject> prepareObject;  // covers all until it is there
    Ref<SceneObject> loadingIcon, inviteFbObj, freeChairs, loginFbObj;
    Ref<Text> inviteFriendDescText, requireLoginFBDescText;
    Ref<SceneObject> chatButton;

    static constexpr std::string_view END_SEASON_TIME_KEY = "ENDSSTKEY";

    void Init() override;
    bool IsReady() const { return isInited && isOpen; }
    void OnGroupTabClicked();
    void OnFriendTabClicked();
    void OnTourRuleButtonClicked() { tournamentRulePopup->OpenWithScaleAnimation(); }
    void OnAllPrizeBtnClicked();
    void OnBestPlayerButtonClicked() {}
    void OnChatButtonClicked();
    void OnLoginFbButtonClicked();
    void OnInviteFriendClicked();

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
    Routine ReadSeason();
    Routine ReadUser();
    Routine ReadGroup();
    bool MayAskMore() const { return isAnswered && !notice.isFinal; }
    void Take(const CloudReading& answer, int error,
              void (TournamentPopupController::*take)(const CloudReading&));
    void TakeSeason(const CloudReading& answer);
    void TakeUser(const CloudReading& answer);
    void TakeGroup(const CloudReading& answer);
    void TakeGroupInfos(const CloudReading& answer);
    void Show();
    void GiveUp(const std::string& content, std::function<void()> callback);

    // --- what is shown
    void SetupUI();
    void SetupTexts();
    void SetupSeasonTimeLeft();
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

    Notice notice;
    bool isAnswered = false;  // an error is no answer
    bool isInited = false;
    Routine friendsReading;
    Countdown answers, refresh;
};

}  // namespace varnholt
