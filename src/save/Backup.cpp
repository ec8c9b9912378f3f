/*
 * Copies the player's progress out of the save stores into one record, turns that record into
 * named data nodes and back, and writes it into the stores again. Collect leads to ToNodes on the
 * way out; Restore runs FromNodes and then DispatchToAllDataWriter on the way in. Each part of the
 * record can be unset, and an unset part is neither written as a node nor given to a store.
 * EachNode is the one table of node names that both directions share, so they cannot drift apart.
 */
#include "save/Backup.h"

#include <algorithm>

#include "app/Products.h"
#include "app/StaticMethod.h"
#include "app/Tournament.h"
#include "runtime/base/Log.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/SaleBundle.h"
#include "save/UserProfile.h"

namespace varnholt {

using namespace runtime;

namespace {

// Calls `with` for the member of each node, with the node's name and what it is called in the log.
template <class Deliver, class With>
void EachNode(Deliver& data, With with) {
    // The first name is the key under which a node is written and looked up. If one is changed,
    // nodes saved under the old name are passed over without an error. A new kind of progress
    // needs a line here as well as one in Collect and one in DispatchToAllDataWriter.
    with("userdata_hero", "hero", data.userData_Hero);
    with("userdata_globalupgrade", "global upgrade", data.userData_GlobalUpgrade);
    with("userdata_map", "map", data.userData_Map);
    with("userdata_theme", "theme", data.userData_Theme);
    with("userdata_userprofile", "user profile", data.userData_UserProfile);
    with("userdata_powerupitem", "powerup item", data.userData_PowerupItem);
    with("userdata_tutorial", "tutorial", data.userData_Tutorial);
    with("userdata_dailytrial", "daily trial item", data.userData_DailyTrial);
    with("userdata_offer", "offer", data.userData_Offer);
    with("userdata_freeresources", "free resouces", data.userData_FreeResources);
    with("userdata_salebundle", "sale bundle", data.userData_SaleBundle);
    with("userdata_dailyreward", "daily reward", data.userData_DailyReward);
}

// --- from the stores ----------------------------------------------------------------------------------------

// Most getters of these two answer for the battle or for developers, too. What counts is what is stored.
UserData_Hero SavedHeroes() {
    UserData_Hero record;
    const HeroSerializeData& stored = ReadWriteDataHero::Instance().Data();
    for (const int id : stored.listHeroOwned) {
        // An owned hero without stored data is still recorded, with the values of a fresh
        // HeroData. Heroes that have data but are not owned are left out.
        const HeroData hero = stored.listHeroesData.Find(id) ? *stored.listHeroesData.Find(id) : HeroData();
        record.listHeroData.push_back({.id = id,
                                       .level = hero.level,
                                       .exp = hero.totalExp,
                                       .isOwned = true,
                                       .ownedPet = hero.havePet,
                                       .skillUpgraded = {hero.skillPoints.begin(), hero.skillPoints.end()}});
    }
    return record;
}

UserData_Map Maps() {
    const ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    const MapSerializeData& stored = maps.Data();
    // The list of maps starts empty and is filled below.
    UserData_Map record{stored.mapIDUnlocked, stored.lastMapIDPlayed, stored.lastMapModeChoose, {}};
    // Runs up to and including the highest unlocked map: with mapIDUnlocked at 3 there are four
    // entries, 0 to 3. Maps beyond it are not recorded.
    for (int id = 0; id <= stored.mapIDUnlocked; ++id) {
        const MapData map = maps.GetMapDataByID(id);
        record.listDataMap.push_back({.mapID = id,
                                      .starEarned = map.starEarned,
                                      .playCount = map.playCount,
                                      .playCount_victory = map.playCount_victory,
                                      .playCount_defeat = map.playCount_defeat,
                                      .modePassed = map.modePassed});
    }
    return record;
}

UserData_Theme Themes() {
    const ThemeSerializeData& stored = ReadWriteDataTheme::Instance().Data();
    // Theme 0 is put in whatever the store says, and the loop therefore begins at 1. A stored list
    // of 2, 1, 2 becomes 0, 1, 2: in order, without duplicates and without ids above the maximum.
    UserData_Theme record{stored.lastThemeIDPlayed, {0}};
    for (int id = 1; id <= ReadWriteDataTheme::themeIDMax; ++id)
        if (std::ranges::count(stored.listThemeIDUnlocked, id)) record.listThemeIDUnlocked.push_back(id);
    return record;
}

UserData_GlobalUpgrade Upgrades() {
    UserData_GlobalUpgrade record;
    // The index of the tower is saved along with its level, so an entry can be read without
    // relying on its position.
    for (int tower = 0; tower < 4; ++tower)
        record.listUpgradedTower.push_back(
            {tower, ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(tower)});
    return record;
}

UserData_UserProfile Profile() {
    ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
    // The gems come from the currency store but travel in the profile's record.
    // DispatchToAllDataWriter hands this record to both stores for that reason.
    return {.userID = profile.GetUserID(),
            .userName = profile.Data().userName,
            .renameCount = profile.GetRenameCount(),
            .renameItemQuantity = profile.GetRenameItemQuantity(),
            .rank = "empty",
            .league = profile.GetLeagueValue(),
            .countryCode = profile.GetUserRegionCode(),
            .totalGem = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(),
            .lastTimeBackup = profile.GetLastTimeBackup()};
}

UserData_PowerupItem Items() {
    UserData_PowerupItem record;
    // Each item is recorded, also one of which the player has none, so a quantity of 0 is part of
    // the backup, too.
    for (int item = 0; item < ReadWriteDataPowerUpItem::totalPowerupItem; ++item)
        record.listDataPowerupItems.push_back(
            {item, ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item)});
    return record;
}

template <class Ask>
Flags FlagsOf(const Keys& keys, Ask isSet) {
    Flags flags;
    // Every key gets an entry, whether it is set or not. The record thus tells "not done" apart
    // from a key that was unknown when the backup was made.
    for (const std::string& key : keys) flags[key] = isSet(key);
    return flags;
}

UserData_DailyTrial Trials() {
    ReadWriteDataDailyTrial& trials = ReadWriteDataDailyTrial::Instance();
    UserData_DailyTrial record;
    // Both minDay and maxDay are included.
    for (int day = trials.minDay; day <= trials.maxDay; ++day)
        record.listDataDailyTrial.push_back({day, trials.GetDoneMissionTier(day), trials.GetPlayCount(day)});
    record.currentDay = trials.GetCurrentDayIndex();
    return record;
}

UserData_FreeResources FreeResources() {
    ReadWriteDataFreeResources& store = ReadWriteDataFreeResources::Instance();
    // Two values need more than a plain getter: the gift codes are asked for by the id of this
    // device, and the paid entry comes from GameTools and not from this store.
    return {.isUserGetRewardLoggedInFacebook = store.IsUserGetReward_LogInFacebook(),
            .isUserGetRewardLikeFanpage = store.IsUserGetReward_LikeFanpage(),
            .isUserGetRewardJoinGroup = store.IsUserGetReward_JoinGroup(),
            .currentSharePerDay = store.GetCurrentSharePerDay(),
            .currentWatchAdsPerDay = store.GetCurrentWatchAdsPerDay(),
            .currentGemCollectedByInvite = store.GetCurrentGemCollectedByInvite(),
            .usedGiftCodes = store.GetUsedGiftCodes(StaticMethod::GetDeviceUniqueID()),
            .hasPaidTourEntry = GameTools::HasPaidTourEntry()};
}

UserData_SaleBundle Packs() {
    ReadWriteDataSaleBundle& store = ReadWriteDataSaleBundle::Instance();
    UserData_SaleBundle record;
    // Goes by the configured list of packs, so a pack taken off that list no longer gets into new
    // backups.
    for (const std::string_view pack : MarketingConfig::productIDSpecialPack)
        record.ListSaleBundleData.push_back(
            {std::string(pack), store.GetSpecialPackExpireStatus(pack), store.GetSpecialPackBuyStatus(pack)});
    return record;
}

UserData_DailyReward DailyRewards() {
    ReadWriteDataDailyReward& store = ReadWriteDataDailyReward::Instance();
    // The current day comes first; the list beside it is filled below with one entry per day, both
    // ends included.
    UserData_DailyReward record{store.GetCurrentDay(), {}};
    for (int day = store.minDay; day <= store.maxDay; ++day)
        record.listDailyRewardData.push_back({day, store.IsReceivedReward(day), store.IsReceivedBonus(day)});
    return record;
}

}  // namespace

