#include "ORU/Core/HelperComponent/SoundHelpers.h"

#include <map>

#include "app/Config.h"
#include "ORU/Core/SoundFxManager.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"

namespace varnholt::ORU::Core::HelperComponent {

template <class T>
static void FindBeside(const Component& helper, Ref<T>& wanted) {
    if (!wanted) wanted = helper.GetComponent<T>();
}
void ButtonSoundFxTriggerer::OnPlaced() { FindBeside(*this, button); }
void SoundTriggerer::OnPlaced() { FindBeside(*this, audioSource); }
void RandomAudioSource::OnPlaced() { FindBeside(*this, audioSource); }
void AnimatorSpeedSetter::OnPlaced() { FindBeside(*this, animator); }

void SoundFxTriggerer::Play(const AudioClip& clip) {
    static std::map<AudioClip, double> clipLastPlayedTime;
    const double now = Clock::RealTime();
    const auto last = clipLastPlayedTime.find(clip);
    effectInstanceId = SoundFxManager::BrokenEffectInstanceId;
    if (last != clipLastPlayedTime.end() && now - last->second < double(interval)) return;
    clipLastPlayedTime[clip] = now;
    effectInstanceId = SoundFxManager::Instance().PlayEffect(clip, volume);
}

void SoundFxTriggerer::TryStopFxSound() { SoundFxManager::Instance().TryStopEffect(effectInstanceId); }

void ButtonSoundFxTriggerer::OnCreate() { button->clicked.Add(*this, &ButtonSoundFxTriggerer::PlayFxSound); }

void RandomSoundFxTriggerer::TriggerRandom() {
    const int choice = Random::Range(-1, int(additionalAudioClips.size()));
    Play(choice < 0 ? audioClip : additionalAudioClips[size_t(choice)]);
}

void SoundTriggerer::TriggerSound() {
    if (Config::Instance().Sound()) audioSource->Play();
}

void SoundTriggerer::OnFrame() {
    if (playing && !audioSource->IsPlaying()) onStop.Dispatch();
    playing = audioSource->IsPlaying();
}

void SoundTriggerer::OnDisable() {
    if (stopOnDisabled) audioSource->Stop();
}

void RandomAudioSource::Play() {
    if (audioClips.empty()) return;
    audioSource->PlayOneShot(audioClips[size_t(Random::Range(0, int(audioClips.size())))]);
}

void AnimatorSpeedSetter::Set() { animator->speed = speed; }
void RandomAnimatorSpeedSetter::Set() {
    Ref(GetComponent<Animator>())->speed = Random::Range(minSpeed, maxSpeed);
}

COMPONENT(SoundFxTriggerer) {
    FIELDS(audioClip, volume, interval);
    CALLS(PlayFxSound, TryStopFxSound);
}
COMPONENT(ButtonSoundFxTriggerer, SoundFxTriggerer) { FIELDS(button); }
COMPONENT(RandomSoundFxTriggerer, SoundFxTriggerer) {
    FIELDS(additionalAudioClips);
    CALLS(TriggerRandom);
}
COMPONENT(SoundTriggerer) {
    FIELDS(audioSource, stopOnDisabled, onStop);
    CALLS(TriggerSound);
}
COMPONENT(RandomAudioSource) {
    FIELDS(audioSource, audioClips);
    CALLS(Play);
}
COMPONENT(AnimatorSpeedSetter) {
    FIELDS(animator, speed, setAtCreation);
    CALLS(Set);
}
COMPONENT(RandomAnimatorSpeedSetter) {
    FIELDS(minSpeed, maxSpeed);
    CALLS(Set);
}

}  // namespace varnholt::ORU::Core::HelperComponent
