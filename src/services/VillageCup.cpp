/*
 * Runs the cup on the device: KeepUp takes the cloud tree, repairs its cup, closes a season that
 * has ended, begins the next and seats villagers among the players. What a villager scores is
 * computed from his number, the season and the part of it that has passed, so the same moment
 * gives the same table again. Close fills the groups to the end of the season before it compares
 * places, and only then moves them to the last season. SetNow must have given the time before
 * KeepUp is called.
 */
#include "services/VillageCup.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "data/MapRules.h"
#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"

namespace varnholt {

std::vector<TourPlayerInfo> GetTourGroupList(const TourGroup& group, std::string_view ownID) {
    std::vector<TourPlayerInfo> players;
    for (const auto& [id, member] : group) players.push_back(member.ToPlayer(id == ownID));
    GameTools::SortList(players);
    return players;
}

constexpr int kLeagues = 7, kSeats = 43;
constexpr std::string_view kVillager = "village";  // begins the keys of those who are no players

// --- tables -----------------------------------------------------------------------------------------------------

template <class T>
static std::vector<T> ReadList(const std::string& path) {
    return FromData<std::vector<T>>(Data::Parse(Resources::Text(path), path), path);
}

void VillageCup::ReadTables() {
    // The villagers are read last, so once they are there the other tables are, too.
    if (!people.empty()) return;
    for (const CSVReader::Row& row : CSVReader::Read("Parameters/MapTournament/map_tournament_rule"))
        blessed.push_back(row.Int("hero_blessed_id"));
    for (const Prize& prize : ReadList<Prize>("Parameters/Sheets/tournamentPrizeConfig.json"))
        if (prize.leagueindex < kLeagues && prize.itemtypes.find("League") != std::string::npos) {
            int& last = lastToRise.at(size_t(prize.leagueindex));
            // The largest rank among a league's prizes that lead upwards counts: with ranks up to
            // 3 in one row and up to 10 in another, ten rise.
            last = std::max(last, prize.rankrangelower);
        }
    cups = ReadList<Cup>("Parameters/Cloud/cups.json");
    people = ReadList<Villager>("Parameters/Cloud/players.json");
}

// --- the villagers ----------------------------------------------------------------------------------------------

// From 0 to 1, and always the same.
static double Chance(std::uint32_t person, std::uint32_t season, std::uint32_t what) {
    // The last argument keeps the draws apart: 0 is luck, 1 habit, from 2 on the times of battles,
    // 20 the taste in heroes. A new draw needs a number of its own. Unsigned overflow wraps, so
    // the result is the same everywhere.
    std::uint32_t hash = person * 0x9E3779B1u + season * 0x85EBCA77u + what * 0xC2B2AE3Du;
    hash ^= hash >> 15;
    hash *= 0x2C1B3C6Du;
    hash ^= hash >> 12;
    hash *= 0x297A2D39u;
    hash ^= hash >> 15;
    return hash / 4294967296.0;
}

// They walk past the tables in a procession, three steps a season. Who arrives sits last, who leaves wins; behind the
// highest league they rest.
VillageCup::Seat VillageCup::SeatOf(unsigned person, int season) const {
    // Person 44 in season 2 stands at 50, which is league 1, place 7; a season later it is place
    // 10. From place 42 the way leads to place 2 of the next league.
    const int seat = int((person + 3u * unsigned(season)) % people.size());
    return {seat / kSeats, seat % kSeats};
}

int VillageCup::LineUp(unsigned person, int league, int season) const {
    static constexpr int kKnown[] = {3, 5, 6, 8, 9, 11, 12};
    std::vector<int> heroes = {2, 1, 0, 3, 4, 5, 6, 7, 8, 9, 10, 11};
    heroes.resize(size_t(kKnown[league]));
    const int favourite = blessed.at(size_t(season) % blessed.size());
    // The favourite gets -1 and so comes before the others, whose draws start at 0, provided that
    // the league knows him. Sorting may ask for a hero's value repeatedly, so it must not change
    // between calls.
    std::ranges::sort(heroes, {}, [&](int hero) {
        return hero == favourite ? -1 : Chance(person, std::uint32_t(hero), 20);
    });
    return GameTools::GetEncodedHeroList(heroes);
}

// How far somebody has come when that part of the season is over; a score of 0 before the first battle.
TourSeasonGroup_Member VillageCup::Play(unsigned person, int season, double part) const {
    const auto [league, place] = SeatOf(person, season);
    const Cup& cup = cups.at(size_t(season) % cups.size());
    // Grows by the same factor from league to league: from 60 seconds in the first to 960 in the
    // last, league 3 is at 240.
    const double par = cup.first_seconds * std::pow(cup.last_seconds / cup.first_seconds, league / 6.0);
    const double luck = Chance(person, unsigned(season), 0);
    // The three who are about to leave the league draw from ranges that don't overlap: 1.2 to
    // 1.35, 1.35 to 1.5 and 1.5 to 1.65.
    const double strength =
        place < 40 ? 0.25 + 0.75 * place / 42 + 0.3 * luck : 1.2 + 0.15 * (place - 40 + luck);

    const double habit = Chance(person, 0, 1);
    const int battles = 2 + int(8 * habit);
    int fought = 0;
    // Each battle has its own slice of the season and a fixed moment in it. With 4 battles, all in
    // the middle of their slices, they fall at 0.125, 0.375, 0.625 and 0.875, so two are fought at
    // half time. At 1 all are fought, since a draw stays below 1.
    while (fought < battles &&
           (fought + Chance(person, unsigned(season), 2 + unsigned(fought))) / battles <= part)
        ++fought;
    // Rises to 1 with the last battle, so a score doesn't fall during the season: 2 of 4 battles
    // give 0.825.
    const double practice = 1 - 0.35 * (battles - fought) / battles;
    const double seconds = fought == 0 ? 0 : std::max(par * strength * practice, 80 + 60 * habit);
    return {LineUp(person, league, season), people[person].name, int(seconds * 1000), people[person].country};
}

// --- groups -----------------------------------------------------------------------------------------------------

// What doesn't fit is like what isn't there: others may write into the tree, too.
template <class T>
static T RecordAt(const Data* place, std::string_view name) {
    try {
        // A null place gives a default record, just as one that doesn't fit.
        if (place) return FromData<T>(*place, name);
    } catch (const DataError& error) {
        Log::Warning(error.what());
    }
    return {};
}

// Only groups with somebody to see them need members. Who has none yet sees the first of his league.
void VillageCup::FillGroups(Data& cup, const TourSeason_SeasonInfo& season, double part) const {
    std::map<int, int> players;  // by group
    std::set<int> seen = {0};
    // The first group of each league has the league's own number, and is listed even without
    // players.
    for (int group = 0; group < kLeagues; ++group) players[group] = 0;
    if (const Data* users = cup.Find("Users"))
        for (const Data& user : users->items) {
            const auto record = RecordAt<TourUsers_UserData>(&user, "Users");
            if (record.curgroupid >= 0) ++players[record.curgroupid];
            // Who is in league 3 without a group looks at group 3.
            seen.insert(record.curgroupid >= 0 ? record.curgroupid : record.curtier);
        }

    Data counts = Data::Record();
    Data& groups = cup.Member("Curseasongroups");
    for (const auto& [group, count] : players) {
        const std::string key = std::to_string(group);
        const int league = group % 100;
        // All 43 villagers count, even those who haven't fought yet: a group with 2 players is
        // entered with 45.
        counts.Member(key) = ToData(Tour_GroupInfo{kSeats + count, league, kSeats + count});
        if (!seen.contains(group) || league >= kLeagues) continue;
        Data& members = groups.Member(key);
        // A copy, because Remove changes the list of names that the loop walks through.
        const std::vector<std::string> names = members.names;
        for (const std::string& name : names)
            if (name.starts_with(kVillager)) members.Remove(name);
        for (unsigned person = 0; person < people.size(); ++person) {
            if (SeatOf(person, season.number).league != league) continue;
            const TourSeasonGroup_Member member = Play(person, season.number, part);
            // Villagers were all taken out above, so those without a battle are simply missing,
            // and real players keep their entries.
            if (member.score > 0)
                members.Member(std::string(kVillager) + std::to_string(person)) = ToData(member);
        }
    }
    if (groups.items.empty()) cup.Remove("Curseasongroups");
    // Replaces the old counts as a whole; they follow from the Users records each time.
    cup.Member("Groupinfo") = std::move(counts);
}

// Others may write into the tree, too. One value that doesn't fit must cost nobody the rest of what is his.
static void Mend(Data& cup) {
    if (Data* users = cup.Find("Users"))
        for (Data& user : users->items) RemoveMisfits<TourUsers_UserData>(user);
    for (const std::string_view season : {"Curseasongroups", "Lastseasongroups"})
        if (Data* groups = cup.Find(season))
            for (Data& group : groups->items) {
                // Only a record can take the members that FillGroups adds.
                if (!group.IsRecord()) group = Data::Record();
                for (Data& member : group.items) RemoveMisfits<TourSeasonGroup_Member>(member);
            }
}

// --- seasons ----------------------------------------------------------------------------------------------------

constexpr std::int64_t kDay = 86'400'000, kWeek = 7 * kDay;

// Seasons change on Mondays at 8 in Greenwich: then it is Monday everywhere.
static std::int64_t LastMonday(std::int64_t time) {
    constexpr std::int64_t kFirstMonday = 4 * kDay + kDay / 3;  // of 1970
    // The second remainder keeps the difference from being negative for times before that first
    // Monday. Time 0, a Thursday, thus leads back to the Monday before it.
    return time - ((time - kFirstMonday) % kWeek + kWeek) % kWeek;
}

static void Begin(TourSeason_SeasonInfo& season, std::int64_t now) {
    constexpr std::int64_t kShortest = 3 * kDay;
    season.startTime = LastMonday(now);
    season.endTime = season.startTime + kWeek;
    // Begun on a Saturday at 8, a season would last 2 days, so it gets 9. It still starts on the
    // Monday past, and 5 of its 14 days are already over.
    if (season.endTime - now < kShortest) season.endTime += kWeek;
}

bool VillageCup::HasRisen(const Data& cup, const std::string& player,
                          const TourUsers_UserData& record) const {
    // There is nothing above the last league. This also keeps the index into lastToRise within its
    // range.
    if (record.curgroupid < 0 || record.curtier < 0 || record.curtier >= kLeagues - 1) return false;
    const Data* groups = cup.Find("Curseasongroups");
    const auto group =
        RecordAt<TourGroup>(groups ? groups->Find(std::to_string(record.curgroupid)) : nullptr, "group");
    const std::vector<TourPlayerInfo> players = GetTourGroupList(group, player);
    const int place = GameTools::GetYourIndex(players);
    // Places count from 0 here and from 1 in the table: if 10 is the last to rise, places 0 to 9
    // do.
    return place >= 0 && players[size_t(place)].isYou && place < lastToRise[size_t(record.curtier)];
}

void VillageCup::Close(Data& cup, const TourSeason_SeasonInfo& season) const {
    // At 1 the villagers have fought all their battles, and HasRisen needs these final scores.
    if (season.number >= 0) FillGroups(cup, season, 1);
    if (Data* users = cup.Find("Users"); users && users->IsRecord())
        for (size_t i = 0; i < users->items.size(); ++i) {
            const auto record = RecordAt<TourUsers_UserData>(&users->items[i], users->names[i]);
            // Has to be asked before the members below are overwritten. It reads the groups and
            // this one record, so the order of the players doesn't matter.
            const bool hasRisen = HasRisen(cup, users->names[i], record);
            // Member by member, so that whatever else stands there stays.
            Data& user = users->items[i];
            user.Member("lastgroupid") = record.curgroupid;
            // -1 tells somebody who didn't take part from a score of 0.
            user.Member("lastscore") = record.curgroupid < 0 ? -1 : record.score;
            user.Member("curtier") = record.curtier + hasRisen;
            user.Member("tierup") = hasRisen;
            user.Member("curgroupid") = -1;
            user.Member("score") = 0;
        }
    const Data* groups = cup.Find("Curseasongroups");
    // The right side is evaluated first, so the groups are copied before a new member can move
    // what the pointer leads to.
    cup.Member("Lastseasongroups") = groups ? Data(*groups) : Data::Record();
    cup.Remove("Curseasongroups");
}

bool VillageCup::KeepUp(Data& tree) {
    ReadTables();
    Data& cup = tree.Member("Tournament");
    if (!cup.IsRecord()) cup = Data::Record();
    Mend(cup);
    auto season = RecordAt<TourSeason_SeasonInfo>(cup.Find("Seasoninfo"), "Seasoninfo");
    // Read once, since SetNow may change it from another thread while this runs.
    const std::int64_t today = now;
    // Without a stored season the end is 0, so an empty tree comes this way, too, and starts with
    // season 1.
    const bool isOver = today >= season.endTime;
    const bool isAhead = today < season.startTime;  // the clock was set back
    if (isOver) {
        Close(cup, season);
        ++season.number;
    }
    if (isOver || isAhead) {
        // When the clock was set back, only the times begin anew; the number, the groups and the
        // scores stay.
        Begin(season, today);
        cup.Member("Seasoninfo") = ToData(season);
    }
    // After Begin the present lies within the season, so the part is at least 0 and below 1.
    FillGroups(cup, season, double(today - season.startTime) / double(season.endTime - season.startTime));
    return isOver || isAhead;
}

}  // namespace varnholt
