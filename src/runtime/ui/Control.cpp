/*
 * Answers fingers on buttons, toggles and sliders. Pointer calls run a button's listeners or
 * change a value, which is told only if it is new. UpdateLook derives pictures and positions from
 * the members, so a value written directly shows too, though nobody is told.
 */
#include "runtime/ui/Control.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Interface.h"

namespace runtime {

bool Control::IsGroupOn() const {
    // Starts at the control's own object, so a group beside it counts like those above.
    for (const Transform* t = &transform(); t; t = t->Parent())
        for (const Component* component : t->object().Components())
            if (component->Type().role == ElementRole::Group &&
                !static_cast<const CanvasGroup*>(component)->interactable)
                return false;
    return true;
}

Rect Control::TouchBox() const {
    const Rect box = RectTransform::Of(object())->LocalRect();
    // A box 40 wide at x = -20 gets 30 more: it starts at -35 and is 70 wide. Sides of 70 or more
    // stay.
    const float wider = std::max(0.f, kSmallestTouch - box.width),
                higher = std::max(0.f, kSmallestTouch - box.height);
    return {box.x - wider / 2, box.y - higher / 2, box.width + wider, box.height + higher};
}

// --- button -------------------------------------------------------------------------------------------------------

void Button::UpdateLook() {
    if (!offSprite || looksOff == !CanBeUsed()) return;
    looksOff = !looksOff;
    if (Image* image = GetComponent<Image>()) image->overrideSprite = looksOff ? offSprite : Sprite{};
}

void Button::OnPointerClick() {
    onClick.Invoke();
    clicked();
}

// --- toggle -------------------------------------------------------------------------------------------------------

void Toggle::SetIsOn(bool on) {
    if (isOn == on) return;
    // Set before the calls, so listeners see the new state.
    isOn = on;
    onValueChanged.Invoke();
    changed(on);
}

void Toggle::UpdateLook() {
    if (graphic) graphic->SetEnabled(isOn);
}

void Toggle::OnPointerDown() {
    constexpr float kDark = 0.78f;
    // Remembered apart from targetGraphic, which may change during the press: the colour must go
    // back to where it came from.
    darkened = targetGraphic;
    if (!darkened) return;
    itsColor = darkened->color;
    darkened->color = {itsColor.r * kDark, itsColor.g * kDark, itsColor.b * kDark, itsColor.a};
}
void Toggle::OnPointerUp() {
    if (darkened) darkened->color = itsColor;
    darkened = nullptr;
}

// --- slider -------------------------------------------------------------------------------------------------------

void Slider::SetValue(float newValue) {
    // std::clamp needs ordered limits; with max below min the result is min.
    newValue = std::clamp(newValue, min, std::max(min, max));
    if (wholeNumbers) newValue = std::round(newValue);
    if (value == newValue) return;
    value = newValue;
    onValueChanged.Invoke();
    changed(value);
}

bool Slider::TakesDrag(Vector2 way) const { return std::abs(way.x) > std::abs(way.y); }

void Slider::OnDrag(Vector2, Vector2 to) {
    const Rect box = RectTransform::Of(object())->LocalRect();
    const Vector2 at = transform().InverseTransformPoint(to);
    // Follows the finger's place, not its way: with x = -100 and width 200, a finger at 50 gives
    // 0.75 of the range.
    SetValue(Lerp(min, max, (at.x - box.x) / box.width));
}

void Slider::OnPointerDown() { OnDrag({}, Interface::FingerPoint()); }

void Slider::UpdateLook() {
    // An empty range counts as 0 instead of dividing by zero.
    const float part = max > min ? (value - min) / (max - min) : 0;
    if (filled) filled->fill = part;
    if (!handle) return;
    const Rect box = RectTransform::Of(object())->LocalRect();
    Transform& knob = handle->transform();
    const Vector3 old = knob.LocalPosition();
    if (const float x = box.x + box.width * part; old.x != x) knob.SetLocalPosition({x, old.y, old.z});
}

COMPONENT(Control) { FIELDS(interactable); }
COMPONENT(Button, Control) { FIELDS(onClick, offSprite); }
COMPONENT(Toggle, Control) { FIELDS(isOn, onValueChanged, graphic, targetGraphic); }
COMPONENT(Slider, Control) { FIELDS(value, min, max, wholeNumbers, onValueChanged, filled, handle); }

}  // namespace runtime
