// Texts in all languages: complete, short enough, with the placeholders that the game fills.
#include <algorithm>
#include <map>

#include "app/CommonData.h"
#include "app/Localization.h"
#include "data/check/Checking.h"
#include "data/Enemies.h"
#include "data/HeroSkills.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/scene/Template.h"

namespace varnholt::Checking {

// Holds the game's texts against the data they describe and reports what does not fit through
// Fault. CheckTexts takes one language and goes through its tables, while CheckWords and
// CheckRanking look at sheets and depend on no earlier call. A table's texts pass through
// ReadTexts, which tests sentences and compares placeholders with the English table. Columns that
// need a rule of their own are named in `later`, and the caller tests them once it knows how many
// values the game puts in. Translated rows are matched to English ones by position, so the order
// of rows matters throughout.
static const std::string kFolder = "Parameters/Description/";

// --- sentences -----------------------------------------------------------------------------------------------

static size_t CountLetters(std::string_view text) {
    // In UTF-8 every byte of a letter after its first has the form 10xxxxxx. Leaving those out
    // counts letters instead of bytes: an é takes two bytes but counts once.
    return size_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

// Calls check(sentence) for each: they end with a line break, or with . ! or ? and a blank.
template <class Check>
static void ForSentences(std::string_view text, Check check) {
    // Start of the sentence being read. In "Go! Run" the blank at 3 follows a "!", so "Go!" is
    // checked and start moves to 4; "Run" is left for the call after the loop.
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // The blank is required, so the point in "3.5" does not end a sentence. The test i > 0
        // keeps a leading blank from reading before the text.
        const bool ends =
            text[i] == ' ' && i > 0 && std::string_view(".!?").find(text[i - 1]) != std::string_view::npos;
        // '@' is the line break of the game's texts and ends a sentence whatever stands before it,
        // just as '\n' does.
        if (!ends && text[i] != '@' && text[i] != '\n') continue;
        // The piece leaves out the separator itself but keeps its closing mark, which therefore
        // counts towards the length.
        check(text.substr(start, i - start));
        start = i + 1;
    }
    // The rest after the last separator. It is empty when the text ends with a break, and the
    // whole text when there was none.
    check(text.substr(start));
}

// The numbers of a text's placeholders. Other braces are a fault.
static std::set<int> Placeholders(std::string_view text, const std::string& place) {
    // A set, so a number used twice counts once and the order in the sentence does not matter.
    // Translations may therefore move or repeat a placeholder.
    std::set<int> numbers;
    // Moves on by one letter after each opening brace, so in "{{0}" the first is reported and the
    // second still read as a placeholder.
    for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at) {
        // One digit only: {0} to {9} pass, {10} is a fault. The size test comes first so that a
        // brace near the end does not read past the text.
        if (at + 2 < text.size() && text[at + 1] >= '0' && text[at + 1] <= '9' && text[at + 2] == '}')
            numbers.insert(text[at + 1] - '0');
        else
            Fault(place, "a brace that is no placeholder");
    }
    return numbers;
}

// `values`: how many the game puts in.
static void CheckSentences(const std::string& text, const std::string& place, int values = 0) {
    // In letters, not bytes, and per sentence: a long text passes if it is divided into short
    // ones.
    constexpr size_t kLongest = 90;
    // The test for empty has to stay first, as front() and back() need at least one letter.
    if (text.empty() || text.front() == ' ' || text.back() == ' ' || text.find("  ") != text.npos)
        Fault(place, "is empty, or has blanks at its ends or doubled");
    ForSentences(text, [&](std::string_view sentence) {
        if (CountLetters(sentence) > kLongest)
            Fault(place, std::to_string(CountLetters(sentence)) +
                             " letters in one sentence: " + std::string(sentence));
    });
    const auto numbers = Placeholders(text, place);
    // The set is sorted, so its last number is the highest. With two values {1} passes and {2}
    // does not; with the default of 0 any placeholder is a fault. A value that is left unused is
    // not reported here.
    if (!numbers.empty() && *numbers.rbegin() >= values) Fault(place, "more placeholders than values");
}

// Names the row and column for a report on a field that is tested outside ReadTexts, or on one
// that ReadTexts finds through the column list.
template <class Record>
static std::string Place(const Row<Record>& row, std::string_view column) {
    return row.place + ", column " + std::string(column);
}

// Looks for the exact form, such as "{1}", and reports nothing about other braces; Placeholders
// does that.
static bool HasPlaceholder(std::string_view text, int number) {
    return text.find('{' + std::to_string(number) + '}') != text.npos;
}

