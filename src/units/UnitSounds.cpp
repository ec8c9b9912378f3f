#include "units/UnitSounds.h"

#include "app/Config.h"
#include "app/UISoundManager.h"
#include "app/Volumes.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

static float EffectVolume() {
    const UISoundManager* sounds = UISoundManager::Existing();
    return sounds ? sounds->readDataVolumeAdjust->GetVolume_GameplayEffect() : 1;
}

void UnitSoundController::OnCreate() {
    audioSource = GetComponent<AudioSource>();
    audioSource->playsWhilePaused = true;
}

void UnitSoundController::Play(const AudioClip& clip) {
    audioSource->volume = EffectVolume();
    PlaySound(*audioSource, clip);
}

void FXSoundController::OnEnable() {
    OnFrame();
    PlaySound(*this, clip);
}

// Sound may be switched off while it lasts.
void FXSoundController::OnFrame() { volume = Config::Instance().Sound() ? EffectVolume() : 0; }

COMPONENT(UnitSoundController) {
    Field("select", &Self::select);
    Field("startMove", &Self::startMove);
    Field("die", &Self::die);
    Field("respawn", &Self::respawn);
    Field("attack", &Self::attack);
    Field("specialAttack", &Self::specialAttack);
    Call("PlaySelect", &Self::PlaySelect);
    Call("PlayRandomAttack", &Self::PlayRandomAttack);
    Call("PlaySpecialAttack", &Self::PlaySpecialAttack);
}
COMPONENT(FXSoundController, AudioSource) {}

}  // namespace varnholt
