// What all buttons that begin a battle have in common.
#pragma once

#include "app/Buttons.h"
#include "app/ModeManager.h"

namespace varnholt {

// Heard by a sound of its own. A second tap does nothing.
class BattleButton : public ButtonController {
public:
    void OnClick() override;
    virtual void OnPrepareToLoad();  // while the curtain closes, the battle is told what it must know
    virtual void DoLoadSceneGameplay();

protected:
    virtual GameMode Mode() const = 0;

private:
    bool isStarting = false;
};

}  // namespace varnholt