// The table in that language. Tests all its texts but those in `later`, which have their own rules.
template <class Record>
static std::vector<Row<Record>> ReadTexts(const std::string& language,
                                          std::initializer_list<std::string Record::*> later = {}) {
    // Gives for instance "Parameters/Description/notification_", to which the language is added.
    const std::string path = kFolder + Record::kTable + "_";
    // English is read for each language, even for itself, where the comparison below then finds no
    // difference.
    const auto rows = ReadRows<Record>(path + language), english = ReadRows<Record>(path + "lg_en");
    if (rows.empty()) Fault(path + language + ".csv", "has no texts");
    for (size_t i = 0; i < rows.size(); ++i) {
        // Goes through the record's own column list, so a new text column is tested without a
        // change here. Columns that hold no string give a null pointer and are passed over.
        for (const auto& column : Record::kColumns.all) {
            const auto* field = std::get_if<std::string Record::*>(&column.field);
            if (!field) continue;
            const std::string& text = rows[i].*(*field);
            const std::string place = Place(rows[i], column.name);
            // Called without a number of values, so a column that may hold placeholders has to be
            // named in `later`. Being named there skips only this test, not the comparison with
            // English.
            if (std::find(later.begin(), later.end(), *field) == later.end()) CheckSentences(text, place);
            // Rows are paired by position, not by id. Rows beyond the end of the English table are
            // not compared, and only {0}, {1} and {2} are looked at.
            for (int number = 0; i < english.size() && number < 3; ++number)
                if (HasPlaceholder(text, number) != HasPlaceholder(english[i].*(*field), number))
                    Fault(place, "other placeholders than in English");
        }
    }
    return rows;
}

// Adds a test of the numbering to ReadTexts. Each pair names a column and how many values it runs
// through, the slowest column first: heroes are given as 12 ids with 4 skills each.
template <class Record>
static std::vector<Row<Record>> ReadInOrder(const std::string& language,
                                            const std::vector<std::pair<int Record::*, int>>& numbers,
                                            std::initializer_list<std::string Record::*> later = {}) {
    const auto rows = ReadTexts<Record>(language, later);
    InOrder(rows, kFolder + Record::kTable + "_" + language, numbers);
    return rows;
}

// Only English names are held to the limit; a longer translation passes.
template <class Record>
static void CheckNames(const std::vector<Row<Record>>& rows, std::string Record::*name,
                       const std::string& language) {
    constexpr size_t kLongest = 20;
    for (const auto& row : rows)
        if (language == "lg_en" && CountLetters(row.*name) > kLongest)
            Fault(row, name, "a name has at most 20 letters");
}

// A placeholder shows the values of three levels, such as 12/18/25.
static void CheckFilled(const std::string& text, const std::string& place,
                        const std::vector<std::vector<float>>& values) {
    // Only values that the text really shows are looked at. Each inner list must hold at least one
    // number, since its first is what the others are compared with.
    for (int number : Placeholders(text, place)) {
        // Such a number has no values to look up. CheckSentences, called before with the same
        // count, has already reported it.
        if (number >= int(values.size())) continue;
        const std::vector<float>& levels = values[size_t(number)];
        // A fault only if all levels equal the first: 12/12/12 counts three of three, while
        // 12/12/25 counts two and passes.
        if (std::count(levels.begin(), levels.end(), levels[0]) == std::ssize(levels))
            Fault(place,
                  "{" + std::to_string(number) + "} reads the same number three times: write it as a word");
    }
}

// --- tables --------------------------------------------------------------------------------------------------

static void CheckMessages(const std::string& language) {
    constexpr int kNumbersInUse = 154;
    // Message number to number of values. A message that is not listed gets none, so a new
    // placeholder needs an entry here as well as in the table.
    const std::map<int, int> values = {{21, 1}, {166, 2}};  // gems found; a hero and his place
    // These are shown as they stand, without line breaks.
    const auto standsAlone = [](int id) {
        return id == 6 || id == 7 || id == 9 || id == 15 || id == 16 || id == 22 || id == 53 ||
               (id >= 23 && id <= 30) || (id >= 33 && id <= 41);
    };
    // The content is left for the loop below, because the number of values depends on the message.
    const auto messages = ReadTexts<Notification>(language, {&Notification::notiContent});
    // A table shorter than the numbers in use is measured against 154, a longer one against its
    // own length, so messages may be added at the end.
    InOrder(messages, kFolder + "notification_" + language,
            {{&Notification::notiID, std::max(kNumbersInUse, int(messages.size()))}});
    for (const auto& message : messages) {
        const std::string place = Place(message, "noti_content");
        const auto given = values.find(message.notiID);
        const int count = given == values.end() ? 0 : given->second;
        CheckSentences(message.notiContent, place, count);
        // CheckSentences reports placeholders that are too high, this loop those that are absent.
        // For message 166 the two together demand {0} and {1} and refuse {2}.
        for (int i = 0; i < count; ++i)
            if (!HasPlaceholder(message.notiContent, i)) Fault(place, "needs {" + std::to_string(i) + "}");
        if (standsAlone(message.notiID) && message.notiContent.find('@') != std::string::npos)
            Fault(place, "is shown as it stands, without line breaks");
    }
}

