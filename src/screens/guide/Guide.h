// The village's big book: all towers, the Moods that the player has met, and what experience teaches.
#pragma once

#include "app/Popups.h"
#include "app/ScreenParts.h"

namespace varnholt {

// Its tab is lit while it is open. It turns at once, and closes with the book.
class GuidePage : public GeneralPopupController {
public:
    Ref<SceneObject> tab;
    Ref<Text> tabName;

    void LightTab(bool on);
    void Open() override { SetActive(isOpen = true); }
    void Close() override { SetActive(isOpen = false); }
    bool GoBack() override { return false; }

protected:
    void OnEnable() override { LightTab(true); }
    void OnDisable() override { LightTab(false); }
};

class GuidePopupController : public GameplayPopupController {
public:
    Ref<GuidePage> guideTowerController, guideEnemyController, guideTipsController;

    void Init() override;
    // For the tabs, after some seconds.
    void OpenGuideTower(float delayTime) { CustomInvoke(&GuidePopupController::DoOpenGuideTower, delayTime); }
    void OpenGuideEnemy(float delayTime) { CustomInvoke(&GuidePopupController::DoOpenGuideEnemy, delayTime); }
    void OpenGuideTip(float delayTime) { CustomInvoke(&GuidePopupController::DoOpenGuideTip, delayTime); }

private:
    void TurnTo(GuidePage& page);
    void DoOpenGuideTower() { TurnTo(*guideTowerController); }
    void DoOpenGuideEnemy() { TurnTo(*guideEnemyController); }
    void DoOpenGuideTip() { TurnTo(*guideTipsController); }
};

}  // namespace varnholt
