#include "runtime/ui/Interface.h"

#include <algorithm>

#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Guard.h"
#include "runtime/time/Clock.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/InputField.h"
#include "runtime/ui/ScrollView.h"

namespace runtime {

// --- what lies under a finger ---------------------------------------------------------------------------------------

static bool HearsFingers(const SceneObject& object) {
    for (const Component* component : object.Components())
        if (component->Type().hearsPointer && component->IsEnabled()) return true;
    return false;
}

static SceneObject* ListenerAbove(SceneObject* object) {
    for (Transform* t = object; t; t = t->Parent())
        if (HearsFingers(t->object())) return &t->object();
    return nullptr;
}

namespace {

struct Search {
    Vector2 point;
    SceneObject* top = nullptr;   // the topmost one whose box holds the point
    SceneObject* near = nullptr;  // a small control above it, touched beside its box

    // From front to back, so that the first one found is the topmost.
    bool Find(SceneObject& object) {
        if (!object.IsActive() || !IsOpen(object)) return false;
        for (size_t i = object.Children().size(); i-- > 0;)
            if (Find(object.Child(int(i)))) return true;
        const RectTransform* box = RectTransform::Of(object);
        if (!box) return false;
        for (const Component* component : object.Components()) {
            if (!component->IsEnabled()) continue;
            const ElementRole role = component->Type().role;
            const bool control = role == ElementRole::Control;
            const bool takes =
                control || (role == ElementRole::Graphic && static_cast<const Graphic*>(component)->taps);
            if (takes && box->Contains(point)) {
                top = &object;
                return true;
            }
            if (control && !near && component->Type().hearsPointer &&
                static_cast<const Control*>(component)->TouchBox().Contains(
                    object.InverseTransformPoint(point)))
                near = &object;
        }
        return false;
    }

    // Not faded away, open to taps, and not cut off by a mask.
    bool IsOpen(const SceneObject& object) const {
        for (const Component* component : object.Components()) {
            const ElementRole role = component->Type().role;
            if (role == ElementRole::Group) {
                const auto* group = static_cast<const CanvasGroup*>(component);
                if (!group->taps || group->alpha <= 0) return false;
                if (group->window && group->window->Contains(point)) return false;
            } else if (role == ElementRole::Mask) {
                const RectTransform* box = RectTransform::Of(object);
                if (box && !box->Contains(point)) return false;
            }
        }
        return true;
    }
};

}  // namespace

SceneObject* Interface::TopAt(Vector2 worldPoint) {
    Search search{worldPoint};
    const auto& canvases = Canvas::All();
    for (size_t i = canvases.size(); i-- > 0;)
        if (search.Find(canvases[i]->object())) break;
    // Beside a small button counts as on it, unless something there wants the tap for itself.
    return search.near && !ListenerAbove(search.top) ? search.near : search.top;
}

// --- what fingers do ------------------------------------------------------------------------------------------------

struct Interface::Press {
    bool began = false;  // on the interface
    Ref<SceneObject> top;
    Ref<SceneObject> listener;
    Ref<Control> refusing;  // in place of a listener: one that is switched off
    Ref<DragArea> drag;
    Vector2 start, last;
};

// The control that keeps this object from hearing fingers; none if nothing does.
static Control* SwitchedOff(const SceneObject& object) {
    for (Component* component : object.Components())
        if (component->Type().role == ElementRole::Control) {
            auto* control = static_cast<Control*>(component);
            return control->CanBeUsed() ? nullptr : control;
        }
    return nullptr;
}

static DragArea* FindDragArea(SceneObject* from, Vector2 way) {
    for (Transform* t = from; t; t = t->Parent())
        for (Component* component : t->object().Components())
            if (auto* area = dynamic_cast<DragArea*>(component);
                area && area->CanBeUsed() && area->TakesDrag(way))
                return area;
    return nullptr;
}

static bool Catches(SceneObject* top) {
    for (Transform* t = top; t; t = t->Parent())
        for (Component* component : t->object().Components())
            if (auto* catcher = dynamic_cast<TapCatcher*>(component); catcher && catcher->Catch())
                return true;
    return false;
}

void Interface::Begin(Press& press, SceneObject* top) {
    press = {};
    press.began = top || IsResting();
    press.top = top;
    press.start = press.last = point;
    if (IsResting() || Catches(top)) return;
    press.listener = ListenerAbove(top);
    if (press.listener) press.refusing = SwitchedOff(*press.listener);
    if (press.refusing) press.listener = nullptr;
    InputField::LeaveFor(press.listener);
    if (press.listener) press.listener->Tell("OnPointerDown", &Component::OnPointerDown);
}

void Interface::Drag(Press& press) {
    constexpr float kFar = 12 / 720.f;  // of the picture's height
    const Vector2 way = point - press.start;
    // Nobody may want it at first: a thumb that scrolls a list begins aslant.
    if (!press.drag && way.Length() > kFar * Camera::View().height) {
        press.last = point;
        press.drag = FindDragArea(press.top, way);
        // A tap that turns into scrolling is none any more.
        if (press.drag) press.refusing = nullptr;
        if (press.drag && press.listener && &press.drag->object() != press.listener) {
            press.listener->Tell("OnPointerUp", &Component::OnPointerUp);
            press.listener = nullptr;
        }
    }
    if (DragArea* area = press.drag; area && point != press.last)
        Guard(area, "OnDrag", [&] { area->OnDrag(press.last, point); });
    press.last = point;
}

void Interface::End(Press& press, bool lifted, SceneObject* top) {
    if (DragArea* area = press.drag) Guard(area, "OnDragEnd", [&] { area->OnDragEnd(); });
    const Ref<SceneObject> listener = press.listener;
    const Ref<Control> refusing = press.refusing;
    press = {};
    if (refusing && lifted && ListenerAbove(top) == &refusing->object() && refusing->IsGroupOn())
        Guard(refusing.Get(), "refused", [&] { refusing->refused(); });
    if (!listener) return;
    const bool click = lifted && ListenerAbove(top) == listener && !SwitchedOff(*listener);
    listener->Tell("OnPointerUp", &Component::OnPointerUp);
    if (click && listener && listener->IsActive())
        listener->Tell("OnPointerClick", &Component::OnPointerClick);
}

bool Interface::Serve(const Finger& finger) {
    static std::vector<Press> presses;
    if (presses.size() <= size_t(finger.id)) presses.resize(size_t(finger.id) + 1);
    Press& press = presses[size_t(finger.id)];

    point = Camera::ScreenToWorld(finger.position);
    SceneObject* top = TopAt(point);
    if (finger.wentDown) Begin(press, top);
    if (!press.began) return top;
    // Who was switched off meanwhile hears nothing more of this finger.
    if (press.listener && !press.listener->IsActive()) press.listener = nullptr;
    Drag(press);
    if (finger.phase == FingerPhase::Ended || finger.phase == FingerPhase::Cancelled)
        End(press, finger.wentUp, top);
    return true;
}

// --- its part of a frame --------------------------------------------------------------------------------------------

// Nobody has seen what passed in a longer frame.
static float SecondsSeen() { return std::min(Clock::UnscaledDeltaTime(), 0.1f); }

// The frame that asks for it doesn't count.
void Interface::Rest(float seconds) { rest = std::max(rest, seconds + SecondsSeen()); }

void Interface::LayOut() {
    rest = std::max(0.f, rest - SecondsSeen());
    Canvas::FitAllToView();
    Layout::Frame();
    ScrollView::SettleAll();
    FollowWorld::MoveAll();
}

}  // namespace runtime
