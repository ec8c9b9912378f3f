/*
 * Plays battle sounds at the player's volume for effects and silences them by the sound setting
 * and the battle's pause. Units play through the two free functions, which set the volume at the
 * start of each sound. The effect components start theirs in the first frame after they are
 * enabled. Loops and overridden sources are adjusted anew in each frame.
 */
#include "units/UnitSounds.h"

#include <utility>

#include "app/Config.h"
#include "app/UISoundManager.h"
#include "app/Volumes.h"
#include "battle/GameData.h"
#include "ORU/Core/SoundFxManager.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

static float EffectVolume() {
    // Without a sound manager, effects play at full volume.
    const UISoundManager* sounds = UISoundManager::Existing();
    return sounds ? sounds->readDataVolumeAdjust->GetVolume_GameplayEffect() : 1;
}

void PlayInBattle(AudioSource& source, const AudioClip& clip) {
    source.volume = EffectVolume();
    PlaySound(source, clip);
}

void PlayBlow(AudioSource& source, const AudioClip& clip) {
    source.volume = EffectVolume();
    if (Config::Instance().Sound()) source.PlayOneShot(clip);
}

void UnitSoundController::OnCreate() {
    audioSource = GetComponent<AudioSource>();
    audioSource->playsWhilePaused = true;
}

static bool IsBattlePaused() {
    const GameData* battle = GameData::Existing();
    return battle && battle->IsPause;
}

// Sound may be switched off while it lasts, and a clock doesn't tick on in a pause.
void FXSoundController::OnFrame() {
    // Runs before the clip starts, so its first moment already has the right volume. In a pause
    // only loops fall silent; a single sound rings out.
    volume = Config::Instance().Sound() && !(loop && IsBattlePaused()) ? EffectVolume() : 0;
    if (std::exchange(isNew, false)) PlaySound(*this, clip);
}

void ExplosionSoundController::PlayExplosionSfx() {
    if (sfxExplosionTemplate.empty()) return;
    // An empty list has returned above, so there is something to choose from.
    const int choice = Random::ForLooks(0, int(sfxExplosionTemplate.size()));
    ORU::Core::SoundFxManager::Instance().PlayEffect(sfxExplosionTemplate[size_t(choice)], 1);
}

void ExplosionSoundController::OnFrame() {
    if (std::exchange(isNew, false)) PlayExplosionSfx();
}

void AudioSourceVolumeOverrider::OnFrame() {
    // Muting leaves normalVolume untouched, so the next frame can restore it.
    audioSource->volume = IsBattlePaused() || !Config::Instance().Sound() ? 0 : normalVolume;
}

COMPONENT(UnitSoundController) {
    FIELDS(select, startMove, die, respawn, attack, specialAttack);
    CALLS(PlaySelect, PlayRandomAttack, PlaySpecialAttack);
}
COMPONENT(FXSoundController, AudioSource) {}
COMPONENT(ExplosionSoundController) {
    FIELDS(sfxExplosionTemplate);
    CALLS(PlayExplosionSfx);
}
COMPONENT(AudioSourceVolumeOverrider) { FIELDS(normalVolume); }

}  // namespace varnholt
