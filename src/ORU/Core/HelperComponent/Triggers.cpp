/*
 * Turns moments into calls of event lists: a countdown that ran out, a random interval, a new
 * calendar day, steps in an object's life, and groups called by name or index. The timed
 * components do their work in OnFrame and so need to be switched on. The relay keeps flags for
 * what it has already reported, so that first steps are told once and visibility when it changes.
 */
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
    // Rests until it is told to count. If StartCountDown came before this, counting is set, and
    // switching off here would end that countdown.
    if (!counting) SetEnabled(false);
}

void TimeTrigger::OnFrame() {
    currentTime -= Clock::DeltaTime();
    // A countDownTime of 0 therefore runs out in the first frame that is counted.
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
    // The next interval is drawn before the listeners run, so a counter that they start themselves
    // stays in force. Time beyond the interval is dropped: 2.3 seconds against 2 start again from
    // 0, not from 0.3.
    StartNewCounter();
    onTrigger.Dispatch();
}

void NextDayTriggerer::OnFrame() {
    const DateTime today = DateTime::DeviceNow().Date();
    // A device clock that is set back raises nothing until its date passes the saved one. Several
    // days skipped at once raise one event.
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
    // Size of the upright box around the turned one. Turned by a quarter, with a and d at 0 and b
    // and c at 1 or -1, a box of 2 by 1 becomes 1 by 2. In a view 10 wide it is then seen while
    // the centres are less than (1 + 10) / 2 = 5.5 apart in x, and likewise in y.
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
    // The view is tested only if one of the two lists has entries. Without a renderer the answer
    // is false, and as visible starts out false, onInvisible can't come before onVisible.
    if (onVisible.EventListsCount() + onInvisible.EventListsCount() > 0)
        SetVisible(renderer && renderer->IsActiveAndEnabled() && IsInView(*renderer));
}

void LifecycleEventRelay::OnDisable() {
    // If only this component was switched off, the object may still be seen, so the last state
    // stays.
    if (!object().IsActive()) SetVisible(false);
    onDisabled.Dispatch();
}

void LifecycleEventRelay::DispatchOnce(const OrderedEventDispatcher& dispatcher, bool& done) {
    if (done) return;
    // Marked first, so that a listener which leads back here does not run the list again.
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

// An index outside the list raises std::out_of_range; a negative one does too, since it turns into
// a huge size_t.
void ActionGroupInvoker::InvokeActionGroupById(int index) { actionGroups.at(size_t(index)).actions.Invoke(); }

COMPONENT(TimeTrigger) {
    FIELDS(countDownTime, timeOutEvent);
    CALLS(StartCountDown);
}
COMPONENT(RandomTimeTriggerer) {
    FIELDS(minTimeInterval, maxTimeInterval, onTrigger);
    CALLS(StartNewCounter);
}
COMPONENT(NextDayTriggerer) { FIELDS(onNewDay); }
COMPONENT(ApplicationLostFocusTriggerer) { FIELDS(onLost, onGot); }
COMPONENT(OrderedEventsTriggerer) {
    FIELDS(events);
    CALLS(Trigger);
}
COMPONENT(LifecycleEventRelay) {
    FIELDS(onCreated, onEnabled, onBegin, onDisabled, onMouseDown, onMouseUp, onMouseUpAsButton, onVisible,
           onInvisible, onSceneLoaded, onFirstFixedStep, onFirstFrameStep, onFirstLatePhase);
}
RECORD(ActionGroup) { FIELDS(name, actions); }
COMPONENT(ActionGroupInvoker) {
    FIELDS(actionGroups);
    CALLS(InvokeActionGroupByName, InvokeActionGroupById);
}
COMPONENT(ObjectActivationSwitcher) {
    FIELDS(targetObject);
    CALLS(Switch);
}
COMPONENT(TimeScaleSetter) { CALLS(Set); }

}  // namespace varnholt::ORU::Core::HelperComponent
