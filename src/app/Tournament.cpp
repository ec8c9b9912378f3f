/*
 * Holds the rules of the cup: who may take part, what a league wins, how players are ranked and
 * how line-ups are packed into a number. Entry payments and the awaited prize live in the
 * key-value store and so outlast a scene; the rest works on its arguments and the downloaded prize
 * table.
 */
#include "app/Tournament.h"

#include <algorithm>
#include <stdexcept>

#include "app/CommonData.h"
#include "app/GameTools.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

// Unlike Split, this keeps empty pieces, so positions stay meaningful: "1,,2" gives three, and an
// empty text gives one empty piece.
static std::vector<std::string_view> PiecesOf(std::string_view text, char mark) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

// Part by part, as far as both have one.
bool TourSeasonInfo::IsCurVersionUptodate() const {
    const auto parts = [](std::string_view version) {
        std::vector<std::int64_t> numbers;
        // A part that is no number counts as 0.
        for (const std::string_view part : PiecesOf(version, '.'))
            numbers.push_back(GameTools::ReadWholeNumber(part).value_or(0));
        return numbers;
    };
    const auto least = parts(minVersion), ours = parts(Device::AppVersion());
    const auto differs = std::ranges::mismatch(ours, least);
    // The first differing part decides, as a number: 1.10.0 passes against 1.9.3 because 10 > 9.
    // If no shared part differs, the version passes, so 1.2 is enough for 1.2.5.
    return differs.in1 == ours.end() || differs.in2 == least.end() || *differs.in1 > *differs.in2;
}

namespace GameTools {

constexpr std::string_view PLAY_TIME_COUNT = "playCountKe", kPaidEntry = "paidTourEntry";

int GetNumOfPlayTourCount() { return KeyValueStore::GetInt(PLAY_TIME_COUNT); }
void SaveNumOfPlayTourCount(int count) { KeyValueStore::SetInt(PLAY_TIME_COUNT, count); }
bool HasPaidTourEntry() { return KeyValueStore::GetInt(kPaidEntry) == 1; }
void SetTourEntryPaid(bool isPaid) { KeyValueStore::SetInt(kPaidEntry, isPaid); }

constexpr std::string_view kPrizeFrom = "cupPrizeFrom";
void ExpectPrizeFrom(DateTime seasonEnd) { WriteTimeStamp(kPrizeFrom, seasonEnd); }
void ExpectNoPrize() { KeyValueStore::Remove(kPrizeFrom); }
bool IsPrizeWaiting() {
    // An empty text means that no prize is expected; only a stored time is compared with the
    // device's clock.
    return !KeyValueStore::GetText(kPrizeFrom).empty() && ReadTimeStamp(kPrizeFrom) <= DateTime::DeviceNow();
}

std::vector<TournamentPrizeConfigData> GetLeagueAllPrize(int league) {
    std::vector<TournamentPrizeConfigData> prizes;
    for (const auto& row : CommonData::Instance().tournamentPrizeConfig.dataArray)
        if (row.leagueindex == league) prizes.push_back(row);
    // The check for league 0 ends the recursion: if that league has no rows either, the list stays
    // empty.
    return prizes.empty() && league != 0 ? GetLeagueAllPrize(0) : prizes;
}

// Types and quantities belong together by position. An unknown type gives no reward but still uses
// up its quantity. When quantities run out, the rewards found so far are kept. "Item2" gives item
// 2, and "League" the league after the prize's own.
std::vector<RewardItem> GetTournamentRewardList(const TournamentPrizeConfigData& prize) {
    std::vector<RewardItem> rewards;
    const std::vector<std::string_view> types = PiecesOf(prize.itemtypes, ',');
    for (size_t i = 0; i < types.size(); ++i) {
        const std::string_view type = types[i];
        if (i >= prize.itemquantities.size()) {
            // The rows are downloaded.
            Log::Error("no quantities for all of the prize \"" + prize.itemtypes + "\"");
            break;
        }
        const int quantity = prize.itemquantities[i];
        if (type == "Gem")
            rewards.emplace_back(RewardType::Gem, quantity, true);
        else if (type == "League")
            rewards.emplace_back(RewardType::League, prize.leagueindex + 1, quantity, true);
        else if (type.size() == 5 && type.starts_with("Item") && type[4] >= '0' && type[4] <= '3')
            rewards.emplace_back(RewardType::Item, type[4] - '0', quantity, true);
    }
    return rewards;
}

std::vector<int> DecodeStringToIntArray(std::string_view text) {
    std::vector<int> numbers;
    if (text.empty()) {
        Log::Error("DecodeStringToIntArray null or empty string");
        return numbers;
    }
    // One comma at the end is allowed; left in, it would add an empty piece.
    if (text.ends_with(',')) text.remove_suffix(1);
    for (const std::string_view part : PiecesOf(text, ',')) {
        const std::optional<std::int64_t> number = ReadWholeNumber(part);
        // The second test refuses numbers that do not fit into an int, which the cast would
        // change.
        if (!number || *number != int(*number))
            throw std::invalid_argument("\"" + std::string(part) + "\" is no whole number");
        numbers.push_back(int(*number));
    }
    return numbers;
}

// Those with equal times keep the order that these exchanges leave them in: everybody sees the same.
void SortList(std::vector<TourPlayerInfo>& players) {
    // Not a stable sort: A and B with 5 s, then C with 9 s, end as C, B, A. Another algorithm
    // could give tied players other ranks.
    for (size_t i = 0; i < players.size(); ++i)
        for (size_t j = i + 1; j < players.size(); ++j)
            if (players[i].time < players[j].time) std::swap(players[i], players[j]);
    for (size_t i = 0; i < players.size(); ++i) players[i].rank = int(i);
}

int GetYourIndex(const std::vector<TourPlayerInfo>& players) {
    const auto own =
        std::find_if(players.rbegin(), players.rend(), [](const auto& one) { return one.isYou; });
    // The search runs from the back, so the last marked entry counts. For a hit at index 3, rend()
    // - own is 4, less 1 is 3. An empty list gives -1.
    return own == players.rend() ? int(players.size()) - 1 : int(players.rend() - own) - 1;
}

// Three decimal digits for each hero, the first hero lowest, each id plus 1 so that hero 0 differs
// from an empty place: {4, 0, 12} becomes 13001005. Ids have to lie within 0 to 998 to come back
// unchanged.
int GetEncodedHeroList(const std::vector<int>& heroes) {
    int code = 0;
    for (size_t i = std::min<size_t>(heroes.size(), 3); i-- > 0;) code = code * 1000 + heroes[i] + 1;
    return code;
}

// Takes the digits off from the low end: 13001005 gives 4, 0, 12. The loop runs at least once, so
// code 0 gives a single -1, not an empty list.
std::vector<int> DecodeHeroList(int code) {
    std::vector<int> heroes;
    do {
        heroes.push_back(code % 1000 - 1);
        code /= 1000;
    } while (code > 0 && heroes.size() < 3);
    return heroes;
}

}  // namespace GameTools
}  // namespace varnholt