// One list of level values for each placeholder of a hero's skill, in the order of their numbers.
// It is empty if the skill is unknown, and then any placeholder in its text is a fault. At most
// two lists are given.
static std::vector<std::vector<float>> MainValues(int hero, int skill) {
    std::vector<std::vector<float>> values;
    const HeroSkillParameter& skills = HeroSkillParameter::Instance();
    // The ranges are tested before the table is asked, because the ids come straight from the text
    // file and may be wrong.
    const bool known =
        hero >= 0 && hero < 12 && skill >= 0 && skill < 4 && skills.GetHeroSkillsParameter(hero, skill);
    const int count = known ? skills.GetNumberOfMainParam(hero, skill) : 0;
    if (count > 0) values.push_back(skills.GetMainParams0(hero, skill));
    if (count > 1) values.push_back(skills.GetMainParams1(hero, skill));
    return values;
}

static void CheckHeroTexts(const std::string& language) {
    // The description is tested below, once the row's hero and skill tell how many values it gets.
    const auto texts = ReadInOrder<HeroDes>(language, {{&HeroDes::id, 12}, {&HeroDes::skillID, 4}},
                                            {&HeroDes::skillDescription});
    CheckNames(texts, &HeroDes::name, language);
    for (const auto& text : texts) {
        const auto values = MainValues(text.id, text.skillID);
        const std::string place = Place(text, "skill_description");
        CheckSentences(text.skillDescription, place, int(values.size()));
        CheckFilled(text.skillDescription, place, values);
    }
}

static void CheckTips(const std::string& language) {
    const auto tips = ReadTexts<TextTip>(language);
    // The map being read, and the id its next sentence must have. Rows 0/0, 0/1, 1/0 pass: the
    // third moves to map 1 and sets the id back to 0.
    int level = 0, next = 0;
    for (const auto& tip : tips) {
        if (tip.level == level + 1) {
            ++level;
            next = 0;
        }
        // The id counts on only when the map fits, since the right side is not evaluated
        // otherwise.
        if (tip.level != level || tip.id != next++) {
            Fault(tip, &TextTip::id, "maps come in order, their sentences from 0");
            // After one slip the later rows would be measured against a wrong count, so only the
            // first is reported.
            break;
        }
        if (tip.textTipContent.find('@') != std::string::npos)
            Fault(tip, &TextTip::textTipContent, "the curtain knows no line breaks");
    }
    // Also catches an empty table, which leaves the level at 0, and one that stops early.
    if (level != 17)
        Fault(kFolder + "text_tip_" + language + ".csv", "every map from 0 to 17 needs a sentence");
}

