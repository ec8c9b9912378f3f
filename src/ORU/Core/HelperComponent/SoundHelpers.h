// Sounds and speeds that scenes and templates set off by themselves. Each takes the button, source or animator of its
// own object if its template names none.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/audio/AudioSource.h"

namespace runtime {
class Animator;
class Button;
}  // namespace runtime

namespace varnholt::ORU::Core::HelperComponent {

// Plays an effect through SoundFxManager, but no clip again within `interval` real seconds of its last play
// by any of these.
class SoundFxTriggerer : public Component {
public:
    AudioClip audioClip;
    float volume = 1;
    float interval = 0;

    void PlayFxSound() { Play(audioClip); }
    void TryStopFxSound();

protected:
    void Play(const AudioClip& clip);

private:
    int effectInstanceId = -1;
};

class ButtonSoundFxTriggerer : public SoundFxTriggerer {
public:
    Ref<Button> button;

protected:
    void OnPlaced() override;
    void OnCreate() override;
};

class RandomSoundFxTriggerer : public SoundFxTriggerer {
public:
    std::vector<AudioClip> additionalAudioClips;

    void TriggerRandom();  // audioClip or one of these, each as likely
};

// Plays a source of its own and tells when that has ended.
class SoundTriggerer : public Component {
public:
    Ref<AudioSource> audioSource;
    bool stopOnDisabled = true;
    OrderedEventDispatcher onStop;

    void TriggerSound();

protected:
    void OnPlaced() override;
    void OnEnable() override { playing = audioSource->IsPlaying(); }
    void OnFrame() override;
    void OnDisable() override;

private:
    bool playing = false;
};

// Plays any of its clips as a one-shot, also while the player has switched sound off.
class RandomAudioSource : public Component {
public:
    Ref<AudioSource> audioSource;
    std::vector<AudioClip> audioClips;

    void Play();
    bool isPlaying() const { return audioSource->IsPlaying(); }

protected:
    void OnPlaced() override;
};

class AnimatorSpeedSetter : public Component {
public:
    Ref<Animator> animator;
    float speed = 1;
    bool setAtCreation = false;

    void Set();

protected:
    void OnPlaced() override;
    void OnCreate() override {
        if (setAtCreation) Set();
    }
};

// So that copies of one template move out of step.
class RandomAnimatorSpeedSetter : public Component {
public:
    float minSpeed = 0, maxSpeed = 0;

    void Set();

protected:
    void OnStart() override { Set(); }
};

}  // namespace varnholt::ORU::Core::HelperComponent
