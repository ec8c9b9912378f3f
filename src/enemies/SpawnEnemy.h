#pragma once

#include "app/SingletonComponent.h"
#include "data/BattleStage.h"
#include "runtime/scene/Event.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class EnemyModel;

// Brings enemies onto the field and takes them off it, by waves or one by one. Each kind has its pool; the template is
// Enemies/enemy_<id>.
class SpawnEnemy : public SingletonComponent<SpawnEnemy> {
public:
    int mapIDTutorial = -1, waveIDTutorialHeroSkill = 0;
    OrderedEventDispatcher onWave, onBossWave;  // one begins; one with a boss
    Event<> onDispatchEventTutorialHeroSkill;   // once, when the first enemy of that wave comes on that map

    // Sends the enemies of a wave, each at its time. Waves may overlap.
    void StartWaveNormal(int wave);
    // Nobody is there, nor will anybody come out of another or of the waves that have been started.
    bool IsFieldClear() const;

    void InitPoolEnemies();               // for all that occur in the battle's waves
    void InitAdditionEnemy(int enemyID);  // for one that may not

    // An enemy that everybody sees from now on, but whose run has not begun. None for an id below 0.
    EnemyModel* Get(int id);
    // One that enters at a gate, on any of its lines, and begins to walk.
    EnemyModel* SpawnAdditionEnemyAtGate(int id, int gate);
    // One that comes out of another: after so many seconds it goes on from there. It is among the other's lives.
    Routine SpawnOnTheWay(int id, int gate, int line, Vector3 place, float delayTime);
    Routine Push(Ref<EnemyModel> enemy, float delayTime);  // back into its pool, after so many seconds

private:
    Routine Spawn(EnemyData entry, bool isLastInBattle);
    void DispatchTutorial(int wave);
    void SetLastEnemyInBattle();
    Routine EndWave(int wave);
    void ShowNextWave(int wave);

    int coming = 0;
    bool isDispatchEvent_TutorialHeroSkill = false;
};

// How many enemies are on the field.
class EnemyCounter : public CustomComponent {
public:
    Ref<Text> counter;

protected:
    void OnFrame() override;

private:
    size_t shown = size_t(-1);
};

}  // namespace varnholt
