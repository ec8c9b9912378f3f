// What the analytics hear of campaign battles and daily trials.
#pragma once

namespace varnholt::BattleReports {

void Started();
void WaveCalled(bool byPlayer);
void Ended();
void Won(int stars);
void RestartedFromPause();
void RestartedAfterEnd();
void DailyTrialEnded(int wavesPassed);

}  // namespace varnholt::BattleReports
