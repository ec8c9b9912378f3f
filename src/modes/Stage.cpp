// What the wave loader does to a battle.
#include "app/Tournament.h"
#include "battle/BattleMode.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "data/Enemies.h"
#include "enemies/Lines.h"
#include "enemies/SpawnEnemy.h"
#include "enemies/WaveButtons.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/SpawnTower.h"

namespace varnholt {

// A script from outside may name what there is not. Whoever could not come would hold up the battle for ever.
static void CheckWhoComesWhere() {
    // Needs the waves in GameData and TotalWave set; with no waves the loop has nothing to check
    // and passes.
    const GameData& battle = GameData::Instance();
    for (int wave = 0; wave < battle.TotalWave; ++wave)
        for (const EnemyData& entry : battle.GetListEnemyWithWave(wave)) {
            // The line itself is not used here; only the lookup by gate matters.
            LineManager::Current->GetLine(entry.gate, 0);
            if (!EnemyParameterManager::Instance().CheckParameter(entry.id))
                throw std::out_of_range("there is no enemy " + std::to_string(entry.id));
        }
}

// Keeps nothing itself and passes each step on to the singleton that does the work. The overrides
// are private, so they can be called only through BattleStage.
static class : public BattleStage {
    std::string WaveScript() const override { return BattleMode::Current().WaveScript(); }
    // Total and current health get the same value, so a battle begins unhurt.
    void SetStart(int health, int money, int deltaTimeWave) override {
        GameData& battle = GameData::Instance();
        battle.TotalHealth = battle.CurrentHealth = health;
        battle.Money = money;
        battle.DeltaTimeWave = deltaTimeWave;
    }
    void AddWavesEnemyData(int wave, int time, int enemyID, int gate, int formationId,
                           int minDifficulty) override {
        GameData::Instance().AddWavesEnemyData(wave, time, enemyID, gate, formationId, minDifficulty);
    }
    void PostprocessWavesEnemyData() override { GameData::Instance().PostprocessWavesEnemyData(); }
    int TotalWave() const override { return GameData::Instance().TotalWave; }
    std::span<const EnemyData> GetListEnemyWithWave(int wave) const override {
        return GameData::Instance().GetListEnemyWithWave(wave);
    }
    int CurrentOpenChestOffer() const override { return GameData::Instance().CurrentOpenChestOffer; }

    void InitPoolEnemies() override { SpawnEnemy::Instance().InitPoolEnemies(); }
    void InitPoolTowers() override { SpawnTower::Instance().InitPoolTowers(); }
    // The check comes after the map because it asks LineManager::Current for the gates, and those
    // must be the gates of the map just loaded. An unknown enemy leaves this method as an
    // exception, so the loading does not go on to the steps after it as if all were well.
    void LoadMap() override {
        GameplayManager::Instance().LoadMap();
        CheckWhoComesWhere();
    }
    void InitPoolHeroes() override { SpawnAlly::Instance().InitPoolHeroes(); }
    void InitHeroesStartPosition() override { SpawnAlly::Instance().InitHeroesStartPosition(); }
    void InitListButtons() override { InMapStartWaveButtonsManager::Instance().InitListButtons(); }
    void ShowListButtonOnStart() override {
        InMapStartWaveButtonsManager::Instance().ShowListButtonOnStart();
    }
    // The mark of a paid entry is taken away once the endless mode is set up, so one payment does
    // not carry over into another battle.
    void InitEndlessMode() override {
        GameplayManager::Instance().endlessModeManager->Init();
        GameTools::SetTourEntryPaid(false);
    }
} battleStage;

}  // namespace varnholt
