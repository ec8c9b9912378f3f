/*
 * Flips one switch of Config through the getter and setter that each subclass hands to the base,
 * then reads it back for the picture and the report.
 */
#include "app/SettingSwitches.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

// The click is heard, or not, as things stood before it.
void SettingSwitchController::OnClick() {
    ButtonController::OnClick();
    Config& config = Config::Instance();
    (config.*write)(!(config.*read)());
    Display();
    // Comes after Display, which has set isOn to the new state. The notification switch has no
    // name and isn't reported.
    if (!reportedName.empty()) OnSwitched(reportedName, isOn);
}

void SettingSwitchController::Display() {
    isOn = (Config::Instance().*read)();
    imageOff->SetActive(!isOn);
}

COMPONENT(SoundButtonController, ButtonController) { Field("imageOff", &Self::imageOff); }
COMPONENT(MusicButtonController, ButtonController) { Field("imageOff", &Self::imageOff); }
COMPONENT(VibrationButtonController, ButtonController) { Field("imageOff", &Self::imageOff); }
COMPONENT(NotificationButtonController, ButtonController) { Field("imageOff", &Self::imageOff); }

}  // namespace varnholt
