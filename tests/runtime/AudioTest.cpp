/*
 * Checks the game's sound against a real SDL_mixer, by what its channels hold and what samples
 * leave the device. The fixture ends what earlier tests left and opens the audio anew; its helpers
 * then put a source with a decoded clip, or a piece of music that may still be decoding, on a
 * scene object. Decoding and mixing run beside the test, so results are often awaited by driving
 * frames through Soon. Frames of length 0 keep the game's clocks still meanwhile.
 */
#include <gmock/gmock.h>
#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <functional>
#include <span>

#include "runtime/App.h"
#include "runtime/audio/Audio.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/audio/BackgroundMusic.h"
#include "runtime/audio/Sound.h"
#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

using namespace runtime;

namespace {

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        App::End();  // what other tests have left would be heard, too
        BackgroundMusic::SetVolume(1);
        Audio::Open();
    }
    ~AudioTest() override {
        Audio::SetPaused(false);
        App::End();
    }

    static AudioClip Clip(const std::string& path) {
        const AudioClip clip = AudioClip::Load(path);
        // A path without a sound gives an empty clip, and waiting for that would fail the test
        // that asks for a missing one.
        EXPECT_TRUE(!clip || Soon([&] { return Sound::Find("Sounds", path)->ready.load(); }));
        return clip;
    }
    static AudioSource& Source(const std::string& clip) {
        AudioSource& source = SceneObject::Create(clip).AddComponent<AudioSource>();
        source.clip = Clip(clip);
        return source;
    }
    static BackgroundMusic& Music(const char* piece) {
        SceneObject& object = SceneObject::Create(piece);
        // The piece has to be set before the component is enabled, so it is added while the object
        // is inactive.
        object.SetActive(false);
        BackgroundMusic& music = object.AddComponent<BackgroundMusic>();
        music.piece = piece;
        object.SetActive(true);
        return music;
    }
    // Decoding and playing take real time; the game's clocks stand still meanwhile.
    template <class Question>
    static bool Soon(Question holds) {
        // Gives up after 4000 rounds of at least 2 ms, thus 8 seconds or more. The question is
        // asked once more on return, even after it was true.
        for (int i = 0; i < 4000 && !holds(); ++i) {
            SDL_Delay(2);
            App::Frame(0);
        }
        return holds();
    }
    // What comes out of the device while `play` runs.
    static std::vector<Sint16> Record(const std::function<void()>& play) {
        // The mixer takes a plain function pointer, so the lambda cannot capture and the samples
        // need a static place.
        static std::vector<Sint16> heard;
        heard.clear();
        Mix_SetPostMix(
            [](void*, Uint8* stream, int length) {
                const auto* samples = reinterpret_cast<const Sint16*>(stream);
                // The length is in bytes and a sample has two of them: 4096 bytes are 2048
                // samples, left and right in turn.
                heard.insert(heard.end(), samples, samples + length / 2);
            },
            nullptr);
        play();
        // Without this the mixer's thread would go on writing into the vector while it is copied.
        Mix_SetPostMix(nullptr, nullptr);
        return heard;
    }
    static int Loudest(std::span<const Sint16> samples) {
        return std::abs(*std::ranges::max_element(samples, {}, [](Sint16 s) { return std::abs(s); }));
    }
    // The mixer counts a paused channel as playing, too, so those are taken off.
    static int Heard() { return Mix_Playing(-1) - Mix_Paused(-1); }
    static bool SoonHeard(int count) {
        return Soon([=] { return Heard() == count; });
    }
};

}  // namespace

