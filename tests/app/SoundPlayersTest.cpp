/*
 * Checks which sounds are heard and how loud they are, for interface cues, shared effect channels,
 * triggerers, units, enemies and visual effects. Many cases change the sound setting or the pause
 * of the battle, run a frame and then look at the AudioSource. Effects go through the one
 * SoundFxManager, whose rising effect numbers also serve the tests as a counter of plays. The
 * fixture opens audio afresh for each test, and destroys the root objects before closing it.
 */
#include <gmock/gmock.h>
#include <SDL_timer.h>

#include <set>

#include "app/Config.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "enemies/EnemyPresentation.h"
#include "ORU/Core/HelperComponent/SoundHelpers.h"
#include "ORU/Core/SoundFxManager.h"
#include "runtime/animation/Animator.h"
#include "runtime/audio/Audio.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Control.h"
#include "save/Fixture.h"
#include "units/UnitSounds.h"

using namespace varnholt;
using namespace varnholt::ORU::Core;
using namespace varnholt::ORU::Core::HelperComponent;

namespace {

class SoundPlayers : public ProgressTest {
protected:
    SoundPlayers() {
        Audio::Close();  // what other tests have left takes the place of new sounds
        Audio::Open();
    }
    ~SoundPlayers() override {
        // The setting outlives the test, and one that ends with sound off would silence the next.
        Config::Instance().SetSound(true);
        // The loop walks a copy, because destroying a root may change the list itself.
        for (SceneObject* root : std::vector(SceneObject::Roots()))
            if (root->name != "SaveStores") root->Destroy();
        Audio::Close();
    }
    template <class T>
    static T& New() {
        return SceneObject::Create("new").AddComponent<T>();
    }
};

}  // namespace

TEST_F(SoundPlayers, CuesAreHeardOnTheirSourcesUnlessSoundIsOff) {
    UISoundManager& player = UISoundManager::Instance();
    // The order of the rows matters for the last check of this test: PlayOpenLoading is the last
    // one to use audioSource_UI, so its clip is the one that must still be there after the missing
    // click.
    const struct {
        void (UISoundManager::*play)();
        Ref<AudioSource> source;
        const char* clip;
    } cues[] = {
        {&UISoundManager::PlayCallEnemy, player.audioSourcesGameplay_Layer0, "ui/callEnemy"},
        {&UISoundManager::PlayBeforeCallEnemy, player.audioSourcesGameplay_Layer1, "ui/beforeCallEnemy"},
        {&UISoundManager::PlayNewEnemyButton, player.audioSourcesGameplay_Layer0, "ui/newEnemyButton"},
        {&UISoundManager::PlayNewTipButton, player.audioSourcesGameplay_Layer1, "ui/newTipsButton"},
        {&UISoundManager::PlayClick, player.audioSource_UI, "ui/click"},
        {&UISoundManager::PlayClosePopup, player.audioSource_UI, "ui/close"},
        {&UISoundManager::PlayOpenPopup, player.audioSource_UI, "ui/open"},
        {&UISoundManager::PlayCloseLoading, player.audioSource_UI, "ui/loadingClose"},
        {&UISoundManager::PlayOpenLoading, player.audioSource_UI, "ui/loadingOpen"},
        {&UISoundManager::PlayVictory, player.audioSource_Result, "ui/victory"},
        {&UISoundManager::PlayDefeat, player.audioSource_Result, "ui/defeat"},
        {&UISoundManager::PlayluckyChestSound, player.audioSource_Result, "ui/openLuckyChest"},
        {&UISoundManager::PlayStartGameAtMainMenu, player.audioSource_UIEffect, "ui/startGameAtMainMenu"},
        {&UISoundManager::PlayStartGameAtMapLevel, player.audioSource_UIEffect, "ui/startGameAtMapLevel"},
        {&UISoundManager::PlayUpgradeSuccess, player.audioSource_UIEffect, "ui/upgradeSuccess"},
        {&UISoundManager::PlayBuySuccess, player.audioSource_UIEffect, "ui/buySuccess"},
        {&UISoundManager::PlayUnlockSuccess, player.audioSource_UIEffect, "ui/unlockSuccess"},
    };
    for (const auto& cue : cues) {
        // Several cues share a source, and the one before may still be playing, which would spoil
        // the check with sound off.
        cue.source->Stop();
        Config::Instance().SetSound(false);
        (player.*cue.play)();
        EXPECT_FALSE(cue.source->IsPlaying()) << cue.clip;
        Config::Instance().SetSound(true);
        (player.*cue.play)();
        EXPECT_TRUE(cue.source->IsPlaying()) << cue.clip;
        EXPECT_EQ(cue.source->clip.Path(), cue.clip);
    }
    player.uiSound.click = {};
    player.PlayClick();
    EXPECT_EQ(player.audioSource_UI->clip.Path(), "ui/loadingOpen") << "a missing cue changes nothing";
}

