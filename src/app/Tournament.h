// What the tournament's screens, tables and saved profile share.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/RewardItem.h"

namespace varnholt {

// The player's own record as it was last read from the cloud.
struct TourUserSelfInfo {
    int curgroupid = 0;
    int curtier = 0;  // the league
    int lastgroupid = 0;
    int recFriendReward = 0, recSeasonReward = 0;
    std::string name;
    int score = 0, lastscore = -1;  // ms; -1: none
    int heroesCode = 0;             // see GetEncodedHeroList
    std::string countryCode;
    bool tierup = false;
};

namespace GameTools {

inline std::optional<TourUserSelfInfo> tourUserSelfInfo;
inline int blessedHeroId = -1;  // hits twice as hard in this season
inline constexpr int maxUserPerTourGroup = 50;
inline constexpr int requiredNumOfTourFriend = 5;
// The developer panel's switches.
inline bool isTestingSeasonReward = false, isTestingFriendReward = false,
            isTestingFriendRewardNoFakeUser = false;

// Entries played since the last free one.
int GetNumOfPlayTourCount();
void SaveNumOfPlayTourCount(int count);

inline int GetNumberOfLeagues() { return 7; }
std::vector<TournamentPrizeConfigData> GetLeagueAllPrize(int league);  // those of league 0 if it has none
std::vector<RewardItem> GetTournamentRewardList(const TournamentPrizeConfigData& prize);

std::vector<int> DecodeStringToIntArray(std::string_view text);  // "1,2,3" or "1,2,3,"

// The first three heroes of a line-up in one number, and back.
int GetEncodedHeroList(const std::vector<int>& heroes);
std::vector<int> DecodeHeroList(int code);

}  // namespace GameTools
}  // namespace varnholt
