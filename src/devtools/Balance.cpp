/*
 * Edits the enemy lines of a map and the formations they refer to, and shows both as markers along
 * a time axis. Edits change the map and the formation table in memory; Save writes both to disk,
 * and Play starts a battle only after that has worked. Most actions depend on a selected line and
 * a selected formation, so they do nothing while there is none. Seconds become horizontal distance
 * when markers are placed, and dragged markers are turned back into seconds when a formation is
 * saved. The popup adds its line straight to the manager's list and then calls back to have the
 * view renewed.
 */
#include "devtools/Balance.h"

#include "app/GameApplication.h"
#include "app/MiddleDelivery.h"
#include "data/Texts.h"
#include "devtools/Talk.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Pool.h"
#include "runtime/storage/Files.h"

namespace varnholt {

// The input texts are set before the load, which reads them. The formations must be there before
// the first line is shown, as its enemies and their times come from them.
void BalanceUIManager::OnStart() {
    formationInput->text = "1";
    mapInput->text = lineInput->text = "0";
    formationData = WaveTable::ReadFormations();
    SetFormation(1);
    OnLoadMapLineBtnClicked();
}

// Doesn't save: changes that haven't been written stay out of the files.
void BalanceUIManager::Leave() { GameApplication::Instance().LoadScene(GameApplication::MainMenuSceneName); }

// The battle reads the saved tables.
void BalanceUIManager::Play() {
    // Without this stop, a failed save would start a battle with tables that differ from what is
    // shown. The map is chosen before the scene changes, so that the battle finds it.
    if (!Save()) return;
    MiddleDelivery::Instance().MapIDSelected = curMapId;
    GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
}

// --- the map -----------------------------------------------------------------------------------------------

const std::vector<float>& BalanceUIManager::TimesOf(const EnemyData& line) const {
    // Static, because a reference to it is returned. A line whose formation is unknown or empty
    // counts as one enemy at second 0, so callers get at least one time.
    static const std::vector<float> kAlone = {0};
    const auto found = formationData.find(line.formationId);
    return found == formationData.end() || found->second.times.empty() ? kAlone : found->second.times;
}

// What was changed in a map that is loaded already stays.
void BalanceUIManager::SetMap(int mapID) {
    if (mapID == curMapId) return;
    // The id is changed after the read, so a read that throws leaves the old map with its old id.
    // Loading another map replaces the lines in memory, with any unsaved changes.
    map = WaveTable::Read(mapID);
    curMapId = mapID;
    lineRangeText->text = Format("(0..{0})", int(map.lines.size()) - 1);
}

// The map comes first, as the line number is checked against the lines of the new one.
void BalanceUIManager::OnLoadMapLineBtnClicked() {
    const int mapID = WholeNumber(*mapInput), line = WholeNumber(*lineInput);
    SetMap(mapID);
    ShowLine(line);
}

// Stops at the first and last line, unlike the formation buttons, which go round.
void BalanceUIManager::Step(int by) {
    const int next = curLineIndex + by;
    if (HasLine() && next >= 0 && next < int(map.lines.size())) GoTo(next);
}
// Also puts the number into the input, which ShowLine leaves alone because it is shared with the
// load button, where the player has typed it.
void BalanceUIManager::GoTo(int line) {
    ShowLine(line);
    lineInput->text = std::to_string(line);
}

// The order matters: the first call selects the line that the second one draws.
void BalanceUIManager::ShowLine(int index) {
    SetLineAndLineInfoText(index);
    ShowCurLineEnemies();
}

void BalanceUIManager::SetLineAndLineInfoText(int index) {
    // Set even for a number out of range, so that the editing methods find no line and do nothing
    // until a valid one is shown.
    curLineIndex = index;
    if (!HasLine()) {
        lineDataText->text =
            Format("INVALID LINE INDEX: line {0} is out of range (0..{1})", index, int(map.lines.size()) - 1);
        return;
    }
    const EnemyData& line = map.lines[size_t(index)];
    startGateInput->text = std::to_string(line.gate);
    monsterIdInput->text = std::to_string(line.id);
    enemyName->text = EnemyDescription::Instance().GetEnemyName(line.id);
    // From milliseconds to seconds: 2500 becomes 2.5. DescribeLine takes its delay from this
    // input, so it has to be filled before.
    lineDelayInput->text = Format("{0}", float(line.time) / 1000);
    minDiffInput->text = std::to_string(line.minDifficulty);
    lineDataText->text = DescribeLine();
}

// Needs a valid line, which the caller has made sure of. Enemies are numbered through the whole
// map: those of lower waves and of earlier lines in the same wave come before. With 13 before and
// 5 in this line, it shows 14 to 18.
std::string BalanceUIManager::DescribeLine() const {
    const EnemyData& line = map.lines[size_t(curLineIndex)];
    int inWave = 0, before = 0;
    for (const EnemyData& other : map.lines) {
        const int count = int(TimesOf(other).size());
        if (other.wave == line.wave) inWave += count;
        if (other.wave < line.wave || (other.wave == line.wave && other.time < line.time)) before += count;
    }
    const int count = int(TimesOf(line).size());
    return Format(
        "Showing map {0} - wave {1} (contains: {2} enemies) - line {3} (contains {4} enemies ({5} to {6})) - "
        "{7}\nThis line spawn within {8}s, starts after the wave started for {9}s, after the game started "
        "for "
        "{10}s",
        curMapId, line.wave, inWave, curLineIndex, count, before + 1, before + count,
        line.formationId > 0 ? "Formation " + std::to_string(line.formationId) : std::string(),
        DurationOf(line), lineDelayInput->text, WaveStart(line.wave) + float(line.time) / 1000);
}

// Adds 15 seconds for each lower wave to the time that those waves take to appear. If waves 0 and
// 1 take 20 and 30 seconds, wave 2 starts at 2 * 15 + 50 = 80. A wave without lines adds its 15
// seconds only.
float BalanceUIManager::WaveStart(int wave) const {
    constexpr float kBetweenWaves = 15;
    std::map<int, float> durations;  // until the last enemy of each wave has come
    // The latest end counts, not the latest start: a line at second 5 that takes 10 seconds
    // outlasts a single enemy at second 12.
    for (const EnemyData& line : map.lines)
        if (line.wave < wave)
            durations[line.wave] = std::max(durations[line.wave], float(line.time) / 1000 + DurationOf(line));
    float start = float(wave) * kBetweenWaves;
    for (const auto& [lower, duration] : durations) start += duration;
    return start;
}

void BalanceUIManager::OnModifyLineData_SetBtnClicked() {
    if (!HasLine()) return;
    // Starts from a copy, so what has no input here, such as the wave and the formation, is kept.
    EnemyData line = map.lines[size_t(curLineIndex)];
    line.gate = WholeNumber(*startGateInput);
    line.id = WholeNumber(*monsterIdInput);
    line.minDifficulty = WholeNumber(*minDiffInput);
    line.time = Milliseconds(*lineDelayInput);
    map.lines[size_t(curLineIndex)] = line;
    ShowLine(curLineIndex);
}

void BalanceUIManager::OnDeleteLine() {
    if (!HasLine()) return;
    map.lines.erase(map.lines.begin() + curLineIndex);
    ShowLine(std::max(curLineIndex - 1, 0));
}

// Each table is there whole, the old one or the new.
bool BalanceUIManager::Save() {
    const std::string place = folder.empty() ? Resources::Root() + "/Parameters/MapCampaign" : folder;
    try {
        // Both texts are made before anything is written, so an error in making them leaves both
        // files untouched.
        const std::string formations = WaveTable::ToText(formationData), waves = map.ToText();
        // Formations go first: if this write throws, the map isn't written, and it can't name a
        // new formation that the saved table lacks.
        Files::Write(place + "/enemy_formation.csv", formations);
        Files::Write(place + "/map_" + std::to_string(curMapId) + ".csv", waves);
        Tell("SAVED!!!!!");
        return true;
    } catch (const std::exception& error) {
        Tell(error.what());
        Log::Error("Close all excel/csv file before saving");
        return false;
    }
}

// --- formations --------------------------------------------------------------------------------------------

void BalanceUIManager::SetFormation(int id) {
    // An unknown number leaves the selection as it was. The step buttons and an empty table rely
    // on that.
    if (!formationData.contains(id)) return;
    curFormationId = id;
    TellOfFormation();
    ShowFormation(*formEnemySample, Current().times, formEnemies);
}
void BalanceUIManager::TellOfFormation() {
    formationInfoText->text = Format("FORMATION {0} (contains {1} enemies) - spawn within {2}s",
                                     curFormationId, int(Current().times.size()), Current().GetDuration());
}

void BalanceUIManager::OnLoadFormationBtnClicked() { SetFormation(WholeNumber(*formationInput)); }
void BalanceUIManager::OnPrevFormBtnClicked() {
    // Ids run from 1 to the size of the table, so going back from 1 leads to the last. With an
    // empty table this asks for 0, which SetFormation ignores.
    SetFormation(curFormationId >= 2 ? curFormationId - 1 : int(formationData.size()));
}
void BalanceUIManager::OnNextFormBtnClicked() {
    SetFormation(curFormationId < int(formationData.size()) ? curFormationId + 1 : 1);
}

// None are there if their table couldn't be read, which one alone must not replace.
void BalanceUIManager::AddFormation(FormationConfigData formation) {
    if (formationData.empty()) return Tell("there are no formations");
    // The next free id, as long as the ids have no gaps: 12 formations give 13. With a gap, this
    // number could already be taken and its formation would be replaced.
    curFormationId = int(formationData.size()) + 1;
    formationData[curFormationId] = std::move(formation);
    TellOfFormation();
}
void BalanceUIManager::OnCreateNewFormationClicked() {
    // Begins with one enemy at second 0. SetFormation then draws it, which saving the markers as a
    // new formation doesn't need, as they are in place already.
    AddFormation({{0}});
    SetFormation(curFormationId);
}

void BalanceUIManager::OnAddNewMonsterToCurFormation() {
    if (!curFormationId) return;
    // One second after the present duration. The marker below is placed by the duration read anew,
    // which includes the time just added.
    Current().AddTime(Current().GetDuration() + 1);
    Place(AddMarker(*formEnemySample, formEnemies), *formEnemySample, Current().GetDuration(), randYRange);
    TellOfFormation();
}

// Nobody comes before the first one may.
std::vector<float> BalanceUIManager::TimesOfMarkers() const {
    // The reverse of Place, taking the sample's position as second 0. With the sample at 2, a
    // marker at 5 and 1.5 units for a second, the time is 2. The height is ignored, so scatter
    // doesn't matter.
    std::vector<float> times;
    for (const auto& marker : formEnemies)
        times.push_back(std::max(
            0.f,
            (marker->transform().Position().x - formEnemySample->transform().Position().x) / secondToUnit));
    // Markers can be dragged past each other, so their order in the list says nothing about time.
    std::ranges::sort(times);
    return times;
}
void BalanceUIManager::OnSaveFormationModification() {
    if (!curFormationId) return;
    // Changes the table in memory; the file follows with Save. Other lines may use this formation,
    // which is why the neighbours are drawn again.
    Current().times = TimesOfMarkers();
    Tell("formation " + std::to_string(curFormationId) + " comes as it stands here");
    TellOfFormation();
    ShowOtherEnemiesCloseToCurLine();
}
void BalanceUIManager::OnSaveAsNewFormationBtnClicked() {
    if (curFormationId) AddFormation({TimesOfMarkers()});
}

void BalanceUIManager::OnAddFormationToCurMap() {
    if (!HasLine() || !curFormationId) return;
    // The popup keeps a pointer to these lines, so the list must outlive its use there. Waves
    // count from 0, so the number of waves is also the number of the next one.
    addFormationToMapPopup->Init(curFormationId, map.lines, map.lines[size_t(curLineIndex)].wave,
                                 map.CountWaves(), [this] {
                                     lineRangeText->text = Format("(0..{0})", int(map.lines.size()) - 1);
                                     // An inserted line moves those behind it, and neighbour
                                     // markers remember their line by index. Drawing them again
                                     // renews the indexes.
                                     ShowOtherEnemiesCloseToCurLine();
                                 });
}

// --- enemies along their time ------------------------------------------------------------------------------

void BalanceUIManager::Recycle(Markers& markers, size_t rest) {
    // Gives back from the end until the wanted number is left, each object before its entry is
    // dropped.
    for (; markers.size() > rest; markers.pop_back()) Pool::GiveBack(markers.back()->object());
}

BalanceMonsterDemo& BalanceUIManager::AddMarker(const BalanceMonsterDemo& sample, Markers& markers) const {
    BalanceMonsterDemo& marker = Pool::For(sample.object()).Take().Ensure<BalanceMonsterDemo>();
    // Set on every take, since a pooled object may have served in another list before. The list's
    // address decides: markers of the edited formation can be dragged, the others can't.
    marker.isMovable = &markers == &formEnemies;
    markers.push_back(marker);
    return marker;
}

// Time goes along x, measured from the sample. The random height keeps enemies that come at nearly
// the same time from covering each other.
void BalanceUIManager::Place(BalanceMonsterDemo& marker, const BalanceMonsterDemo& sample, float seconds,
                             float scatter) const {
    Vector3 position = sample.transform().Position();
    position.x += seconds * secondToUnit;
    position.y += Random::Range(-scatter, scatter);
    marker.transform().SetPosition(position);
}

void BalanceUIManager::ShowFormation(BalanceMonsterDemo& sample, const std::vector<float>& times,
                                     Markers& markers) const {
    // Keeps the markers that are there and corrects the difference: from 8 to 5 gives back three,
    // from 5 to 8 takes three.
    Recycle(markers, times.size());
    while (markers.size() < times.size()) AddMarker(sample, markers);
    for (size_t i = 0; i < times.size(); ++i) Place(*markers[i], sample, times[i], randYRange);
    // The sample is hidden but still gives its position as second 0, both for placing markers and
    // for reading them back.
    sample.SetActive(false);
}

void BalanceUIManager::ShowCurLineEnemies() {
    if (!HasLine()) return;
    const EnemyData& line = map.lines[size_t(curLineIndex)];
    if (line.formationId != 0) {
        ShowFormation(*lineEnemySample, TimesOf(line), lineEnemies);
        // ShowFormation sets positions alone, and reused markers may still show another enemy.
        for (const auto& marker : lineEnemies) marker->Init(line.id);
    } else {
        // Without a formation the sample itself stands for the single enemy, and markers left from
        // the former line go back to the pool.
        lineEnemySample->SetActive(true);
        lineEnemySample->Init(line.id);
        Recycle(lineEnemies);
    }
    ShowOtherEnemiesCloseToCurLine();
}

void BalanceUIManager::ShowOtherEnemiesCloseToCurLine() {
    constexpr int kShown = 40'000;  // milliseconds
    if (!HasLine()) return;
    // Comes before the toggle is asked, so that switching it off clears the view.
    Recycle(otherlineEnemies);
    if (!showOtherEnemyToggle->isOn) return;
    const EnemyData& line = map.lines[size_t(curLineIndex)];
    for (const EnemyData& other : map.lines) {
        // Compares addresses, because another line may have the very same contents and should
        // still be shown.
        if (&other == &line || other.wave != line.wave || other.gate != line.gate) continue;
        for (const float seconds : TimesOf(other)) {
            // Milliseconds from the start of the selected line: another line at 3000 with an enemy
            // at 1.5 seconds, seen from 2000, gives 2500. Rounding matters, since 0.29 as a float
            // lies slightly below and would be cut to 289.
            const int offset = other.time + int(std::lrint(double(seconds) * 1000)) - line.time;
            // Shows 0 to 39999; whoever comes before the selected line starts is left out.
            if (offset < 0 || offset >= kShown) continue;
            BalanceMonsterDemo& marker = AddMarker(*lineEnemySample, otherlineEnemies);
            Place(marker, *lineEnemySample, float(offset) / 1000, randYRange * 1.3f);
            marker.Init(other.id, {1, 1, 1, 0.4f});
            // The lines lie in one block, so the difference of addresses is the index. A click on
            // the marker passes it to GoTo.
            marker.line = int(&other - map.lines.data());
        }
    }
}

void BalanceMonsterDemo::Init(int enemyID, Color color) {
    monster->sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(enemyID));
    monster->color = color;
}