static void CheckTrades(const std::string& language) {
    const auto texts = ReadTexts<TowerSkillDes>(language, {&TowerSkillDes::ultimateDescription});
    const auto steps = ReadRows<TowerSkillParam>("Parameters/TowerSkills/tower_skill_parameter");
    if (texts.size() != 20)
        Fault(kFolder + "tower_skill_description_" + language + ".csv",
              "needs 20 rows: towers 0 to 4, levels 3 and 4, skills 0 and 1");
    for (size_t i = 0; i < texts.size(); ++i) {
        const auto& text = texts[i];
        // The position alone tells what a row must be: row 13 is tower 3, branch 0 and thus level
        // 3, skill 1.
        const int tower = int(i) / 4, branch = int(i) / 2 % 2, skill = int(i) % 2;
        // Stops at the first row out of place, because the values below are looked up by position
        // and would belong to another skill.
        if (text.id != tower || text.level != branch + 3 || text.ultimateBranch != branch ||
            text.skillID != skill)
            return Fault(text, &TowerSkillDes::id,
                         "towers, levels 3 and 4, and skills 0 and 1 come in order");
        // The outer index is the placeholder's number, the inner one the step of the skill, in the
        // order of the parameter table.
        std::vector<std::vector<float>> values;
        for (const auto& step : steps) {
            if (!step.Is(tower, branch, skill)) continue;
            const int params[] = {step.param0, step.param1, step.param2, step.param3, step.param4};
            // The preview lists which parameters are shown. With "0_2", {0} stands for param0 and
            // {1} for param2.
            const auto shown = Split(step.paramPreview, '_');
            // Steps may show different numbers of values. The list only grows, so what earlier
            // steps put in is kept.
            values.resize(std::max(values.size(), shown.size()));
            // The remainder keeps the index within the five parameters: a 7 would read param2.
            for (size_t n = 0; n < shown.size(); ++n)
                values[n].push_back(float(params[size_t(shown[n][0] - '0') % 5]));
        }
        const std::string place = Place(text, "ultimate_description");
        CheckSentences(text.ultimateDescription, place, int(values.size()));
        CheckFilled(text.ultimateDescription, place, values);
        // With the two letters cut off something must be left to show, hence at least three bytes.
        if (!text.ultimateDescription.starts_with("- ") || text.ultimateDescription.size() < 3)
            Fault(place, "starts with \"- \": the battle cuts two letters off");
    }
}

// --- what opens the themes -----------------------------------------------------------------------------------

static void CheckCondition(const CSVReader::Row& row, const CSVReader::Row& english, int theme) {
    // The columns are spelled differently: "description_theme1" has no underscore before the
    // number, "is_enable_theme_1" and "condition_theme_1" do.
    const std::string number = std::to_string(theme);
    const std::string enabled = "is_enable_theme_" + number, condition = "condition_theme_" + number;
    CheckSentences(row.Text("description_theme" + number),
                   row.Place() + ", column description_theme" + number);
    // Switch and condition are rules of the game, not texts, and have to be the same in every
    // language.
    if (row.Int(enabled) != english.Int(enabled)) row.Fail(enabled, "differs from the English table");
    const std::string& wanted = row.Text(condition);
    if (wanted != english.Text(condition)) row.Fail(condition, "differs from the English table");

    // How the screen reads the condition of each row; row 5 is never shown.
    static constexpr const char* kStarts[] = {"m_", "s_", "ha_", "", "", nullptr, "p_"};
    // Indexed by id, which must lie from 0 to 6. CheckThemes compares the id with the row's
    // position before it calls this. An empty start fits any condition; the null pointer marks the
    // row that is not shown.
    const char* start = kStarts[row.Int("id")];
    const bool isAsked = row.Int(enabled) == 1;
    if (!start) {
        if (isAsked) row.Fail(enabled, "this row is never shown");
        return;
    }
    // A condition is a start and an amount joined by one underscore, so "m_5" gives "m" and "5".
    const auto parts = Split(wanted, '_');
    if (!wanted.starts_with(start) || parts.size() != 2)
        row.Fail(condition, wanted + " does not fit this row");
    const int amount = ToInt(parts[1]);
    // Maps count from 0 and each theme adds six: for theme 1, map 5 is the last that can be asked
    // for, and "m_6" is a fault. Conditions that are switched off are not measured.
    if (isAsked && row.Int("id") == 0 && amount >= 6 * theme)
        row.Fail(condition, "a map behind the closed road");
    // Here the limit itself is allowed: for theme 1, 18 stars pass and 19 do not.
    if (isAsked && row.Int("id") == 1 && amount > 18 * theme)
        row.Fail(condition, "more stars than there are so far");
}

static void CheckThemes(const std::string& language) {
    const std::string path = "Parameters/Conditions/theme_unlock_parameter_";
    const auto rows = ReadLines(path + language), english = ReadLines(path + "lg_en");
    // Both sizes are needed, as the loop uses one index for both tables.
    if (rows.size() != 7 || english.size() != 7) return Fault(path + language + ".csv", "needs 7 rows");
    // The catch stands outside the loop, so the first DataError ends the check of this language's
    // themes and becomes a single fault.
    try {
        for (size_t i = 0; i < rows.size(); ++i) {
            if (rows[i].Int("id") != int(i)) rows[i].Fail("id", "rows are out of order");
            rows[i].Text("condition_type");
            for (int theme : {1, 2}) CheckCondition(rows[i], english[i], theme);
        }
    } catch (const DataError& error) {
        Fault(error.what(), "the theme would never open");
    }
}

