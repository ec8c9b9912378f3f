// How far the player is in the campaign: its maps, and the themes that group them.
#pragma once

#include "app/ModeManager.h"
#include "app/Table.h"
#include "save/SaveStore.h"

namespace varnholt {

struct UserData_Map;
struct UserData_Theme;

struct MapData {
    int playCount = 0;   // victories, as is playCount_victory
    int starEarned = 0;  // the best, 0 to 3
    int modePassed = 0;  // the highest difficulty won: 0 none, 1 easy, 2 normal, 3 hard
    int playCount_victory = 0, playCount_defeat = 0;
    STREAMED("Data.MapData", playCount, starEarned, modePassed, playCount_victory, playCount_defeat)
};

struct MapSerializeData {
    int mapIDUnlocked = 0;  // the newest one that is open; 18 after the last map was won
    int lastMapIDPlayed = 0;
    int lastMapModeChoose = 0;
    Dictionary<int, MapData> listMapsData;
    STREAMED("Data.MapSerializeData", mapIDUnlocked, lastMapIDPlayed, lastMapModeChoose, listMapsData)
};

// A map without a record answers as one never played, and keeps nothing.
class ReadWriteDataMap : public SaveStore<ReadWriteDataMap, MapSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/mapInfor.dat";
    static constexpr int mapIDMax = 100;        // maps with a record
    static constexpr int currentMapIDMax = 17;  // maps of the campaign
    static constexpr int modeResultMax = 3;

    MapData GetMapDataByID(int mapID) const;
    int GetCurrentPlayCount(int mapID) const { return GetMapDataByID(mapID).playCount; }
    int GetCurrentPlayCount_Victory(int mapID) const { return GetMapDataByID(mapID).playCount_victory; }
    int GetCurrentPlayCount_Defeat(int mapID) const { return GetMapDataByID(mapID).playCount_defeat; }
    bool IsFirstVictory(int mapID) const { return GetCurrentPlayCount(mapID) <= 1; }  // once it is counted
    void IncreaseMapPlaycount(int mapID);
    void IncreaseMapPlaycount(int mapID, BattleStatus status);

    int GetStarEarnedByMap(int mapID) const { return GetMapDataByID(mapID).starEarned; }
    int GetTotalStarEarned() const;
    void SaveStarEarned(int mapID, int starEarned);  // if they are more than before

    int GetMapIDPassed() const;  // the highest with a star; -1: none
    int GetMapIDUnlocked() const;
    bool IsMapUnlocked(int mapID) const { return mapID == GetMapIDUnlocked(); }
    void IncreaseMapIdUnlock(int currentMapID);  // after a victory there
    int NextMap() const;                         // to be played; once all are won, any
    int GetTotalMap() const { return currentMapIDMax + 1; }

    int GetLastMapIDPlayed() const { return data.lastMapIDPlayed; }
    void SaveLastMapPlayed(int mapIDPlayed);
    int GetLastMapModeChoose() const { return data.lastMapModeChoose; }
    void SaveLastMapModeChoose(int mapModeChoose);

    int GetMapModeResult(int mapID) const { return GetMapDataByID(mapID).modePassed; }
    void SaveMapModeResult(int mapID, int result);
    void IncreaseModeResult(int mapID);  // after a victory in the difficulty that MiddleDelivery holds

    void UpdateDataVersionFrom105To106();

    // Maps that the backup doesn't name stay as they are.
    void RestoreDataFromCloud(const UserData_Map& restoredData);

protected:
    void OnCreate() override;

private:
    MapSerializeData NewPlayer() const override;
    void Mend() override;
    void Change(int mapID, int MapData::*value, int to);
};

struct ThemeSerializeData {
    std::vector<int> listThemeIDUnlocked;  // in the order in which they were
    int lastThemeIDPlayed = 0;
    std::optional<Dictionary<int, int>> listStatueData;  // never filled
    STREAMED("Data.ThemeSerializeData", listThemeIDUnlocked, lastThemeIDPlayed, listStatueData)
};

// One row of the table of what unlocks themes 1 and 2.
struct ConditionParameter {
    int id = 0;
    std::string conditionType;
    int isEnable_theme1 = 0;  // 1: it applies there
    std::string condition_theme1, description_theme1;
    int isEnable_theme2 = 0;
    std::string condition_theme2, description_theme2;

    static const Columns<ConditionParameter> kColumns;
};

class ReadWriteDataTheme : public SaveStore<ReadWriteDataTheme, ThemeSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/themeInfor.dat";
    static constexpr int themeIDMax = 2;

    void SaveThemeUnlockData(int themeIDUnlocked);
    int GetThemeIDUnlocked() const;  // the latest, not the highest
    bool IsNextThemeUnlock(int themeID) const;
    bool IsReachMaxTheme(int themeID) const { return themeID == themeIDMax; }
    int GetTotalTheme() const { return themeIDMax + 1; }
    int GetLastThemeIDPlayed() const { return data.lastThemeIDPlayed; }
    void SaveLastThemePlayed(int themeID);

    // What must be reached for theme 1 or 2, by the condition's id, and its text.
    Dictionary<int, std::string> GetListCondition(int themeID) const;
    std::string GetDescription(int conditionType, int themeID) const;
    void ReadParameterUnlockTheme();  // again after a change of language

    void RestoreDataFromCloud(const UserData_Theme& restoredData);

protected:
    void OnCreate() override;

private:
    ThemeSerializeData NewPlayer() const override { return {}; }
    void Mend() override;
    std::vector<ConditionParameter> conditionParameters;
};

}  // namespace varnholt
