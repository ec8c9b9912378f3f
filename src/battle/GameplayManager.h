#pragma once

#include "app/SingletonComponent.h"

namespace varnholt {

class EndlessModeManager;
class GameLogicController;
class GameSpeedController;

// The root of the battle scene. It loads the map and starts the waves; how the battle stands is in GameData.
class GameplayManager : public SingletonComponent<GameplayManager> {
public:
    OrderedEventDispatcher OnStartEvent, OnEnemyDieEvent;
    Ref<SceneObject> towerRangeTemplate;
    // Found below this object.
    Ref<GameSpeedController> gameSpeedController;
    Ref<GameLogicController> gameLogicController;
    Ref<EndlessModeManager> endlessModeManager;

    void LoadMap();  // Maps/map_<mode>_<id>
    void StartWave();
    void ShowStartWaveButton(int wave, const std::vector<int>& gates);  // with its countdown

    SceneObject& CurrentTowerRange();  // the one circle that shows how far a tower reaches
    void OnEnemyDie() { OnEnemyDieEvent.Dispatch(); }

    // Both take a second of game time behind the curtain.
    void ReturnToWorldMap();
    void ReloadCurrentScene();

    // The next wave that starts is at least that number.
    void SetCustomWaveForTest(int wave) { customWave = wave; }

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void StartWave_CampaignMode();
    void StartWave_TournamentMode();
    void LoadWorldMap();
    void LoadBattle();

    Ref<SceneObject> currentTowerRange;
    int customWave = -1;
};

}  // namespace varnholt