TEST_F(SoundPlayers, VolumesFollowTheTable) {
    UISoundManager& player = UISoundManager::Instance();
    // Entry 1 is for the interface, entry 2 for its effects and entry 3 for both gameplay layers.
    // The result source takes none of them, so its volume is noted before the frame and compared
    // after it.
    player.readDataVolumeAdjust->volumeAdjust.volumeAttribute = {0, 0.1f, 0.2f, 0.3f};
    const float result = player.audioSource_Result->volume;
    App::Frame(0.02f);
    EXPECT_EQ(player.audioSource_UI->volume, 0.1f);
    EXPECT_EQ(player.audioSource_UIEffect->volume, 0.2f);
    EXPECT_EQ(player.audioSourcesGameplay_Layer0->volume, 0.3f);
    EXPECT_EQ(player.audioSourcesGameplay_Layer1->volume, 0.3f);
    EXPECT_EQ(player.audioSource_Result->volume, result);

    // A second manager gives way as soon as it is added, without waiting for a frame.
    UISoundManager& copy = New<UISoundManager>();
    EXPECT_TRUE(copy.IsDestroyed());
    EXPECT_EQ(&UISoundManager::Instance(), &player);
}

TEST_F(SoundPlayers, AnOverriderMutesItsSourceWhileTheBattleIsPaused) {
    AudioSource& source = New<AudioSource>();
    source.object().AddComponent<AudioSourceVolumeOverrider>().normalVolume = 0.7f;
    // The overrider sets the volume during a frame, so one has to pass before each reading.
    const auto volume = [&] {
        App::Frame(0.02f);
        return source.volume;
    };
    EXPECT_EQ(volume(), 0.7f);
    GameData::Instance().IsPause = true;
    EXPECT_EQ(volume(), 0);
    // The pause ends before sound is switched off, so that the last 0 can only come from the
    // setting.
    GameData::Instance().IsPause = false;
    Config::Instance().SetSound(false);
    EXPECT_EQ(volume(), 0);
}

TEST_F(SoundPlayers, EffectsTakeTheChannelsInTurn) {
    SoundFxManager& player = SoundFxManager::Instance();
    const auto channels = player.GetComponentsInChildren<AudioSource>();
    const auto playing = [&] {
        return std::count_if(channels.begin(), channels.end(), [](AudioSource* s) { return s->IsPlaying(); });
    };
    const AudioClip clip = AudioClip::Load("ui/open");  // which may sound several times at once
    const int first = player.PlayEffect(clip, 0.5f), count = player.maxConcurrentEffect;
    EXPECT_EQ(channels.at(1)->volume, channels.at(0)->volume / 2) << "the first one only lends its volume";
    // The first effect took channel 1, and these take the following ones until the last comes
    // round to channel 1 again. With four channels, for example, effect first + 4 would replace
    // effect first. So count + 1 effects were begun, but only count are playing.
    for (int i = 1; i <= count; ++i) EXPECT_EQ(player.PlayEffect(clip, 1), first + i);
    EXPECT_EQ(playing(), count);
    player.TryStopEffect(first);
    EXPECT_EQ(playing(), count) << "its channel plays a newer effect";
    player.TryStopEffect(first + 3);
    EXPECT_EQ(playing(), count - 1);

    Config::Instance().SetSound(false);
    // A refused effect uses up no number, which is why the next one gets first + count + 1 and not
    // one more.
    EXPECT_EQ(player.PlayEffect(clip, 1), -1);
    Config::Instance().SetSound(true);
    EXPECT_EQ(player.PlayEffect(clip, 1), first + count + 1);
}