// A sound that breaks off at full height clicks. On a busy machine the mixer may come late.
TEST_F(AudioTest, StoppedSoundsDieAway) {
    constexpr SDL_AudioDeviceID kMixer = 2;  // the first device that is opened
    AudioSource& source = Source("ui/victory");
    for (const Uint32 late : {0, 100}) {
        std::vector<Sint16> heard = Record([&] {
            source.Play();
            SDL_Delay(300);
            // While the device is locked the mixer cannot run, so the stop falls between two of
            // its calls and waits 0 or 100 ms longer for the next one.
            SDL_LockAudioDevice(kMixer);
            source.Stop();
            SDL_Delay(late);
            SDL_UnlockAudioDevice(kMixer);
            EXPECT_TRUE(SoonHeard(0));
        });
        while (!heard.empty() && heard.back() == 0) heard.pop_back();
        ASSERT_GT(heard.size(), 2000u);
        EXPECT_GT(Loudest(heard), 3000);
        // The silence after the sound has been cut away, so these are its very last samples, 20
        // for each side.
        EXPECT_LT(Loudest(std::span(heard).last(40)), 300) << late;
    }
}

// A sample that is cut off at the device's limit stands there with its neighbours.
TEST_F(AudioTest, ManySoundsAtOnceBendInsteadOfBeingCutOff) {
    AudioSource& source = Source("ui/victory");
    const auto play = [&](int times) {
        return Record([&] {
            for (int i = 0; i < times; ++i) source.PlayOneShot(source.clip);
            EXPECT_TRUE(SoonHeard(0));
        });
    };
    const std::vector<Sint16> one = play(1), crowd = play(8);
    EXPECT_LT(Loudest(one), 20000) << "eight of them need more than there is";
    // One peak lies above 5000 and below 20000, so eight on top of each other would pass 32767 if
    // they were merely added.
    EXPECT_GT(Loudest(one) * 8, 40000);
    EXPECT_GT(Loudest(crowd), 23000);
    EXPECT_LT(Loudest(crowd), 32767);
}

// The second one is a little higher or lower each time.
TEST_F(AudioTest, SoundsAreHeardAtTheirVolumeOnBothSides) {
    for (const char* clip : {"ui/open", "enemies/shrug"}) {
        AudioSource& source = Source(clip);
        source.volume = 0.5f;
        const std::vector<Sint16> heard = Record([&] {
            source.PlayOneShot(source.clip, 0.5f);
            EXPECT_TRUE(SoonHeard(0));
        });
        const int whole = Loudest(Sound::Find("Sounds", clip)->variants.at(0));
        for (const size_t side : {0, 1}) {
            int loudest = 0;
            for (size_t i = side; i < heard.size(); i += 2) loudest = std::max(loudest, std::abs(heard[i]));
            // The two volumes multiply, 0.5 * 0.5, which leaves a quarter: a peak of 20000 should
            // come out as 5000, give or take 500.
            EXPECT_NEAR(loudest, whole / 4, whole / 40) << clip << ", side " << side;
        }
    }
}

TEST_F(AudioTest, ASourcePlaysOneClipAndAnyNumberOfOneShots) {
    const AudioClip victory = Clip("ui/victory"), defeat = Clip("ui/defeat");
    AudioSource& source = Source("ui/click");
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_TRUE(Soon([&] { return !source.IsPlaying(); })) << "it has come to its end";

    source.Play(victory);
    source.Play(defeat);
    EXPECT_TRUE(SoonHeard(1)) << "the second cuts off the first";
    source.PlayOneShot(victory);
    source.PlayOneShot(victory);
    EXPECT_TRUE(SoonHeard(3));
    source.Stop();
    EXPECT_TRUE(SoonHeard(0));

    source.loop = true;
    source.Play();
    EXPECT_TRUE(SoonHeard(1));
    source.SetActive(false);
    EXPECT_TRUE(SoonHeard(0)) << "a loop ends with its object";
    source.SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, APauseHoldsAllButTheSourcesThatPlayOn) {
    AudioSource& held = Source("ui/victory");
    AudioSource& playing = Source("ui/open");
    playing.playsWhilePaused = playing.loop = true;
    held.Play();
    playing.Play();
    EXPECT_TRUE(SoonHeard(2));
    Audio::SetPaused(true);
    // The test gives this pause a frame to reach the channels; App::Pause below needs none.
    App::Frame(0);
    EXPECT_EQ(Heard(), 1);
    App::Pause(true);
    EXPECT_EQ(Heard(), 0);
    App::Pause(false);
    EXPECT_EQ(Heard(), 1);
    playing.Stop();
    EXPECT_TRUE(SoonHeard(0));
    EXPECT_TRUE(held.IsPlaying());
    Audio::SetPaused(false);
    App::Frame(0);
    EXPECT_EQ(Heard(), 1);
}

