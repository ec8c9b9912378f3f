#include "units/UnitSounds.h"

#include "app/UISoundManager.h"
#include "app/Volumes.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void UnitSoundController::OnCreate() {
    audioSource = GetComponent<AudioSource>();
    audioSource->playsWhilePaused = true;
}

void UnitSoundController::Play(const AudioClip& clip) {
    if (const UISoundManager* sounds = UISoundManager::Existing())
        audioSource->volume = sounds->readDataVolumeAdjust->GetVolume_GameplayEffect();
    PlaySound(*audioSource, clip);
}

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

}  // namespace varnholt