DataRestoreDeliver Backup::Collect() {
    ReadWriteDataTutorial& lessons = ReadWriteDataTutorial::Instance();
    ReadWriteDataOffers& offers = ReadWriteDataOffers::Instance();
    // All parts are unset at first. Each of the twelve is assigned below, so a collected record
    // leads to a full set of nodes, even for a player who has just begun.
    DataRestoreDeliver data;
    data.userData_Hero = SavedHeroes();
    data.userData_GlobalUpgrade = Upgrades();
    data.userData_Map = Maps();
    data.userData_Theme = Themes();
    data.userData_PowerupItem = Items();
    data.userData_UserProfile = Profile();
    // The key list and the getter belong to the same store; the lambda refers to it only while
    // FlagsOf runs.
    data.userData_Tutorial = {FlagsOf(
        lessons.AllTutorialKeys, [&](const std::string& key) { return lessons.GetTutorialStatus(key); })};
    data.userData_DailyTrial = Trials();
    data.userData_Offer = {
        FlagsOf(offers.AllOfferKeys, [&](const std::string& key) { return offers.IsOfferProcessed(key); })};
    data.userData_FreeResources = FreeResources();
    data.userData_SaleBundle = Packs();
    data.userData_DailyReward = DailyRewards();
    return data;
}

