/*
 * Moves a content within the box around it, by finger, by wheel and by its own momentum. OnDrag
 * shifts the content at once and adds up the way; OnFrame turns that way into a speed while the
 * finger is down and lets Glide use the speed up after OnDragEnd. SettleAll must run after that
 * and after the layout, because it compares final sizes, corrects places out of bounds and sets
 * the thumb. The flags dragging and returning decide who may move the content: while either is
 * set, Settle leaves it alone.
 */
#include "runtime/ui/ScrollView.h"

#include <algorithm>
#include <utility>

#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Guard.h"
#include "runtime/ui/Interface.h"

namespace runtime {

Rect ScrollView::Window() const {
    // Callers check that content is set before they come here.
    const RectTransform* window = RectTransform::Above(content->object());
    if (!window) throw std::logic_error("the content has nothing around it to scroll in");
    return window->LocalRect();
}

Rect ScrollView::ContentBox() const {
    const Rect box = content->LocalRect();
    const Vector3& at = content->transform().LocalPosition();
    // Shifted by the content's local position, so that it can be compared with Window() directly.
    return {box.x + at.x, box.y + at.y, box.width, box.height};
}

bool ScrollView::IsLonger() const {
    const Rect window = Window(), box = ContentBox();
    // An excess of up to one pixel does not count as longer.
    return (vertical && box.height > window.height + 1) || (horizontal && box.width > window.width + 1);
}

// How far a content from `low` to `high` must move to fill a window. One that is smaller stays at its beginning.
static float WayBackAlong(float low, float high, float windowLow, float windowHigh, bool beginsHigh) {
    // Small contents rest at the top or at the left. Otherwise, in a window from -100 to 100, a
    // content from -150 to 80 has left a gap of 20 at its high end and must move by 20.
    if (high - low <= windowHigh - windowLow) return beginsHigh ? windowHigh - high : windowLow - low;
    if (low > windowLow) return windowLow - low;
    return high < windowHigh ? windowHigh - high : 0;
}

Vector2 ScrollView::WayBack() const {
    if (!bounded) return {};
    const Rect window = Window(), box = ContentBox();
    return {horizontal ? WayBackAlong(box.x, box.x + box.width, window.x, window.x + window.width, false) : 0,
            vertical ? WayBackAlong(box.y, box.y + box.height, window.y, window.y + window.height, true) : 0};
}

void ScrollView::MoveContent(Vector2 way) {
    if (way == Vector2{}) return;
    Transform& moved = content->transform();
    moved.SetLocalPosition(moved.LocalPosition() + Vector3(way));
}

// --- fingers ------------------------------------------------------------------------------------------------------

// Where all is in sight, a thumb that slips means what it has touched.
bool ScrollView::TakesDrag(Vector2 way) const {
    if (!content || !IsActiveAndEnabled() || !IsLonger()) return false;
    // With one axis only, the drag has to go mainly along that axis; a sideways drag on a vertical
    // list is refused.
    return (horizontal && vertical) || (std::abs(way.x) > std::abs(way.y) ? horizontal : vertical);
}

// The part of a drag along one axis that goes beyond an end, and is therefore held back.
static float HeldBack(float way, float wayBack) {
    constexpr float kGivesWay = 0.35f;
    // Same signs mean that the finger is already bringing the content back, and 0 that no end was
    // passed; neither is held back.
    if (way * wayBack >= 0) return 0;
    // Of a drag of 20 wholly beyond the end 13 are taken back, so the content follows by 7. If
    // only 5 of the 20 lie beyond, just 3.25 are taken back.
    return std::copysign(std::min(std::abs(way), std::abs(wayBack)) * (1 - kGivesWay), wayBack);
}

void ScrollView::OnDrag(Vector2 from, Vector2 to) {
    // Both points go through the view's transform, so the way is in its own pixels whatever its
    // scale.
    const Vector2 finger =
        Vector2(transform().InverseTransformPoint(to)) - Vector2(transform().InverseTransformPoint(from));
    const Vector2 way{horizontal ? finger.x : 0, vertical ? finger.y : 0};
    // The full way of the finger counts for the speed, even where the content gives way less.
    dragged += way;
    dragging = true;
    // Moved first, since WayBack judges the place that the drag has led to.
    MoveContent(way);
    const Vector2 back = WayBack();
    MoveContent({HeldBack(way.x, back.x), HeldBack(way.y, back.y)});
}

void ScrollView::OnDragEnd() {
    dragging = false;
    // Set even after a slow drag: Glide also brings the content back from beyond an end, and
    // clears the flag when done.
    returning = true;
}

bool ScrollView::Catch() {
    speed = {};
    // Still the answer of the last Settle, so it tells whether the content was visibly moving when
    // the finger came down.
    return gliding;
}

void ScrollView::Stop() {
    speed = {};
    returning = gliding = false;
}

void ScrollView::TurnWheel() {
    constexpr float kNotch = 60;
    const float wheel = Input::Wheel();
    if (wheel == 0 || !content) return;
    const Vector2 point = Camera::ScreenToWorld(Input::PointerPosition());
    const SceneObject* top = Interface::TopAt(point);
    // Only the view whose object or descendant lies topmost under the pointer turns. Way beyond an
    // end is taken back by Settle.
    if (top && top->IsChildOf(transform()))
        MoveContent(vertical ? Vector2{0, -wheel * kNotch} : Vector2{wheel * kNotch, 0});
}

// --- frames -------------------------------------------------------------------------------------------------------

// Before the frame steps of others, who may keep the content in bounds of their own.
void ScrollView::OnFrame() {
    const float seconds = Clock::UnscaledDeltaTime();
    // Also keeps the division by seconds below from meeting 0.
    if (!content || seconds <= 0) return;
    TurnWheel();
    // Smoothed over frames: 10 pixels in 0.02 seconds are 500 a second, of which a start from rest
    // takes 300. A finger that stops before it lifts lets the speed fall to 0.4 of itself each
    // frame.
    if (dragging)
        speed = speed * 0.4f + dragged * (0.6f / seconds);
    else if (returning)
        Glide(seconds);
    dragged = {};
}

void ScrollView::Glide(float seconds) {
    constexpr float kSlowest = 20, kBrake = 4, kPull = 14, kClose = 0.5f;
    MoveContent(speed * seconds);
    // Exponential, so the braking does not depend on the frame rate: after a quarter of a second
    // about 37% of the speed is left.
    speed *= std::exp(-kBrake * seconds);
    const Vector2 back = WayBack();
    // Beyond an end momentum stops, and only the pull back remains.
    if (back.x != 0) speed.x = 0;
    if (back.y != 0) speed.y = 0;
    if (speed.Length() < kSlowest) speed = {};
    if (back.Length() > kClose)
        MoveContent(back * (1 - std::exp(-kPull * seconds)));
    else if (speed == Vector2{})
        returning = false;
}

// What a finger pulled beyond an end springs back by and by, a place written by code is corrected at once.
void ScrollView::Settle() {
    constexpr float kSeen = 100;  // pixels a second
    if (!content) return;
    // This is also what corrects the content after its size or the window's has changed.
    if (!dragging && !returning) MoveContent(WayBack());
    const Vector2 before = std::exchange(settledAt, Vector2(content->transform().LocalPosition()));
    // Judged by the distance really covered since the last Settle, whoever moved the content.
    gliding = returning && !dragging && (settledAt - before).Length() > kSeen * Clock::UnscaledDeltaTime();
    ShowThumb();
}

void ScrollView::ShowThumb() const {
    const RectTransform* track = thumb ? RectTransform::Above(thumb->object()) : nullptr;
    if (!track) return;
    // The whole track disappears when there is nothing to scroll.
    track->object().SetActive(IsLonger());
    if (!IsLonger()) return;
    const Rect window = Window(), box = ContentBox();
    const Rect whole = track->LocalRect();
    Vector2 size{whole.width, whole.height}, at = whole.Center();
    if (vertical) {
        // A window of 200 on a content of 800 gives a thumb a quarter as long as its track.
        size.y *= window.height / box.height;
        // 0 at the content's lower end and 1 at its upper one. Clamped, because a drag may have
        // pulled the content beyond an end.
        const float part = Clamp01((window.y - box.y) / (box.height - window.height));
        at.y = whole.y + size.y / 2 + part * (whole.height - size.y);
    } else {
        size.x *= window.width / box.width;
        const float part = Clamp01((window.x - box.x) / (box.width - window.width));
        at.x = whole.x + size.x / 2 + part * (whole.width - size.x);
    }
    if (thumb->Size() != size) thumb->SetSize(size);
    // The place computed is that of the thumb's middle, so its pivot has to lie there.
    if (Vector2(thumb->transform().LocalPosition()) != at) thumb->transform().SetLocalPosition(at);
}

static std::vector<ScrollView*>& Views() {
    static auto* all = new std::vector<ScrollView*>;
    return *all;
}
void ScrollView::OnEnable() { Views().push_back(this); }
void ScrollView::SettleAll() {
    for (ScrollView* view : Views()) Guard(view, "Settle", [&] { view->Settle(); });
}
void ScrollView::OnDisable() {
    std::erase(Views(), this);
    // A drag cut off here must not go on when the view is enabled again.
    dragging = false;
    Stop();
}

COMPONENT(ScrollView, Control) {
    Order(-10);
    FIELDS(content, horizontal, vertical, bounded, thumb);
    CALLS(Stop);
}

}  // namespace runtime
