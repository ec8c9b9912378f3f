// The workshop of the waves: what it saves is what the game reads.
#include "devtools/Balance.h"

#include <filesystem>

#include "data/Waves.h"
#include "runtime/resources/Resources.h"
#include "screens/Visit.h"

using namespace varnholt;

namespace {

class Balance : public Visit {
protected:
    // The comma opens the scene before the search for the tool. The member is a reference and has
    // to be bound here, to an object that exists only once the scene is open.
    Balance() : tool((Open("Workshop"), *SceneObject::FindFirst<BalanceUIManager>())) {
        // Saving goes to the test's own folder, so that the shipped tables stay as they are and
        // can be compared with the result.
        tool.folder = File("/tables");
        std::filesystem::create_directories(tool.folder);
    }
    std::string Saved(const std::string& name) const { return Files::Read(tool.folder + name).value_or(""); }
    // Sets the text directly; the tool sees it when one of its buttons is called.
    static void Type(InputField& field, const char* text) { field.text = text; }

    BalanceUIManager& tool;
};

// Turns rows into plain numbers that can be compared, by way of the game's own reader. The first
// line holds the start values, the others one enemy each. Level 2 is used so that rows an easy
// battle leaves out are compared too.
std::vector<std::vector<int>> Enemies(const std::vector<CSVReader::Row>& rows) {
    const WaveScript script = ReadWaves(rows, BattleLevel(2));
    std::vector<std::vector<int>> all = {{script.health, script.money, script.deltaTimeWave}};
    for (const EnemyData& enemy : script.entries)
        all.push_back({enemy.wave, enemy.time, enemy.id, enemy.gate, enemy.formationId, enemy.minDifficulty});
    return all;
}

}  // namespace

TEST_F(Balance, SavesEachMapAsItWasRead) {
    for (int map = 0; map < 18; ++map) {
        const std::string name = "/map_" + std::to_string(map);
        tool.mapInput->text = std::to_string(map);
        tool.OnLoadMapLineBtnClicked();
        tool.OnPushBtnClicked();
        // Compares what the game makes of both tables, not their text, so a different layout of
        // the saved file would pass.
        EXPECT_EQ(Enemies(CSVReader::Parse(Saved(name + ".csv"), name)),
                  Enemies(CSVReader::Read("Parameters/MapCampaign" + name)));
    }
    const auto groups = CSVReader::Parse(Saved("/enemy_formation.csv"), "saved"),
               before = CSVReader::Read("Parameters/MapCampaign/enemy_formation");
    // Must stop the test when it fails, because the loop reads both lists with the same index.
    ASSERT_EQ(groups.size(), before.size());
    for (size_t i = 0; i < groups.size(); ++i) EXPECT_EQ(groups[i].Int("time"), before[i].Int("time"));
}

TEST_F(Balance, ShowsNumbersOfTwoDigits) {
    const std::vector<InputField*> fields = tool.GetComponentsInChildren<InputField>(true);
    // Keeps the loop from passing merely because no fields were found.
    EXPECT_GE(fields.size(), 7u);
    for (const InputField* field : fields) {
        Text& label = *field->label;
        label.text = "17";
        // Measures the same number once more without the width of the label. If the field were too
        // narrow for two digits, the two measures would differ.
        TextStyle wide = label.style;
        wide.width = 0;
        EXPECT_EQ(label.PreferredSize().x, TextBlock("17", wide).Size().x) << field->object().Path();
    }
}

TEST_F(Balance, KeepsTheOldTablesWhereOneWasNotRead) {
    // A first save with complete data provides the files that must survive what follows.
    tool.OnPushBtnClicked();
    const std::string map = Saved("/map_0.csv"), groups = Saved("/enemy_formation.csv");
    // Tries to save and is true only if both files are unchanged and the newest line of the log
    // tells of the refusal.
    const auto keeps = [&] {
        tool.OnPushBtnClicked();
        return Saved("/map_0.csv") == map && Saved("/enemy_formation.csv") == groups &&
               log.back().find("Close all excel/csv file before saving") != std::string::npos;
    };
    // Takes the formations out and leaves an empty table behind, as if the file hadn't been read.
    const auto formations = std::exchange(tool.formationData, {});
    EXPECT_TRUE(keeps());
    // One new formation in an otherwise empty table is still no reason to overwrite the file.
    tool.OnCreateNewFormationClicked();
    EXPECT_TRUE(keeps());
    tool.formationData = formations;
    // The formations are back except for number 1, and the map has no lines. Neither file may be
    // written.
    tool.formationData.erase(1);
    tool.map.lines.clear();
    EXPECT_TRUE(keeps());
}

