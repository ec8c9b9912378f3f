/*
 * Decides which special pack the player is offered and how long the offer still runs. Each pack
 * has a record of whether it was bought or has expired, and the queries walk the packs in the
 * order of kPacks. What a pack demands comes from the sheet of sale bundles, while the stores of
 * heroes and maps tell whether the player lacks its hero and has come far enough.
 */
#include "save/SaleBundle.h"

#include <charconv>
#include <ctime>
#include <stdexcept>

#include "app/Products.h"
#include "app/Sheets.h"
#include "save/CloudRecords.h"
#include "save/Heroes.h"
#include "save/Maps.h"

namespace varnholt {

constexpr auto& kPacks = MarketingConfig::productIDSpecialPack;

void ReadWriteDataSaleBundle::Mend() {
    // A new player's list is empty and is filled here; a record that exists keeps its flags.
    for (const std::string_view pack : kPacks)
        if (!GetSerializeBundleItem(pack)) data.listSpecialBundleData.push_back({std::string(pack)});
}

// A stored moment is a number: its ticks and, in the two bits above, whose they are. We write those of the
// clock on the wall (0); from 2 on they are ours as Greenwich counts them.
static DateTime FromStored(std::uint64_t number) {
    constexpr int kKindShift = 62;
    const DateTime time(std::int64_t(number & ((1ull << kKindShift) - 1)));
    if (number >> kKindShift < 2) return time;
    const std::time_t seconds = (time - DateTime(1970, 1, 1)).ticks / TimeSpan::kSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset is the one in force at that moment, summer time included: with 7200 seconds,
    // 10:00 becomes 12:00.
    return time + TimeSpan{local.tm_gmtoff * TimeSpan::kSecond};
}

void ReadWriteDataSaleBundle::SetLastTimePlay() {
    data.lastTimePlayed = std::to_string(DateTime::Now().ticks);
    SaveAll();
}
DateTime ReadWriteDataSaleBundle::GetLastTimePlay() {
    const std::string text = Reloaded().lastTimePlayed.value_or("0");
    std::int64_t number = 0;  // as a signed one, in which a local time is negative
    std::from_chars(text.data(), text.data() + text.size(), number);
    return FromStored(std::uint64_t(number));
}

static const SaleBundleConfigData& BundleOf(std::string_view bundleID) {
    if (const SaleBundleConfigData* bundle = StoreBundleData::GetDataSaleBundle(bundleID)) return *bundle;
    throw std::runtime_error("the sheet of sale bundles has no " + std::string(bundleID));
}

TimeSpan ReadWriteDataSaleBundle::getCountdownTime(std::string_view bundleID) {
    const TimeSpan whole{BundleOf(bundleID).timecountdown * 3600 * TimeSpan::kSecond};
    const TimeSpan passed = DateTime::Now() - GetLastTimePlay();
    // Of 24 hours with 5 passed, 19 are left; with 30 passed the answer is zero. The count begins
    // at the last SetLastTimePlay, which quitting calls too.
    return std::max(TimeSpan{whole.ticks - passed.ticks}, TimeSpan{0});
}

std::optional<SerializeBundleItem> ReadWriteDataSaleBundle::GetSerializeBundleItem(
    std::string_view bundleID) const {
    // If several records share a name, the last one answers; Set marks them all and so reaches
    // that one, too.
    std::optional<SerializeBundleItem> found;
    for (const SerializeBundleItem& item : data.listSpecialBundleData)
        if (item.bundleID == bundleID) found = item;
    return found;
}

bool ReadWriteDataSaleBundle::IsOver(std::string_view bundleID) const {
    const auto pack = GetSerializeBundleItem(bundleID);
    // Takes names from kPacks only: Mend gives each of them the record that is presupposed here.
    return pack->isBought || pack->isExpired;
}

int ReadWriteDataSaleBundle::GetCurrentSpecialPackIndex() const {
    for (size_t i = 0; i < kPacks.size(); ++i)
        if (!IsOver(kPacks[i])) return int(i);
    return -1;
}
// Who is here already holds up nobody else.
int ReadWriteDataSaleBundle::GetCurrentAvailableSpeciakPackIndex() {
    Load();
    // The first pack that is not over and whose hero is lacking decides alone: if it still waits
    // for a map, the answer is -1, even if a later one could be offered.
    for (size_t i = 0; i < kPacks.size(); ++i)
        if (!IsOver(kPacks[i]) && !ReadWriteDataHero::Instance().IsHeroOwned(BundleOf(kPacks[i]).heroid))
            return IsSpecialPackAvailable(int(i)) ? int(i) : -1;
    return -1;
}

bool ReadWriteDataSaleBundle::IsSpecialPackAvailable(int index) {
    const std::string_view pack = kPacks.at(size_t(index));
    const SaleBundleConfigData& bundle = BundleOf(pack);
    // A condition of 5 is met once map 6 is unlocked, not yet at 5. Starter packs don't depend on
    // it.
    const bool isReached = bundle.condition < ReadWriteDataMap::Instance().GetMapIDUnlocked();
    return !IsOver(pack) && !ReadWriteDataHero::Instance().IsHeroOwned(bundle.heroid) &&
           (bundle.bundletype == "Starter" || (bundle.bundletype == "TimeLimited" && isReached));
}

bool ReadWriteDataSaleBundle::GetSpecialPackExpireStatus(std::string_view bundleID) {
    Load();
    const auto pack = GetSerializeBundleItem(bundleID);
    return pack && pack->isExpired;
}
bool ReadWriteDataSaleBundle::GetSpecialPackBuyStatus(std::string_view bundleID) {
    Load();
    const auto pack = GetSerializeBundleItem(bundleID);
    return pack && pack->isBought;
}
void ReadWriteDataSaleBundle::Set(std::string_view bundleID, bool SerializeBundleItem::*flag) {
    for (SerializeBundleItem& item : data.listSpecialBundleData)
        if (item.bundleID == bundleID) item.*flag = true;
    SaveAll();
}

void ReadWriteDataSaleBundle::RestoreDataFromCloud(const UserData_SaleBundle& restoredData) {
    data.listSpecialBundleData.clear();
    // Flags are matched by position, so a new order of kPacks would hand them to other packs.
    // Surplus entries are dropped, and packs the backup lacks get fresh records from Mend.
    for (size_t i = 0; i < std::min(kPacks.size(), restoredData.ListSaleBundleData.size()); ++i) {
        const UserData_SaleBundle_Unique& pack = restoredData.ListSaleBundleData[i];  // its place counts
        data.listSpecialBundleData.push_back({std::string(kPacks[i]), pack.isExpired, pack.isBought});
    }
    SaveRestored();
}

}  // namespace varnholt
