/*
 * Checks the store of heroes: experience and levels, skill points, who is owned, and what a backup
 * or the mode of play does to them. The expected numbers come from the same tables that the store
 * uses, through ExpOf, so the tests hold for other tables, too. Hero 2 is the one a new player
 * owns, and most tests work on him. Where something must be kept, the test calls Start and asks
 * the store again.
 */
#include "save/Heroes.h"

#include <gmock/gmock.h>

#include "data/Heroes.h"
#include "Fixture.h"
#include "save/CloudRecords.h"
#include "save/Maps.h"

using namespace varnholt;
using testing::ElementsAre;

namespace {

class Heroes : public ProgressTest {
protected:
    // Runs before the first test is set up. The reader may go at once, as HeroParameter answers
    // without it.
    static void SetUpTestSuite() {
        SceneObject& reader = SceneObject::Create("Heroes");
        reader.AddComponent<ReadDataHero>();
        reader.Destroy();
    }
    // Levels count from 0 and the numbers are totals: a hero with ExpOf(2, 0) has just reached
    // level 1.
    static int ExpOf(int hero, int level) {
        return HeroParameter::Instance().GetEXPForCurrentLevel(hero, level);
    }

    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
};

}  // namespace

TEST_F(Heroes, ANewPlayerHasOneHeroWhoKnowsLittle) {
    EXPECT_THAT(heroes.GetListHeroIDOwned(), ElementsAre(2));
    EXPECT_EQ(heroes.Data().listHeroesData.Size(), 20u);
    for (const auto& [id, hero] : heroes.Data().listHeroesData) {
        EXPECT_EQ(hero.level + hero.totalExp + hero.havePet, 0) << id;
        EXPECT_THAT(hero.skillPoints, ElementsAre(1, 0, 0, 0)) << id;
    }
    EXPECT_THAT(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), ElementsAre(-1, -1, -1));
}