void BalanceMonsterDemo::OnPointerClick() {
    auto& workshop = *SceneObject::FindFirst<BalanceUIManager>();
    // The index is meaningful for neighbour markers alone, so clicks on others are ignored. GoTo
    // gives this very marker back to the pool while it draws the new line.
    if (std::ranges::count(workshop.otherlineEnemies, this, &Ref<BalanceMonsterDemo>::Get))
        workshop.GoTo(line);
}

void BalanceMonsterDemo::OnFrame() {
    // Once the pointer is let go, the marker stays released until something sets isHeld again.
    isHeld = isHeld && Input::IsPointerHeld();
    if (!isHeld) return;
    Vector3 position = transform().Position();
    // Only x follows the pointer, as x alone stands for time.
    position.x = Camera::ScreenToWorld(Input::PointerPosition()).x;
    transform().SetPosition(position);
}

// --- a formation for the map -------------------------------------------------------------------------------

void BalanceAddFormationPopup::Init(int newFormation, std::vector<EnemyData>& lines, int curWave, int newWave,
                                    std::function<void()> whenAdded) {
    formation = newFormation;
    mapData = &lines;
    curWaveIndex = curWave;
    newWaveIndex = newWave;
    callback = std::move(whenAdded);
    enemyIdInput->text = "1";
    delayInput->text = gateInput->text = minDiffInput->text = "0";
    // Adding to the current wave is offered only if its number is below that of the next new wave.
    addToCurBtn->SetActive(curWave < newWave);
    addnewWaveText->text = Format("Add as new wave (Wave {0})", newWave);
    addToCurWaveText->text = Format("Add to current wave (Wave {0})", curWave);
    SetActive(true);
}

