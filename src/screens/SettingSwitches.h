#pragma once

#include "app/Buttons.h"
#include "app/Config.h"
#include "runtime/animation/Animator.h"

namespace varnholt {

class IAnalytics;

// A button of the settings that flips one of the player's switches and shows how it stands.
class SettingSwitchController : public ButtonController {
public:
    Ref<SceneObject> imageOff;
    Ref<Animator> knob;  // only some have one
    bool isOn = false;

    void OnClick() override;

protected:
    using Read = bool (Config::*)() const;
    using Write = void (Config::*)(bool);
    using Report = void (IAnalytics::*)(int);
    SettingSwitchController(Read read, Write write, Report report)
        : read(read), write(write), report(report) {}
    void OnEnable() override;
    void OnFrame() override { Display(); }  // another button may flip the same switch

private:
    void Display();

    const Read read;
    const Write write;
    const Report report;  // none: nobody is told
};

class SoundButtonController : public SettingSwitchController {
public:
    SoundButtonController();
    void OnClick() override;
};
class MusicButtonController : public SettingSwitchController {
public:
    MusicButtonController();
};
class VibrationButtonController : public SettingSwitchController {
public:
    VibrationButtonController();
};
class NotificationButtonController : public SettingSwitchController {
public:
    NotificationButtonController();
};

}  // namespace varnholt
