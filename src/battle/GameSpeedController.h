#pragma once

#include "app/Buttons.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class SpeedButtonController;

// Battles run at speed 1 or 2. A paused one nearly stands still; whatever must go on then runs in real time.
class GameSpeedController : public CustomComponent {
public:
    Ref<SpeedButtonController> speedButtonController;

    float GameSpeed() const { return gameSpeed; }  // the chosen one, also during a pause
    void SetSpeed(float speed);
    void SetNormalSpeed();  // and no pause
    // Pauses are not counted: the first call that ends one ends it.
    void PauseGame();
    void UnPauseGame();

protected:
    void OnDestroy() override;

private:
    float gameSpeed = 1;
};

class SpeedButtonController : public ButtonController {
public:
    Sprite spriteNormal, spriteSpeed;

    void Init(float gameSpeed);
    void OnClick() override;
};

class PauseButtonController : public ButtonController {
public:
    void OnClick() override;
};

}  // namespace varnholt