TEST_F(SoundPlayers, AClipRestsBetweenTwoTriggers) {
    SoundFxTriggerer& patient = New<SoundFxTriggerer>();
    SoundFxTriggerer& hasty = New<SoundFxTriggerer>();
    patient.audioClip = hasty.audioClip = AudioClip::Load("effects/thunder_far");
    patient.interval = 0.5f;
    SoundFxManager& player = SoundFxManager::Instance();
    const int before = player.PlayEffect({}, 1);
    // An empty clip gets a number as well, so the distance from the first number tells how many
    // calls got one in between. After one real play the question itself gets before + 2, and the
    // result is 1. Without another play the next question gives 2, and so on.
    const auto played = [&] { return player.PlayEffect({}, 1) - before - 1; };  // each question counts, too

    patient.PlayFxSound();
    EXPECT_EQ(played(), 1);
    App::Frame(0.4f);
    patient.PlayFxSound();
    EXPECT_EQ(played(), 2) << "too early";
    // This one may play after 0.4 s, although the other has to wait for 0.5 s.
    hasty.PlayFxSound();
    EXPECT_EQ(played(), 4);
    // Now 0.8 s have passed since the patient one played, but only 0.4 s since the hasty one did.
    // The wait is shared by both, so the play is refused. Another 0.2 s make 0.6 s, which is
    // enough.
    App::Frame(0.4f);
    patient.PlayFxSound();
    EXPECT_EQ(played(), 5) << "the other one's play began the wait anew";
    App::Frame(0.2f);
    patient.PlayFxSound();
    EXPECT_EQ(played(), 7);
}

TEST_F(SoundPlayers, ATriggererTellsWhenItsSoundHasEnded) {
    // The end of the sound is seen by the bell switching itself off through onStop. The raw string
    // needs the delimiter json, because the call in it ends with a bracket and a quotation mark,
    // which would otherwise close the string.
    const SceneObject& source = Template::FromText("Bell", R"json({"components": {
        "AudioSource": {"clip": "ui/click"},
        "ORU::Core::HelperComponent::SoundTriggerer": {"onStop": ["SetActive(false)"]}
    }})json");
    SceneObject& bell = SceneObject::Copy(source);
    SoundTriggerer& triggerer = *bell.GetComponent<SoundTriggerer>();
    const auto runs = [&] {
        // The sound runs in real time, so the test sleeps for a moment and gives the frame no time
        // of its own.
        SDL_Delay(2);
        App::Frame(0);
        return bell.IsActive();
    };
    // A triggerer that has not played yet must not report an end.
    EXPECT_TRUE(runs());
    triggerer.TriggerSound();
    EXPECT_TRUE(runs()) << "it has only just begun";
    // Ends as soon as the bell is off. The limit of 4000 rounds, at least 8 seconds, keeps a lost
    // onStop from hanging the test.
    for (int i = 0; i < 4000 && runs(); ++i) continue;
    EXPECT_FALSE(bell.IsActive());

    bell.SetActive(true);
    triggerer.TriggerSound();
    bell.SetActive(false);
    EXPECT_FALSE(triggerer.audioSource->IsPlaying());
}

TEST_F(SoundPlayers, ButtonsAndChanceSetOffEffects) {
    const SceneObject& source = Template::FromText("Drum", R"({"components": {
        "Button": {},
        "ORU::Core::HelperComponent::ButtonSoundFxTriggerer": {"audioClip": "effects/stomp"},
        "ORU::Core::HelperComponent::RandomSoundFxTriggerer": {
            "audioClip": "effects/gate", "additionalAudioClips": ["effects/tunnel", "effects/fish"]
        }
    }})");
    SceneObject& drum = SceneObject::Copy(source);
    std::set<std::string> heard;
    const auto listen = [&] {
        for (AudioSource* channel : SoundFxManager::Instance().GetComponentsInChildren<AudioSource>())
            if (channel->clip) heard.insert(channel->clip.Path());
    };
    drum.GetComponent<Button>()->clicked();
    listen();
    EXPECT_THAT(heard, testing::ElementsAre("effects/stomp"));
    // If the three clips are equally likely, one of them is missed in 80 draws with a chance of
    // (2/3)^80, far below one in a billion. Listening after each draw matters, as later effects
    // take over the channels and their clips.
    for (int i = 0; i < 80; ++i) {
        drum.GetComponent<RandomSoundFxTriggerer>()->TriggerRandom();
        listen();
    }
    // A set is sorted, so the paths are expected in alphabetical order. The stomp is still there
    // from the button.
    EXPECT_THAT(heard,
                testing::ElementsAre("effects/fish", "effects/gate", "effects/stomp", "effects/tunnel"));
}

TEST_F(SoundPlayers, AnimatorsTakeTheirSpeeds) {
    const SceneObject& source = Template::FromText("Cog", R"({"components": {
        "Animator": {},
        "ORU::Core::HelperComponent::AnimatorSpeedSetter": {"speed": 3, "setAtCreation": true},
        "ORU::Core::HelperComponent::RandomAnimatorSpeedSetter": {"minSpeed": 0.5, "maxSpeed": 0.6}
    }})");
    const Animator& animator = *SceneObject::Copy(source).GetComponent<Animator>();
    EXPECT_EQ(animator.speed, 3);
    // The fixed speed was there at creation, before any frame. The random one replaces it in this
    // frame, and its range leaves out 3, so the change can't be missed.
    App::Frame(0);
    EXPECT_GE(animator.speed, 0.5f);
    EXPECT_LE(animator.speed, 0.6f);
}

