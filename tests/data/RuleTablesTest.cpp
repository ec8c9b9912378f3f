// Map rules, daily trials, chests, items, stars, and texts.
#include "app/CommonData.h"
#include "app/Config.h"
#include "app/Localization.h"
#include "app/Tournament.h"
#include "data/BattleStage.h"
#include "data/DailyTrials.h"
#include "data/Fixture.h"
#include "data/GameConfig.h"
#include "data/LuckyChests.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/scene/Template.h"

using namespace varnholt;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class RuleTables : public TablesTest {
protected:
    // A cap of -1 bars tower 1, while 0 still allows it; the columns not set here keep their
    // defaults.
    static CampaignMap Map(int id, int cap, std::string newTower = "") {
        CampaignMap map;
        map.mapID = id;
        map.tower_1_level = cap;
        map.tutorial_param_0 = std::move(newTower);
        return map;
    }
};

}  // namespace

// Map numbers must arrive in order without gaps, but a repeated one is ignored. A tutorial text
// counts when it holds two numbers, as "1_3" does; "1_" and "1_2_3" do not.
TEST_F(RuleTables, CampaignRulesNameNewTowers) {
    MapRuleParameter rules;
    rules.SetMapRuleParameter(Map(0, 2, "1_3"));
    rules.SetMapRuleParameter(Map(0, -1));
    rules.SetMapRuleParameter(Map(1, -1, "1_"));
    rules.SetMapRuleParameter(Map(2, 0, "1_2_3"));
    EXPECT_THROW(rules.SetMapRuleParameter(Map(4, 0)), std::out_of_range);
    EXPECT_EQ(rules.GetMaxLevelTowerCanUpgrade_Campaign(0, 1), 2) << "the row read first stays";
    EXPECT_EQ(rules.GetMaxLevelTowerCanUpgrade_Campaign(0, 5), -1);
    EXPECT_FALSE(rules.IsTowerAllowed_Campaign(1, 1));
    EXPECT_TRUE(rules.IsTowerAllowed_Campaign(2, 1));
    EXPECT_TRUE(rules.HaveUltimateInfor(0));
    EXPECT_FALSE(rules.HaveTutorialTowerInMap(1));
    EXPECT_FALSE(rules.HaveTutorialTowerInMap(2));
    EXPECT_THROW(rules.GetMaxHeroAllowed(3), std::out_of_range);
}

// The season number wraps round by the count of different seasons. Four rows make three seasons
// here, so 7 leaves 1: "ss1", with map 4 from its first row. If the repeated row counted, 7 would
// leave 3.
TEST_F(RuleTables, SeasonsTakeTurns) {
    MapRuleParameter rules;
    EXPECT_EQ(rules.GetCurrentSeasonMapID(), 0);
    for (const auto& [id, map] : {std::pair{"ss0", 3}, {"ss1", 4}, {"ss1", 5}, {"ss2", 6}}) {
        TournamentMap season;
        season.seasonID = id;
        season.mapID = map;
        season.tower_0_level = -1;
        rules.SetMapRuleParameter(season);
    }
    rules.SetCurrentSeasonID(7);
    EXPECT_EQ(rules.GetCurrentSeasonID(), "ss1");
    EXPECT_EQ(rules.GetCurrentSeasonMapID(), 4);
    EXPECT_FALSE(rules.IsTowerAllowed_Tournament("ss2", 0));
    EXPECT_TRUE(rules.IsTowerAllowed_Tournament("ss3", 0)) << "an unknown season allows level 0";
    TournamentMap nameless;
    EXPECT_THROW(rules.SetMapRuleParameter(nameless), DataError);
}