// --- as nodes -----------------------------------------------------------------------------------------------

Data Backup::ToNodes(const DataRestoreDeliver& records) {
    Data nodes = Data::Record();
    EachNode(records, [&](std::string_view node, std::string_view, const auto& record) {
        // An unset part gets no node at all, which FromNodes reads back as unset.
        if (record) nodes.Member(node) = ToData(*record);
    });
    return nodes;
}

DataRestoreDeliver Backup::FromNodes(const Data& nodes) {
    DataRestoreDeliver records;
    std::string fault;
    bool isEmpty = true;
    EachNode(records, [&](std::string_view node, std::string_view name, auto& record) {
        const Data* found = nodes.Find(node);
        // A missing node is no fault: its part stays unset, and the store concerned keeps what it
        // has.
        if (!found || found->IsNone()) return;
        // Set before the node is read, so a backup whose only node is broken is reported as broken
        // and not as empty.
        isEmpty = false;
        try {
            // The type to read is taken from the member itself, so EachNode needs no list of
            // types.
            record = FromData<typename std::decay_t<decltype(record)>::value_type>(*found, node);
        } catch (const DataError& error) {
            // Reading goes on after a fault so that each broken node gets its line in the log.
            // With the hero and map nodes broken there are two lines, and the error thrown at the
            // end carries the text of the later one, the map.
            fault = error.what();
            Log::Error("Restore data " + std::string(name) + " failed! " + fault);
        }
    });
    if (isEmpty) throw DataError("there is no progress in what the cloud holds");
    // One broken node refuses the whole backup. The caller gets either a record in which each node
    // found was readable, or an exception.
    if (!fault.empty()) throw DataError(fault);
    return records;
}

// --- into the stores ----------------------------------------------------------------------------------------

void DataRestoreDeliver::DispatchToAllDataWriter(const DataRestoreDeliver& data) {
    // Takes any store with a RestoreDataFromCloud for the record in question. A store whose part
    // is unset is not touched.
    const auto give = [](auto& store, const auto& record) {
        if (record) store.RestoreDataFromCloud(*record);
    };
    give(ReadWriteDataHero::Instance(), data.userData_Hero);
    give(ReadWriteDataGlobalUpgrade::Instance(), data.userData_GlobalUpgrade);
    give(ReadWriteDataMap::Instance(), data.userData_Map);
    give(ReadWriteDataTheme::Instance(), data.userData_Theme);
    give(ReadWriteDataPowerUpItem::Instance(), data.userData_PowerupItem);
    give(ReadWriteDataUserProfile::Instance(), data.userData_UserProfile);
    // The same record as in the line above, here for the gems that Profile put into it.
    give(ReadWriteDataPlayerCurrency::Instance(), data.userData_UserProfile);
    give(ReadWriteDataTutorial::Instance(), data.userData_Tutorial);
    give(ReadWriteDataDailyTrial::Instance(), data.userData_DailyTrial);
    give(ReadWriteDataOffers::Instance(), data.userData_Offer);
    give(ReadWriteDataFreeResources::Instance(), data.userData_FreeResources);
    give(ReadWriteDataSaleBundle::Instance(), data.userData_SaleBundle);
    give(ReadWriteDataDailyReward::Instance(), data.userData_DailyReward);
}

void Backup::Restore(const Data& nodes, bool heroesCostGems) {
    // Everything is read before anything is written: if this throws, the stores are as they were.
    const DataRestoreDeliver records = FromNodes(nodes);
    // The heroes are forgotten only if the backup brings others in their place; without a hero
    // node the player would be left with none. It has to happen before the dispatch, or it would
    // wipe out what was just restored.
    if (heroesCostGems && records.userData_Hero) ReadWriteDataHero::Instance().ForgetAll();
    DataRestoreDeliver::DispatchToAllDataWriter(records);
    // Comes last, when the restored records are already in their stores.
    ReadWriteDataHeroPrepare::Instance().LeaveOutStrangers();
}

}  // namespace varnholt
