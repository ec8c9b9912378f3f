#include "ORU/Core/HelperComponent/Triggers.h"

#include "runtime/base/Random.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Renderer.h"
#include "runtime/scene/Scenes.h"

namespace varnholt::ORU::Core::HelperComponent {

void TimeTrigger::StartCountDown() {
    SetEnabled(true);
    currentTime = countDownTime;
    counting = true;
}

void TimeTrigger::OnCreate() {
    if (!counting) SetEnabled(false);
}

void TimeTrigger::OnFrame() {
    currentTime -= Clock::DeltaTime();
    if (currentTime > 0) return;
    timeOutEvent.Dispatch();
    SetEnabled(false);
}

float RandomTimeTriggerer::GetRandomInterval() const {
    return Random::Range(minTimeInterval, maxTimeInterval);
}

void RandomTimeTriggerer::StartNewCounter() {
    timeTracker = 0;
    currentInterval = GetRandomInterval();
}

void RandomTimeTriggerer::OnFrame() {
    timeTracker += Clock::DeltaTime();
    if (timeTracker < currentInterval) return;
    StartNewCounter();
    onTrigger.Dispatch();
}

void NextDayTriggerer::OnFrame() {
    const DateTime today = DateTime::DeviceNow().Date();
    if (today <= lastSavedDate) return;
    lastSavedDate = today;
    onNewDay.Dispatch();
}

// --- the moments of a life ----------------------------------------------------------------------------------------

// What has no fixed size may be seen anywhere.
static bool IsInView(const Renderer& renderer) {
    const Rect box = renderer.Bounds();
    if (box.width <= 0 || box.height <= 0) return true;
    const Matrix& place = renderer.transform().LocalToWorld();
    const Rect view = Camera::View();
    const Vector2 way = place * box.Center() - view.Center();
    const float width = std::abs(place.a) * box.width + std::abs(place.c) * box.height;
    const float height = std::abs(place.b) * box.width + std::abs(place.d) * box.height;
    return std::abs(way.x) * 2 < width + view.width && std::abs(way.y) * 2 < height + view.height;
}

void LifecycleEventRelay::OnCreate() {
    renderer = GetComponent<Renderer>();
    Scenes::OnLoaded(*this, [this] {
        if (IsActiveAndEnabled()) onSceneLoaded.Dispatch();
    });
    onCreated.Dispatch();
}

void LifecycleEventRelay::OnLateFrame() {
    DispatchOnce(onFirstLatePhase, firstLatePhaseDone);
    if (onVisible.EventListsCount() + onInvisible.EventListsCount() > 0)
        SetVisible(renderer && renderer->IsActiveAndEnabled() && IsInView(*renderer));
}

void LifecycleEventRelay::OnDisable() {
    if (!object().IsActive()) SetVisible(false);
    onDisabled.Dispatch();
}

void LifecycleEventRelay::DispatchOnce(const OrderedEventDispatcher& dispatcher, bool& done) {
    if (done) return;
    done = true;
    dispatcher.Dispatch();
}

void LifecycleEventRelay::SetVisible(bool nowVisible) {
    if (visible == nowVisible) return;
    visible = nowVisible;
    (visible ? onVisible : onInvisible).Dispatch();
}

// --- calls by name ------------------------------------------------------------------------------------------------

void ActionGroupInvoker::InvokeActionGroupByName(const std::string& name) {
    for (const ActionGroup& group : actionGroups)
        if (group.name == name) return group.actions.Invoke();
}

void ActionGroupInvoker::InvokeActionGroupById(int index) { actionGroups.at(size_t(index)).actions.Invoke(); }

COMPONENT(TimeTrigger) {
    Field("countDownTime", &Self::countDownTime);
    Field("timeOutEvent", &Self::timeOutEvent);
    Call("StartCountDown", &Self::StartCountDown);
}
COMPONENT(RandomTimeTriggerer) {
    Field("minTimeInterval", &Self::minTimeInterval);
    Field("maxTimeInterval", &Self::maxTimeInterval);
    Field("onTrigger", &Self::onTrigger);
    Call("StartNewCounter", &Self::StartNewCounter);
}
COMPONENT(NextDayTriggerer) { Field("onNewDay", &Self::onNewDay); }
COMPONENT(ApplicationLostFocusTriggerer) {
    Field("onLost", &Self::onLost);
    Field("onGot", &Self::onGot);
}
COMPONENT(OrderedEventsTriggerer) {
    Field("events", &Self::events);
    Call("Trigger", &Self::Trigger);
}
COMPONENT(LifecycleEventRelay) {
    Field("onCreated", &Self::onCreated);
    Field("onEnabled", &Self::onEnabled);
    Field("onBegin", &Self::onBegin);
    Field("onDisabled", &Self::onDisabled);
    Field("onMouseDown", &Self::onMouseDown);
    Field("onMouseUp", &Self::onMouseUp);
    Field("onMouseUpAsButton", &Self::onMouseUpAsButton);
    Field("onVisible", &Self::onVisible);
    Field("onInvisible", &Self::onInvisible);
    Field("onSceneLoaded", &Self::onSceneLoaded);
    Field("onFirstFixedStep", &Self::onFirstFixedStep);
    Field("onFirstFrameStep", &Self::onFirstFrameStep);
    Field("onFirstLatePhase", &Self::onFirstLatePhase);
}
RECORD(ActionGroup) {
    Field("name", &Self::name);
    Field("actions", &Self::actions);
}
COMPONENT(ActionGroupInvoker) {
    Field("actionGroups", &Self::actionGroups);
    Call("InvokeActionGroupByName", &Self::InvokeActionGroupByName);
    Call("InvokeActionGroupById", &Self::InvokeActionGroupById);
}
COMPONENT(ObjectActivationSwitcher) {
    Field("targetObject", &Self::targetObject);
    Call("Switch", &Self::Switch);
}
COMPONENT(TimeScaleSetter) { Call("Set", &Self::Set); }

}  // namespace varnholt::ORU::Core::HelperComponent