// A trial lends what its day's row says and pays the sum over its missions. Days and missions that
// were not given answer with a default row instead of throwing.
TEST_F(RuleTables, TrialsLendAndPay) {
    DailyTrialParameter trials;
    DailyTrialParam day;
    day.input_hero_id_slot_0 = 3;
    day.input_hero_id_slot_1 = -1;
    day.input_pi_healing = 2;
    day.tower_level_max_4 = -1;
    trials.SetParameter(day);
    for (int level = 0; level < 2; ++level) {
        DailyTrialRewardParam mission;
        mission.reward_level = level;
        mission.wave_require = 3 * level + 3;
        mission.gem_bonus = 10;
        mission.item_meteor_bonus = level;
        trials.SetRewardParameter(mission);
    }
    EXPECT_THAT(trials.getListInputHeroesID(0), ElementsAre(3, 0));
    EXPECT_THAT(trials.getListInputItem(0), ElementsAre(0, 0, 2, 0, 0, 0, 0, 0, 0));
    EXPECT_FALSE(trials.IsTowerAllow(0, 4));
    // There are three places for missions, so the one not given shows as 0.
    EXPECT_THAT(trials.GetListWaveRank(0), ElementsAre(3, 6, 0));
    // Meteors add up to 0 + 1 at index 1, gems to 10 + 10 in the last place.
    EXPECT_THAT(trials.getListRewardValue(0), ElementsAre(0, 1, 0, 0, 20));
    EXPECT_EQ(trials.GetRewardParameter(0, 2).wave_require, 0);
    EXPECT_EQ(trials.GetParameter(1).map_id, 0);
}

// The rows do not name their map: the same three turns come twice, and the later ones answer. So
// turn 2 is worth 2 * 10 + 2 = 22, not 12, though all 2 * 3 rows are still counted.
TEST_F(RuleTables, TheChestsOfTheMapReadLastCount) {
    LuckyChestParameter chests;
    for (int map = 1; map < 3; ++map)
        for (int turn = 0; turn < 3; ++turn)
            chests.SetParameter({0, "gems", turn, 100, map * 10 + turn, turn == 0});
    EXPECT_EQ(chests.GetChestValue(0, 2), 22);
    EXPECT_EQ(chests.GetNumberOfLevel(), 6);
    EXPECT_EQ(chests.GetChestRate(1, 0), -1);
    EXPECT_THAT(chests.GetListItemsPreview(), ElementsAre(0));
    EXPECT_THROW(chests.SetParameter({2, "", 0, 0, 0, 0}), std::out_of_range);
}

// The limits differ at their edges: 85 itself is enough for three stars, but two stars take more
// than 50.
TEST_F(RuleTables, StarsGoByTheShareOfLives) {
    Write("Parameters/game_config.csv",
          "line_count,early_call_money,life_2_star,life_3_star,gem_taken_first_time,gem_taken_second_time,"
          "gem_taken_third_time\n3,1,50,85,100,50,25");
    Read<ReadDataGameConfig>();
    const std::pair<int, int> cases[] = {{85, 3}, {84, 2}, {51, 2}, {50, 1}, {1, 1}, {0, 0}};
    const StarParameter& rules = StarParameter::Instance();
    for (const auto& [percent, stars] : cases) EXPECT_EQ(rules.GetStar(percent), stars) << percent;
    // LivesForThree has to round up to agree with GetStar, which gets whole percents. Of 7 lives,
    // 6 make 600 / 7 = 85 and 5 make 71; of 25, 22 make 88 and 21 just 84.
    for (const int lives : {7, 20, 25}) {
        const int enough = rules.LivesForThree(lives);
        EXPECT_EQ(rules.GetStar(enough * 100 / lives), 3) << lives;
        EXPECT_EQ(rules.GetStar((enough - 1) * 100 / lives), 2) << lives;
    }
}

