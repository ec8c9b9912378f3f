#pragma once

#include "app/Popups.h"

namespace varnholt::Gameplay {

// A panel that drops from above. The battle waits, and goes on when the panel has left again.
class DroppingPopup : public GameplayPopupController {
public:
    Ref<SceneObject> panel;

    void Open() override;
    void Close() override;
    void Init() override { Open(); }
    bool GoBack() override { return PopupController::GoBack(); }

private:
    void FinishClosing();
};

}  // namespace varnholt::Gameplay
