// What the tournament's screens, tables and saved profile share.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/RewardItem.h"
#include "runtime/base/DateTime.h"
#include "runtime/storage/JsonRecord.h"

namespace varnholt {

struct TourSeasonInfo {
    int seasonNumber = 0;  // from 0; screens count from 1
    DateTime seasonStartDate, seasonEndDate;
    std::string minVersion = "0.0.0";
    bool isChoosingGroupBaseOnTier = false;

    bool IsCurVersionUptodate() const;  // whether this version of the game may take part
};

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

// Somebody in a list of results.
struct TourPlayerInfo {
    std::string name;
    std::vector<int> heroIds;
    TimeSpan time;
    bool isYou = false;
    std::string countryCode = "gb";
    int rank = 0;  // from 0
};

// How many play in a group.
struct Tour_GroupInfo {
    int quantity = 0, tier = 0, premiumCount = 0;
    JSON_RECORD(quantity, tier, premiumCount)
};

namespace GameTools {

// What the cup's screen has read last, and for whom. Its battles go by it.
inline std::string tourUserId;
inline std::optional<TourSeasonInfo> tourSeasonInfo;
inline std::optional<TourUserSelfInfo> tourUserSelfInfo;
inline std::vector<TourPlayerInfo> tourplayers;  // of the player's group, the best first
inline runtime::Dictionary<std::string, Tour_GroupInfo> allGroupInfos;
inline int blessedHeroId = -1;  // hits twice as hard in this season
inline constexpr int maxUserPerTourGroup = 50;
inline constexpr int requiredNumOfTourFriend = 5;
// The developer panel's switches.
inline bool isTestingSeasonReward = false, isTestingFriendReward = false,
            isTestingFriendRewardNoFakeUser = false;

// Entries played since the last free one.
int GetNumOfPlayTourCount();
void SaveNumOfPlayTourCount(int count);
// An entry holds until its battle stands, whatever is closed in between.
bool HasPaidTourEntry();
void SetTourEntryPaid(bool isPaid);

// Whoever has fought finds a prize when the season is over.
void ExpectPrizeFrom(runtime::DateTime seasonEnd);
void ExpectNoPrize();
bool IsPrizeWaiting();

inline int GetNumberOfLeagues() { return 7; }
std::vector<TournamentPrizeConfigData> GetLeagueAllPrize(int league);  // those of league 0 if it has none
std::vector<RewardItem> GetTournamentRewardList(const TournamentPrizeConfigData& prize);

std::vector<int> DecodeStringToIntArray(std::string_view text);  // "1,2,3" or "1,2,3,"

// The longest time first, and each player's rank.
void SortList(std::vector<TourPlayerInfo>& players);
// The player's own place, from 0; the last one if he is not there.
int GetYourIndex(const std::vector<TourPlayerInfo>& players);

// The first three heroes of a line-up in one number, and back.
int GetEncodedHeroList(const std::vector<int>& heroes);
std::vector<int> DecodeHeroList(int code);

}  // namespace GameTools
}  // namespace varnholt