TEST_F(SoundPlayers, ABlowDoesNotCutOffASkill) {
    const AudioClip skill = AudioClip::Load("units/hero_0_special"), blow = AudioClip::Load("ui/click");
    AudioSource &hero = New<AudioSource>(), &boss = New<AudioSource>();
    auto& ofHero = hero.object().AddComponent<UnitSoundController>();
    ofHero.specialAttack = skill;
    ofHero.attack = blow;
    Config::Instance().SetSound(false);
    ofHero.PlayRandomAttack();
    EXPECT_FALSE(hero.IsPlaying());
    Config::Instance().SetSound(true);
    ofHero.PlayRandomAttack();
    EXPECT_TRUE(hero.IsPlaying());
    // The skill takes the source from the blow that is still playing, but the next blow must not
    // take it back. The same holds for the enemy's controller below.
    ofHero.PlaySpecialAttack();
    ofHero.PlayRandomAttack();
    EXPECT_EQ(hero.clip, skill);

    auto& ofBoss = boss.object().AddComponent<EnemySoundController>();
    ofBoss.skill = skill;
    ofBoss.attack = blow;
    ofBoss.PlaySkill();
    ofBoss.PlayAttack();
    EXPECT_EQ(boss.clip, skill);
}

// A boss may send six of them home with one blow.
TEST_F(SoundPlayers, SoldiersWhoFallTogetherAreHeardOnce) {
    AudioSource &one = New<AudioSource>(), &other = New<AudioSource>();
    // No frame passes between the two calls, so the same clip is asked for twice at one moment and
    // the second source stays silent.
    for (AudioSource* soldier : {&one, &other}) soldier->Play(AudioClip::Load("units/soldier_die"));
    EXPECT_TRUE(one.IsPlaying());
    EXPECT_FALSE(other.IsPlaying());
}

TEST_F(SoundPlayers, EffectsAreHeardEachTimeTheyAppear) {
    auto& source = New<FXSoundController>();
    source.clip = AudioClip::Load("effects/cheese");
    for (const bool on : {true, false, true}) {
        Config::Instance().SetSound(on);
        source.SetActive(false);
        source.Stop();
        // Switching on and off within one frame must not start the sound. It begins only in a
        // frame that finds the object active, which is why the check for playing comes after
        // App::Frame.
        source.SetActive(true);
        source.SetActive(false);
        EXPECT_FALSE(source.IsPlaying()) << "a pool has made it ready";
        source.SetActive(true);
        App::Frame(0.1f);
        EXPECT_EQ(source.IsPlaying(), on);
    }
    // The last pass left the sound playing, so this shows that the setting also reaches one that
    // has already begun, through its volume.
    Config::Instance().SetSound(false);
    App::Frame(0.02f);
    EXPECT_EQ(source.volume, 0);
}

TEST_F(SoundPlayers, AClockTicksOnlyWhileTimeGoesBy) {
    auto& clock = New<FXSoundController>();
    clock.loop = true;
    auto& battle = New<GameData>();
    // The third value checks that the volume comes back after the pause.
    for (const bool paused : {false, true, false}) {
        battle.IsPause = paused;
        App::Frame(0.02f);
        EXPECT_EQ(clock.volume, paused ? 0 : 1);
    }
}

TEST_F(SoundPlayers, AnExplosionIsHeardOnceEachTimeItAppears) {
    SoundFxManager& player = SoundFxManager::Instance();
    const int before = player.PlayEffect({}, 1);
    // Two frames pass so that a sound repeated in the second one would be counted too. The
    // question's own number is included here: one explosion and one question give 2, another pair
    // gives 4, and a question after the silent controller gives 5.
    const auto played = [&] {
        App::Frame(0.02f);
        App::Frame(0.02f);
        return player.PlayEffect({}, 1) - before;  // each question counts, too
    };
    SceneObject& bang = SceneObject::Copy(Template::FromText(
        "Bang",
        R"({"components": {"ExplosionSoundController": {"sfxExplosionTemplate": ["effects/gate", "effects/fish"]}}})"));
    EXPECT_EQ(played(), 2);
    bang.SetActive(false);
    bang.SetActive(true);
    EXPECT_EQ(played(), 4);
    New<ExplosionSoundController>();
    EXPECT_EQ(played(), 5) << "it has no sounds";
}