TEST_F(RuleTables, TextsFollowTheLanguage) {
    // The second row numbered 1 is dropped, so number 3 moves up to position 2.
    const auto write = [this](const std::string& language, const std::string& message) {
        Write("Parameters/Description/notification_" + language + ".csv",
              Csv<Notification>({{{"noti_id", "0"}, {"noti_content", message}},
                                 {{"noti_id", "1"}},
                                 {{"noti_id", "1"}},
                                 {{"noti_id", "3"}, {"noti_content", "third"}}}));
    };
    write("lg_en", "five $ here");
    write("lg_german", "fünf");
    Write("Parameters/Description/gameplay_tip_lg_en.csv",
          Csv<GameplayTip>({{{"tip_description", "one$two"}}}));
    Write("Parameters/MapCampaign/enemy_formation.csv", "formation_id,time");
    // The later entry for "A" wins, and the empty key answers with nothing despite its text.
    Write(
        "Parameters/Sheets/words.json",
        R"([{"key": "A", "en": "first"}, {"key": "A", "en": "second", "german": "zweite"}, {"key": "", "en": "none"}])");
    // These refer to the process's stores themselves, so they see the later reload as well. The
    // language is set before the copy is made because its components read their files on creation.
    const NotificationDescription& messages = Fresh<NotificationDescription>();
    const GameplayTipsDescription& tips = Fresh<GameplayTipsDescription>();
    Config::Instance().SetLanguageID("lg_en");
    SceneObject& common = SceneObject::Copy(Template::FromText("Common", R"({"components": {
        "CommonData": {"tdLocalizationConfig": "=Parameters/Sheets/words"},
        "MultiLanguaguageDataReader": {}, "ReadNotificationsDescription": {}, "ReadGameplayTips": {}}})"));

    EXPECT_EQ(messages.GetNotiContent(0), "five $ here");
    EXPECT_EQ(messages.GetNotiContent(2), "third") << "the position counts, not the number";
    EXPECT_EQ(messages.GetNotiContent(3), "--");
    EXPECT_EQ(messages.GetNotiContent(-1), "--");
    EXPECT_EQ(tips.GetDescription(0), "one\ntwo");
    EXPECT_EQ(GameTools::GetLocalization("A"), "second");
    EXPECT_EQ(GameTools::GetLocalization(""), "");

    Config::Instance().SetLanguageID("lg_german");
    EXPECT_EQ(GameTools::GetLocalization("A"), "zweite");
    // Notifications are replaced before the missing tips file throws, and the old tips are gone by
    // then, so a failed reload leaves a mixture.
    try {
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        FAIL() << "there are no German tips";
    } catch (const DataError&) {
    }
    EXPECT_EQ(messages.GetNotiContent(0), "fünf");
    EXPECT_EQ(tips.GetDescription(0), "--");
    Config::Instance().SetLanguageID("lg_xx");
    EXPECT_EQ(GameTools::GetLocalization("A"), "second");
    // Config was not made by Fresh, so the language is set back by hand.
    Config::Instance().SetLanguageID("lg_en");
    common.Destroy();
}

// paramPreview lists parameter numbers split by "_", and the number in braces is a position in
// that list: "1_0_" puts param1 at {0} and param0 at {1}. Each shows its value for all three
// levels. An empty list leaves the braces standing, and four numbers blank the whole text.
TEST_F(RuleTables, TowerSkillsShowTheirNumbers) {
    TowerSkillParameter& skills = Fresh<TowerSkillParameter>();
    TowerDescription texts;
    struct {
        const char *preview, *text, *shown;
    } const cases[] = {
        {"1_", "- {0} points", "- 1/2/3 points"},
        {"1_0_", "- {1} and {0}", "- 5/5/5 and 1/2/3"},
        {"", "- {0}", "- {0}"},
        {"0_1_2_3", "- {0}", ""},
    };
    for (const auto& [preview, text, shown] : cases) {
        // texts is never given skills; it finds them in the process's store, so the rows must be
        // there before the description is asked for, without leftovers of the previous case.
        skills.ClearTowerSkillData();
        for (int level = 0; level < 3; ++level) {
            TowerSkillParam row;
            row.skillLevel = level;
            row.paramPreview = preview;
            row.param0 = 5;
            row.param1 = level + 1;
            skills.SetParameter(row);
        }
        texts.ClearTowerSkillData();
        texts.SetTowerSkillParameter({0, 3, 0, 0, "", "Rain", text});
        EXPECT_EQ(texts.GetTowerUltimateDescription(0, 3, 0), shown);
    }
    EXPECT_EQ(texts.GetTowerUltimateName(0, 3, 0), "Rain");
    EXPECT_EQ(texts.GetTowerUltimateName(0, 2, 0), "");
    EXPECT_EQ(texts.GetTowerName(0), "");
}

