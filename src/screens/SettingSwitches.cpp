/*
 * Binds each settings button to a getter, a setter and an analytics event, handed as member
 * pointers to one shared base. A click writes the opposite of the stored value, reads it back into
 * isOn, and then animates and reports what was read.
 */
#include "screens/SettingSwitches.h"

#include "app/UISoundManager.h"
#include "runtime/scene/Describe.h"
#include "services/Services.h"

namespace varnholt {

SoundButtonController::SoundButtonController()
    : SettingSwitchController(&Config::Sound, &Config::SetSound, &IAnalytics::SendEvent_UserSetting_Sound) {}
void SoundButtonController::OnClick() {
    // The base comes first because it brings isOn up to date for the next line.
    SettingSwitchController::OnClick();
    if (isOn) UISoundManager::Instance().PlayClick();  // it is back
}
MusicButtonController::MusicButtonController()
    : SettingSwitchController(&Config::Music, &Config::SetMusic, &IAnalytics::SendEvent_UserSetting_Music) {}
VibrationButtonController::VibrationButtonController()
    : SettingSwitchController(&Config::Vibration, &Config::SetVibration,
                              &IAnalytics::SendEvent_UserSetting_Vibrate) {}
// Without a report, OnClick skips the analytics call.
NotificationButtonController::NotificationButtonController()
    : SettingSwitchController(&Config::AllowPushNoti, &Config::SetAllowPushNoti, nullptr) {}

void SettingSwitchController::OnEnable() {
    // Before the knob, which picks its state by isOn.
    Display();
    if (knob) knob->Play(isOn ? "On" : "Off");
}

// The click is heard, or not, as things stood before it.
void SettingSwitchController::OnClick() {
    ButtonController::OnClick();
    Config& config = Config::Instance();
    (config.*write)(!(config.*read)());
    Display();
    if (knob) knob->Play(isOn ? "TurnOn" : "TurnOff");
    if (report) (Analytics().*report)(isOn);
}

void SettingSwitchController::Display() {
    isOn = (Config::Instance().*read)();
    imageOff->SetActive(!isOn);
}

// The shared base isn't registered itself, so each button lists its fields again.
COMPONENT(SoundButtonController, ButtonController) { FIELDS(imageOff, knob); }
COMPONENT(MusicButtonController, ButtonController) { FIELDS(imageOff, knob); }
COMPONENT(VibrationButtonController, ButtonController) { FIELDS(imageOff, knob); }
COMPONENT(NotificationButtonController, ButtonController) { FIELDS(imageOff, knob); }

}  // namespace varnholt