void CheckTexts(const std::string& language) {
    CheckMessages(language);
    CheckHeroTexts(language);
    CheckTips(language);
    CheckTrades(language);
    CheckThemes(language);

    // The rows are not needed here; the tests are made while reading.
    ReadInOrder<GameplayTip>(language, {{&GameplayTip::id, 7}});
    ReadInOrder<TowerDes>(language, {{&TowerDes::id, 5}, {&TowerDes::level, 5}});
    const auto items = ReadInOrder<PowerupItemDes>(language, {{&PowerupItemDes::id, 9}});
    CheckNames(items, &PowerupItemDes::name, language);
    // Taken from the game's data, so a new enemy also asks for a new row of text in each language.
    const int enemyCount = EnemyParameterManager::Instance().GetNumberOfEnemy();
    const auto enemies =
        ReadInOrder<EnemyDes>(language, {{&EnemyDes::id, enemyCount}, {&EnemyDes::level, 1}});
    CheckNames(enemies, &EnemyDes::name, language);

    const auto upgrades = ReadInOrder<GlobalUpgradeDes>(language, {{&GlobalUpgradeDes::id, 14}},
                                                        {&GlobalUpgradeDes::description});
    // Two values at most. A text that uses fewer passes, provided it agrees with the English one.
    for (const auto& text : upgrades) CheckSentences(text.description, Place(text, "upgrade_description"), 2);

    std::set<std::string> keys;
    // The id is a key and not a sentence, so the rules for sentences are not applied to it. A
    // second insert of the same key fails, which shows the double.
    for (const auto& text : ReadTexts<TutorialDes>(language, {&TutorialDes::id}))
        if (!keys.insert(text.id).second) Fault(text, &TutorialDes::id, "stands twice");
}

// --- words by key --------------------------------------------------------------------------------------------

static constexpr const char* kWithNumber[] = {"INVITE_FRIEND_REQUIRE",
                                              "FB_LOGIN_REQUIRE",
                                              "FREE_ENTRY_TEXT",
                                              "RULE_CONTENT_2",
                                              "PLAY_DAY",
                                              "DAY_NUMBER",
                                              "MORE_KEYS",
                                              "HERO_STAYS",
                                              "THREE_STARS",
                                              "CUP_BAG",
                                              "CUP_WITHOUT",
                                              "TOWER_COMES_WITH_WAVE",
                                              "BAG_LEFT"};

// The keys that the game asks for, with the number of values that it puts in.
static std::map<std::string, int> KeysInUse() {
    // CheckWords allows each of these words as many placeholders as stand here, and none to a key
    // that is absent. A key the game asks for with values has to be entered here or in
    // kWithNumber.
    std::map<std::string, int> keys = {
        {"ATTACK_BOOSTER_DESC", 2}, {"TOWER_COMES", 2}, {"WHERE_IT_STANDS", 3}};
    // These keys get one value, and CheckWords also demands that their text shows it. The keys
    // above may leave values out.
    for (const char* key : kWithNumber) keys[key] = 1;
    for (const char* key :
         {"RANK", "TIME_LEFT", "COPY_USERID_SUCCESS", "COPY_USERID_NOT_SUCCESS", "TITLE_DATABASE_EXIST",
          "NOTIFY_COME_BACK_GAME", "NOTIFY_FREE_TOUR", "NOTIFY_END_TOUR_SEASON", "CONFIRMED_BUY_PET_HERO",
          "CONFIRMED_BUY_ONE_LEVEL", "TOWER_NOT_TODAY", "dailyBooster", "doubleAttack",
          "fiftyPercentAtkBoost", "RARE"})
        keys[key] = 0;
    for (int i = 0; i < 7; ++i)
        keys["TITLE_DAILY_TRIAL_" + std::to_string(i)] = keys["LEAGUE_" + std::to_string(i)] = 0;
    for (const PetConfigData& pet : CommonData::Instance().petConfig.dataArray) {
        // The name's key is built from the id: pet 3 needs "PET_NAME_ID_1003".
        keys["PET_NAME_ID_" + std::to_string(1000 + pet.id)] = 0;
        // The description's count follows the pet's own list of values, so both change together.
        keys[pet.desc] = int(pet.desc_values.size());
    }
    // emplace leaves a key that is already there as it is, so a title shared by several errands is
    // entered once and an earlier count is not overwritten.
    for (const EventConfigData& errand : CommonData::Instance().eventConfig.dataArray)
        keys.emplace(errand.eventtitlekey, 2);
    return keys;
}

