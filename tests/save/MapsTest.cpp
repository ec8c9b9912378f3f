/*
 * Checks the stores of maps and themes: what opens next, which results are kept, and how old files
 * and backups are taken in. Results only rise during play, while a backup may lower them. Tests
 * that change something global, such as the battle level or the language, put it back, because it
 * outlives the stores. Where a file or a language must be read anew, they call Start and ask the
 * new instance.
 */
#include "save/Maps.h"

#include <gmock/gmock.h>

#include "app/Config.h"
#include "app/MiddleDelivery.h"
#include "Fixture.h"
#include "save/CloudRecords.h"

using namespace varnholt;

namespace {

class Maps : public ProgressTest {
protected:
    ~Maps() override { MiddleDelivery::Instance().BattleLevel = BattleLevel::Easy; }

    ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    ReadWriteDataTheme& themes = ReadWriteDataTheme::Instance();
};

}  // namespace

TEST_F(Maps, OpenOneAfterTheOther) {
    EXPECT_EQ(maps.GetMapIDUnlocked(), 0);
    EXPECT_EQ(maps.GetMapIDPassed(), -1);
    EXPECT_EQ(maps.Data().listMapsData.Size(), 101u);
    // Winning map 0 a second time opens nothing more.
    for (const auto& [won, unlocked] : {std::pair(0, 1), {0, 1}, {1, 2}}) {
        maps.IncreaseMapIdUnlock(won);
        EXPECT_EQ(maps.GetMapIDUnlocked(), unlocked);
    }
    KeyValueStore::SetInt("TESTunlockAllMap", 1);
    EXPECT_EQ(maps.GetMapIDUnlocked(), 2) << "in the player's game";
    // The switch set above counts only while this lives. It changes the answer, not the stored 2.
    const Developing developer;
    EXPECT_EQ(maps.GetMapIDUnlocked(), 17);
    EXPECT_EQ(maps.Data().mapIDUnlocked, 2);
}

TEST_F(Maps, KeepTheBestStarsAndTheHardestVictory) {
    for (const auto& [stars, best] : {std::pair(2, 2), {3, 3}, {1, 3}}) {
        maps.SaveStarEarned(0, stars);
        EXPECT_EQ(maps.GetStarEarnedByMap(0), best);
    }
    maps.SaveStarEarned(17, 1);
    EXPECT_EQ(maps.GetTotalStarEarned(), 4);
    // The highest map with stars counts, even though those between have none.
    EXPECT_EQ(maps.GetMapIDPassed(), 17);
    // A hard victory gives 3, and an easy one after it doesn't lower that.
    for (const auto& [level, result] :
         {std::pair(BattleLevel::Easy, 1), {BattleLevel::Hard, 3}, {BattleLevel::Easy, 3}}) {
        MiddleDelivery::Instance().BattleLevel = level;
        maps.IncreaseModeResult(4);
        EXPECT_EQ(maps.GetMapModeResult(4), result);
    }
}

TEST_F(Maps, CountWhatWasPlayed) {
    // Without a status a play is counted; victories and defeats have counts of their own, and
    // EndlessResult changes none of the three.
    maps.IncreaseMapPlaycount(3);
    maps.IncreaseMapPlaycount(3, BattleStatus::Victory);
    maps.IncreaseMapPlaycount(3, BattleStatus::Defeat);
    maps.IncreaseMapPlaycount(3, BattleStatus::Defeat);
    maps.IncreaseMapPlaycount(3, BattleStatus::EndlessResult);
    EXPECT_EQ(maps.GetCurrentPlayCount(3), 1);
    EXPECT_EQ(maps.GetCurrentPlayCount_Victory(3), 1);
    EXPECT_EQ(maps.GetCurrentPlayCount_Defeat(3), 2);
    // The records run from 0 to 100, so this is the first number behind them.
    maps.IncreaseMapPlaycount(101);
    EXPECT_EQ(maps.GetCurrentPlayCount(101), 0) << "it has no record";
}

