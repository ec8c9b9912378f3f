#pragma once

#include "app/CustomComponent.h"
#include "app/GameEventCenter.h"

namespace varnholt {

enum class ButtonStatus { Available, Confirm };

// A button of the battle that asks once more: the first tap arms it and shows what it would do, the second does it. It
// tells the others that it was tapped, so that the battlefield takes no notice of the finger.
class GameplayButtonController : public CustomComponent {
public:
    Ref<SceneObject> confirmImage;  // seen while it is armed
    ButtonStatus buttonStatus = ButtonStatus::Available;

    void OnClick();
    virtual void OnClickAvailable();
    virtual void OnConfirm() = 0;
    void DisableConfirm();

protected:
    explicit GameplayButtonController(ClickedObjectType type) : type(type) {}

private:
    const ClickedObjectType type;
};

}  // namespace varnholt
