#include "runtime/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <span>

#include "runtime/audio/AudioSource.h"
#include "runtime/audio/BackgroundMusic.h"
#include "runtime/audio/Sound.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

namespace runtime {

namespace {

constexpr int kVoices = 24;
constexpr int kUsualVoices = 12;  // more sound only if none of them is minor
constexpr int kFadeOut = 882;     // samples, 20 ms; cut off at once, a sound clicks
constexpr double kLatestStart = 0.4;

// What sounds at the moment. A voice plays on the mixer's channel of the same number.
struct Voice {
    Sound* sound = nullptr;  // none: free, though its channel may still fade out
    Ref<AudioSource> source;
    bool oneShot = false, loop = false, playsWhilePaused = false;
    float scale = 1;
    double since = 0;
    bool begun = false;  // not before it has been decoded
    bool held = false;
    Mix_Chunk chunk{};
    std::vector<Sint16> samples;  // of a changed pitch
    int fadeLeft = 0;             // samples until it is silent; only the mixer counts them
};

Voice voices[kVoices];
bool isOpen = false, paused = false;
bool away = false;      // the app sleeps: what has begun is held, and nothing else begins
std::minstd_rand dice;  // of its own: what is heard must not change what happens

int ChannelOf(const Voice& voice) { return int(&voice - voices); }

bool OpenDevice() { return Mix_OpenAudioDevice(kSampleRate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0; }

// The mixer's own fades take a step only about every 23 ms.
void FadeOut(int, void* stream, int length, void* place) {
    constexpr int kSides = 2;
    int& left = static_cast<Voice*>(place)->fadeLeft;
    const std::span samples(static_cast<Sint16*>(stream), size_t(length) / sizeof(Sint16));
    for (size_t i = 0; i < samples.size(); i += kSides) {
        for (size_t side = 0; side < kSides; ++side)
            samples[i + side] = Sint16(samples[i + side] * left / kFadeOut);
        left = std::max(left - 1, 0);
    }
}

// Many sounds at once are louder than the device can be. They are mixed at half their height, so that nothing is cut off
// there, and what rises above the knee on the way back to full height bends towards the loudest sample.
void BendPeaks(int, void* stream, int length, void*) {
    constexpr float kLoudest = 32767, kKnee = 0.7f * kLoudest, kRoom = kLoudest - kKnee;
    for (Sint16& sample : std::span(static_cast<Sint16*>(stream), size_t(length) / sizeof(Sint16))) {
        const float height = 2.f * std::abs(sample);
        const float bent = height <= kKnee ? height : kKnee + kRoom * std::tanh((height - kKnee) / kRoom);
        sample = Sint16(sample < 0 ? -bent : bent);
    }
}

void Silence(Voice& voice) {
    constexpr int kUntilItIsOver = 250;  // milliseconds: on a busy machine the mixer may come late
    if (voice.held) {
        Mix_HaltChannel(ChannelOf(voice));
    } else if (voice.begun && Mix_Playing(ChannelOf(voice))) {
        voice.fadeLeft = kFadeOut;
        Mix_RegisterEffect(ChannelOf(voice), FadeOut, nullptr, &voice);
        Mix_ExpireChannel(ChannelOf(voice), kUntilItIsOver);
    }
    voice.sound = nullptr;
    voice.source = nullptr;
}

// None if a minor sound has to give way.
Voice* TakeVoice(bool minor) {
    int playing = 0;
    Voice* oldestMinor = nullptr;
    Voice* free = nullptr;
    for (Voice& voice : voices) {
        if (!voice.sound) {
            if (!free && !Mix_Playing(ChannelOf(voice))) free = &voice;
            continue;
        }
        ++playing;
        if (voice.sound->mixing.minor && (!oldestMinor || voice.since < oldestMinor->since))
            oldestMinor = &voice;
    }
    if (playing >= kUsualVoices) {
        if (minor) return nullptr;
        if (oldestMinor) Silence(*oldestMinor);
    }
    return free;
}

// Higher or lower by reading the samples faster or slower. In whole numbers, since it may be seconds of sound and the
// frame waits for it: places are counted in parts of a sample.
void ChangePitch(Voice& voice, float pitch) {
    constexpr int kBits = 14, kPart = 1 << kBits;
    const auto* from = reinterpret_cast<const Sint16*>(voice.chunk.abuf);
    const size_t frames = voice.chunk.alen / 4, step = size_t(pitch * kPart);
    const size_t newFrames = ((frames - 1) << kBits) / step;
    voice.samples.resize(newFrames * 2);
    Sint16* to = voice.samples.data();
    for (size_t place = 0; place < newFrames * step; place += step, to += 2) {
        const Sint16* before = from + (place >> kBits) * 2;
        const int part = int(place % kPart);
        to[0] = Sint16(before[0] + ((before[2] - before[0]) * part >> kBits));
        to[1] = Sint16(before[1] + ((before[3] - before[1]) * part >> kBits));
    }
    voice.chunk.abuf = reinterpret_cast<Uint8*>(voice.samples.data());
    voice.chunk.alen = Uint32(newFrames * 4);
}

int NextVariant(Sound& sound) {
    const int count = int(sound.variants.size());
    int next = 0;
    if (count > 1) {
        next = int(dice() % unsigned(sound.lastVariant < 0 ? count : count - 1));
        if (sound.lastVariant >= 0 && next >= sound.lastVariant) ++next;
    }
    sound.lastVariant = next;
    return next;
}

void FollowSource(Voice& voice) {
    if (const AudioSource* source = voice.source) {
        voice.chunk.volume = Uint8(std::lround(Clamp01(source->volume * voice.scale) * MIX_MAX_VOLUME));
        voice.playsWhilePaused = source->playsWhilePaused;
    }
}

void Begin(Voice& voice) {
    Sound& sound = *voice.sound;
    if (sound.variants.empty()) return Silence(voice);
    Mix_HaltChannel(ChannelOf(voice));  // waits until the mixer no longer reads the last sound
    voice.chunk = sound.Chunk(NextVariant(sound));
    FollowSource(voice);
    const float share = sound.mixing.pitch;
    if (share > 0 && voice.chunk.alen > 8)
        ChangePitch(voice, std::uniform_real_distribution(1 - share, 1 + share)(dice));
    Mix_PlayChannel(ChannelOf(voice), &voice.chunk, voice.loop ? -1 : 0);
    voice.begun = true;
}

void Hold(Voice& voice, bool hold) {
    if (hold == voice.held) return;
    voice.held = hold;
    (hold ? Mix_Pause : Mix_Resume)(ChannelOf(voice));
}

void Step(Voice& voice) {
    voice.sound->lastUse = Clock::FrameCount();
    if (!voice.begun && !away && voice.sound->ready) Begin(voice);
    const bool tooLate = !voice.begun && !voice.loop && Clock::RealTime() - voice.since > kLatestStart;
    const bool over = voice.begun && !Mix_Playing(ChannelOf(voice));
    if (tooLate || over) return Silence(voice);
    if (!voice.begun) return;
    FollowSource(voice);
    Hold(voice, paused && !voice.playsWhilePaused);
}

}  // namespace

void Audio::Open() {
    if (isOpen) return;
    // SDL finds out what the processor can do when it is first asked. A thread that asks in the middle of that gets
    // half an answer, and the decoder would refuse an intact sound.
    SDL_HasSSE2();
    Mix_Init(MIX_INIT_OGG);
    isOpen = OpenDevice();
    if (!isOpen) {
        Log::Warning(std::string("there is no sound device: ") + Mix_GetError());
        // SDL's silent device takes its place, so that sounds begin and end all the same.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        isOpen = OpenDevice();
    }
    Mix_AllocateChannels(kVoices + BackgroundMusic::kChannels);
    Mix_MasterVolume(MIX_MAX_VOLUME / 2);
    Mix_RegisterEffect(MIX_CHANNEL_POST, BendPeaks, nullptr, nullptr);
}

void Audio::Close() {
    if (!isOpen) return;
    Mix_HaltChannel(-1);
    for (Voice& voice : voices) voice = {};
    BackgroundMusic::Stop();
    Sound::FreeAll();
    Mix_CloseAudio();
    isOpen = false;
}

// It goes with the system's sound server. When that is back, the library has to ask for it anew.
void Audio::ReplaceLostDevice() {
    constexpr SDL_AudioDeviceID kFirst = 2;  // the library's number for the first device that is opened
    if (!isOpen || SDL_GetAudioDeviceStatus(kFirst) != SDL_AUDIO_STOPPED) return;
    Close();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    Open();
}

void Audio::SetPaused(bool on) { paused = on; }

void Audio::HoldAll(bool hold) {
    away = hold;
    if (!isOpen) return;
    if (hold) return Mix_Pause(-1);
    Mix_Resume(-1);
    for (Voice& voice : voices)
        if (voice.held) Mix_Pause(ChannelOf(voice));
}

void Audio::Frame() {
    if (!isOpen) return;
    Sound::Frame();
    // While the game stands still, and under sounds that ask for it, music steps back.
    float music = Clock::Scale() < 0.01f ? 1 / 3.f : 1;
    for (Voice& voice : voices) {
        if (voice.sound) Step(voice);
        if (voice.sound) music = std::min(music, voice.sound->mixing.music);
    }
    if (!away) BackgroundMusic::Frame(kVoices, music);
}

void Audio::Play(AudioSource& source, const AudioClip& clip, float scale, bool oneShot) {
    if (!isOpen) return;
    const double now = Clock::RealTime();
    if (clip && now - clip.sound->lastPlay < double(clip.sound->mixing.again)) return;
    if (!oneShot) Stop(source, false);
    if (!clip) return;
    Voice* voice = TakeVoice(clip.sound->mixing.minor);
    if (!voice) return;
    clip.sound->lastPlay = now;
    clip.sound->Load();
    voice->sound = clip.sound;
    voice->source = source;
    voice->oneShot = oneShot;
    voice->loop = source.loop && !oneShot;
    voice->scale = scale;
    voice->since = now;
    voice->begun = voice->held = false;
    Step(*voice);
}

void Audio::Stop(const AudioSource& source, bool oneShots) {
    for (Voice& voice : voices)
        if (voice.source == &source && (oneShots || !voice.oneShot)) Silence(voice);
}

bool Audio::IsPlaying(const AudioSource& source) {
    return std::any_of(std::begin(voices), std::end(voices), [&](const Voice& voice) {
        return voice.source == &source && (!voice.begun || Mix_Playing(ChannelOf(voice)));
    });
}

// --- sources ------------------------------------------------------------------------------------------------

void AudioSource::Play() { Audio::Play(*this, clip, 1, false); }
void AudioSource::PlayOneShot(const AudioClip& oneShot, float volumeScale) {
    Audio::Play(*this, oneShot, volumeScale, true);
}
void AudioSource::Stop() { Audio::Stop(*this, true); }
bool AudioSource::IsPlaying() const { return Audio::IsPlaying(*this); }

void AudioSource::OnEnable() {
    if (playOnEnable) Play();
}
void AudioSource::OnDisable() {
    if (loop) Stop();
}

COMPONENT(AudioSource) {
    FIELDS(clip, volume, loop, playOnEnable, playsWhilePaused);
    Call("Play", static_cast<void (Self::*)()>(&Self::Play));
    CALLS(Stop);
}

}  // namespace runtime
