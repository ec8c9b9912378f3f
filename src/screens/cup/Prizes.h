// What the cup gives: the rules, all prizes, and the prize-giving after a season.
#pragma once

#include "runtime/time/Countdown.h"
#include "screens/cup/Leaderboard.h"

namespace varnholt {

class TourRulePopupController : public GameplayPopupController {
public:
    Ref<Text> friendRuleText;

    void OpenWithScaleAnimation() override;
};

class TourAllPrizeLeagueEntry : public Component {
public:
    Ref<Text> leagueTitleText;
    Ref<Image> leagueIcon;
    Ref<SceneObject> own;
    std::vector<Ref<TourRankPrizeManager>> prizeBlocks;  // the last one takes the first row

    void Init(int league, bool isOwn);
};

class TourAllPrizePopupController : public GameplayPopupController {
public:
    Ref<SceneObject> sampleEntry;  // template
    float entryHeight = 0;
    Ref<RectTransform> scrollContent;

    using GameplayPopupController::Init;
    void Init(int currentLeague);

private:
    Rows<TourAllPrizeLeagueEntry> leagueEntries;
};

enum class TournamentRewardType { SeasonReward, FriendReward };

// The last season's results, and what the player wins by them: in the group, then among friends.
class TourReceiveRewardPopup : public GameplayPopupController {
public:
    Ref<SceneObject> GetBtnObj, loadingIcon;
    Ref<TourLeaderboard> leaderboard;
    Ref<Text> seasonInfoText;

    using GameplayPopupController::Init;
    void Init(int seasonNumber);
    void InitFriendReward(int seasonNumber, std::vector<TourPlayerInfo> friends);
    void OnGetRewardBtnClicked();

    // Whether this device has paid that prize, whatever the cloud has heard of it.
    static bool IsPaid(TournamentRewardType type);
    static void ForgetPaid(TournamentRewardType type);

private:
    void Open(TournamentRewardType type, int seasonNumber);
    Routine ReadLastTournamentGroup();
    void SetupLeaderboard(const std::vector<TournamentPrizeConfigData>& prizes,
                          std::vector<TourPlayerInfo> players);
    void TellTheCloud() const;

    TournamentRewardType tourRewardType = TournamentRewardType::SeasonReward;
    int lastSeasonNumber = 0;
    std::vector<RewardItem> curReward;
    Routine reading;
};

}  // namespace varnholt
