#pragma once

#include "app/CustomComponent.h"
#include "runtime/audio/AudioClip.h"
#include "runtime/time/Countdown.h"

namespace runtime {
class Animator;
class AudioSource;
}  // namespace runtime

namespace varnholt {

// Sits at his pond through the whole battle and now and then pulls something out: gold, or somebody's boot. It stands
// on the map that has him.
class FisherController : public CustomComponent {
public:
    int chanceToSuccessFishing = 0;  // percent of boots
    int goldAmount = 0;
    float cooldownTime = 0;  // seconds
    AudioClip fish, boot;

    void ProcessFishing();
    void OnCatch();
    void OnMiss();

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<Animator> animator;
    Ref<AudioSource> audioSource;
    Countdown rest;
};

}  // namespace varnholt