TEST_F(RuleTables, ValuesHaveWords) {
    NotificationDescription& messages = Fresh<NotificationDescription>();
    // Each message's text is its own number, so an answer shows which message was picked.
    for (int i = 0; i < 5; ++i) messages.SetNotiParameter({i, std::to_string(i)});
    auto& ranking = SceneObject::Create("Ranking").AddComponent<UnitAbilitiesRanking>();
    // Limits alternate with the messages for the stretches around them. Armor has a fifth message,
    // used for exactly 0. Message 99 does not exist, so move speed 350 ends in "--".
    ranking.abilitiesRank = {{2000, 1000, 500}, {0, 1, 2, 3},    {100, 200, 300}, {0, 1, 2, 3},
                             {10, 30, 60},      {0, 1, 2, 3, 4}, {300, 200, 100}, {0, 1, 2, 99}};
    // A value on a limit falls into the inner stretch: 2000 gives "1" with falling limits, as 100
    // does with rising ones.
    struct {
        const std::string& (UnitAbilitiesRanking::*word)(int) const;
        std::vector<std::pair<int, const char*>> words;
    } const cases[] = {
        {&UnitAbilitiesRanking::GetAttackSpeedDescriptionByValue,
         {{2001, "0"}, {2000, "1"}, {1000, "1"}, {999, "2"}, {500, "2"}, {499, "3"}}},
        {&UnitAbilitiesRanking::GetAttackRangeDescriptionByValue,
         {{99, "0"}, {100, "1"}, {200, "1"}, {201, "2"}, {300, "2"}, {301, "3"}}},
        {&UnitAbilitiesRanking::GetArmorDescriptionByValue, {{0, "4"}, {1, "0"}, {61, "3"}}},
        {&UnitAbilitiesRanking::GetMoveSpeedDescriptionByValue, {{250, "0"}, {350, "--"}}},
    };
    for (const auto& [word, words] : cases)
        for (const auto& [value, expected] : words) EXPECT_EQ((ranking.*word)(value), expected) << value;
    ranking.object().Destroy();
}

// The price is 10 * 1.5^(count - 1), with count 0 free: at 3 it is 22.5, which becomes 23. At 1000
// it is held at the largest float below 2^31, which still fits an int.
TEST_F(RuleTables, EachEntryToTheTournamentCostsMore) {
    Fresh<MapRuleParameter>().AddTournamentConstants(2, {1.5f, 10});
    GameTools::tourUserSelfInfo.emplace().curtier = 2;
    for (const auto& [count, gems] : {std::pair(0, 0), {1, 10}, {3, 23}, {1000, 2147483520}}) {
        GameTools::SaveNumOfPlayTourCount(count);
        EXPECT_EQ(GameTools::GetGemQuantityTostartTour(false), gems) << count;
        EXPECT_EQ(GameTools::GetNumOfPlayTourCount(), count);
        // Asking with true also raises the count, but a count of 0 stays 0.
        GameTools::GetGemQuantityTostartTour(true);
        EXPECT_EQ(GameTools::GetNumOfPlayTourCount(), count == 0 ? 0 : count + 1);
    }
    // Neither of these is in a store made by Fresh, so the test resets them itself.
    GameTools::SaveNumOfPlayTourCount(0);
    GameTools::tourUserSelfInfo.reset();
}