TEST_F(Heroes, ExperienceMakesTheLevelUpToTheLast) {
    const int most = ExpOf(2, 9);
    // Level 9 is the last, reached at ExpOf(2, 8). Experience still grows in it, up to `most`;
    // after that a gain is cut, so 5 and then `most` leave `most`.
    const struct {
        std::vector<int> gains;
        int level, total;
    } cases[] = {{{ExpOf(2, 0) - 1}, 0, ExpOf(2, 0) - 1},
                 {{ExpOf(2, 0)}, 1, ExpOf(2, 0)},
                 {{ExpOf(2, 4), 1}, 5, ExpOf(2, 4) + 1},
                 {{most - 1}, 9, most - 1},
                 {{most}, 9, most},
                 {{5, most}, 9, most},
                 {{most + 70, 70}, 9, most},
                 {{2'000'000'000}, 9, most}};
    for (const auto& [gains, level, total] : cases) {
        // The cases share one store, so each begins with hero 2 back at level 0 without
        // experience.
        UserData_Hero nothing{{{2, 0, 0, true, false, {1}}}};
        heroes.RestoreDataFromCloud(nothing);
        for (const int gain : gains) heroes.AddExp(2, gain);
        EXPECT_EQ(heroes.GetCurrentHeroLevel(2), level) << gains[0];
        EXPECT_EQ(heroes.GetCurrentHeroTotalExp(2), total) << gains[0];
    }
}

TEST_F(Heroes, NobodyRisesWithoutATableOfLevels) {
    // Hero 15 has a record but no table. The exception must come before the record changes, as the
    // next line checks.
    EXPECT_THROW(heroes.AddExp(15, 100), std::runtime_error);
    EXPECT_EQ(heroes.GetCurrentHeroLevel(15) + heroes.GetCurrentHeroTotalExp(15), 0);
}

TEST_F(Heroes, ALevelUpTakesWhatIsMissing) {
    heroes.AddExp(2, 10);
    EXPECT_EQ(heroes.GetCurrentExp(2), 10);
    heroes.LevelUp(2);
    EXPECT_EQ(heroes.GetCurrentHeroLevel(2), 1);
    // The level took just what was missing beyond the first 10, so nothing is left over.
    EXPECT_EQ(heroes.GetCurrentExp(2), 0);
    EXPECT_EQ(heroes.GetExpToLevelUp(2), ExpOf(2, 1) - ExpOf(2, 0));
    heroes.LevelUpTo(2, 20);
    EXPECT_TRUE(heroes.IsReachMaxLevel(2));
    // Level 20 doesn't exist, so he stops at the threshold of level 9, not at the cap ExpOf(2, 9).
    EXPECT_EQ(heroes.GetCurrentHeroTotalExp(2), ExpOf(2, 8));
    Start();
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsReachMaxLevel(2)) << "is kept";
}

TEST_F(Heroes, TheDailyTrialLendsThemAtTheirBest) {
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
    // What is gained on a lent hero is not kept: his own record still shows 0 once the mode
    // changes.
    heroes.AddExp(7, 1000);
    heroes.LevelUp(7);
    EXPECT_EQ(heroes.GetCurrentHeroLevel(7), 9);
    EXPECT_TRUE(heroes.IsPetUnlocked(7));
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    EXPECT_EQ(heroes.GetCurrentHeroLevel(7), 0);
    EXPECT_EQ(heroes.GetCurrentHeroTotalExp(7), 0);
    EXPECT_FALSE(heroes.IsPetUnlocked(7));
}

TEST_F(Heroes, SkillPointsAreSpentAndComeBack) {
    heroes.LevelUpTo(2, 4);
    const int granted = heroes.GetTotalSkillPoint(2, 4);
    ASSERT_GT(granted, 1);
    const int left = heroes.GetCurrentSkillPoint(2);
    // One point already sits in the first skill of a new hero.
    EXPECT_EQ(left, granted - 1);
    heroes.IncreaseSkillLevel(2, 3);
    heroes.IncreaseSkillLevel(2, 0);
    heroes.IncreaseSkillLevel(2, 0);
    EXPECT_TRUE(heroes.IsMaxSkill(2, 0));
    EXPECT_FALSE(heroes.IsMaxSkill(2, 3));
    EXPECT_EQ(heroes.GetCurrentSkillPoint(2), left - 3);
    heroes.ResetSkillPoint(2);
    // The reset gives back the three points spent here, but not the one he began with.
    EXPECT_EQ(heroes.GetCurrentSkillPoint(2), left);
    EXPECT_THROW(heroes.IncreaseSkillLevel(2, 4), std::out_of_range);
    EXPECT_THROW(heroes.GetSkillPoint(20, 0), std::out_of_range);
}

TEST_F(Heroes, AreWonAndRemembered) {
    int bought = 0;
    heroes.OnBuyNewHero.Add(heroes, [&] { ++bought; });
    heroes.UnlockHero(5);
    heroes.UnlockHero(5);
    heroes.UnlockPet(5);
    EXPECT_EQ(bought, 2);
    Start();
    const ReadWriteDataHero& again = ReadWriteDataHero::Instance();
    // Unlocking again isn't refused: it reports once more and adds a second entry, and his one pet
    // is then listed twice, too.
    EXPECT_THAT(again.GetListHeroIDOwned(), ElementsAre(2, 5, 5));
    EXPECT_THAT(again.GetListHeroIDOwnPet(), ElementsAre(5, 5));
    EXPECT_THAT(again.GetListHeroIDNotOwned(), ElementsAre(0, 1, 3, 4, 6, 7, 8, 9, 10, 11));
    // One owned hero among those named is enough.
    EXPECT_TRUE(again.IsHeroOwned({9, 5}));
    EXPECT_FALSE(again.IsHeroOwned({9, 8}));
}

TEST_F(Heroes, ABackupTakesNobodyAway) {
    heroes.AddExp(2, 10);
    heroes.RestoreDataFromCloud({{{7, 3, 900, true, true, {1, 2, 0, 1, 5}},
                                  {8, 40, -3, false, false, {9}},
                                  {2'000'000'000, 1, 1, true, true, {}}}});
    // Hero 2 isn't in the backup and stays as he was, hero 8 is there but not as owned, and an
    // impossible number is dropped.
    EXPECT_THAT(heroes.GetListHeroIDOwned(), ElementsAre(2, 7));
    EXPECT_EQ(heroes.GetCurrentHeroTotalExp(2), 10);
    EXPECT_EQ(heroes.GetCurrentHeroLevel(7), 3);
    // 1 + 2 + 0 + 1; the fifth value belongs to no skill.
    EXPECT_EQ(heroes.GetUsedSkillPoint(7), 4);
    EXPECT_TRUE(heroes.IsPetUnlocked(7));
    EXPECT_EQ(heroes.GetCurrentHeroLevel(8), 9);
    EXPECT_THAT(heroes.Data().listHeroesData.Find(8)->skillPoints, ElementsAre(3, 0, 0, 0));
}

TEST_F(Heroes, OfLostChestsComeOneMapLater) {
    // In rising order, since a hero once given stays in the store for the next case.
    const struct {
        int unlocked;
        bool wren, pip;
    } cases[] = {{1, false, false}, {2, true, false}, {4, true, false}, {5, true, true}};
    for (const auto& [unlocked, wren, pip] : cases) {
        ReadWriteDataMap::Instance().RestoreDataFromCloud({unlocked, 0, 0, {}});
        Start();
        App::Frame(0.02f);
        EXPECT_EQ(ReadWriteDataHero::Instance().IsHeroOwned(1), wren) << unlocked;
        EXPECT_EQ(ReadWriteDataHero::Instance().IsHeroOwned(0), pip) << unlocked;
    }
}
