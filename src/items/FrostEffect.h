#pragma once

#include "app/SingletonComponent.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// Ice on the rim of the picture, below the interface. It stands beside a ScreenCover.
class FrostEffect : public SingletonComponent<FrostEffect> {
public:
    float FrostAmount = 0;             // 0 to 1
    float minFrost = 0, maxFrost = 1;  // how much is seen of it at either end

    void Init(float duration);  // seconds until it is switched off
    void DoEffectIn(float targetValue) { Blend(0, targetValue, 0.2f); }
    void DoEffectOut(float duration, float targetValue) { Blend(0.25f, targetValue, duration); }
    void TurnOffEffect();

protected:
    void OnCreate() override { TurnOffEffect(); }

private:
    void Blend(float from, float to, float seconds);

    Tween tween;
};

}  // namespace varnholt
