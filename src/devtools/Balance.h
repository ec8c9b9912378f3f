// The workshop where the waves of the campaign are tuned: one line of a map at a time, drawn along its time, and the
// groups that lines send. Save writes both tables to where the game reads them.
#pragma once

#include "devtools/DeveloperPanel.h"
#include "devtools/WaveTables.h"
#include "runtime/render/SpriteRenderer.h"

namespace varnholt {

// An enemy on the time line. Those of a formation can be moved with the finger; a tap on one of another line leads
// there.
class BalanceMonsterDemo : public Component {
public:
    Ref<SpriteRenderer> monster;
    int line = 0;
    bool isMovable = false;

    void Init(int enemyID, Color color = {1, 1, 1, 1});

protected:
    void OnPointerDown() override { isHeld = isMovable; }
    void OnPointerClick() override;
    void OnFrame() override;

private:
    bool isHeld = false;
};

class BalanceAddFormationPopup : public Component {
public:
    Ref<InputField> enemyIdInput, delayInput, gateInput, minDiffInput;
    Ref<SceneObject> addToCurBtn;
    Ref<Text> addnewWaveText, addToCurWaveText;

    void Init(int formation, std::vector<EnemyData>& mapData, int curWave, int newWave,
              std::function<void()> callback);
    void OnAddNewWaveBtnClicked();
    void OnAddToCurWaveBtnClicked();
    void OnCloseBtnClicked() { SetActive(false); }

private:
    EnemyData Typed(int wave) const;
    void Finish();

    int formation = 0, curWaveIndex = 0, newWaveIndex = 0;
    std::vector<EnemyData>* mapData = nullptr;
    std::function<void()> callback;
};

class BalanceUIManager : public Component {
public:
    Ref<InputField> mapInput, lineInput, startGateInput, monsterIdInput, lineDelayInput, minDiffInput;
    Ref<Text> lineDataText, lineRangeText, enemyName;
    Ref<DeveloperToggle> showOtherEnemyToggle;
    Ref<BalanceMonsterDemo> lineEnemySample, formEnemySample;
    Ref<InputField> formationInput;
    Ref<Text> formationInfoText;
    Ref<BalanceAddFormationPopup> addFormationToMapPopup;
    float secondToUnit = 0.3f, randYRange = 0.25f;
    std::string folder;  // to save in; none: where the game reads

    WaveTable map;
    Formations formationData;
    int curMapId = -1, curLineIndex = 0, curFormationId = 0;
    std::vector<Ref<BalanceMonsterDemo>> lineEnemies, otherlineEnemies, formEnemies;

    void OnLoadMapLineBtnClicked();
    void OnPrevLineBtnClicked() { Step(-1); }
    void OnNextLineBtnClicked() { Step(1); }
    void OnModifyLineData_SetBtnClicked();
    void OnDeleteLine();
    void OnShowOtherEnemyBtnClicked() { ShowOtherEnemiesCloseToCurLine(); }
    void OnPushBtnClicked() { Save(); }
    void GoTo(int line);

    void OnLoadFormationBtnClicked();
    void OnPrevFormBtnClicked();
    void OnNextFormBtnClicked();
    void OnCreateNewFormationClicked();
    void OnAddNewMonsterToCurFormation();
    void OnSaveFormationModification();
    void OnSaveAsNewFormationBtnClicked();
    void OnAddFormationToCurMap();
    void Play();
    void Leave();

protected:
    void OnStart() override;

private:
    using Markers = std::vector<Ref<BalanceMonsterDemo>>;
    bool HasLine() const { return curLineIndex >= 0 && curLineIndex < int(map.lines.size()); }
    const std::vector<float>& TimesOf(const EnemyData& line) const;
    float DurationOf(const EnemyData& line) const { return TimesOf(line).back(); }
    void Step(int by);
    void SetMap(int mapID);
    bool Save();
    void ShowLine(int index);
    void SetLineAndLineInfoText(int index);
    std::string DescribeLine() const;
    float WaveStart(int wave) const;  // seconds after the battle began
    void ShowCurLineEnemies();
    void ShowOtherEnemiesCloseToCurLine();
    void SetFormation(int id);
    void AddFormation(FormationConfigData formation);
    void TellOfFormation();
    FormationConfigData& Current() { return formationData.at(curFormationId); }
    std::vector<float> TimesOfMarkers() const;
    void ShowFormation(BalanceMonsterDemo& sample, const std::vector<float>& times, Markers& markers) const;
    BalanceMonsterDemo& AddMarker(const BalanceMonsterDemo& sample, Markers& markers) const;
    void Place(BalanceMonsterDemo& marker, const BalanceMonsterDemo& sample, float seconds,
               float scatter) const;
    static void Recycle(Markers& markers, size_t rest = 0);
};

}  // namespace varnholt