TEST_F(Maps, PlayersOfTheFirstTwelveFindTheNewOnesOpen) {
    MapSerializeData old;
    for (int id = 0; id < 12; ++id) old.listMapsData[id].starEarned = 2;
    old.mapIDUnlocked = 7;
    Files::Write(File(maps.DB_NAME), ObjectStream::Write(old));
    // The first round finds 12 * 2 = 24 stars and adds 3 on a new map. The second finds 27, so a
    // further start doesn't undo what was won since.
    for (const int stars : {24, 27}) {
        Start();
        ReadWriteDataMap& again = ReadWriteDataMap::Instance();
        EXPECT_EQ(again.GetMapIDUnlocked(), 12);
        EXPECT_EQ(again.Data().listMapsData.Size(), 18u);
        EXPECT_EQ(again.GetTotalStarEarned(), stars);
        again.SaveStarEarned(12, 3);
    }
    EXPECT_EQ(KeyValueStore::GetInt("UpdateDataVersionFrom105To106"), 1);
}

TEST_F(Maps, ABackupReplacesTheMapsItNames) {
    maps.SaveStarEarned(0, 3);
    maps.SaveMapModeResult(1, 2);
    // Map 1 is replaced whole, so its result of 2 becomes 0. For map 2 the 9 stars and the result
    // 9 are cut to 3 each. Map -4 is dropped, 300 is cut to 18, and map 0, which isn't named,
    // keeps its stars.
    maps.RestoreDataFromCloud({300, 5, 2, {{1, 2, 9, 8, 7}, {2, 9, 0, 0, 0, 9}, {-4, 3, 0, 0, 0}}});
    EXPECT_EQ(maps.GetMapIDUnlocked(), 18);
    EXPECT_EQ(maps.GetLastMapIDPlayed(), 5);
    EXPECT_EQ(maps.GetLastMapModeChoose(), 2);
    EXPECT_EQ(maps.GetTotalStarEarned(), 3 + 2 + 3) << "no map has more than three";
    EXPECT_EQ(maps.GetMapModeResult(1), 0);
    EXPECT_EQ(maps.GetMapModeResult(2), 3);
    EXPECT_EQ(maps.GetCurrentPlayCount_Defeat(1), 7);
    EXPECT_EQ(maps.Data().listMapsData.Size(), 101u);
}

TEST_F(Maps, ThemesOpenOnceEach) {
    EXPECT_EQ(themes.GetThemeIDUnlocked(), 0);
    EXPECT_FALSE(themes.IsNextThemeUnlock(0));
    themes.SaveThemeUnlockData(1);
    themes.SaveThemeUnlockData(1);
    // Opening a theme twice leaves one entry.
    EXPECT_EQ(themes.Data().listThemeIDUnlocked, (std::vector{0, 1}));
    EXPECT_TRUE(themes.IsNextThemeUnlock(0));
    themes.RestoreDataFromCloud({7, {0, 2, 1, 9}});
    // The list becomes 0, 2, 1, as there is no theme 9, and its last entry counts.
    EXPECT_EQ(themes.GetThemeIDUnlocked(), 1) << "the latest, not the highest";
    EXPECT_EQ(themes.GetLastThemeIDPlayed(), 2) << "the last there is";
    KeyValueStore::SetInt("TESTunlockAllTheme", 1);
    const Developing developer;
    EXPECT_EQ(themes.GetThemeIDUnlocked(), 2);
    EXPECT_TRUE(themes.IsNextThemeUnlock(1));
}

TEST_F(Maps, ThemesTellWhatOpensThemInThePlayersLanguage) {
    const std::string english = themes.GetDescription(1, 2);
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_GERMAN);
    Start();
    // The texts were read by Start, so they stay German. The setting goes back here already, since
    // the ASSERT below may leave the test early.
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    const ReadWriteDataTheme& again = ReadWriteDataTheme::Instance();
    const Dictionary<int, std::string> conditions = again.GetListCondition(1);
    ASSERT_NE(conditions.Find(1), nullptr);
    EXPECT_EQ(*conditions.Find(1), "s_10");
    EXPECT_EQ(conditions.Find(2), nullptr) << "not enabled";
    // The number is taken from the condition, so the test needn't know it to look for it in the
    // description.
    const std::string stars = again.GetListCondition(2).Find(1)->substr(2);  // behind "s_"
    EXPECT_GT(std::stoi(stars), 10);
    EXPECT_EQ(again.GetListCondition(0).Size(), 0u);
    EXPECT_EQ(again.GetDescription(1, 0), "");
    EXPECT_THAT(again.GetDescription(1, 2), testing::HasSubstr(stars));
    EXPECT_NE(again.GetDescription(1, 2), english);
}
