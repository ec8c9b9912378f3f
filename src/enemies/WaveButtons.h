// The round buttons at the gates that call the next wave.
#pragma once

#include <optional>

#include "app/SingletonComponent.h"
#include "battle/GameplayButtonController.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class InMapStartWaveButton : public GameplayButtonController {
public:
    Ref<Image> imageCooldown;  // a ring that empties
    Ref<Transform> indicator;  // its right side looks at the gate
    Ref<SceneObject> flyEnemiesImage;
    Ref<Transform> StartWavePosition;

    InMapStartWaveButton() : GameplayButtonController(ClickedObjectType::NextWaveBtn) {}
    void Show(bool isFlyEnemy);
    void Hide() { SetActive(false); }

    void OnClickAvailable() override;
    void OnConfirm() override;

protected:
    void OnFrame() override;
    void OnLateFrame() override { Place(); }  // when the camera has moved

private:
    void Place();

    std::optional<Vector2> place;  // on the map
};

// Shows the buttons where the next wave will come in, and calls it when their time is up.
class InMapStartWaveButtonsManager : public SingletonComponent<InMapStartWaveButtonsManager> {
public:
    OrderedEventDispatcher onClickCallEnemyButtonEvents, onConfirmCallEnemyButtonEvents;
    OrderedEventDispatcher onLastSeconds;  // each of the last three before a wave comes by itself
    Ref<SceneObject> buttonTemplate, bonusMoneyTemplate;
    Ref<Transform> listButtonHolder;

    void InitListButtons();        // one for each gate
    void ShowListButtonOnStart();  // the first wave has all the time in the world
    void Show(int wave, const std::vector<int>& gates, float seconds);
    void Hide();  // and no countdown
    void HideButtons();
    void DisableConfirmAllButton();
    void CallWave(const InMapStartWaveButton& button);  // by the player's tap
    float SecondsLeft() const { return countTime; }

    void DispatchEvent_ClickButton() { onClickCallEnemyButtonEvents.Dispatch(); }
    void DispatchEvent_ConfirmButton() { onConfirmCallEnemyButtonEvents.Dispatch(); }
    void ShowListButtonHolder() { listButtonHolder->object().SetActive(true); }
    void HideListButtonHolder() { listButtonHolder->object().SetActive(false); }

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    Routine WarnWhenSeen();
    void ShowButtons(int wave, const std::vector<int>& gates);
    void BonusMoney(const Vector3& place);

    std::vector<Ref<InMapStartWaveButton>> buttons;  // by gate
    float delayTime = 0, countTime = 0;              // of the countdown, and what is left of it
    bool isCounting = false;
};

// The gold for an early call, as it rises from the button.
class BonusMoneyAnimController : public CustomComponent {
public:
    Ref<Text> bonusMoneyText;
    float lifeTime = 1;

    void Init(int amount);

private:
    void Return();
};

// Where the gates of the map are. The right side of each looks down its road.
class StartWavePositionManager : public SingletonComponent<StartWavePositionManager> {
public:
    std::vector<Ref<Transform>> listStartPosition;  // by gate
};

}  // namespace varnholt