// A title, button or label whose key is in no sheet would be empty.
static void CheckWordsOfScreens(const std::set<std::string>& known) {
    for (const std::string& file : Resources::List(".json")) {
        if (!file.starts_with("UI/") && !file.starts_with("Scenes/")) continue;
        // The raw file is looked at before it is loaded, to leave out those that cannot be built
        // by themselves.
        const Data data = Data::Parse(Resources::Text(file), file);
        if (data.Find("needs") || !(data.Find("extends") || data.Find("components") || data.Find("children")))
            continue;  // seen in those that extend it, or no template
        // Template::Load is given the path without its ending; 5 is the length of ".json".
        const SceneObject& screen = Template::Load(file.substr(0, file.size() - 5));
        for (const LocalizeComponent* word : screen.GetComponentsInChildren<LocalizeComponent>(true))
            if (!known.contains(word->localizeKey))
                Fault(file + ": " + word->object().Path(),
                      "Parameters/Sheets/tdLocalizationConfig.json has no " + word->localizeKey);
    }
}

void CheckWords() {
    const auto& words = CommonData::Instance().tdLocalizationConfig.dataArray;
    const auto used = KeysInUse();
    // Filled row by row. The searches for absent keys have to wait until the loop is done, or keys
    // further down would be reported.
    std::set<std::string> known;
    for (size_t i = 0; i < words.size(); ++i) {
        const TdLocalizationData& word = words[i];
        const std::string place = SheetRow("tdLocalizationConfig", i) + ", " + word.key;
        if (!known.insert(word.key).second) Fault(place, "stands twice");
        const auto values = used.find(word.key);
        // Read once for each word, as the measure for all its languages.
        const auto english = Placeholders(word.en, place);
        for (const std::string* text :
             {&word.en, &word.brazil, &word.french, &word.german, &word.korean, &word.polish, &word.russian,
              &word.spanish, &word.chinese, &word.vi, &word.japanese}) {
            // English is in the list too, so it is held to the same rules as its translations.
            CheckSentences(*text, place, values == used.end() ? 0 : values->second);
            // Compares whole sets: "{1} of {0}" fits "{0} of {1}", but a dropped or added number
            // does not.
            if (Placeholders(*text, place) != english)
                Fault(place, "other placeholders than in English: " + *text);
        }
        const bool showsNumber =
            std::find(std::begin(kWithNumber), std::end(kWithNumber), word.key) != std::end(kWithNumber);
        // Looking at the English text is enough, since a translation that differs from it has been
        // reported above.
        if (showsNumber && !english.contains(0)) Fault(place, "needs {0}");
    }
    for (const auto& [key, values] : used)
        if (!known.contains(key))
            Fault("Parameters/Sheets/tdLocalizationConfig.json", "the game asks for " + key);
    CheckWordsOfScreens(known);
}

void CheckRanking() {
    const auto rank = ReadSheet<AbilitiesRank>("AbilitiesRank");
    // Words are given as message numbers, so the number of English messages is the limit: with 154
    // rows, 153 is the last that passes.
    const int messages = int(ReadRows<Notification>(kFolder + "notification_lg_en").size());
    struct {
        const char* name;
        std::vector<int> bounds, words;
    } const abilities[] = {
        {"AttackSpeed",
         {rank.AttackSpeedValue.rbegin(), rank.AttackSpeedValue.rend()},
         rank.AttackSpeedDescription},
        {"AttackRange", rank.AttackRangeValue, rank.AttackRangeDescription},
        {"Armor", rank.ArmorValue, rank.ArmorDescription},
        {"MSpeed", rank.MSpeedValue, rank.MSpeedDescription},
    };
    for (const auto& [name, bounds, words] : abilities) {
        const std::string place = "Parameters/Sheets/AbilitiesRank.json, " + std::string(name);
        // Equal neighbours still count as sorted; only a falling step is a fault.
        if (bounds.size() != 3 || !std::is_sorted(bounds.begin(), bounds.end()))
            Fault(place + "Value", "three bounds in order");
        // Three bounds part the values into four bands with a word for each; armor has a fifth
        // word. The name is compared as text, since comparing bare pointers would not be reliable.
        if (words.size() != (std::string_view(name) == "Armor" ? 5 : 4))
            Fault(place + "Description", "a word for each band");
        for (int word : words)
            if (word < 0 || word >= messages)
                Fault(place + "Description", "there is no message " + std::to_string(word));
    }
}

}  // namespace varnholt::Checking