TEST_F(AudioTest, AMissingClipIsSilentAndLoggedOnce) {
    std::string logged;
    Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
    Source("ui/bagpipe").Play();
    Source("ui/bagpipe").Play();
    Source("").Play();
    App::Frame(0);
    EXPECT_EQ(Heard(), 0);
    // The lines are joined without a break, so a second message would make the text differ.
    EXPECT_EQ(logged, "there is no sound \"Sounds/ui/bagpipe.ogg\"");
}

// A piece of music takes long to decode. Sounds go on meanwhile, and the game never waits for it.
TEST_F(AudioTest, DecodingNeedsNoDevice) {
    constexpr SDL_AudioDeviceID kMixer = 2;  // the first one that is opened by name
    ASSERT_EQ(SDL_GetAudioDeviceStatus(kMixer), SDL_AUDIO_PLAYING);
    // With the mixer's lock held here, a decoder that needed it could not finish and Clip would
    // run out of time.
    SDL_LockAudioDevice(kMixer);
    Clip("ui/victory");
    SDL_UnlockAudioDevice(kMixer);
    EXPECT_FALSE(Sound::Find("Sounds", "ui/victory")->variants.empty());
}

TEST_F(AudioTest, DecodesWhatTheMixerWould) {
    for (const char* sound : {"Sounds/ui/click.ogg", "Music/victory.ogg"}) {  // mono, stereo
        const std::string file = Resources::File(sound);
        Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());
        ASSERT_TRUE(chunk) << Mix_GetError();
        const std::span mixer(reinterpret_cast<const Sint16*>(chunk->abuf), chunk->alen / sizeof(Sint16));
        const auto isAlike = [](int a, int b) { return std::abs(a - b) <= 1; };  // it rounds in another way
        EXPECT_TRUE(std::ranges::equal(Decode(file), mixer, isAlike)) << file;
        Mix_FreeChunk(chunk);
    }
    EXPECT_THROW(Decode(Resources::File("Sounds/mixing.json")), std::runtime_error);
}

TEST_F(AudioTest, VariantsTakeTurns) {
    AudioSource& source = Source("ui/click");
    source.loop = true;  // it is over soon
    Uint32 last = 0;
    for (int i = 0; i < 8; ++i) {
        source.Play();
        EXPECT_TRUE(Soon([] { return Heard() > 0; }));
        int channel = 0;
        while (!Mix_Playing(channel)) ++channel;
        // The variants are told apart by their length in bytes. The search above finds the right
        // channel because the round before ended with nothing heard.
        const Uint32 length = Mix_GetChunk(channel)->alen;
        EXPECT_NE(length, last);
        last = length;
        source.Stop();
        EXPECT_TRUE(SoonHeard(0));
    }
}

