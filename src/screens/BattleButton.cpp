/*
 * Starts a battle in steps: 0.1 seconds after the tap the loading curtain appears and the mode is
 * set, 0.3 seconds later the scene loads.
 */
#include "screens/BattleButton.h"

#include "app/GameApplication.h"
#include "app/Loading.h"
#include "app/UISoundManager.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void BattleButton::OnClick() {
    if (isStarting) return;
    isStarting = true;
    CustomInvoke(&BattleButton::OnPrepareToLoad, 0.1f);
    UISoundManager::Instance().PlayStartGameAtMapLevel();
}

// An override that doesn't call this must schedule DoLoadSceneGameplay itself, or isStarting stays
// true.
void BattleButton::OnPrepareToLoad() {
    constexpr float kSecondsToClose = 0.3f;
    Loading::Instance().ShowLoading();
    CustomInvoke(&BattleButton::DoLoadSceneGameplay, kSecondsToClose);
    ModeManager::Instance().gameMode = Mode();
}

void BattleButton::DoLoadSceneGameplay() {
    isStarting = false;
    GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
}

COMPONENT(BattleButton, ButtonController) {}

}  // namespace varnholt
