// The interface of the battle scene. Its popups are made when they are first asked for:
//
//     Gameplay::UIRootController::Instance().settingPopupController().Open();
#pragma once

#include "app/SingletonComponent.h"

namespace varnholt {

class BuyTowerPopupController;
class EndGamePopupController;
class IncomingWavePopupController;
class NewTowerInformationUIManager;
class UpgradeTowerPopupController;
class WaveMessageController;

// The black bars of a boss's entrance, and the way out of the interface when a battle has ended.
class UICinematicEffectController : public CustomComponent {
public:
    float duration = 3000;  // ms that the bars stay

    void OpenCinematic();
    void CloseCinematic();
    void MoveUIOut();

private:
    void Play(const std::string& trigger);
};

namespace Gameplay {

class SettingPopupController;

class UIRootController : public SingletonComponent<UIRootController> {
public:
    Ref<Transform> popupParent;
    Ref<Transform> incomingWavePopupParent;  // below the buttons of the interface
    Ref<SceneObject> settingTemplate, endgameTemplate, incomingWavePopupTemplate;
    Ref<BuyTowerPopupController> buyTowerPopupController;
    Ref<UpgradeTowerPopupController> upgradeTowerPopupController;
    Ref<NewTowerInformationUIManager> newTowerInformationUIManager;
    Ref<UICinematicEffectController> uICinematicEffectController;
    Ref<WaveMessageController> waveMessageController;
    Ref<SceneObject> buttonSpeed;

    SettingPopupController& settingPopupController();
    EndGamePopupController& endGamePopupController();
    IncomingWavePopupController& incomingWavePopupController();
    void ShowSpeedButton() { buttonSpeed->SetActive(true); }

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnAppPause(bool paused) override;
    void OnAppFocus(bool focused) override;

private:
    void UpdateKeyBack();
    void PauseWhileAway();

    Ref<SettingPopupController> settingPopup;
    Ref<EndGamePopupController> endGamePopup;
    Ref<IncomingWavePopupController> incomingWavePopup;
};

}  // namespace Gameplay
}  // namespace varnholt
