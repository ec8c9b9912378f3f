/*
 * Damages a copy of the shipped tables and expects CheckData to say so in the log. CopyShipped
 * makes the copy, SetCell changes one cell of a line, Break replaces a piece of raw text, and
 * Expect does all of this for a list of faults before it runs the check once. The shipped data
 * itself must pass with no fault, which gives the other tests their footing: what the log then
 * names comes from the damage. A list only shows that its faults are among those named, so the
 * tests that care about the number compare what CheckData returns.
 */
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
    // Asks for these three tables anew in each test, since a test here may have read them from a
    // damaged copy.
    DataCheck() {
        Fresh<HeroParameter>();
        Fresh<HeroSkillParameter>();
        Fresh<MapRuleParameter>();
    }
    // The shipped data, to be broken.
    void CopyShipped() const {
        // Starts from nothing, so no earlier damage survives. Links are removed without being
        // followed, which leaves the shipped folders behind them alone.
        fs::remove_all(folder);
        fs::create_directories(folder);
        fs::copy(shipped + "/Parameters", folder + "/Parameters", fs::copy_options::recursive);
        // These are only linked, not copied, so a test must write nothing below them: it would
        // land in the shipped data. The targets are made absolute because a relative link is
        // resolved from the folder it lies in.
        for (const char* more : {"/Art", "/Enemies"})
            fs::create_directory_symlink(fs::absolute(shipped + more), folder + more);
    }
    // `place` is a file, or one of its lines: then `from` is a column, and whatever stands there today gives way.
    struct Fault {
        // The last one, named, is a piece of the expected log line, often with line and column in
        // front, so that the right message in the wrong place doesn't count.
        std::string place, from, to, named;
    };
    // Breaks a copy of the shipped data in all these places and expects that the check names each.
    void Expect(const std::vector<Fault>& all) {
        CopyShipped();
        for (const Fault& fault : all) {
            const size_t colon = fault.place.find(':');
            const std::string file = "Parameters/" + fault.place.substr(0, colon);
            if (colon == fault.place.npos)
                Break(file, fault.from, fault.to);
            else
                SetCell(file, std::stoul(fault.place.substr(colon + 1)), fault.from, fault.to);
        }
        // Runs once with all the damage in place, so no fault in a list may keep the check from
        // reaching another. Faults in the same file are applied in their order, each to what the
        // one before it has written.
        CheckData();
        // Further lines in the log don't matter here, nor does their order.
        for (const Fault& fault : all) EXPECT_THAT(log, Contains(HasSubstr(fault.named)));
    }
    void SetCell(const std::string& file, size_t line, const std::string& column,
                 const std::string& value) const {
        std::ifstream in(folder + "/" + file);
        std::vector<std::string> lines;
        // Empty lines are kept, or the numbers of the lines after them would no longer fit.
        for (std::string text; std::getline(in, text);) lines.push_back(text);
        std::vector<std::string> names = Cells(lines.at(0)), cells = Cells(lines.at(line - 1));
        const auto at = std::ranges::find(names, column);
        // Ends only this function; the test goes on, but has failed and says which column was
        // renamed.
        ASSERT_NE(at, names.end()) << file << " has no column " << column;
        // A line that is shorter than the header throws here, rather than being changed somewhere
        // else.
        cells.at(size_t(at - names.begin())) = value;
        lines[line - 1] = Join(cells, ',');
        // The line break at the end of the file is not written back, since Join puts breaks only
        // between lines.
        Write(file, Join(lines, '\n'));
    }
    // A comma in a text between quotes ends no cell.
    static std::vector<std::string> Cells(const std::string& line) {
        // Begins with one cell, so an empty line gives one empty cell and the result is never
        // empty.
        std::vector<std::string> cells(1);
        bool isQuoted = false;
        for (const char letter : line) {
            // The quote itself is also added to the cell, so that untouched cells are written back
            // just as they were: a,"b,c",d gives a, then "b,c" with its quotes, then d. A doubled
            // quote switches twice and so changes nothing.
            if (letter == '"') isQuoted = !isQuoted;
            if (letter == ',' && !isQuoted)
                cells.emplace_back();
            else
                cells.back() += letter;
        }
        return cells;
    }
    // Needs at least one part, as there must be a last separator to take away. Cells always gives
    // one, and SetCell has already read a first line when it joins the lines.
    static std::string Join(const std::vector<std::string>& parts, char between) {
        std::string whole;
        for (const std::string& part : parts) whole += part + between;
        whole.pop_back();
        return whole;
    }
    // Replaces the first `from`; an empty one stands for the whole file.
    void Break(const std::string& file, const std::string& from, const std::string& to) const {
        std::stringstream text;
        // Takes the file as it is, line breaks included, so that a text to be replaced may begin
        // with one.
        text << std::ifstream(folder + "/" + file).rdbuf();
        std::string whole = text.str();
        // An empty text is found at 0 in any file, even one that doesn't exist yet. The whole
        // content then gives way to the new text, which is how extra.csv comes into being.
        const size_t at = whole.find(from);
        ASSERT_NE(at, whole.npos) << file << " has no " << from;
        whole.replace(at, from.empty() ? whole.size() : from.size(), to);
        Write(file, whole);
    }
};

}  // namespace

