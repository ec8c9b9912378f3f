// How loud the game's sounds are, and what all its sound players have in common.
#pragma once

#include "runtime/audio/AudioSource.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

using namespace runtime;

// 0 to 1, for each group of sounds.
struct VolumeAttribute {
    float volumeBGM = 1, volumeUI = 1, volumeUIEffect = 1, volumeGameplayEffect = 1;
    DESCRIBED_RECORD();
};

struct VolumeAdjust {
    VolumeAttribute volumeAttribute;
};
inline void ReadValue(const Data& data, VolumeAdjust& value, Reading& reading) {
    ReadValue(data, value.volumeAttribute, reading);
}

class ReadDataVolumeAdjust : public Component {
public:
    VolumeAdjust volumeAdjust;

    float GetVolume_BGM() const { return volumeAdjust.volumeAttribute.volumeBGM; }
    float GetVolume_UI() const { return volumeAdjust.volumeAttribute.volumeUI; }
    float GetVolume_UIEffect() const { return volumeAdjust.volumeAttribute.volumeUIEffect; }
    float GetVolume_GameplayEffect() const { return volumeAdjust.volumeAttribute.volumeGameplayEffect; }
};

// Plays the clip in place of what the source was playing, unless there is none or sound is switched off.
void PlaySound(AudioSource& source, const AudioClip& clip);

}  // namespace varnholt
