#pragma once

#include "app/CustomComponent.h"
#include "runtime/audio/AudioSource.h"

namespace varnholt {

// The voice of a hero or soldier. Its animations call the three attacks; any clip may be missing.
class UnitSoundController : public CustomComponent {
public:
    AudioClip select, startMove, die, respawn, attack, specialAttack;

    void PlaySelect() { Play(select); }
    void PlayStartMove() { Play(startMove); }
    void PlayDie() { Play(die); }
    void PlayRespawn() { Play(respawn); }
    void PlayRandomAttack() { Play(attack); }
    void PlaySpecialAttack() { Play(specialAttack); }

protected:
    void OnCreate() override;

private:
    void Play(const AudioClip& clip);

    Ref<AudioSource> audioSource;
};

// What an effect sounds like, each time it appears: "FXSoundController": {"clip": "effects/summon"}
class FXSoundController : public AudioSource {
protected:
    void OnEnable() override;
    void OnFrame() override;
};

}  // namespace varnholt
