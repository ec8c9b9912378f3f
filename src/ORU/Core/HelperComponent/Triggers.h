// Moments that scenes and templates answer: each component calls what its lists hold when its moment comes.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/base/DateTime.h"
#include "runtime/scene/Describe.h"

namespace runtime {
class Renderer;
}

namespace varnholt::ORU::Core::HelperComponent {

// Counts down once each time it is told to, and rests in between. Switched off on the way, it keeps the time left.
class TimeTrigger : public Component {
public:
    float countDownTime = 2;
    OrderedEventDispatcher timeOutEvent;

    void StartCountDown();

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { counting = false; }

private:
    float currentTime = 0;
    bool counting = false;
};

// Again and again, after times of different length.
class RandomTimeTriggerer : public Component {
public:
    float minTimeInterval = 0, maxTimeInterval = 0;
    OrderedEventDispatcher onTrigger;

    void StartNewCounter();
    float GetRandomInterval() const;

protected:
    void OnCreate() override { StartNewCounter(); }
    void OnFrame() override;

private:
    float timeTracker = 0, currentInterval = 0;
};

// When the device's calendar moves on while this is switched on.
class NextDayTriggerer : public Component {
public:
    OrderedEventDispatcher onNewDay;

protected:
    void OnEnable() override { lastSavedDate = DateTime::DeviceNow().Date(); }
    void OnFrame() override;

private:
    DateTime lastSavedDate;
};

class ApplicationLostFocusTriggerer : public Component {
public:
    OrderedEventDispatcher onLost, onGot;

protected:
    void OnAppFocus(bool focused) override { (focused ? onGot : onLost).Dispatch(); }
};

class OrderedEventsTriggerer : public Component {
public:
    OrderedEventDispatcher events;

    void Trigger() { events.Dispatch(); }
};

// The moments in the life of an object, and what fingers do with it.
class LifecycleEventRelay : public Component {
public:
    OrderedEventDispatcher onCreated, onEnabled, onBegin, onDisabled;
    OrderedEventDispatcher onMouseDown, onMouseUp, onMouseUpAsButton;
    OrderedEventDispatcher onVisible, onInvisible;  // to the camera
    OrderedEventDispatcher onSceneLoaded;
    OrderedEventDispatcher onFirstFixedStep, onFirstFrameStep, onFirstLatePhase;  // once in its life

protected:
    void OnCreate() override;
    void OnEnable() override { onEnabled.Dispatch(); }
    void OnStart() override { onBegin.Dispatch(); }
    void OnFixedStep() override { DispatchOnce(onFirstFixedStep, firstFixedStepDone); }
    void OnFrame() override { DispatchOnce(onFirstFrameStep, firstFrameStepDone); }
    void OnLateFrame() override;
    void OnDisable() override;
    void OnPointerDown() override { onMouseDown.Dispatch(); }
    void OnPointerUp() override { onMouseUp.Dispatch(); }
    void OnPointerClick() override { onMouseUpAsButton.Dispatch(); }

private:
    static void DispatchOnce(const OrderedEventDispatcher& dispatcher, bool& done);
    void SetVisible(bool nowVisible);

    Ref<Renderer> renderer;
    bool visible = false;
    bool firstFixedStepDone = false, firstFrameStepDone = false, firstLatePhaseDone = false;
};

struct ActionGroup {
    std::string name;
    EventList actions;

    DESCRIBED_RECORD();
};

// Lists of calls that others run by name or number.
class ActionGroupInvoker : public Component {
public:
    std::vector<ActionGroup> actionGroups;

    void InvokeActionGroupByName(const std::string& name);  // the first of that name, if there is any
    void InvokeActionGroupById(int index);
};

class ObjectActivationSwitcher : public Component {
public:
    Ref<SceneObject> targetObject;

    void Switch() { targetObject->SetActive(!targetObject->IsActiveSelf()); }
};

// The speed of the whole game, which stays when this is gone.
class TimeScaleSetter : public Component {
public:
    void Set(float scale) { Clock::SetScale(scale); }
};

}  // namespace varnholt::ORU::Core::HelperComponent