TEST_F(Balance, ChangesALineWhollyOrNotAtAll) {
    const size_t count = tool.map.lines.size();
    Type(*tool.lineDelayInput, "2.25");
    Type(*tool.startGateInput, "left");
    // The delay is readable and the gate isn't. The time must still be 0 afterwards, so both
    // fields have to be read before the line is changed.
    EXPECT_THROW(tool.OnModifyLineData_SetBtnClicked(), std::invalid_argument);
    EXPECT_EQ(tool.map.lines[0].time, 0);
    Type(*tool.startGateInput, "1");
    tool.OnModifyLineData_SetBtnClicked();
    // Typed in seconds and stored in milliseconds: 2.25 becomes 2250.
    EXPECT_EQ(tool.map.lines[0].time, 2250);
    EXPECT_EQ(tool.map.lines[0].gate, 1);

    Type(*tool.lineInput, "9999");
    tool.OnLoadMapLineBtnClicked();
    EXPECT_EQ(tool.lineDataText->text.find("INVALID LINE INDEX"), 0u);
    // With no valid line chosen, these four calls must leave the map alone. The count would give
    // away a line that was deleted or added.
    tool.OnDeleteLine();
    tool.OnModifyLineData_SetBtnClicked();
    tool.OnNextLineBtnClicked();
    tool.OnAddFormationToCurMap();
    EXPECT_EQ(tool.map.lines.size(), count);
    EXPECT_EQ(tool.map.lines[0].time, 2250) << "the loaded map isn't read again";
}

TEST_F(Balance, AddsAFormationToTheWaveOrBehindAll) {
    tool.OnCreateNewFormationClicked();
    tool.OnAddNewMonsterToCurFormation();
    // In the editor, distance along x stands for time. The second enemy is moved by as many units
    // as 1.5 seconds take, and the saved formation then lasts 1.5 seconds, within rounding.
    tool.formEnemies[1]->transform().SetPosition(tool.formEnemySample->transform().Position() +
                                                 Vector3{1.5f * tool.secondToUnit, 0, 0});
    tool.OnSaveFormationModification();
    EXPECT_NEAR(tool.formationData[tool.curFormationId].GetDuration(), 1.5f, 0.001f);

    const int waves = tool.map.CountWaves();
    tool.OnAddFormationToCurMap();
    tool.addFormationToMapPopup->OnAddNewWaveBtnClicked();
    // Waves are numbered from 0, so the old count is the number of the new wave: after waves 0 to
    // 4 comes wave 5.
    EXPECT_EQ(tool.map.lines.back().wave, waves);
    EXPECT_EQ(tool.map.lines.back().formationId, tool.curFormationId);
    tool.OnAddFormationToCurMap();
    tool.addFormationToMapPopup->OnAddToCurWaveBtnClicked();
    // Walks to the last line of wave 0, where the formation belongs. The walk ends at the latest
    // at the line added above, which is of a later wave.
    size_t last = 0;
    while (tool.map.lines[last + 1].wave == 0) ++last;
    EXPECT_EQ(tool.map.lines[last].formationId, tool.curFormationId);
}

TEST_F(Balance, ATapOnTheRestOfTheWaveLeadsThere) {
    tool.map.lines = {
        {0, 0, 1, false, 0, 0, 0}, {0, 10'000, 2, false, 0, 0, 0}, {0, 50'000, 3, false, 0, 0, 0}};
    tool.showOtherEnemyToggle->Flip();
    // Shows the first line anew, now that the lines were replaced. Of the others only the one 10
    // seconds later appears; 50 seconds are too far off.
    tool.GoTo(0);
    ASSERT_EQ(tool.otherlineEnemies.size(), 1u) << "the third comes much later";
    hand::Tap(Vector2(tool.otherlineEnemies[0]->transform().Position()));
    Wait(0.1f);
    EXPECT_EQ(tool.curLineIndex, 1);
    EXPECT_EQ(tool.lineInput->text, "1");
}
