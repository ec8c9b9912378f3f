/*
 * Chooses the waves of a tournament once the script is through, counts the passes, and writes the
 * wave display for both modes. Wave numbers start at 0 here.
 */
#include "battle/EndlessMode.h"

#include <algorithm>

#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "data/MapRules.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// The rule comes from outside and may name waves that the script does not have.
void EndlessModeManager::Init() {
    const MapRuleParameter& rules = MapRuleParameter::Instance();
    // At least 0, even for a script without waves, because clamp needs an upper bound that isn't
    // below the lower.
    const int last = std::max(GameData::Instance().TotalWave - 1, 0);
    waveLoopBegin = std::clamp(rules.GetEndlessWaveLoopBegin(), 0, last);
    waveLoopEnd = std::clamp(rules.GetEndlessWaveLoopEnd(), 0, last);
    TotalWavesPassed = LoopAmount = 0;
    IsLastEnemyInNormalWave = false;
    SetCurrentWaveEndless(waveLoopBegin);
}

void EndlessModeManager::SetCurrentWaveEndless(int wave) {
    currentWaveEndless = wave;
    // With a loop from 3 to 5, wave 6 becomes 3 and a new pass is counted.
    if (wave <= waveLoopEnd) return;
    ++LoopAmount;
    currentWaveEndless = waveLoopBegin;
}

void EndlessModeManager::FirstTimeIncreaseLoopAmount() {
    // The first pass begins without a wrap, so it is counted here, and only once.
    if (!increased) ++LoopAmount;
    increased = true;
}

int EndlessModeManager::WaveAfter(int wave) const {
    // With ten waves and a loop from 4 to 7, wave 7 is followed by 8 during the script, but by 4
    // in the loop.
    const int end = IsLastEnemyInNormalWave ? waveLoopEnd : GameData::Instance().TotalWave - 1;
    return wave >= end ? waveLoopBegin : wave + 1;
}

void WaveMessageController::SetWaveMessage() {
    const GameData& battle = GameData::Instance();
    if (BattleMode::Current().IsEndless())
        waveMessage->text = std::to_string(GameplayManager::Instance().endlessModeManager->TotalWavesPassed);
    else
        waveMessage->text = std::to_string(battle.CurrentWave) + "/" + std::to_string(battle.TotalWave);
    onUpdateWaveMessage.Dispatch();
}

COMPONENT(EndlessModeManager) {}
COMPONENT(WaveMessageController) { FIELDS(onUpdateWaveMessage, waveMessage); }

}  // namespace varnholt
