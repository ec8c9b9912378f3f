/*
 * Turns taps into the calls and events of buttons, with guards in between. PriceTag measures frame
 * by frame how long its words could be read, and lets a tap pay only after that. UnifiedButton
 * gathers the presses of a frame in state that all such buttons share; OnLateFrame then picks the
 * one that answers, and a later click is checked against the same order.
 */
#include "app/Buttons.h"

#include <algorithm>

#include "app/UISoundManager.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"

namespace varnholt {

void ButtonController::OnClick() {
    onClick.Dispatch();
    UISoundManager::Instance().PlayClick();
}

void RefusedTap::OnCreate() { Ref(GetComponent<Control>())->refused.Add(*this, &RefusedTap::Refuse); }

void RefusedTap::Refuse() {
    constexpr float kWay = 7, kSeconds = 0.25f;  // pixels
    constexpr int kSwings = 16;                  // a second
    shake.Complete();                            // or it would stay a little to one side
    shake = Tween::Shake(transform(), {kWay, 0}, kSeconds, kSwings).SetUnscaled();
    UISoundManager::Instance().PlayCannot();
}

void PriceTag::Pay() {
    constexpr float kToRead = 0.5f, kSecondTap = 0.3f;
    if (secondsRead < kToRead) return;
    // Zeroed before the calls below, so that a second tap, even one that comes while onPay runs,
    // finds too little time and returns.
    secondsRead = 0;
    Interface::Rest(kSecondTap);  // it may have uncovered something else, such as the battlefield
    onPay.Invoke();
    paid();
}

void PriceTag::OnFrame() {
    secondsRead += Clock::UnscaledDeltaTime();
    if (!IsUncovered()) {
        secondsRead = 0;
        return;
    }
    std::string words = Words();
    // New words start the wait again: if a price changes after 0.4 seconds, the next tap needs the
    // full half second.
    if (words != read) secondsRead = 0;
    read = std::move(words);
}

// Probes only the centre of the rectangle: what lies topmost there must belong to this tag. A
// width scaled to 0 counts as covered.
bool PriceTag::IsUncovered() const {
    if (transform().WorldScale().x == 0) return false;
    const SceneObject* top =
        Interface::TopAt(transform().TransformPoint(RectTransform::Of(object())->LocalRect().Center()));
    return top && top->IsChildOf(transform());
}

std::string PriceTag::Words() const {
    std::string words;
    for (const Text* text : GetComponentsInChildren<Text>()) words += text->text;
    return words;
}

void UnifiedButton::SetMouseDown() {
    isHolding = true;
    if (hasButtonHold) {
        currentHoldButtonOrder = std::max(currentHoldButtonOrder, sortingOrder);
        return;
    }
    hasButtonHold = firstHoldFrame = true;
    currentHoldButtonOrder = sortingOrder;
}

void UnifiedButton::SetMouseUp() { isHolding = hasButtonHold = false; }

// The highest order is not reset by SetMouseUp, so a click that arrives after the release can
// still be compared with it.
void UnifiedButton::SetMouseUpAsButton() {
    if (sortingOrder != currentHoldButtonOrder) return;
    onClick.Dispatch();
    isHolding = hasButtonHold = false;
}

void UnifiedButton::OnFrame() {
    if (clearFirstHoldFrame) clearFirstHoldFrame = firstHoldFrame = false;
}

// The choice waits for the late frame so that presses made in OnFrame have raised the highest
// order: of 1 and 5 pressed together, 5 dispatches. Clearing firstHoldFrame keeps a second button
// of equal order silent.
void UnifiedButton::OnLateFrame() {
    if (!firstHoldFrame) return;
    // Ends the choice at this button's next OnFrame even if nobody claims it, as when the highest
    // one was released within the frame.
    clearFirstHoldFrame = true;
    if (!isHolding || sortingOrder != currentHoldButtonOrder) return;
    firstHoldFrame = false;
    onMouseDown.Dispatch();
}

// Its finger will not be reported any more.
void UnifiedButton::OnDisable() {
    if (isHolding) SetMouseUp();
}

void UnifiedButtonWholeScreen::OnFrame() {
    UnifiedButton::OnFrame();
    if (Input::PointerWentDown()) SetMouseDown();
    if (Input::PointerWentUp()) SetMouseUpAsButton();
}

COMPONENT(ButtonController) {
    FIELDS(onClick);
    CALLS(OnClick);
}

COMPONENT(RefusedTap) {}

COMPONENT(PriceTag) {
    FIELDS(onPay);
    CALLS(Pay);
}

COMPONENT(UnifiedButton) { FIELDS(sortingOrder, onClick, onMouseDown); }
COMPONENT(UnifiedButtonCollider, UnifiedButton) {}
COMPONENT(UnifiedButtonUi, UnifiedButton) {}
COMPONENT(UnifiedButtonWholeScreen, UnifiedButton) {}

}  // namespace varnholt
