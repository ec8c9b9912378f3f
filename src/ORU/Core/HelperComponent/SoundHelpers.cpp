#include "ORU/Core/HelperComponent/SoundHelpers.h"

#include <map>

#include "app/Config.h"
#include "ORU/Core/SoundFxManager.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"

namespace varnholt::ORU::Core::HelperComponent {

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
    Field("audioClip", &Self::audioClip);
    Field("volume", &Self::volume);
    Field("interval", &Self::interval);
    Call("PlayFxSound", &Self::PlayFxSound);
    Call("TryStopFxSound", &Self::TryStopFxSound);
}
COMPONENT(ButtonSoundFxTriggerer, SoundFxTriggerer) { Field("button", &Self::button); }
COMPONENT(RandomSoundFxTriggerer, SoundFxTriggerer) {
    Field("additionalAudioClips", &Self::additionalAudioClips);
    Call("TriggerRandom", &Self::TriggerRandom);
}
COMPONENT(SoundTriggerer) {
    Field("audioSource", &Self::audioSource);
    Field("stopOnDisabled", &Self::stopOnDisabled);
    Field("onStop", &Self::onStop);
    Call("TriggerSound", &Self::TriggerSound);
}
COMPONENT(RandomAudioSource) {
    Field("audioSource", &Self::audioSource);
    Field("audioClips", &Self::audioClips);
    Call("Play", &Self::Play);
}
COMPONENT(AnimatorSpeedSetter) {
    Field("animator", &Self::animator);
    Field("speed", &Self::speed);
    Field("setAtCreation", &Self::setAtCreation);
    Call("Set", &Self::Set);
}
COMPONENT(RandomAnimatorSpeedSetter) {
    Field("minSpeed", &Self::minSpeed);
    Field("maxSpeed", &Self::maxSpeed);
    Call("Set", &Self::Set);
}

}  // namespace varnholt::ORU::Core::HelperComponent
