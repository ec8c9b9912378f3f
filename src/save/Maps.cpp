/*
 * Keeps the progress through the campaign in one store and the unlocked themes in another. For
 * maps, a battle's result goes through the small operations into the record of that map, mostly by
 * way of Change, which also saves. The id of the newest open map is kept apart from the stars and
 * moves on one map at a time. For themes, the saved list says what is open, while a table read at
 * creation gives the conditions and their descriptions. Test settings can open all maps or themes
 * in the answers without writing that to the record.
 */
#include "save/Maps.h"

#include <algorithm>

#include "app/Config.h"
#include "app/MiddleDelivery.h"
#include "app/TestConfig.h"
#include "runtime/base/Random.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/CloudRecords.h"

namespace varnholt {

MapSerializeData ReadWriteDataMap::NewPlayer() const {
    MapSerializeData record;
    // Naming the entry is enough to create it with default values.
    for (int id = 0; id <= mapIDMax; ++id) record.listMapsData[id];
    return record;
}

void ReadWriteDataMap::Mend() {
    // One past the last map is allowed: it means that the last map has been won as well, and
    // NextMap relies on it.
    data.mapIDUnlocked = std::clamp(data.mapIDUnlocked, 0, currentMapIDMax + 1);
    data.lastMapIDPlayed = std::clamp(data.lastMapIDPlayed, 0, currentMapIDMax);
    data.lastMapModeChoose = std::clamp(data.lastMapModeChoose, 0, modeResultMax);
    for (auto& [id, map] : data.listMapsData) {
        map.starEarned = std::clamp(map.starEarned, 0, 3);
        map.modePassed = std::clamp(map.modePassed, 0, modeResultMax);
        for (int* count : {&map.playCount, &map.playCount_victory, &map.playCount_defeat})
            *count = std::clamp(*count, 0, kMost);
    }
}

void ReadWriteDataMap::OnCreate() {
    SaveStore::OnCreate();
    // Has to run before the missing maps are added below, because it recognizes an old record by
    // its having no more than twelve maps.
    UpdateDataVersionFrom105To106();
    // A map without a record would never keep its stars.
    const size_t known = data.listMapsData.Size();
    for (int id = 0; id <= currentMapIDMax; ++id) data.listMapsData[id];
    // Writes only if the loop has added something.
    if (data.listMapsData.Size() != known) SaveAll();
}

// The campaign had twelve maps once. Whoever played it then finds the new ones open.
void ReadWriteDataMap::UpdateDataVersionFrom105To106() {
    constexpr std::string_view kDone = "UpdateDataVersionFrom105To106";
    constexpr int kMapsOnce = 12;
    if (KeyValueStore::GetInt(kDone) != 0 || data.listMapsData.Size() > kMapsOnce) return;
    data.mapIDUnlocked = kMapsOnce;
    for (int id = kMapsOnce; id <= currentMapIDMax; ++id) data.listMapsData[id] = {};
    SaveAll();
    // Marked after saving: if the game stops in between, the update is tried again and not
    // skipped.
    KeyValueStore::SetInt(kDone, 1);
}

MapData ReadWriteDataMap::GetMapDataByID(int mapID) const {
    const MapData* map = data.listMapsData.Find(mapID);
    // An unknown map gives default values and isn't added to the record.
    return map ? *map : MapData();
}

void ReadWriteDataMap::Change(int mapID, int MapData::*value, int to) {
    // The member pointer chooses which number of the map is set. A map without a record is left
    // out, though the file is still saved.
    if (MapData* map = data.listMapsData.Find(mapID)) map->*value = to;
    SaveAll();
}

void ReadWriteDataMap::IncreaseMapPlaycount(int mapID) {
    Change(mapID, &MapData::playCount, GetCurrentPlayCount(mapID) + 1);
}
void ReadWriteDataMap::IncreaseMapPlaycount(int mapID, BattleStatus status) {
    // Any other status leaves both counts as they are.
    if (status == BattleStatus::Victory)
        Change(mapID, &MapData::playCount_victory, GetCurrentPlayCount_Victory(mapID) + 1);
    if (status == BattleStatus::Defeat)
        Change(mapID, &MapData::playCount_defeat, GetCurrentPlayCount_Defeat(mapID) + 1);
}

int ReadWriteDataMap::GetTotalStarEarned() const {
    int stars = 0;
    for (int id = 0; id <= currentMapIDMax; ++id) stars += GetStarEarnedByMap(id);
    return stars;
}
void ReadWriteDataMap::SaveStarEarned(int mapID, int starEarned) {
    // Keeps the best result: after three stars, a later win with two changes nothing.
    if (starEarned > GetStarEarnedByMap(mapID)) Change(mapID, &MapData::starEarned, starEarned);
}

int ReadWriteDataMap::GetMapIDPassed() const {
    // Searches down from the last map, so gaps below don't matter: stars of 3, 0, 1, 0 give map 2.
    // Without any stars the result is -1.
    int id = currentMapIDMax;
    while (id >= 0 && GetStarEarnedByMap(id) < 1) --id;
    return id;
}
int ReadWriteDataMap::GetMapIDUnlocked() const {
    return TestConfig::Get("TESTunlockAllMap") > 0 ? currentMapIDMax : data.mapIDUnlocked;
}
void ReadWriteDataMap::IncreaseMapIdUnlock(int currentMapID) {
    // Only the newest open map opens another one. With 5 unlocked, winning map 3 again changes
    // nothing, and winning map 5 makes it 6.
    if (currentMapID != GetMapIDUnlocked()) return;
    data.mapIDUnlocked = currentMapID + 1;
    SaveAll();
}

int ReadWriteDataMap::NextMap() const {
    const int next = GetMapIDUnlocked();
    // When the campaign is finished there is no next map, so a random one is taken.
    return next <= currentMapIDMax ? next : Random::ForLooks(0, GetTotalMap());
}

void ReadWriteDataMap::SaveLastMapPlayed(int mapIDPlayed) {
    data.lastMapIDPlayed = mapIDPlayed;
    SaveAll();
}
void ReadWriteDataMap::SaveLastMapModeChoose(int mapModeChoose) {
    data.lastMapModeChoose = mapModeChoose;
    SaveAll();
}

void ReadWriteDataMap::SaveMapModeResult(int mapID, int result) {
    Change(mapID, &MapData::modePassed, result);
}
void ReadWriteDataMap::IncreaseModeResult(int mapID) {
    // One is added because the levels count from 0: winning at level 0 is stored as 1 and so beats
    // a record of 0. A lower result than the stored one is ignored.
    const int result = int(MiddleDelivery::Instance().BattleLevel) + 1;
    if (GetMapModeResult(mapID) < result) SaveMapModeResult(mapID, std::clamp(result, 0, modeResultMax));
}

void ReadWriteDataMap::RestoreDataFromCloud(const UserData_Map& restoredData) {
    data.mapIDUnlocked = restoredData.mapIDUnlocked;
    data.lastMapIDPlayed = restoredData.lastMapIDPlayed;
    data.lastMapModeChoose = restoredData.lastMapModeChoose;
    // Replaces the records of the maps that the backup names; other maps keep theirs, and ids out
    // of range are skipped.
    for (const UserData_Map_Unique& map : restoredData.listDataMap)
        if (map.mapID >= 0 && map.mapID <= mapIDMax)
            data.listMapsData[map.mapID] = {.playCount = map.playCount,
                                            .starEarned = map.starEarned,
                                            .modePassed = map.modePassed,
                                            .playCount_victory = map.playCount_victory,
                                            .playCount_defeat = map.playCount_defeat};
    SaveRestored();
}

static bool AreAllThemesOpen() { return TestConfig::Get("TESTunlockAllTheme") > 0; }

void ReadWriteDataTheme::Mend() {
    // Wrong ids are removed before the check for an empty list, so a list of nothing but wrong ids
    // ends up with theme 0. GetThemeIDUnlocked needs at least one entry, as it takes the last.
    std::erase_if(data.listThemeIDUnlocked, [](int id) { return id < 0 || id > themeIDMax; });
    if (data.listThemeIDUnlocked.empty()) data.listThemeIDUnlocked = {0};
    data.lastThemeIDPlayed = std::clamp(data.lastThemeIDPlayed, 0, themeIDMax);
}

void ReadWriteDataTheme::OnCreate() {
    SaveStore::OnCreate();
    ReadParameterUnlockTheme();
}

// Ties the column names of the table to the fields. A name here has to match the heading in the
// table.
const Columns<ConditionParameter> ConditionParameter::kColumns = {
    {"id", &ConditionParameter::id},
    {"condition_type", &ConditionParameter::conditionType},
    {"is_enable_theme_1", &ConditionParameter::isEnable_theme1},
    {"condition_theme_1", &ConditionParameter::condition_theme1},
    {"description_theme1", &ConditionParameter::description_theme1},
    {"is_enable_theme_2", &ConditionParameter::isEnable_theme2},
    {"condition_theme_2", &ConditionParameter::condition_theme2},
    {"description_theme2", &ConditionParameter::description_theme2}};

void ReadWriteDataTheme::ReadParameterUnlockTheme() {
    // Without this, reading again would append the rows a second time. The table is chosen by
    // language, since it holds descriptions.
    conditionParameters.clear();
    ReadTable<ConditionParameter>(
        "Parameters/Conditions/theme_unlock_parameter_" + Config::Instance().LanguageID(),
        [this](ConditionParameter row) { conditionParameters.push_back(std::move(row)); });
}

void ReadWriteDataTheme::SaveThemeUnlockData(int themeIDUnlocked) {
    std::vector<int>& unlocked = data.listThemeIDUnlocked;
    // Kept free of duplicates and in the order of unlocking, so the last entry is the theme opened
    // most recently, not necessarily the one with the highest id.
    if (std::ranges::find(unlocked, themeIDUnlocked) == unlocked.end()) unlocked.push_back(themeIDUnlocked);
    SaveAll();
}
int ReadWriteDataTheme::GetThemeIDUnlocked() const {
    return AreAllThemesOpen() ? themeIDMax : data.listThemeIDUnlocked.back();
}
bool ReadWriteDataTheme::IsNextThemeUnlock(int themeID) const {
    const std::vector<int>& unlocked = data.listThemeIDUnlocked;
    return AreAllThemesOpen() || std::ranges::find(unlocked, themeID + 1) != unlocked.end();
}
void ReadWriteDataTheme::SaveLastThemePlayed(int themeID) {
    data.lastThemeIDPlayed = themeID;
    SaveAll();
}

Dictionary<int, std::string> ReadWriteDataTheme::GetListCondition(int themeID) const {
    // Stays empty for themes other than 1 and 2, which are the ones with columns in the table. A
    // condition counts if its enable column is exactly 1.
    Dictionary<int, std::string> conditions;
    for (const ConditionParameter& row : conditionParameters) {
        if (themeID == 1 && row.isEnable_theme1 == 1) conditions[row.id] = row.condition_theme1;
        if (themeID == 2 && row.isEnable_theme2 == 1) conditions[row.id] = row.condition_theme2;
    }
    return conditions;
}
std::string ReadWriteDataTheme::GetDescription(int conditionType, int themeID) const {
    if (themeID != 1 && themeID != 2) return "";
    // The type is used as the position of the row, counted from 0, and one past the end throws.
    const ConditionParameter& row = conditionParameters.at(size_t(conditionType));
    return themeID == 1 ? row.description_theme1 : row.description_theme2;
}

void ReadWriteDataTheme::RestoreDataFromCloud(const UserData_Theme& restoredData) {
    data.lastThemeIDPlayed = restoredData.lastThemeIDPlayed;
    // The list is replaced as a whole, so themes that the backup doesn't have are closed again.
    data.listThemeIDUnlocked = restoredData.listThemeIDUnlocked;
    SaveRestored();
}

}  // namespace varnholt
