// The cup without a server. People from Varnholt play in it, and its seasons begin and end, whenever somebody looks:
// all of it follows from the clock and three small tables in Parameters/Cloud.
#pragma once

#include <array>
#include <atomic>

#include "services/TournamentRecords.h"

namespace varnholt {

class VillageCup {
public:
    void SetNow(std::int64_t milliseconds) { now = milliseconds; }

    // Brings the tree up to date. Answers whether a new season began, which must not be forgotten. Beside the main
    // thread.
    bool KeepUp(Data& tree);

private:
    struct Villager {
        std::string name, country;
        JSON_RECORD(name, country)
    };
    struct Cup {
        int cup = 0;
        double first_seconds = 0,
               last_seconds = 0;  // that a beginner holds out, and a careful player who has everything
        JSON_RECORD(cup, first_seconds, last_seconds)
    };
    struct Prize {
        int leagueindex = 0, rankrangelower = 0;
        std::string itemtypes;
        JSON_RECORD(leagueindex, rankrangelower, itemtypes)
    };
    struct Seat {
        int league, place;
    };

    void ReadTables();
    Seat SeatOf(unsigned person, int season) const;
    TourSeasonGroup_Member Play(unsigned person, int season, double part) const;
    int LineUp(unsigned person, int league, int season) const;
    void FillGroups(Data& cup, const TourSeason_SeasonInfo& season, double part) const;
    void Close(Data& cup, const TourSeason_SeasonInfo& season) const;
    bool HasRisen(const Data& cup, const std::string& player, const TourUsers_UserData& record) const;

    std::atomic<std::int64_t> now = 0;
    std::vector<Villager> people;
    std::vector<Cup> cups;
    std::vector<int> blessed;         // heroes, by cup
    std::array<int, 7> lastToRise{};  // the last place of each league that leads to the next one; 0: none
};

}  // namespace varnholt
