#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Event.h"
#include "runtime/scene/EventList.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// The base of all buttons of the game. The interface's Button on the same object calls OnClick. Classes that
// override it call this one first: then even a tap that they refuse is heard.
class ButtonController : public CustomComponent {
public:
    OrderedEventDispatcher onClick;

    virtual void OnClick();
    virtual void UpdateButtonStatus() {}
};

// Shakes when a button of the same object is tapped that can't be used now.
class RefusedTap : public Component {
protected:
    void OnCreate() override;

private:
    void Refuse();

    Tween shake;
};

// On a button that takes gems, stars or things: in place of what it does, its tap pays. Only somebody who could read what
// it says pays, for half a second since it came, changed or was uncovered, and whoever taps twice pays once.
//
//     "Button": {"onClick": "PriceTag.Pay"}, "PriceTag": {"onPay": "BuyButtonController.OnClick"}
class PriceTag : public Component {
public:
    EventList onPay;
    Event<> paid;  // for code; after the calls of onPay

    void Pay();

protected:
    void OnEnable() override { secondsRead = 0; }
    void OnFrame() override;

private:
    bool IsUncovered() const;
    std::string Words() const;

    std::string read;
    float secondsRead = 0;
};

// A button that also tells when it is pressed. Of several that lie over one another and are pressed together,
// the one with the highest order answers.
class UnifiedButton : public Component {
public:
    int sortingOrder = 0;
    OrderedEventDispatcher onClick, onMouseDown;

    void SetMouseDown();
    void SetMouseUp();          // wherever
    void SetMouseUpAsButton();  // over the button

protected:
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    bool isHolding = false;
    bool clearFirstHoldFrame = false;

    // Of all such buttons: a press is under way, its owner is not chosen yet, the highest order pressed.
    static inline bool hasButtonHold = false, firstHoldFrame = false;
    static inline int currentHoldButtonOrder = 0;
};

class UnifiedButtonCollider : public UnifiedButton {
protected:
    void OnPointerDown() override { SetMouseDown(); }
    void OnPointerUp() override { SetMouseUp(); }
    void OnPointerClick() override { SetMouseUpAsButton(); }
};

class UnifiedButtonUi : public UnifiedButtonCollider {
};  // elements of the interface feel fingers in the same way

class UnifiedButtonWholeScreen : public UnifiedButton {
protected:
    void OnFrame() override;
};

}  // namespace varnholt
