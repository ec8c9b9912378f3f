#include "app/Volumes.h"

#include "app/Config.h"
#include "battle/GameData.h"

namespace varnholt {

void PlaySound(AudioSource& source, const AudioClip& clip) {
    if (clip && Config::Instance().Sound()) source.Play(clip);
}

void AudioSourceVolumeOverrider::OnFrame() {
    const GameData* battle = GameData::Existing();
    const bool muted = (battle && battle->IsPause) || !Config::Instance().Sound();
    audioSource->volume = muted ? 0 : normalVolume;
}

RECORD(VolumeAttribute) { FIELDS(volumeBGM, volumeUI, volumeUIEffect, volumeGameplayEffect); }

COMPONENT(ReadDataVolumeAdjust) { FIELDS(volumeAdjust); }

COMPONENT(AudioSourceVolumeOverrider) { FIELDS(normalVolume); }

}  // namespace varnholt
