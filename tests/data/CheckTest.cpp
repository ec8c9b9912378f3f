#include "data/Check.h"

#include <sstream>

#include "app/CommonData.h"
#include "data/Fixture.h"
#include "data/Heroes.h"
#include "data/HeroSkills.h"
#include "data/MapRules.h"
#include "runtime/scene/Template.h"

using namespace varnholt;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
namespace fs = std::filesystem;

namespace {

class DataCheck : public TablesTest {
protected:
    DataCheck() {
        Fresh<HeroParameter>();
        Fresh<HeroSkillParameter>();
        Fresh<MapRuleParameter>();
    }
    // The shipped data, to be broken.
    void CopyShipped() const {
        fs::remove_all(folder);
        fs::create_directories(folder);
        fs::copy(shipped + "/Parameters", folder + "/Parameters", fs::copy_options::recursive);
        for (const char* more : {"/Art", "/Enemies"})
            fs::create_directory_symlink(fs::absolute(shipped + more), folder + more);
    }
    struct Fault {
        std::string file, from, to, named;
    };
    // Breaks a copy of the shipped data in all these places and expects that the check names each.
    void Expect(const std::vector<Fault>& all) {
        CopyShipped();
        for (const Fault& fault : all) Break("Parameters/" + fault.file, fault.from, fault.to);
        CheckData();
        for (const Fault& fault : all) EXPECT_THAT(log, Contains(HasSubstr(fault.named)));
    }
    // Replaces the first `from`; an empty one stands for the whole file.
    void Break(const std::string& file, const std::string& from, const std::string& to) const {
        std::stringstream text;
        text << std::ifstream(folder + "/" + file).rdbuf();
        std::string whole = text.str();
        const size_t at = whole.find(from);
        ASSERT_NE(at, whole.npos) << file << " has no " << from;
        whole.replace(at, from.empty() ? whole.size() : from.size(), to);
        Write(file, whole);
    }
};

}  // namespace