TEST_F(DataCheck, FindsNothingWrongWithTheShippedData) {
    // Reads the originals and not a copy, so nothing may be written in this test.
    Resources::SetRoot(shipped);
    EXPECT_EQ(CheckData(), 0) << testing::PrintToString(log);
    // Emptied so that the next check sees only what loading the three templates has to say.
    log.clear();
    for (const char* readers : {"Tables/Common", "Tables/WorldMap", "Tables/Battle"}) Template::Load(readers);
    EXPECT_THAT(log, IsEmpty());
}

// One small damage for each rule, each with the message it must cause. A new rule needs its line
// here, or nobody will notice when it stops working.
TEST_F(DataCheck, NamesEveryBrokenRule) {
    Expect({
        // towers
        {"tower_parameter.csv:3", "reload", "0", ":3, column reload: star upgrades"},
        {"tower_parameter.csv:6", "value", "3350", ":6, column value: a sale pays more"},
        {"tower_parameter.csv:7", "unit_attack_range_max", "100", ":7, column unit_attack_range_max"},
        {"tower_parameter.csv:12", "bull_aoe", "0", ":12, column bull_aoe: must be above 0"},
        {"tower_parameter.csv:17", "damage_magic_min", "25", ":17, column damage_magic_min: is above"},
        {"tower_parameter.csv:22", "ignore_reload_chance", "101",
         ":22, column ignore_reload_chance: 101 is no percentage"},
        {"TowerSkills/tower_skill_parameter.csv:2", "param_preview", "5_",
         ":2, column param_preview: needs one to three"},
        {"global_upgrade_star_require.csv:2", "star_tier_4", "40", "costs more stars than can be won"},
        // enemies
        {"enemy_parameter.csv:2", "life_count", "2", ":2, column life_count: must be 1"},
        {"enemy_parameter.csv:12", "air", "0", ":12, column air: differs"},
        {"enemy_parameter.csv:23", "boss", "0", ":23, column boss: must be a boss"},
        {"enemy_parameter.csv:41", "attack_range_average", "-50",
         ":41, column attack_range_average: whoever goes off"},
        // heroes
        {"hero_parameter.csv:5", "exp_per_level", "100", ":5, column exp_per_level: must rise"},
        {"hero_parameter.csv:11", "skill_point_bonus", "3",
         ":11, column skill_point_bonus: the points of all levels"},
        {"hero_parameter.csv:12", "attack_range_max", "100", ":12, column attack_range_max: a reach of 100"},
        {"HeroSkills/hero_skill_3_0.csv:2", "use_type", "TapToUse",
         ":2, column use_type: must be TapNClickToUse"},
        {"HeroSkills/hero_skill_9_0.csv:2", "number_of_minion", "2",
         ":2, column number_of_minion: must lie between 3 and 5"},
        {"hero_unlock_parameter.csv:3", "is_unlock_by_play", "0",
         ":3, column is_unlock_by_play: this hero cannot"},
        // maps and waves
        {"game_config.csv:2", "line_count", "2", ":2, column line_count: every road has three lanes"},
        {"map_rule.csv:6", "tower_3_level", "0", ":6, column tower_3_level: goes up to 4 and never below"},
        {"map_rule.csv:7", "param_0", "4_4", ":7, column param_0: this tower is new, but"},
        {"MapCampaign/enemy_formation.csv:3", "time", "900", "formation 1: times rise from 0"},
        {"MapCampaign/map_3.csv:3", "gate", "2", "map_3.csv:3, column gate: the map has 2 gates"},
        {"MapCampaign/map_10.csv:4", "enemy_id", "8", "map_10.csv:4, column enemy_id: somebody on foot"},
        {"MapCampaign/map_11.csv:2", "health", "101", "map_11.csv:2, column health: a battle starts"},
        {"MapCampaign/map_5.csv:4", "time", "9000", "map_5.csv, wave 2: the last row must also end last"},
        {"MapCampaign/map_0.csv:3", "wave", "2", "wave 1 has nobody"},
        {"MapCampaign/map_1.csv:2", "enemy_id", "99", "map_1.csv:2, column enemy_id: there is no such enemy"},
        {"MapDailyTrial/map_daily_param.csv:4", "input_hero_id_slot_0", "2",
         ":4, column input_hero_id_slot_0: no offer"},
        {"MapDailyTrial/daily_trial_map_rule_1.csv", "0,-1,0,0,-1,-1", "0,-1,3,0,-1,0",
         ":2, column tower_1_level: above the cap"},
        {"MapDailyTrial/daily_trial_map_rule_1.csv:3", "tower_4_level", "0",
         ":3, column tower_4_level: waves wait"},
        {"MapDailyTrial/map_daily_reward.csv:4", "gem_bonus", "5", ":4, column gem_bonus: one kind of prize"},
        {"MapTournament/map_tournament_rule.csv:2", "wave_loop_end", "12",
         ":2, column wave_loop_end: loops over waves"},
        {"LuckyChest/lucky_chest_param_map_2.csv:2", "rate_scale", "9",
         ":5, column rate_scale: chests hold presents"},
        {"LuckyChest/lucky_chest_param_map_7.csv:2", "value", "0", ":2, column value: an empty chest"},
        // texts
        {"Description/notification_lg_german.csv", "bisher: {0}", "bisher", "column noti_content: needs {0}"},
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
        {"Description/text_tip_lg_polish.csv:3", "id", "2", ":3, column id: maps come in order"},
        {"Description/gameplay_tip_lg_korean.csv:3", "tip_id", "7", ":3, column tip_id: expected 1"},
        {"Description/tutorial_lg_vi.csv:3", "tut_id", "TutorialSelectMap_0",
         ":3, column tut_id: stands twice"},
        {"Conditions/theme_unlock_parameter_lg_german.csv:2", "condition_theme_1", "m_4",
         ":2, column condition_theme_1: differs"},
        {"Description/enemy_description_lg_en.csv", "0,Grumble,", "0,Grumble the Third of Plum,",
         ":2, column name: a name has at most"},
        // sheets
        {"Sheets/tdLocalizationConfig.json", "Next free entry in {0}", "Next free entry",
         "FREE_ENTRY_TEXT: other placeholders"},
        {"Sheets/tdLocalizationConfig.json", "\"LEAGUE_3\"", "\"LEAGUE_9\"", "the game asks for LEAGUE_3"},
        {"Sheets/AbilitiesRank.json", "SpeedValue\": [", "SpeedValue\": [0, ",
         "AttackSpeedValue: three bounds in order"},
        {"Sheets/itemConfig.json", "\"customvalues\": []", "\"customvalues\": [1]",
         "itemConfig.json, row 1, customvalues: needs 0 values"},
        {"Sheets/petConfig.json", "\"price\": ", "\"price\": -",
         "petConfig.json, row 1, price: must be above 0"},
        {"Sheets/saleBundleConfig.json", "\"originalprice\": ", "\"originalprice\": 9",
         "saleBundleConfig.json, row 1, originalprice: must be"},
        {"Sheets/OfferBundle.json", "\"saleRate\": 0", "\"saleRate\": 95",
         "OfferBundle.json, Pip Tumbledown: saleRate: nothing"},
        {"Sheets/ShopItemAttribute.json", "gem_pack_2", "gem_pack_3",
         "ShopItemAttribute.json: gem packs are out of order"},
        {"Sheets/dailyRewardConfig.json", "\"rewardtype\": \"Gem\"", "\"rewardtype\": \"Life\"",
         "dailyRewardConfig.json, row 1: only gems"},
        {"Sheets/eventConfig.json", "\"eventid\": 2", "\"eventid\": 1",
         "eventConfig.json, row 2, eventid: stands twice"},
        {"Sheets/FacebookServicesReward.json", "\"rewardAmount_Gem\": ", "\"rewardAmount_Gem\": -",
         "reward_id_login must be above 0"},
        {"Sheets/remoteSettingDefaults.json", "_ads\": 0", "_ads\": 1", "no films without being asked for"},
        {"Sheets/tournamentPrizeConfig.json", "Gem,Item1,Item3,League", "Gem,Item1,Item9,League",
         "row 1, itemtypes: an unknown kind"},
        {"MapTournament/tournament_price.csv:5", "Jfactor", "0",
         "tournament_price.csv:5, column Jfactor: prices never fall"},
        {"Sheets/VolumeAdjust.json", "BGM\": ", "BGM\": 9", "VolumeAdjust.json: volumes go from 0 to 1"},
    });
}

