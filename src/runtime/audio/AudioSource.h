// Plays one clip at a time, and one-shots beside it. What it plays sounds to its end even if its object goes;
// only a loop ends with it.
#pragma once

#include "runtime/audio/AudioClip.h"
#include "runtime/scene/Component.h"

namespace runtime {

class AudioSource : public Component {
public:
    AudioClip clip;
    float volume = 1;  // 0 to 1; may change while it plays
    bool loop = false;
    bool playOnEnable = false;
    bool playsWhilePaused = false;  // also while Audio::SetPaused

    void Play();  // from the start; cuts off the clip that it was playing
    void Play(const AudioClip& newClip) {
        clip = newClip;
        Play();
    }
    void PlayOneShot(const AudioClip& oneShot, float volumeScale = 1);
    void Stop();
    bool IsPlaying() const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace runtime
