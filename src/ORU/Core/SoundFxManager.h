// Short sound effects of all scenes: a ring of channels, of which each effect takes the next.
#pragma once

#include "app/PersistentComponent.h"
#include "runtime/audio/AudioSource.h"

namespace varnholt::ORU::Core {

class ISoundFxManager {
public:
    virtual ~ISoundFxManager() = default;
    // Answers its id; -1: nothing was played.
    virtual int PlayEffect(const AudioClip& clip, float volumeScale) = 0;
    virtual void TryStopEffect(int effectInstanceId) = 0;  // unless a newer one took its channel
};

class SoundFxManager : public PersistentComponent<SoundFxManager>, public ISoundFxManager {
public:
    static constexpr std::string_view kTemplate = "Sounds/SoundFxManager";
    static constexpr int BrokenEffectInstanceId = -1;

    Ref<AudioSource> audioSourcePrototype;  // its volume is that of an effect with a scale of 1
    int maxConcurrentEffect = 5;

    int PlayEffect(const AudioClip& clip, float volumeScale) override;
    void TryStopEffect(int effectInstanceId) override;

protected:
    void OnFirstCreate() override;

private:
    std::vector<Ref<AudioSource>> audioSources;
    std::vector<int> effectInstanceIds;
    int currentIndex = 0;
    int lastEffectInstanceId = 0;
};

}  // namespace varnholt::ORU::Core
