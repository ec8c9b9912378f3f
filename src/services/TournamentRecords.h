// What the cup keeps in the cloud, below "Tournament/":
//
//     Seasoninfo                          a TourSeason_SeasonInfo
//     Users/<player>                      a TourUsers_UserData
//     Curseasongroups/<group>/<player>    a TourSeasonGroup_Member; Lastseasongroups likewise
//     Groupinfo/<group>                   a Tour_GroupInfo
//     FBToUid/<friend>                    the player whom a social network knows by that id
//
// Times are milliseconds since 1970 began in Greenwich, scores milliseconds that somebody held out.
#pragma once

#include "app/Tournament.h"

namespace varnholt {

struct TourSeason_SeasonInfo {
    std::int64_t endTime = 0;
    int number = 0;
    std::int64_t startTime = 0;
    bool lockTournament = false;
    std::string lockReason, minVersion = "0.0.0";
    bool groupBaseonTier = false;  // groups are of one league, which their number tells
    JSON_RECORD(endTime, number, startTime, lockTournament, lockReason, minVersion, groupBaseonTier)
};

struct TourUsers_UserData {
    int curgroupid = -1;  // none in this season
    int curtier = 0;      // the league
    int heroes = 3;       // see GetEncodedHeroList
    int lastgroupid = -1;
    std::string name;
    int recFriendReward = 0, recSeasonReward = 0;  // the last seasons whose prizes were taken
    int score = 0, lastscore = -1;
    std::string country = "ch";
    bool tierup = false;  // at the last change of seasons
    JSON_RECORD(curgroupid, curtier, heroes, lastgroupid, name, recFriendReward, recSeasonReward, score,
                lastscore, country, tierup)
};

struct TourSeasonGroup_Member {
    int heroes = 0;
    std::string name;
    int score = 0;
    std::string country = "ch";
    JSON_RECORD(heroes, name, score, country)

    TourPlayerInfo ToPlayer(bool isYou) const {
        return {name, GameTools::DecodeHeroList(heroes), TimeSpan{score * (TimeSpan::kSecond / 1000)}, isYou,
                country};
    }
};
using TourGroup = Dictionary<std::string, TourSeasonGroup_Member>;

// Everybody of a group, the best first.
std::vector<TourPlayerInfo> GetTourGroupList(const TourGroup& group, std::string_view ownID);

}  // namespace varnholt
