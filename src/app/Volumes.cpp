/*
 * Gives sound players one way to start a clip, asking the sound switch at that moment, and
 * describes the volume records.
 */
#include "app/Volumes.h"

#include "app/Config.h"

namespace varnholt {

void PlaySound(AudioSource& source, const AudioClip& clip) {
    if (clip && Config::Instance().Sound()) source.Play(clip);
}

RECORD(VolumeAttribute) { FIELDS(volumeBGM, volumeUI, volumeUIEffect, volumeGameplayEffect); }

COMPONENT(ReadDataVolumeAdjust) { FIELDS(volumeAdjust); }

}  // namespace varnholt
