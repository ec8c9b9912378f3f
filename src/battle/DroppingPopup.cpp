#include "battle/DroppingPopup.h"

#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "runtime/scene/Describe.h"

namespace varnholt {
namespace Gameplay {

constexpr float kAbove = 800;  // where the panel waits, over the middle of the screen

void DroppingPopup::Open() {
    tween.Stop();  // it may still be on its way out
    GameplayPopupController::Open();
    SetActive(true);
    panel->SetActive(true);
    RestWhileOpening(timeToOpen);
    panel->SetLocalPosition({0, kAbove});
    const Tween fall = Tween::LocalMoveY(*panel, -10, timeToOpen).SetUnscaled();
    Tween::LocalMoveY(*panel, 0, 0.1f).SetUnscaled().After(fall);
    GameplayManager::Instance().gameSpeedController->PauseGame();
}

void DroppingPopup::Close() {
    Tween::StopAll(object());
    GameplayPopupController::Close();
    RestWhileClosing(timeToClose);
    tween = Tween::LocalMoveY(*panel, kAbove, timeToClose)
                .SetUnscaled()
                .OnComplete(*this, &DroppingPopup::FinishClosing);
}

void DroppingPopup::FinishClosing() {
    SetActive(false);
    const auto* other = SceneObject::FindFirst<DroppingPopup>();  // the back key may have opened it meanwhile
    if (!other || !other->isOpen) GameplayManager::Instance().gameSpeedController->UnPauseGame();
}

}  // namespace Gameplay

COMPONENT(Gameplay::DroppingPopup, GameplayPopupController) { FIELDS(panel); }

}  // namespace varnholt
