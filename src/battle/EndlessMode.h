#pragma once

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// A tournament never ends by itself: after the script's waves, some of them come again and again, and the enemies grow
// stronger with each pass.
class EndlessModeManager : public CustomComponent {
public:
    int waveLoopBegin = 0, waveLoopEnd = 0;  // both belong to the loop
    int LoopAmount = 0;                      // passes begun; enemies read it when they come
    int TotalWavesPassed = 0;                // waves called in this battle
    bool IsLastEnemyInNormalWave = false;    // from now on every call plays the loop

    void Init();  // by the season's rule, once the script has been read
    int CurrentWaveEndless() const { return currentWaveEndless; }  // that the next call plays
    void SetCurrentWaveEndless(int wave);
    void IncreaseCurrentWaveEndless() { SetCurrentWaveEndless(currentWaveEndless + 1); }
    void FirstTimeIncreaseLoopAmount();  // when the loop is played for the first time
    void IncreaseWavePassed() { ++TotalWavesPassed; }
    int WaveAfter(int wave) const;

private:
    int currentWaveEndless = 0;
    bool increased = false;
};

// "3/15": the waves that have come, and all. In a tournament there is no end to count to.
class WaveMessageController : public CustomComponent {
public:
    OrderedEventDispatcher onUpdateWaveMessage;
    Ref<Text> waveMessage;

    void SetWaveMessage();

protected:
    void OnStart() override { SetWaveMessage(); }
};

}  // namespace varnholt
