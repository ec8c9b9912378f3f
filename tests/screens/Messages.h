// What the game says to the player in its message popup.
#pragma once

#include "app/LifetimeCanvas.h"
#include "app/ScreenTexts.h"

namespace varnholt {

inline std::string ShownMessage() {
    const NotifyPopupController& message = *LifetimeCanvas::Instance().notifyPopupController;
    return message.isOpen ? message.notiText->text : "";
}

}  // namespace varnholt
