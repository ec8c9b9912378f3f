#pragma once

#include "app/CustomComponent.h"
#include "runtime/audio/AudioSource.h"

namespace varnholt {

// Plays a sound of the battlefield in place of what the source was playing, as loud as all of them are.
void PlayInBattle(AudioSource& source, const AudioClip& clip);
// The same beside it: a blow doesn't cut off a skill, or what somebody says.
void PlayBlow(AudioSource& source, const AudioClip& clip);

// The voice of a hero or soldier. Its animations call the three attacks; any clip may be missing.
class UnitSoundController : public CustomComponent {
public:
    AudioClip select, startMove, die, respawn, attack, specialAttack;

    void PlaySelect() { Play(select); }
    void PlayStartMove() { Play(startMove); }
    void PlayDie() { Play(die); }
    void PlayRespawn() { Play(respawn); }
    void PlayRandomAttack() { PlayBlow(*audioSource, attack); }
    void PlaySpecialAttack() { Play(specialAttack); }

protected:
    void OnCreate() override;

private:
    void Play(const AudioClip& clip) { PlayInBattle(*audioSource, clip); }

    Ref<AudioSource> audioSource;
};

// What an effect sounds like, each time it appears: "FXSoundController": {"clip": "effects/summon"}
class FXSoundController : public AudioSource {
protected:
    void OnEnable() override { isNew = true; }
    void OnFrame() override;

private:
    bool isNew = false;  // what a pool makes ready appears, too, but not for a whole frame
};

// Any one of its sounds each time it appears.
class ExplosionSoundController : public Component {
public:
    std::vector<AudioClip> sfxExplosionTemplate;

    void PlayExplosionSfx();

protected:
    void OnEnable() override { isNew = true; }
    void OnFrame() override;

private:
    bool isNew = false;  // as above
};

// Mutes the source on its object while a battle is paused or sound is switched off.
class AudioSourceVolumeOverrider : public Component {
public:
    float normalVolume = 1;

protected:
    void OnCreate() override { audioSource = GetComponent<AudioSource>(); }
    void OnFrame() override;

private:
    Ref<AudioSource> audioSource;
};

}  // namespace varnholt
