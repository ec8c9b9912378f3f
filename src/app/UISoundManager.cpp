/*
 * Routes the interface's sounds to a few shared sources and keeps their volumes current. The play
 * methods pick a source and a clip and mostly go through PlaySound, which asks the sound switch;
 * the music has its own switch, asked here in each frame.
 */
#include "app/UISoundManager.h"

#include "app/Config.h"
#include "runtime/audio/BackgroundMusic.h"

namespace varnholt {

void UISoundManager::OnFirstCreate() {
    // Only these two sources are set to go on during a pause; the effect and gameplay sources are
    // left as they are.
    audioSource_UI->playsWhilePaused = true;
    audioSource_Result->playsWhilePaused = true;
}

// Volumes are copied anew in each frame, so a change in the adjust component or the music switch
// is heard without any notice to this class. Switched-off music is set to volume 0.
void UISoundManager::OnFrame() {
    audioSource_UI->volume = readDataVolumeAdjust->GetVolume_UI();
    audioSource_UIEffect->volume = readDataVolumeAdjust->GetVolume_UIEffect();
    audioSourcesGameplay_Layer0->volume = readDataVolumeAdjust->GetVolume_GameplayEffect();
    audioSourcesGameplay_Layer1->volume = readDataVolumeAdjust->GetVolume_GameplayEffect();
    BackgroundMusic::SetVolume(Config::Instance().Music() ? readDataVolumeAdjust->GetVolume_BGM() : 0);
}

// A card about a new enemy may come in the same moment, from the same source.
void UISoundManager::PlayCallEnemy() {
    AudioSource& source = *audioSourcesGameplay_Layer0;
    source.clip = sfxGameplayNoti.callEnemy;
    // PlaySound would put this clip in place of what the source is playing, hence the one-shot. It
    // also bypasses PlaySound's check, so the sound switch is asked here.
    if (Config::Instance().Sound()) source.PlayOneShot(source.clip);
}

RECORD(UISound) { FIELDS(click, open, close, cannot, loadingOpen, loadingClose); }
RECORD(UIResult) { FIELDS(victory, defeat, openLuckyChest); }
RECORD(UIEffect) {
    FIELDS(startGameAtMainMenu, startGameAtMapLevel, unlockSuccess, upgradeSuccess, buySuccess);
}
RECORD(SfxGameplayNoti) { FIELDS(beforeCallEnemy, callEnemy, newEnemyButton, newTipsButton); }

COMPONENT(UISoundManager) {
    Single<&UISoundManager::Instance>();
    FIELDS(audioSource_UI, audioSource_Result, audioSource_UIEffect, audioSourcesGameplay_Layer0,
           audioSourcesGameplay_Layer1, readDataVolumeAdjust, uiSound, uiResult, uiEffect, sfxGameplayNoti);
    CALLS(PlayCallEnemy, PlayBeforeCallEnemy, PlayNewEnemyButton, PlayNewTipButton, PlayClick, PlayClosePopup,
          PlayOpenPopup, PlayCloseLoading, PlayOpenLoading, PlayVictory, PlayDefeat, PlayluckyChestSound,
          PlayStartGameAtMainMenu, PlayStartGameAtMapLevel, PlayUpgradeSuccess, PlayBuySuccess,
          PlayUnlockSuccess);
}

}  // namespace varnholt
