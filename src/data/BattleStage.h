// What the tables need of the battle that they are read for: modes/Stage.cpp is the one implementation.
#pragma once

#include <span>

#include "app/Provided.h"

namespace varnholt {

// One entry of a wave script: an enemy, and when and where it comes.
struct EnemyData {
    int wave = 0;
    int time = 0;  // ms after the wave starts
    int id = 0;
    bool isLastInWave = false;
    int gate = 0;
    int formationId = 0;  // 0: it came alone
    int minDifficulty = 0;
};

class BattleStage : public Provided<BattleStage> {
public:
    virtual std::string WaveScript() const = 0;  // the table to read; none: it comes from outside

    // The battle state.
    virtual void SetStart(int health, int money, int deltaTimeWave) = 0;  // raises no notice of a change
    virtual void AddWavesEnemyData(int wave, int time, int enemyID, int gate, int formationId,
                                   int minDifficulty) = 0;
    virtual void PostprocessWavesEnemyData() = 0;
    virtual int TotalWave() const = 0;
    virtual std::span<const EnemyData> GetListEnemyWithWave(int wave) const = 0;  // empty past the last wave
    virtual int CurrentOpenChestOffer() const = 0;

    // The steps from a read script to a battle that can begin, in this order.
    virtual void InitPoolEnemies() = 0;
    virtual void InitPoolTowers() = 0;
    virtual void LoadMap() = 0;
    virtual void InitPoolHeroes() = 0;
    virtual void InitHeroesStartPosition() = 0;
    virtual void InitListButtons() = 0;
    virtual void ShowListButtonOnStart() = 0;

    virtual void InitEndlessMode() = 0;  // tournament only, once all else is done
};

}  // namespace varnholt