TEST_F(DataCheck, FindsNothingWrongWithTheShippedData) {
    Resources::SetRoot(shipped);
    EXPECT_EQ(CheckData(), 0) << testing::PrintToString(log);
    log.clear();
    for (const char* readers : {"Tables/Common", "Tables/WorldMap", "Tables/Battle"}) Template::Load(readers);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(DataCheck, NamesEveryBrokenRule) {
    Expect({
        // towers
        {"tower_parameter.csv", "Bow Loft,1,90,900", "Bow Loft,1,90,0", ":3, column reload: star upgrades"},
        {"tower_parameter.csv", ",335", ",3350", ":6, column value: a sale pays more"},
        {"tower_parameter.csv", "84,90,70,0,0,,0,0,0,0,0,0,40", "84,100,70,0,0,,0,0,0,0,0,0,40",
         ":7, column unit_attack_range_max"},
        {"tower_parameter.csv", "0,0,0,0,1,62,65", "0,0,0,0,1,0,65", ":12, column bull_aoe: must be above 0"},
        {"tower_parameter.csv", "185,0,0,15,23", "185,0,0,25,23", ":17, column damage_magic_min: is above"},
        {"tower_parameter.csv", "12000,0,9,25000", "12000,101,9,25000",
         ":22, column ignore_reload_chance: 101 is no percentage"},
        {"TowerSkills/tower_skill_parameter.csv", "120,1_,12", "120,5_,12",
         ":2, column param_preview: needs one to three"},
        {"global_upgrade_star_require.csv", "0,1,2,3,3,4", "0,1,2,3,3,40",
         "costs more stars than can be won"},
        // enemies
        {"enemy_parameter.csv", "0,42,6,1,1,0,0,0,2,1,1", "0,42,6,1,2,0,0,0,2,1,1",
         ":2, column life_count: must be 1"},
        {"enemy_parameter.csv", "30,40,0,56,7,1,1,0,1,0,2,1,1\n3,Sulkwing,2",
         "30,40,0,56,7,1,1,0,0,0,2,1,1\n3,Sulkwing,2", ":12, column air: differs"},
        {"enemy_parameter.csv", "250,10,1,1,0,0,100,8,13", "250,10,1,0,0,0,100,8,13",
         ":23, column boss: must be a boss"},
        {"enemy_parameter.csv", "53,75,0,0,1000,50", "53,75,0,0,1000,-50",
         ":41, column attack_range_average: whoever goes off"},
        // heroes
        {"hero_parameter.csv", "Tumbledown,3,222", "Tumbledown,3,100", ":5, column exp_per_level: must rise"},
        {"hero_parameter.csv", "0,130,0,2\n1,Wren", "0,130,0,3\n1,Wren",
         ":11, column skill_point_bonus: the points of all levels"},
        {"hero_parameter.csv", "1000,30,80,230", "1000,30,80,100",
         ":12, column attack_range_max: a reach of 100"},
        {"HeroSkills/hero_skill_3_0.csv", "TapNClickToUse", "TapToUse",
         ":2, column use_type: must be TapNClickToUse"},
        {"HeroSkills/hero_skill_9_0.csv", "1,3,8", "1,2,8",
         ":2, column number_of_minion: must lie between 3 and 5"},
        {"hero_unlock_parameter.csv", "Wren Farrow,1,1,0,0", "Wren Farrow,0,1,0,0",
         ":3, column is_unlock_by_play: this hero cannot"},
        // maps and waves
        {"game_config.csv", "3,1,50", "2,1,50", ":2, column line_count: every road has three lanes"},
        {"map_rule.csv", "4,2,2,2,2,-1", "4,2,2,2,0,-1",
         ":6, column tower_3_level: goes up to 4 and never below"},
        {"map_rule.csv", "4_0,,,6", "4_4,,,6", ":7, column param_0: this tower is new, but"},
        {"MapCampaign/enemy_formation.csv", "1,312", "1,700", "formation 1: times rise from 0"},
        {"MapCampaign/map_3.csv", "1,,0,,0,1,", "1,,0,,0,2,",
         "map_3.csv:3, column gate: the map has 2 gates"},
        {"MapCampaign/map_10.csv", "2,,0,,15,2", "2,,0,,8,2",
         "map_10.csv:4, column enemy_id: somebody on foot"},
        {"MapCampaign/map_11.csv", "0,,0,,8,0,65,0,900,20", "0,,0,,8,0,65,0,1000,101",
         "map_11.csv:2, column health: a battle starts"},
        {"MapCampaign/map_5.csv", "2,,0,,3,0", "2,,9000,,3,0",
         "map_5.csv, wave 2: the last row must also end last"},
        {"MapCampaign/map_0.csv", "\n1,", "\n2,", "wave 1 has nobody"},
        {"MapCampaign/map_1.csv", ",0,0,", ",99,0,", "map_1.csv:2, column enemy_id: there is no such enemy"},
        {"MapDailyTrial/map_daily_param.csv", "-1,5,-1,-1,9", "-1,2,-1,-1,9",
         ":4, column input_hero_id_slot_0: no offer"},
        {"MapDailyTrial/daily_trial_map_rule_1.csv", "0,-1,0,0,-1,-1", "0,-1,3,0,-1,0",
         ":2, column tower_1_level: above the cap"},
        {"MapDailyTrial/daily_trial_map_rule_1.csv", "1,-1,0,0,-1,-1", "1,-1,0,0,-1,0",
         ":3, column tower_4_level: waves wait"},
        {"MapDailyTrial/map_daily_reward.csv", "9,0,1,0,0,0", "9,5,1,0,0,0",
         ":4, column gem_bonus: one kind of prize"},
        {"MapTournament/map_tournament_rule.csv", "4,4,4,6,11,80,25\nss1", "4,4,4,6,12,80,25\nss1",
         ":2, column wave_loop_end: loops over waves"},
        {"LuckyChest/lucky_chest_param_map_2.csv", "hero,0,2,100,1", "hero,0,9,100,1",
         ":5, column rate_scale: chests hold presents"},
        {"LuckyChest/lucky_chest_param_map_7.csv", "hero,0,2,100,1", "hero,0,2,0,1",
         ":2, column value: an empty chest"},
        // texts
        {"Description/notification_lg_german.csv", "bisher: {0}", "bisher",
         "column noti_content: needs {0} for the gems"},
        {"Description/notification_lg_german.csv", "Gratis", "Gra@tis",
         "column noti_content: is shown as it stands"},
        {"Description/notification_lg_russian.csv", "самоцветов: {0}", "самоцветов: {0} {1}",
         "column noti_content: more placeholders"},
        {"Description/notification_lg_polish.csv", "\n1,", "\n1, ",
         "column noti_content: is empty, or has blanks"},
        {"Description/tower_skill_description_lg_french.csv", "- Certaines", "Certaines",
         ":3, column ultimate_description: starts with"},
        {"Description/tower_skill_description_lg_german.csv", "{0} Pfeile", "viele Pfeile",
         ":2, column ultimate_description: other placeholders"},
        {"Description/hero_description_lg_german.csv", "jeder zu {1}", "{0} zu {1}",
         ":2, column skill_description: {0} reads the same"},
        {"Description/text_tip_lg_polish.csv", "0,1,", "0,2,", ":3, column id: maps come in order"},
        {"Description/gameplay_tip_lg_korean.csv", "\n1,", "\n7,", ":3, column tip_id: expected 1"},
        {"Description/tutorial_lg_vi.csv", "TutorialBringFirstHero_0", "TutorialSelectMap_0",
         ":3, column tut_id: stands twice"},
        {"Conditions/theme_unlock_parameter_lg_german.csv", "m_5", "m_4",
         ":2, column condition_theme_1: differs"},
        {"Description/enemy_description_lg_en.csv", "0,Grumble,", "0,Grumble the Third of Plum,",
         ":2, column name: a name has at most"},
        // sheets
        {"Sheets/tdLocalizationConfig.json", "Next free entry in {0}", "Next free entry",
         "FREE_ENTRY_TEXT: other placeholders"},
        {"Sheets/tdLocalizationConfig.json", "\"LEAGUE_3\"", "\"LEAGUE_9\"", "the game asks for LEAGUE_3"},
        {"Sheets/AbilitiesRank.json", "[2000,", "[200,", "AttackSpeedValue: three bounds in order"},
        {"Sheets/itemConfig.json", "[90, 110, 6, 150]", "[90]",
         "itemConfig.json, row 2, customvalues: needs 4 values"},
        {"Sheets/petConfig.json", "\"price\": 250", "\"price\": 0",
         "petConfig.json, row 1, price: must be above 0"},
        {"Sheets/saleBundleConfig.json", "8.16", "9.99",
         "saleBundleConfig.json, row 1, originalprice: must be 8.16"},
        {"Sheets/OfferBundle.json", "\"saleRate\": 35", "\"saleRate\": 95",
         "OfferBundle.json, Umber Almanac: promises more"},
        {"Sheets/ShopItemAttribute.json", "gem_pack_2", "gem_pack_3",
         "ShopItemAttribute.json: gem packs are out of order"},
        {"Sheets/dailyRewardConfig.json", "\"rewardtype\": \"Gem\"", "\"rewardtype\": \"Life\"",
         "dailyRewardConfig.json, row 1: only gems"},
        {"Sheets/eventConfig.json", "\"eventid\": 2", "\"eventid\": 1",
         "eventConfig.json, row 2, eventid: stands twice"},
        {"Sheets/FacebookServicesReward.json", "\"rewardAmount_Gem\": 30", "\"rewardAmount_Gem\": 0",
         "reward_id_login must be above 0"},
        {"Sheets/remoteSettingDefaults.json", "_ads\": 0", "_ads\": 1", "no films without being asked for"},
        {"Sheets/tournamentPrizeConfig.json", "Gem,Item1,Item3,League", "Gem,Item1,Item9,League",
         "row 1, itemtypes: an unknown kind"},
        {"MapTournament/tournament_price.csv", "3,1,10", "3,0,10",
         "tournament_price.csv:5, column Jfactor: prices never fall"},
        {"Sheets/VolumeAdjust.json", "0.75", "7.5", "VolumeAdjust.json: volumes go from 0 to 1"},
    });
}

TEST_F(DataCheck, NamesTablesThatTheGameCannotRead) {
    Expect({
        {"tower_parameter.csv", "Bow Perch,0,70", "Bow Perch,0,",
         "tower_parameter.csv:2, column price: must be a whole number"},
        {"enemy_parameter.csv", "Grumble", "100", "enemy_parameter.csv:2, column name: must be a text"},
        {"hero_parameter.csv", "0,Pip Tumbledown,1,", ",Pip Tumbledown,1,",
         "a line with an empty first cell is skipped"},
        {"HeroSkills/hero_skill_2_3.csv", "cooldown", "cooldown_time",
         "hero_skill_2_3.csv:2, column cooldown: there is no such cell"},
        {"map_rule.csv", "\n3,", "\n4,", "map_rule.csv:5, column map_id: expected 3"},
        {"MapCampaign/map_4.csv", "wave", "\xef\xbb\xbfwave", "begins with a byte-order mark"},
        {"MapCampaign/map_6.csv", "gate", "wave", "column wave: stands twice"},
        {"Description/notification_lg_spanish.csv", "\n3,", "\n3,5$ ",
         "column noti_content: $ is no line break here"},
        {"Description/enemy_description_lg_french.csv", "\n1,", "\n1,# ", "has a \" or # in it"},
        {"Sheets/petConfig.json", "\"speed\"", "\"sped\"", "petConfig.json: has no field \"sped\""},
        {"Sheets/eventConfig.json", "[", "", "eventConfig.json"},
        {"hero_unlock_parameter.csv", "Wren Farrow,1,", "Wren Farrow,2147483647,",
         "is larger than any number"},
        {"extra.csv", "", "a,b", "extra.csv: there is no rule for this table"},
    });
}

TEST_F(DataCheck, TellsOneFaultOnce) {
    CopyShipped();
    Break("Parameters/tower_parameter.csv", "Bow Perch,0,70", "Bow Perch,0,");
    EXPECT_EQ(CheckData(), 1) << testing::PrintToString(log);
}

TEST_F(DataCheck, NamesMissingFiles) {
    const char* files[] = {"Description/text_tip_lg_vi.csv", "Sheets/OfferBundle.json",
                           "MapDailyTrial/map_daily_2.csv"};
    CopyShipped();
    for (const char* file : files) fs::remove(folder + "/Parameters/" + file);
    CheckData();
    for (const char* file : files)
        EXPECT_THAT(log, Contains(HasSubstr(std::string(file) + ": there is no resource")));
}

TEST_F(DataCheck, HearsWhatOnlyTheGamesReadersFind) {
    CopyShipped();
    Break("Parameters/herocamp_config.csv", "\n", "\nx");
    EXPECT_EQ(CheckData(), 2);
    EXPECT_THAT(log, Contains(HasSubstr("herocamp_config.csv:2, column health_max: must be a whole number")));
}