// Texts are searched in their own languages, so each line here tries other words.
TEST_F(DataCheck, FindsPromisesOfWhatIsntThere) {
    // The new texts speak of watching a short video, inviting friends, signing in and a cloud. The
    // first three replace a whole cell; the last changes one word within a sheet.
    Expect({
        {"Description/notification_lg_japanese.csv:5", "noti_content", "短い動画を見る",
         "notification_lg_japanese.csv:5: speaks of something that isn't there"},
        {"Description/notification_lg_korean.csv:6", "noti_content", "친구 초대하기",
         "notification_lg_korean.csv:6: speaks of something that isn't there"},
        {"Description/tutorial_lg_german.csv:2", "tut_description", "Melde dich zuerst an.",
         "tutorial_lg_german.csv:2: speaks of something that isn't there"},
        {"Sheets/tdLocalizationConfig.json", "Waschtag", "Tag der Cloud",
         "tdLocalizationConfig.json, row 1: speaks of something that isn't there"},
    });
}

// These faults lie in the form of a table rather than in its values, and each must be named
// without keeping the other tables from being checked.
TEST_F(DataCheck, NamesTablesThatTheGameCannotRead) {
    Expect({
        {"tower_parameter.csv:2", "price", "", "tower_parameter.csv:2, column price: must be a whole number"},
        {"enemy_parameter.csv:2", "name", "100", "enemy_parameter.csv:2, column name: must be a text"},
        {"hero_parameter.csv:3", "id", "", "a line with an empty first cell is skipped"},
        {"HeroSkills/hero_skill_2_3.csv", "cooldown", "cooldown_time",
         "hero_skill_2_3.csv:2, column cooldown: there is no such cell"},
        {"map_rule.csv:5", "map_id", "4", "map_rule.csv:5, column map_id: expected 3"},
        {"MapCampaign/map_4.csv", "wave", "\xef\xbb\xbfwave", "begins with a byte-order mark"},
        {"MapCampaign/map_6.csv", "gate", "wave", "column wave: stands twice"},
        {"Description/notification_lg_spanish.csv", "\n3,", "\n3,5$ ",
         "column noti_content: $ is no line break here"},
        {"Description/enemy_description_lg_french.csv", "\n1,", "\n1,# ", "has a \" or # in it"},
        {"Description/notification_lg_vi.csv", "\n3,", "\n3,Oh, ", "is cut off: a text with a comma needs quotes"},
        {"Sheets/petConfig.json", "\"speed\"", "\"sped\"", "petConfig.json: has no field \"sped\""},
        {"Sheets/eventConfig.json", "[", "", "eventConfig.json"},
        {"hero_unlock_parameter.csv:3", "is_unlock_by_play", "2147483647", "is larger than any number"},
        {"extra.csv", "", "a,b", "extra.csv: there is no rule for this table"},
    });
}