TEST_F(AudioTest, ACrowdStaysClear) {
    const auto endless = [](const std::string& clip) -> AudioSource& {
        AudioSource& source = Source(clip);
        source.loop = true;
        return source;
    };
    AudioSource& first = endless("towers/bow_attack");
    AudioSource& second = endless("towers/bow_attack");
    first.Play();
    second.Play();
    EXPECT_FALSE(second.IsPlaying()) << "the same blow twice at once is only louder";
    App::Frame(0.1f);
    second.Play();
    EXPECT_TRUE(second.IsPlaying());

    for (int hero = 0; hero < 12; ++hero) endless("units/hero_" + std::to_string(hero) + "_attack").Play();
    EXPECT_TRUE(SoonHeard(12));
    // With twelve sounds going, a further blow is turned away, while the victory is let in at the
    // cost of the sound that began first.
    AudioSource& blow = Source("enemies/small_attack");
    blow.Play();
    EXPECT_FALSE(blow.IsPlaying());
    AudioSource& victory = Source("ui/victory");
    victory.Play();
    EXPECT_TRUE(victory.IsPlaying());
    EXPECT_FALSE(first.IsPlaying()) << "the oldest blow gives way";
}

TEST_F(AudioTest, WhatNobodyHearsForMinutesTakesNoMemoryUntilItIsPlayedAgain) {
    AudioSource &click = Source("ui/click"), &goesOn = Source("ui/victory");
    goesOn.loop = true;
    goesOn.Play();
    constexpr int kTwoMinutes = 7200;
    // At 60 frames a second 7200 frames are 120 seconds. They pass no time to the clocks, so the
    // frames themselves have to count.
    for (int i = 0; i < kTwoMinutes; ++i) App::Frame(0);
    EXPECT_FALSE(Sound::Find("Sounds", "ui/click")->asked);
    EXPECT_TRUE(Sound::Find("Sounds", "ui/victory")->ready);
    click.loop = true;
    click.Play();
    EXPECT_TRUE(SoonHeard(2));
}

// Its last milliseconds wait for the window to come back.
TEST_F(AudioTest, ASoundThatEndsWhileTheWindowIsAwayIsNotPlayedFromFreedMemory) {
    AudioSource& source = Source("ui/victory");
    source.loop = true;
    source.Play();
    EXPECT_TRUE(SoonHeard(1));
    App::Pause(true);
    source.Stop();
    // The stopped sound still holds its channel: it has to fade out first, and nothing is mixed
    // while the window is away.
    EXPECT_EQ(Mix_Playing(-1), 1);
    constexpr int kTwoMinutes = 7200;
    for (int i = 0; i < kTwoMinutes; ++i) App::Frame(0);
    // The channel has to be freed before the samples are released, or the mixer would read them
    // after the window's return.
    EXPECT_EQ(Mix_Playing(-1), 0);
    App::Pause(false);
}

TEST_F(AudioTest, NothingBeginsWhileTheWindowIsAway) {
    AudioSource& source = Source("ui/victory");
    source.loop = true;
    App::Pause(true);
    source.Play();
    Music("defeat");
    EXPECT_TRUE(Soon([] { return Sound::Find("Music", "defeat")->ready.load(); }));
    App::Frame(0);
    EXPECT_EQ(Heard(), 0);
    App::Pause(false);
    EXPECT_TRUE(SoonHeard(2));
}

TEST_F(AudioTest, MusicThatNobodyWantsAnyMoreTakesNoMemory) {
    Music("boss").object().Destroy();  // before it could be heard
    EXPECT_TRUE(Soon([] { return !Sound::Find("Music", "boss")->asked; }));
}

