// The interface of the battle scene.
#pragma once

#include "app/ScenePopups.h"

namespace varnholt {

class ArmedStrip;
class BuyTowerPopupController;
class EndGamePopupController;
class EndGameVideoController;
class GameplayTipInformationPopup;
class IncomingWavePopupController;
class NewEnemyInformationPopup;
class NewTowerInformationUIManager;
class UpgradeTowerPopupController;
class WaveMessageController;

class GroupInforController : public CustomComponent {};  // a name in templates, without any work

// The black bars of a boss's entrance, and the way out of the interface when a battle has ended.
class UICinematicEffectController : public CustomComponent {
public:
    float duration = 3;  // that the bars stay

    void OpenCinematic();
    void OpenForGood();  // until the battle has ended
    void CloseCinematic();
    void MoveUIOut();

private:
    void Play(const std::string& trigger);

    bool isOpen = false;
};

namespace Gameplay {

class FreeResourcesPopupController;
class SettingPopupController;

class UIRootController : public SingletonComponent<UIRootController> {
public:
    Ref<BuyTowerPopupController> buyTowerPopupController;
    Ref<UpgradeTowerPopupController> upgradeTowerPopupController;
    Ref<NewTowerInformationUIManager> newTowerInformationUIManager;
    Ref<UICinematicEffectController> uICinematicEffectController;
    Ref<WaveMessageController> waveMessageController;
    Ref<SceneObject> buttonSpeed, lateButtons;  // both come late in the lessons
    Ref<ArmedStrip> armedStrip;

    static constexpr PopupAccessor<SettingPopupController> settingPopupController{};
    static constexpr PopupAccessor<EndGamePopupController> endGamePopupController{};
    static constexpr PopupAccessor<EndGameVideoController> endGameVideoController{};
    static constexpr PopupAccessor<FreeResourcesPopupController> freeResourcesPopupController{};
    static constexpr PopupAccessor<varnholt::NewEnemyInformationPopup> NewEnemyInformationPopup{};
    static constexpr PopupAccessor<GameplayTipInformationPopup> GameplayTipPopup{};
    static constexpr PopupAccessor<IncomingWavePopupController> incomingWavePopupController{};
    void UpdateKeyBack();  // nothing was open
    void ShowSpeedButton() { ShowLateButtons(true); }

protected:
    void OnStart() override;
    void OnAppPause(bool paused) override;
    void OnAppFocus(bool focused) override;

private:
    void ShowLateButtons(bool shown);
    void PauseWhileAway();
};

}  // namespace Gameplay
}  // namespace varnholt
