/*
 * Runs the waves from the first enemy to the button for the next wave. Starting a wave launches
 * one coroutine per entry, which waits for its time, takes an enemy from the pool, enters it in
 * the list of active enemies and sets it walking. The wave's last entry goes on to wait for a
 * clear field, unless waves overlap, and then offers the next wave. `coming` ties these together:
 * it counts entries that still wait, so a field that is empty between two arrivals does not pass
 * for clear.
 */
#include "enemies/SpawnEnemy.h"

#include <algorithm>

#include "app/Config.h"
#include "app/MiddleDelivery.h"
#include "battle/BattleMode.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "units/TableUnits.h"
#include "units/Targeting.h"

namespace varnholt {

static const SceneObject& TemplateOf(int id) { return Template::Load("Enemies/enemy_" + std::to_string(id)); }

void SpawnEnemy::InitPoolEnemies() {
    for (const int id : GameData::Instance().ListEnemyID) InitAdditionEnemy(id);
}

void SpawnEnemy::InitAdditionEnemy(int enemyID) { Pool::Register(TemplateOf(enemyID), 1); }

EnemyModel* SpawnEnemy::Get(int id) {
    if (id < 0) {
        Log::Error("Input ID < 0");
        return nullptr;
    }
    // A pooled object comes back as its last use left it, so parent, scale and angles are set
    // anew.
    SceneObject& object = Pool::For(TemplateOf(id)).Take();
    object.SetParent(&transform());
    object.SetLocalScale(1);
    object.SetLocalAngles({});
    EnemyModel* enemy = &object.Ensure<EnemyModel>();
    GameData::Instance().AddEnemyToListActiveEnemy(enemy);
    return enemy;
}

EnemyModel* SpawnEnemy::SpawnAdditionEnemyAtGate(int id, int gate) {
    EnemyModel* enemy = Get(id);
    if (!enemy) return nullptr;
    // Level, gate and a random line have to be set before GetFSMController, which starts the walk
    // with them.
    enemy->SetDataStartRun(id, int(MiddleDelivery::Instance().LevelNow()), gate,
                           Random::Range(0, Config::Instance().LineCount));
    enemy->effectController->StepOut();
    enemy->GetFSMController();  // begins to walk
    return enemy;
}

Routine SpawnEnemy::SpawnOnTheWay(int id, int gate, int line, Vector3 place, float delayTime) {
    co_await Seconds{delayTime};
    EnemyModel* enemy = Get(id);
    enemy->SetDataStartRun(id, int(MiddleDelivery::Instance().LevelNow()), gate, line, 0);
    enemy->GetFSMController();  // begins at the gate
    enemy->SetPath(MonsterPathData(LineManager::GetLineIndex(gate, line), place));
}

EnemyModel* GameTools::SummonEnemy(int enemyId, int gate) {
    return SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(enemyId, gate);
}

Routine SpawnEnemy::Push(Ref<EnemyModel> enemy, float delayTime) {
    co_await Seconds{delayTime};
    // Checked after the wait, as the enemy may have gone in the meantime.
    if (enemy) Pool::GiveBack(enemy->object());
}

// --- waves ------------------------------------------------------------------------------------------------------

bool SpawnEnemy::IsFieldClear() const {
    const GameData& battle = GameData::Instance();
    return coming == 0 && battle.TotalEnemy <= 0 && battle.IsNoEnemyLeft();
}

void SpawnEnemy::StartWaveNormal(int wave) {
    const GameData& battle = GameData::Instance();
    const std::span<const EnemyData> entries = battle.GetListEnemyWithWave(wave);
    const auto isBoss = [](const EnemyData& entry) {
        return EnemyParameterManager::Instance().IsBoss(entry.id);
    };
    onWave.Dispatch();
    if (std::ranges::any_of(entries, isBoss)) onBossWave.Dispatch();
    // Addresses are compared, so the loop must go by reference. With 10 waves, only the last entry
    // of wave 9 is the last in battle.
    for (const EnemyData& entry : entries)
        Spawn(entry, &entry == &entries.back() && wave + 1 >= battle.TotalWave);
}

// The entry is taken by value because the coroutine goes on long after StartWaveNormal has
// returned. A boss waits on the list of enemies and not on IsFieldClear, since its own share in
// `coming` would keep that false for good.
Routine SpawnEnemy::Spawn(EnemyData entry, bool isLastInBattle) {
    ++coming;
    co_await Seconds{InSeconds(entry.time)};
    DispatchTutorial(entry.wave);
    // A boss comes alone, or not at all as long as anybody is left.
    if (EnemyParameterManager::Instance().IsBoss(entry.id))
        while (!GameData::Instance().IsNoEnemyLeft()) co_await NextFrame{};
    // Nothing waits between this line and the spawn, so nobody can find the field clear in
    // between.
    --coming;
    SpawnAdditionEnemyAtGate(entry.id, entry.gate);
    if (isLastInBattle) SetLastEnemyInBattle();
    if (entry.isLastInWave) EndWave(entry.wave);
}

void SpawnEnemy::DispatchTutorial(int wave) {
    if (isDispatchEvent_TutorialHeroSkill || GameData::Instance().MapID() != mapIDTutorial ||
        wave != waveIDTutorialHeroSkill)
        return;
    // Set before the event goes out, so a listener that leads back here cannot raise it twice.
    isDispatchEvent_TutorialHeroSkill = true;
    onDispatchEventTutorialHeroSkill();
}

void SpawnEnemy::SetLastEnemyInBattle() {
    if (BattleMode::Current().IsEndless())
        GameplayManager::Instance().endlessModeManager->IsLastEnemyInNormalWave = true;
    else
        GameData::Instance().IsLastEnemyInBattle = true;
}

// Polls once a frame until the field is clear. A lost game ends it there, with no button for
// another wave. Waves are numbered from 0, so wave 0 is reported as 1 held. Overlapping waves skip
// both the wait and the report.
Routine SpawnEnemy::EndWave(int wave) {
    if (!BattleMode::Current().WavesOverlap()) {
        while (!IsFieldClear()) co_await NextFrame{};
        if (GameData::Instance().IsGameOver) co_return;
        BattleMode::Current().OnWaveHeld(wave + 1);
    }
    ShowNextWave(wave);
}

// With 10 waves nothing is shown after wave 9. Endless mode asks its manager for the next number
// and has no such end.
void SpawnEnemy::ShowNextWave(int wave) {
    GameplayManager& manager = GameplayManager::Instance();
    if (BattleMode::Current().IsEndless())
        wave = manager.endlessModeManager->WaveAfter(wave);
    else if (++wave >= GameData::Instance().TotalWave)
        return;
    manager.ShowStartWaveButton(wave, EnemyParameterManager::Instance().getListEnemyGate(wave));
}

void EnemyCounter::OnFrame() {
    const size_t enemies = GameData::Instance().ListActiveEnemy.size();
    // The text is rebuilt only when the number changes. `shown` starts at the largest size_t, so
    // even a first count of 0 is written.
    if (enemies == shown) return;
    shown = enemies;
    counter->text = std::to_string(enemies);
}

COMPONENT(SpawnEnemy) { FIELDS(onWave, onBossWave, mapIDTutorial, waveIDTutorialHeroSkill); }
COMPONENT(EnemyCounter) { FIELDS(counter); }

}  // namespace varnholt