// Filled by position, so the order here must follow the fields of EnemyData.
EnemyData BalanceAddFormationPopup::Typed(int wave) const {
    return {wave,      Milliseconds(*delayInput), WholeNumber(*enemyIdInput), false, WholeNumber(*gateInput),
            formation, WholeNumber(*minDiffInput)};
}
void BalanceAddFormationPopup::Finish() {
    // Runs after the line has been added, so the manager sees the new list.
    callback();
    SetActive(false);
}

void BalanceAddFormationPopup::OnAddNewWaveBtnClicked() {
    // The new wave has the highest number, so the end of the list is its place.
    mapData->push_back(Typed(newWaveIndex));
    Finish();
}
void BalanceAddFormationPopup::OnAddToCurWaveBtnClicked() {
    const EnemyData line = Typed(curWaveIndex);
    // Searched from the back to find the wave's last line. The base of a reverse iterator points
    // just behind it: with waves 0, 0, 1, 1, 2 and current wave 1, the new line goes to index 4,
    // before wave 2. The selected line keeps its index. If the wave has no line, none is added.
    const auto last = std::find_if(mapData->rbegin(), mapData->rend(),
                                   [&](const EnemyData& other) { return other.wave == curWaveIndex; });
    if (last != mapData->rend()) mapData->insert(last.base(), line);
    Finish();
}

