#pragma once

#include "app/Buttons.h"
#include "app/Config.h"
#include "runtime/scene/Event.h"

namespace varnholt {

// A button of the settings that flips one of the player's switches and shows how it stands.
class SettingSwitchController : public ButtonController {
public:
    Ref<SceneObject> imageOff;
    bool isOn = false;

    // For the analytics: the name of what was switched, and to what.
    static inline Event<std::string_view, bool> OnSwitched;

    void OnClick() override;

protected:
    using Read = bool (Config::*)() const;
    using Write = void (Config::*)(bool);
    SettingSwitchController(Read read, Write write, std::string_view reportedName = "")
        : read(read), write(write), reportedName(reportedName) {}
    void OnEnable() override { Display(); }

private:
    void Display();

    const Read read;
    const Write write;
    const std::string_view reportedName;
};

class SoundButtonController : public SettingSwitchController {
public:
    SoundButtonController() : SettingSwitchController(&Config::Sound, &Config::SetSound, "Sound Setting") {}
};
class MusicButtonController : public SettingSwitchController {
public:
    MusicButtonController() : SettingSwitchController(&Config::Music, &Config::SetMusic, "Music Setting") {}
};
class VibrationButtonController : public SettingSwitchController {
public:
    VibrationButtonController()
        : SettingSwitchController(&Config::Vibration, &Config::SetVibration, "Vibrate Setting") {}
};
class NotificationButtonController : public SettingSwitchController {
public:
    NotificationButtonController()
        : SettingSwitchController(&Config::AllowPushNoti, &Config::SetAllowPushNoti) {}
};

}  // namespace varnholt