TEST_F(AudioTest, MusicFollowsWhatWasEnabledLast) {
    // An argument of -1 changes nothing and returns the number of channels. Music plays on the
    // last two, with 16 channels on 14 and 15, so that one piece can go while another comes.
    const int deck = Mix_AllocateChannels(-1) - 2;
    // The length of the piece that has faded in and is heard alone.
    const auto piece = [deck] {
        const auto faded = [](int channel) {
            return Mix_Playing(channel) && Mix_Volume(channel, -1) == MIX_MAX_VOLUME;
        };
        EXPECT_TRUE(Soon([&] { return Heard() == 1 && (faded(deck) || faded(deck + 1)); }));
        return Mix_GetChunk(Mix_Playing(deck) ? deck : deck + 1)->alen;
    };
    BackgroundMusic& theme = Music("victory");
    const Uint32 themeLength = piece();

    BackgroundMusic& boss = Music("defeat");
    EXPECT_TRUE(SoonHeard(2)) << "one goes while the other comes";
    EXPECT_NE(piece(), themeLength);
    boss.object().Destroy();
    EXPECT_TRUE(SoonHeard(2));
    EXPECT_EQ(piece(), themeLength);

    // No frame runs between the two lines, so the change from one object to the other leaves no
    // gap in which the music would fade.
    theme.object().Destroy();
    Music("victory");
    for (int i = 0; i < 20; ++i) {
        SDL_Delay(2);
        App::Frame(0);
        ASSERT_EQ(Heard(), 1) << "the same piece just goes on in the next scene";
    }
    BackgroundMusic::SetVolume(0);
    EXPECT_TRUE(SoonHeard(0));
    BackgroundMusic::SetVolume(1);
    EXPECT_EQ(piece(), themeLength);
}

TEST_F(AudioTest, MusicWaitsForItsTimeAndStepsBackInAPause) {
    const int deck = Mix_AllocateChannels(-1) - 2;
    // This is the volume of the chunk, not that of the channel, which carries the fades.
    const auto volume = [deck] { return Mix_GetChunk(Mix_Playing(deck) ? deck : deck + 1)->volume; };
    BackgroundMusic& music = Music("victory");
    music.SetActive(false);
    music.delay = 2;
    music.SetActive(true);
    // Waiting here passes frames of length 0, so decoding takes nothing off the two seconds of
    // delay.
    EXPECT_TRUE(Soon([] { return Sound::Find("Music", "victory")->ready.load(); }));
    App::Frame(1);
    EXPECT_EQ(Heard(), 0);
    App::Frame(1);
    EXPECT_EQ(Heard(), 1);
    EXPECT_EQ(volume(), MIX_MAX_VOLUME);
    Clock::SetScale(0);
    App::Frame(0.2f);
    // A third of 128, rounded: 42.67 becomes 43. The clock's scale is 0 by now, so the step back
    // has to run on unscaled time.
    EXPECT_EQ(volume(), 43);
    Clock::SetScale(1);
    for (int i = 0; i < 4; ++i) App::Frame(0.25f);
    EXPECT_EQ(volume(), MIX_MAX_VOLUME);
}

TEST_F(AudioTest, ALostDeviceIsReplacedWithTheNextScene) {
    Music("victory").object().KeepAcrossScenes();
    EXPECT_TRUE(SoonHeard(1));
    SDL_CloseAudioDevice(2);  // the only one
    Template::FromText("Scenes/Field", "{}");
    Scenes::Load("Field");
    App::Frame(0);
    EXPECT_TRUE(SoonHeard(1));
    bool isHeard = false;
    // Samples come in here only if a new device calls the mixer. The result is latched because
    // Soon asks once more after the first success, and a recording of 20 ms may well be empty.
    EXPECT_TRUE(Soon([&] { return isHeard = isHeard || !Record([] { SDL_Delay(20); }).empty(); }));
}

TEST_F(AudioTest, WithoutADeviceSoundsBeginAndEndUnheard) {
    Audio::Close();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    // The subsystem is shut down first so that opening it again chooses a driver anew, and the
    // override outranks a driver set in the environment.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "nothing of that name", SDL_HINT_OVERRIDE);
    std::string logged;
    {
        Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
        Audio::Open();
    }
    EXPECT_THAT(logged, testing::HasSubstr("no sound device"));
    AudioSource& source = Source("ui/click");
    source.Play();
    // Without a device the sound still takes up a channel and comes to its end, so code that waits
    // for it goes on.
    EXPECT_TRUE(SoonHeard(1));
    EXPECT_TRUE(Soon([&] { return !source.IsPlaying(); }));
}