COMPONENT(BalanceMonsterDemo) { FIELDS(monster); }
COMPONENT(BalanceAddFormationPopup) {
    FIELDS(enemyIdInput, delayInput, gateInput, minDiffInput, addToCurBtn, addnewWaveText, addToCurWaveText);
    CALLS(OnAddNewWaveBtnClicked, OnAddToCurWaveBtnClicked, OnCloseBtnClicked);
}
COMPONENT(BalanceUIManager) {
    FIELDS(mapInput, lineInput, startGateInput, monsterIdInput, lineDelayInput, minDiffInput, lineDataText,
           lineRangeText, enemyName, showOtherEnemyToggle, lineEnemySample, formEnemySample, formationInput,
           formationInfoText, addFormationToMapPopup, secondToUnit, randYRange);
    CALLS(OnLoadMapLineBtnClicked, OnPrevLineBtnClicked, OnNextLineBtnClicked, OnModifyLineData_SetBtnClicked,
          OnDeleteLine, OnShowOtherEnemyBtnClicked, OnPushBtnClicked, OnLoadFormationBtnClicked,
          OnPrevFormBtnClicked, OnNextFormBtnClicked, OnCreateNewFormationClicked,
          OnAddNewMonsterToCurFormation, OnSaveFormationModification, OnSaveAsNewFormationBtnClicked,
          OnAddFormationToCurMap, Play, Leave);
}

}  // namespace varnholt
