#include "app/UISoundManager.h"

#include "app/Config.h"
#include "runtime/audio/BackgroundMusic.h"

namespace varnholt {

void UISoundManager::OnFirstCreate() {
    audioSource_UI->playsWhilePaused = true;
    audioSource_Result->playsWhilePaused = true;
}

void UISoundManager::OnFrame() {
    audioSource_UI->volume = readDataVolumeAdjust->GetVolume_UI();
    audioSource_UIEffect->volume = readDataVolumeAdjust->GetVolume_UIEffect();
    audioSourcesGameplay_Layer0->volume = readDataVolumeAdjust->GetVolume_GameplayEffect();
    audioSourcesGameplay_Layer1->volume = readDataVolumeAdjust->GetVolume_GameplayEffect();
    BackgroundMusic::SetVolume(Config::Instance().Music() ? readDataVolumeAdjust->GetVolume_BGM() : 0);
}

RECORD(UISound) {
    Field("click", &Self::click);
    Field("open", &Self::open);
    Field("close", &Self::close);
    Field("loadingOpen", &Self::loadingOpen);
    Field("loadingClose", &Self::loadingClose);
}
RECORD(UIResult) {
    Field("victory", &Self::victory);
    Field("defeat", &Self::defeat);
    Field("openLuckyChest", &Self::openLuckyChest);
}
RECORD(UIEffect) {
    Field("startGameAtMainMenu", &Self::startGameAtMainMenu);
    Field("startGameAtMapLevel", &Self::startGameAtMapLevel);
    Field("unlockSuccess", &Self::unlockSuccess);
    Field("upgradeSuccess", &Self::upgradeSuccess);
    Field("buySuccess", &Self::buySuccess);
}
RECORD(SfxGameplayNoti) {
    Field("beforeCallEnemy", &Self::beforeCallEnemy);
    Field("callEnemy", &Self::callEnemy);
    Field("newEnemyButton", &Self::newEnemyButton);
    Field("newTipsButton", &Self::newTipsButton);
}

COMPONENT(UISoundManager) {
    Single<&UISoundManager::Instance>();
    Field("audioSource_UI", &Self::audioSource_UI);
    Field("audioSource_Result", &Self::audioSource_Result);
    Field("audioSource_UIEffect", &Self::audioSource_UIEffect);
    Field("audioSourcesGameplay_Layer0", &Self::audioSourcesGameplay_Layer0);
    Field("audioSourcesGameplay_Layer1", &Self::audioSourcesGameplay_Layer1);
    Field("readDataVolumeAdjust", &Self::readDataVolumeAdjust);
    Field("uiSound", &Self::uiSound);
    Field("uiResult", &Self::uiResult);
    Field("uiEffect", &Self::uiEffect);
    Field("sfxGameplayNoti", &Self::sfxGameplayNoti);
    Call("PlayCallEnemy", &Self::PlayCallEnemy);
    Call("PlayBeforeCallEnemy", &Self::PlayBeforeCallEnemy);
    Call("PlayNewEnemyButton", &Self::PlayNewEnemyButton);
    Call("PlayNewTipButton", &Self::PlayNewTipButton);
    Call("PlayClick", &Self::PlayClick);
    Call("PlayClosePopup", &Self::PlayClosePopup);
    Call("PlayOpenPopup", &Self::PlayOpenPopup);
    Call("PlayCloseLoading", &Self::PlayCloseLoading);
    Call("PlayOpenLoading", &Self::PlayOpenLoading);
    Call("PlayVictory", &Self::PlayVictory);
    Call("PlayDefeat", &Self::PlayDefeat);
    Call("PlayluckyChestSound", &Self::PlayluckyChestSound);
    Call("PlayStartGameAtMainMenu", &Self::PlayStartGameAtMainMenu);
    Call("PlayStartGameAtMapLevel", &Self::PlayStartGameAtMapLevel);
    Call("PlayUpgradeSuccess", &Self::PlayUpgradeSuccess);
    Call("PlayBuySuccess", &Self::PlayBuySuccess);
    Call("PlayUnlockSuccess", &Self::PlayUnlockSuccess);
}

}  // namespace varnholt
