/*
 * Stores the player's new best score on the device as a set of cloud paths with their values, and
 * sends that set until an answer without a fault removes it. Keep merges a new score into changes
 * that still wait, finds a group if the player has none, and stores the result before sending it.
 * SendAgain and SendWhatIsLeft read the stored text back and use the same Send. The choice of a
 * group needs the season and the player's own data in GameTools to be filled.
 */
#include "services/TournamentResult.h"

#include <algorithm>

#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/UserProfile.h"
#include "services/CloudDatabase.h"
#include "services/CloudSaver.h"
#include "services/Services.h"
#include "services/TournamentRecords.h"

namespace varnholt::TournamentResult {

static std::string PlayerId() {
    // The profile answers "empty" for a missing id; as an empty string it fails the test in Keep.
    const std::string id = ReadWriteDataUserProfile::Instance().GetUserID();
    return id == "empty" ? "" : id;
}

// --- the choice of a group --------------------------------------------------------------------------------------

bool IsMyTeamPremium(const std::vector<int>& heroes) {
    return std::ranges::any_of(heroes, [](int hero) { return hero != 1 && hero != 2; });
}

static bool IsGroupSuitable(const std::string& group) {
    if (!GameTools::tourSeasonInfo.value().isChoosingGroupBaseOnTier) return true;
    // The last two digits of a group's number are its league: group 304 belongs to league 4. A
    // name that is no number counts as 0.
    return GameTools::ReadWholeNumber(group).value_or(0) % 100 == GameTools::tourUserSelfInfo.value().curtier;
}

// Nearly full groups are the best, and players with rare heroes are spread.
static float GetGroupScore(const Tour_GroupInfo& group, int target, bool isPremium) {
    constexpr float kMost = GameTools::maxUserPerTourGroup;
    const auto quantity = float(group.quantity), full = float(target);
    // Costs nothing at the target, up to 10 points below it, but at most 1 above it. With a target
    // of 36, a group of 18 loses 5 points, so fuller groups win over emptier ones.
    const float fill = quantity < full ? (full - quantity) / full * 10 : (quantity - full) / (kMost - full);
    const float rare = (kMost - float(group.premiumCount)) * 10 / kMost;
    return 10 - fill + (isPremium ? rare : 10 - rare);
}

int GetNewGroupId(int groups) {
    constexpr int kNone = 10000;
    const bool isByLeague = GameTools::tourSeasonInfo.value().isChoosingGroupBaseOnTier;
    // One more number is tried than there are groups, so with the true count one must be free. If
    // 0, 1 and 3 are taken, the answer is 2; in league 4 the numbers tried are 4, 104, 204 and so
    // on.
    for (int i = 0; i <= groups; ++i) {
        const int id = isByLeague ? i * 100 + GameTools::tourUserSelfInfo.value().curtier : i;
        if (!GameTools::allGroupInfos.Find(std::to_string(id))) return id;
    }
    return kNone;
}

int PickNewGroup(const std::vector<int>& heroes) {
    constexpr int kMost = GameTools::maxUserPerTourGroup;
    constexpr int kNearlyFull = int(kMost * 0.88f), kTarget = int(kMost * 0.75f);
    const bool isPremium = IsMyTeamPremium(heroes);
    const auto& groups = GameTools::allGroupInfos;
    const std::string* best = nullptr;
    // Once no group has fewer than kNearlyFull players, a new one is opened although seats remain.
    // With room for 100, that limit is 88 and the target 75.
    if (std::ranges::any_of(groups, [](const auto& one) { return one.second.quantity < kNearlyFull; })) {
        float bestScore = 0;
        for (const auto& [id, group] : groups) {
            if (group.quantity >= kMost || !IsGroupSuitable(id)) continue;
            const float score = GetGroupScore(group, kTarget, isPremium);
            // The first suitable group is taken whatever its score; among equals the earlier one
            // stays.
            if (best && score <= bestScore) continue;
            bestScore = score;
            best = &id;
        }
    }
    IDataCloudSaver& cloud = Services().DataCloudSaver();
    if (best) {
        cloud.WriteGroupInfoTransaction("Tournament/Groupinfo/" + *best, isPremium, -1);
        return int(GameTools::ReadWholeNumber(*best).value_or(0));
    }
    const int group = GetNewGroupId(int(groups.Size()));
    cloud.WriteNewGroupInfoTransaction(group, isPremium, 0);
    return group;
}

// --- sending ----------------------------------------------------------------------------------------------------

constexpr std::string_view kUnsent = "cupResult";  // what is still to be written, by its paths

static State state = State::Nothing;
State GetState() { return state; }

static void Send(const Data& result) {
    const Data* changes = result.Find("changes");
    // An empty result from Unsent ends here, and the state stays as it was.
    if (!changes) return;
    std::map<std::string, Data> values;
    for (size_t i = 0; i < changes->items.size(); ++i) values[changes->names[i]] = changes->items[i];
    // Set before the call, so that an answer given within UpdateData has the last word.
    state = State::OnItsWay;
    const auto hear = [sent = result.ToJson()](const IDataSnapshot& answer) {
        // Keep may have stored a better result meanwhile, and the answer to the older one must not
        // remove it. The texts are compared, so a result read back has to turn into the same JSON
        // again.
        if (KeyValueStore::GetText(kUnsent) != sent) return;  // there is a better one by now
        state = answer.IsFaulted() ? State::Failed : State::Nothing;
        if (!answer.IsFaulted()) KeyValueStore::Remove(kUnsent);
    };
    Services().DataCloudSaver().UpdateData(values, "", hear);
}

static Data Unsent() {
    const std::string json = KeyValueStore::GetText(kUnsent);
    try {
        if (!json.empty()) return Data::Parse(json, kUnsent);
    } catch (const DataError& damage) {
        Log::Error(damage.what());
    }
    return {};
}

void SendAgain() {
    if (Services().IsOnline()) Send(Unsent());
}

static bool IsOfNow(const Data& result, int seasonNumber) {
    const Data* season = result.Find("season");
    const Data* player = result.Find("player");
    // Both must fit: the paths name the player and a group of that season.
    return season && season->number == seasonNumber && player && player->text == PlayerId();
}

bool SendWhatIsLeft(int seasonNumber) {
    const Data result = Unsent();
    const bool isOfNow = IsOfNow(result, seasonNumber);
    if (isOfNow)
        Send(result);
    else
        KeyValueStore::Remove(kUnsent);
    return isOfNow;
}

// --- a result ---------------------------------------------------------------------------------------------------

void Keep(int milliseconds, const std::vector<int>& heroes) {
    const std::string player = PlayerId();
    // The data in GameTools must belong to the player who is signed in now.
    if (player.empty() || player != GameTools::tourUserId || !GameTools::tourSeasonInfo) return;
    TourUserSelfInfo& own = GameTools::tourUserSelfInfo.value();
    if (milliseconds <= own.score) {
        Log::Info(Format("not the highest score, yours {0}, highest {1}", milliseconds, own.score));
        return;
    }
    const int season = GameTools::tourSeasonInfo->seasonNumber;
    const Data waiting = Unsent();  // the cloud may not know the best one yet
    const bool isWaiting = IsOfNow(waiting, season);
    const Data* score = isWaiting ? waiting.Find("score") : nullptr;
    // With 90000 known from the cloud and 120000 waiting, a new 100000 is no record; the waiting
    // one is sent again instead.
    if (score && milliseconds <= score->number) return SendAgain();
    const int code = GameTools::GetEncodedHeroList(heroes);
    const bool hasGroup = own.curgroupid >= 0;
    // The cloud may not have heard of that group either.
    const Data* unsent = isWaiting && hasGroup ? waiting.Find("changes") : nullptr;
    Data changes = unsent ? *unsent : Data::Record();
    // Once a group is chosen, curgroupid no longer tells that the record is missing. A whole
    // record among the unsent changes still does, and must then be written whole again.
    const bool isFirst =  // there is no record yet
        own.curgroupid < -1 || changes.Find("Tournament/Users/" + player);
    // Reads curgroupid at each call, so the group has to be chosen before the first change.
    const auto change = [&](std::string_view path, std::string_view key, const Data& value) {
        changes.Member(Format(path, own.curgroupid, player) + std::string(key)) = value;
    };
    if (!hasGroup) own.curgroupid = PickNewGroup(heroes);
    own.score = milliseconds;
    own.heroesCode = code;
    GameTools::ExpectPrizeFrom(GameTools::tourSeasonInfo->seasonEndDate);

    constexpr std::string_view kUser = "Tournament/Users/{1}", kMember = "Tournament/Curseasongroups/{0}/{1}";
    if (isFirst) {
        TourUsers_UserData record;
        record.curgroupid = own.curgroupid;
        record.heroes = code;
        record.name = own.name;
        // Seasons before this one count as settled: who joins in season 5 starts with 4.
        record.recFriendReward = record.recSeasonReward = season - 1;
        record.score = milliseconds;
        record.country = own.countryCode;
        change(kUser, "", ToData(record));
    } else {
        // Only these members are written, so that the league and the prizes already taken stay as
        // the cloud has them.
        if (!hasGroup) change(kUser, "/curgroupid", own.curgroupid);
        change(kUser, "/score", milliseconds);
        change(kUser, "/heroes", code);
    }
    change(kMember, "/heroes", code);
    change(kMember, "/score", milliseconds);
    if (!own.name.empty()) change(kMember, "/name", own.name);
    change(kMember, "/country", own.countryCode);
    const std::string socialId =
        Services().UserProfile().IsLoggedIn_Facebook() ? Services().UserProfile().GetUidOfUser() : "";
    if (IsCloudKey(socialId)) change("Tournament/FBToUid/", socialId, player);

    Data result = Data::Record();
    result.Member("season") = season;
    result.Member("player") = player;
    result.Member("score") = milliseconds;
    result.Member("changes") = std::move(changes);
    // Stored before it is sent, so that a lost connection or a closed game doesn't lose it.
    KeyValueStore::SetText(kUnsent, result.ToJson());
    state = State::Failed;  // as long as nobody can be reached
    SendAgain();
}

}  // namespace varnholt::TournamentResult
