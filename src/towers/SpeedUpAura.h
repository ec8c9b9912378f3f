// Coffee for all towers nearby: while it stands on the map, they work faster. It is an effect (FXs/BuffSpeedAura) that goes
// back by itself:
//
//     EffectController& coffee = SpawnFX::Instance().GetEffect(SpawnFX::BUFF_SPEED_AURA);
//     coffee.transform().SetPosition(place);
//     coffee.SetActive(true);
//     coffee.Ensure<SpeedUpAuraController>().Init(2.1f, 10, 150);    half as fast again, for 10 seconds
#pragma once

#include "app/CustomComponent.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

class TowerModel;

class SpeedUpAuraController : public CustomComponent {
public:
    float trackingDuration = 1;                               // seconds from one helping to the next
    float appearAnimDuration = 0, disAppearAnimDuration = 0;  // seconds

    void Init(float range, float activeSeconds, int speedPercentage);

protected:
    void OnFrame() override;

private:
    void GetReady();
    void TryToCastBuff();
    void EndOfLifeTime();
    void ReturnPool();

    float aoeRange = 0;
    int attackSpeedIncreasePercentage = 0;  // of the normal speed
    bool isReady = false;
    Countdown untilNext;
    std::vector<TowerModel*> listInRangeTowers;
};

}  // namespace varnholt
