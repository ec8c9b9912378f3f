// Lists of results, and what their places win: parts of all screens of the cup.
#pragma once

#include "app/LifetimeCanvas.h"
#include "app/Rows.h"
#include "app/Tournament.h"
#include "runtime/ui/ScrollView.h"

namespace varnholt {

// One player of a list. Whatever others have typed or sent is shown as it is, and is never taken for more than a text.
class TourRankEntryManager : public Component {
public:
    Ref<Text> rankText, userNameText, timeText;
    std::vector<Ref<Image>> heroIcons;
    Ref<SceneObject> highlightBg;  // of the player's own row
    Ref<Image> flagImage, medal;
    std::vector<Sprite> medals;  // of the first places, in place of a number

    void Init(const TourPlayerInfo& player);

    static std::string ToText(TimeSpan time);  // "62:03.004"
};

class TourLeaderboard : public Component {
public:
    Ref<SceneObject> sampleRankEntry;  // template
    Ref<RectTransform> scrollContent;
    float heightOfRankEntry = 0;  // with the gap below it

    // Rolls until the player's own row is the fourth.
    void SetupLeaderboard(const std::vector<TourPlayerInfo>& players);

private:
    Rows<TourRankEntryManager> rankEntries;
    Tween roll;
};

class TourTabManager : public Component {
public:
    Ref<SceneObject> tabBg;  // of the one that is chosen
    Ref<Text> tabTitleText;
    bool isFocused = false;

    void SetFocus(bool focused);
};

// What a range of places wins.
class TourRankPrizeManager : public Component {
public:
    Ref<Text> rangeOfRankText;
    std::vector<Ref<GeneralItem>> rewardEntries;

    void Init(const TournamentPrizeConfigData& prize);
};

namespace GameTools {
// The league that a record names, if there is such a one; else the nearest.
inline int GetLeague(int tier) { return std::clamp(tier, 0, GetNumberOfLeagues() - 1); }
// Which of a league's prizes a place wins, which counts from 0.
size_t GetPrizeRow(const std::vector<TournamentPrizeConfigData>& prizes, int place, size_t otherwise);
// What friends win together.
int GetGemsForFriends();
}  // namespace GameTools

}  // namespace varnholt
