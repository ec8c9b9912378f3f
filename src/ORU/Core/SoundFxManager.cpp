/*
 * Plays short effects on a fixed set of channels copied from a prototype. PlayEffect takes them in
 * a circle and notes beside each the id of its latest effect, by which TryStopEffect finds it
 * again.
 */
#include "ORU/Core/SoundFxManager.h"

#include "app/Config.h"
#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core {

void SoundFxManager::OnFirstCreate() {
    for (int i = 0; i < maxConcurrentEffect; ++i)
        audioSources.push_back(
            SceneObject::Copy(audioSourcePrototype->object(), &transform()).GetComponent<AudioSource>());
    // Ids given out start at 1, so this 0 belongs to no effect.
    effectInstanceIds.assign(audioSources.size(), lastEffectInstanceId);
}

int SoundFxManager::PlayEffect(const AudioClip& clip, float volumeScale) {
    if (!Config::Instance().Sound() || audioSources.empty()) return BrokenEffectInstanceId;
    AudioSource& channel = *audioSources[size_t(currentIndex)];
    channel.volume = audioSourcePrototype->volume * volumeScale;
    channel.Play(clip);
    // The id of the effect that had this channel is lost here. With 5 channels, effect 6 takes the
    // channel of effect 1, and stopping 1 then does nothing.
    effectInstanceIds[size_t(currentIndex)] = ++lastEffectInstanceId;
    currentIndex = (currentIndex + 1) % int(audioSources.size());
    return lastEffectInstanceId;
}

void SoundFxManager::TryStopEffect(int effectInstanceId) {
    for (size_t i = 0; i < audioSources.size(); ++i) {
        if (effectInstanceIds[i] != effectInstanceId) continue;
        // A second stop with the same id finds no channel.
        effectInstanceIds[i] = BrokenEffectInstanceId;
        audioSources[i]->Stop();
    }
}

COMPONENT(SoundFxManager) { FIELDS(audioSourcePrototype, maxConcurrentEffect); }

}  // namespace varnholt::ORU::Core
