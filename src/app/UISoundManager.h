// The interface's sounds in all scenes: clicks, popups, the loading curtain, results, notices of a battle.
// The music's volume is set here, too.
#pragma once

#include "app/PersistentComponent.h"
#include "app/Volumes.h"

namespace varnholt {

struct UISound {
    AudioClip click, open, close;
    AudioClip cannot;                     // a tap was refused
    AudioClip loadingOpen, loadingClose;  // the curtain closes over the screen, and opens again
    DESCRIBED_RECORD();
};
struct UIResult {
    AudioClip victory, defeat, openLuckyChest;
    DESCRIBED_RECORD();
};
struct UIEffect {
    AudioClip startGameAtMainMenu, startGameAtMapLevel, unlockSuccess, upgradeSuccess, buySuccess;
    DESCRIBED_RECORD();
};
struct SfxGameplayNoti {
    AudioClip beforeCallEnemy, callEnemy, newEnemyButton, newTipsButton;
    DESCRIBED_RECORD();
};

class UISoundManager : public PersistentComponent<UISoundManager> {
public:
    static constexpr std::string_view kTemplate = "Sounds/UISoundManager";

    // Each plays one clip at a time. The result source keeps the volume that its template has.
    Ref<AudioSource> audioSource_UI, audioSource_Result, audioSource_UIEffect;
    Ref<AudioSource> audioSourcesGameplay_Layer0, audioSourcesGameplay_Layer1;
    Ref<ReadDataVolumeAdjust> readDataVolumeAdjust;
    UISound uiSound;
    UIResult uiResult;
    SfxGameplayNoti sfxGameplayNoti;
    UIEffect uiEffect;

    void PlayCallEnemy();
    void PlayBeforeCallEnemy() { PlaySound(*audioSourcesGameplay_Layer1, sfxGameplayNoti.beforeCallEnemy); }
    void PlayNewEnemyButton() { PlaySound(*audioSourcesGameplay_Layer0, sfxGameplayNoti.newEnemyButton); }
    void PlayNewTipButton() { PlaySound(*audioSourcesGameplay_Layer1, sfxGameplayNoti.newTipsButton); }
    void PlayClick() { PlaySound(*audioSource_UI, uiSound.click); }
    void PlayCannot() { PlaySound(*audioSource_UI, uiSound.cannot); }
    void PlayClosePopup() { PlaySound(*audioSource_UI, uiSound.close); }
    void PlayOpenPopup() { PlaySound(*audioSource_UI, uiSound.open); }
    void PlayCloseLoading() { PlaySound(*audioSource_UI, uiSound.loadingClose); }
    void PlayOpenLoading() { PlaySound(*audioSource_UI, uiSound.loadingOpen); }
    void PlayVictory() { PlaySound(*audioSource_Result, uiResult.victory); }
    void PlayDefeat() { PlaySound(*audioSource_Result, uiResult.defeat); }
    void PlayluckyChestSound() { PlaySound(*audioSource_Result, uiResult.openLuckyChest); }
    void PlayStartGameAtMainMenu() { PlaySound(*audioSource_UIEffect, uiEffect.startGameAtMainMenu); }
    void PlayStartGameAtMapLevel() { PlaySound(*audioSource_UIEffect, uiEffect.startGameAtMapLevel); }
    void PlayUpgradeSuccess() { PlaySound(*audioSource_UIEffect, uiEffect.upgradeSuccess); }
    void PlayBuySuccess() { PlaySound(*audioSource_UIEffect, uiEffect.buySuccess); }
    void PlayUnlockSuccess() { PlaySound(*audioSource_UIEffect, uiEffect.unlockSuccess); }

protected:
    void OnFirstCreate() override;
    void OnFrame() override;
};

}  // namespace varnholt
