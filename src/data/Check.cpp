/*
 * Checks the game's tables and answers with the number of different faults. CheckData first wakes
 * the game's own readers and collects the errors they log, then goes through the rules for each
 * subject. Faults end up in one shared set through Fault, and ReadLines turns a table into rows
 * while noting its name for CheckFiles. All of this is static state, which CheckData empties at
 * the start of each run.
 */
#include "data/Check.h"

#include <algorithm>

#include "app/CommonData.h"
#include "data/check/Checking.h"
#include "data/Enemies.h"
#include "data/GameConfig.h"
#include "data/Heroes.h"
#include "data/PlayerProgress.h"
#include "data/ReadDataMapRule.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Guard.h"

namespace varnholt {

namespace Checking {

// Whole lines, place and text together. A fault met again, as when a table is read for several
// checks, is logged and counted once.
static std::set<std::string> told;

void Fault(const std::string& place, const std::string& what) {
    const std::string line = place + ": " + what;
    if (told.insert(line).second) Log::Error(line);
}
int FaultCount() { return int(told.size()); }
// The names of files go as well: otherwise a table read in an earlier run would still pass for one
// that has a rule.
void ForgetFaults() {
    told.clear();
    FilesRead().clear();
    BrokenTables().clear();
}

std::set<std::string>& FilesRead() {
    static std::set<std::string> files;
    return files;
}
std::set<std::string>& BrokenTables() {
    static std::set<std::string> tables;
    return tables;
}

std::vector<CSVReader::Row> ReadLines(const std::string& path) {
    const std::string file = path + ".csv";
    // Noted before it is read, so that a table which cannot be parsed is not also reported as one
    // without a rule.
    FilesRead().insert(file);
    try {
        const std::string text = Resources::Text(file);
        if (text.starts_with("\xef\xbb\xbf")) Fault(file, "begins with a byte-order mark");
        if (text.find("\n,") != text.npos) Fault(file, "a line with an empty first cell is skipped");
        std::set<std::string_view> columns;
        // Only the header is split, up to the first CR or LF. In "id,name,id" the second id cannot
        // be inserted and is a fault.
        for (std::string_view column :
             Split(std::string_view(text).substr(0, text.find_first_of("\r\n")), ','))
            if (!columns.insert(column).second)
                Fault(file + ":1, column " + std::string(column), "stands twice");
        std::vector<CSVReader::Row> rows = CSVReader::Parse(text, file);
        for (const CSVReader::Row& row : rows)
            if (row.HasMoreThanHeader()) Fault(row.Place(), "is cut off: a text with a comma needs quotes");
        return rows;
    } catch (const DataError& error) {
        // A broken table becomes one fault and no rows, so the remaining checks still run.
        Fault(file, error.what());
        return {};
    }
}

void CheckText(const CSVReader::Row& row, std::string_view column, Breaks breaks) {
    const std::string& text = row.Text(column);
    const std::string place = row.Place() + ", column " + std::string(column);
    if (text.find_first_of("\"#") != text.npos) Fault(place, "has a \" or # in it");
    if (breaks == Breaks::No && text.find('$') != text.npos) Fault(place, "$ is no line break here, use @");
}

// Rows are told from 1, so index 0 becomes "row 1".
std::string SheetRow(const std::string& name, size_t row) {
    return "Parameters/Sheets/" + name + ".json, row " + std::to_string(row + 1);
}

Data ReadSheetData(const std::string& name) {
    const std::string file = "Parameters/Sheets/" + name + ".json";
    return Data::Parse(Resources::Text(file), file);
}

// --- the game's own readers ------------------------------------------------------------------------------------

class NewPlayer : public PlayerProgress {
    // Fixed answers, so that the result does not hang on anybody's saved progress.
    int GetCurrentUpgradeLevel(int) override { return -1; }
    int GetUpgradeValue(int, int) override { return 0; }
    int GetCurrentDayIndex() override { return 0; }
    int GetSkillPoint(int, int) override { return 0; }
    bool IsHeroOwned(int) override { return false; }
    int GetMapIDUnlocked() override { return 0; }
    int GetCurrentGem() override { return 0; }
};

// Collects what the game's own readers complain of.
class Complaints {
public:
    std::vector<std::string> lines;

private:
    // Declared after lines, so it is built later and destroyed earlier: the list exists as long as
    // anything can be added to it.
    Log::Listener listener{[this](Log::Level level, std::string_view line) {
        if (level == Log::Level::Error) lines.emplace_back(line);
    }};
};

// The fold over the comma adds the components in the order in which they are listed.
template <class... Readers>
static void Add(SceneObject& object) {
    (object.AddComponent<Readers>(), ...);
}

// What reads all tables in the game. Still asleep.
static SceneObject& MakeReaders() {
    SceneObject& object = SceneObject::Create("Tables");
    // Put to sleep before anything is added, so that the readers do not start until CheckData
    // wakes them, when the sheets of CommonData are filled.
    object.SetActive(false);
    CommonData& common = object.AddComponent<CommonData>();
    common.tdLocalizationConfig = ReadSheet<TdLocalization>("tdLocalizationConfig");
    common.petConfig = ReadSheet<PetConfig>("petConfig");
    common.itemConfig = ReadSheet<ItemConfig>("itemConfig");
    common.dailyRewardConfig = ReadSheet<DailyRewardConfig>("dailyRewardConfig");
    common.tournamentPrizeConfig = ReadSheet<TournamentPrizeConfig>("tournamentPrizeConfig");
    common.saleBundleConfig = ReadSheet<SaleBundleConfig>("saleBundleConfig");
    common.eventConfig = ReadSheet<EventConfig>("eventConfig");
    Add<MultiLanguaguageDataReader, ReadNotificationsDescription, ReadGameplayTips,
        ReadGlobalUpgradeDescription, ReadPowerupItemDescription, ReadHeroDescription, ReadTextTipDescription,
        ReadTutorialDescription, ReadTowerDescription, ReadEnemyDescription, ReadDataGameConfig,
        ReadDataEnemy, ReadDataHero, ReadDataTower, ReadDataUnlockHero, ReadDataHeroCampConfig,
        ReadDataMapRule>(object);
    return object;
}

static void ReadInAllLanguages() {
    // Kept to be put back after the loop, as the setting is shared by all that ask Config.
    const std::string language = Config::Instance().LanguageID();
    for (const Language& each : kLanguages) {
        Config::Instance().SetLanguageID(each.key);
        Guard(nullptr, each.key,
              [] { CommonData::Instance().multiLanguaguageDataReader->ReloadParameters(); });
    }
    Config::Instance().SetLanguageID(language);
}

// Tables that nothing reads are left over, or their names are wrong.
static void CheckFiles() {
    for (const std::string& file : Resources::List(".csv"))
        if (!FilesRead().contains(file)) Fault(file, "there is no rule for this table");
}

}  // namespace Checking

int CheckData() {
    using namespace Checking;
    ForgetFaults();
    std::vector<std::string> complaints;
    // Made before the readers wake and alive until after they are destroyed.
    const NewPlayer player;
    SceneObject& readers = MakeReaders();
    {
        // Listens only within this block. The checks below log their faults as errors, too, and
        // those must not be taken for complaints of the readers.
        const Complaints heard;
        readers.SetActive(true);
        ReadInAllLanguages();
        complaints = heard.lines;
    }
    CheckTowers();
    CheckEnemies();
    CheckHeroes();
    CheckMaps();
    CheckChests();
    for (const Language& language : kLanguages) CheckTexts(std::string(language.key));
    CheckWords();
    CheckPromises();
    CheckRanking();
    CheckShop();
    CheckPresents();
    CheckPrizes();
    CheckSounds();
    // Has to follow the other checks: a table that they had not read yet would be reported as one
    // without a rule.
    CheckFiles();
    // What the readers stumble over has usually been named better by now.
    if (FaultCount() == 0)
        for (const std::string& complaint : complaints) Fault("the game's readers", complaint);
    readers.Destroy();
    App::Frame(0);
    return FaultCount();
}

}  // namespace varnholt