TEST_F(DataCheck, TellsOneFaultOnce) {
    CopyShipped();
    // An empty price breaks the reading of its table. Expect would overlook a second message about
    // the same cell; the count of exactly 1 doesn't.
    SetCell("Parameters/tower_parameter.csv", 2, "price", "");
    EXPECT_EQ(CheckData(), 1) << testing::PrintToString(log);
}

TEST_F(DataCheck, NamesMissingFiles) {
    // A text, a sheet and a map's waves, all missing at once: the first gap may not end the search
    // for the others.
    const char* files[] = {"Description/text_tip_lg_vi.csv", "Sheets/OfferBundle.json",
                           "MapDailyTrial/map_daily_2.csv"};
    CopyShipped();
    for (const char* file : files) fs::remove(folder + "/Parameters/" + file);
    CheckData();
    for (const char* file : files)
        EXPECT_THAT(log, Contains(HasSubstr(std::string(file) + ": there is no resource")));
}

TEST_F(DataCheck, NamesWhatAdditionsStillLack) {
    CopyShipped();
    // A template that needs a key and has none itself. It is no fault as long as those that extend
    // it bring one.
    Write("UI/Pantry/shelf.json", R"({"needs": ["key"], "children": {"Name": {"components": {
        "Text": {}, "LocalizeComponent": {"localizeKey": "${key}"}}}}})");
    // This key is in no text table and has to be named. The next file uses HEROES, which exists,
    // and must add nothing to the count.
    Write("UI/Pantry/screen.json", R"({"extends": "UI/Pantry/shelf", "values": {"key": "CUPS_OF_TEA"}})");
    Write("UI/Pantry/map.json", R"({"extends": "UI/Pantry/shelf", "values": {"key": "HEROES"}})");
    const std::string texts = "Parameters/Description/tower_description_lg_german.csv";
    const std::string complete = Resources::Text(texts);
    // Keeps the line break before the first row of id 4 and cuts off everything after it. Ids 0 to
    // 3 with 5 levels each remain, which makes the 20 rows of the message; the next would be id 4,
    // level 0.
    Write(texts, complete.substr(0, complete.find("\n4,") + 1));
    // The missing key and the shortened table, and nothing else: two faults for the three texts
    // expected below.
    EXPECT_EQ(CheckData(), 2) << testing::PrintToString(log);
    EXPECT_THAT(log, Contains(HasSubstr("UI/Pantry/screen.json: screen/Name: ")));
    EXPECT_THAT(log, Contains(HasSubstr("tdLocalizationConfig.json has no CUPS_OF_TEA")));
    EXPECT_THAT(log, Contains(HasSubstr("has 20 rows in place of 25; the next is that of id 4, level 0")));
}

TEST_F(DataCheck, HearsWhatOnlyTheGamesReadersFind) {
    CopyShipped();
    Break("Parameters/herocamp_config.csv", "\n", "\nx");
    // Two faults are counted, and the text of one of them is checked.
    EXPECT_EQ(CheckData(), 2);
    EXPECT_THAT(log, Contains(HasSubstr("herocamp_config.csv:2, column health_max: must be a whole number")));
}
