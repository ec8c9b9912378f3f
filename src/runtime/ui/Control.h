// What a finger can do something with. How a control looks follows from its members, which code may write at any time.
#pragma once

#include "runtime/scene/Event.h"
#include "runtime/scene/EventList.h"
#include "runtime/ui/Graphic.h"

namespace runtime {

class Control : public Component {
public:
    bool interactable = true;  // off: it takes no taps, but still covers what lies below
    Event<> refused;           // it was tapped all the same

    bool IsPressed() const { return pressed; }
    bool CanBeUsed() const { return interactable && IsGroupOn(); }
    bool IsGroupOn() const;  // no group around it is switched off

    // Small ones can be touched beside their box, too, where nothing else is.
    static constexpr float kSmallestTouch = 70;
    Rect TouchBox() const;

    virtual void UpdateLook() {}  // before it is drawn

protected:
    void OnPlaced() override { RectTransform::Ensure(object()); }
    bool pressed = false;
};

class Button : public Control {
public:
    EventList onClick;
    Event<> clicked;   // for code; after the calls of onClick
    Sprite offSprite;  // of the same object's image while the button cannot be used

    void UpdateLook() override;

protected:
    void OnPointerDown() override { pressed = true; }
    void OnPointerUp() override { pressed = false; }
    void OnPointerClick() override;
    void OnDisable() override { pressed = false; }

private:
    bool looksOff = false;
};

class Toggle : public Control {
public:
    bool isOn = true;
    EventList onValueChanged;
    Event<bool> changed;
    Ref<Graphic> graphic;        // seen while it is on
    Ref<Graphic> targetGraphic;  // darker while a finger is on it

    void SetIsOn(bool on);  // tells it, if that is new

    void UpdateLook() override;

protected:
    void OnPointerDown() override;
    void OnPointerUp() override;
    void OnPointerClick() override { SetIsOn(!isOn); }
    void OnDisable() override { OnPointerUp(); }

private:
    Ref<Graphic> darkened;
    Color itsColor;
};

// Is asked when a finger goes down on it, or on something inside. If it answers true, that taps nothing.
class TapCatcher {
public:
    virtual ~TapCatcher() = default;
    virtual bool Catch() = 0;
};

// Takes a finger that moves away from where it went down. The innermost one that wants to has it until it is lifted.
class DragArea : public Control, public TapCatcher {
public:
    virtual bool TakesDrag(Vector2 way) const = 0;
    virtual void OnDrag(Vector2 from, Vector2 to) = 0;  // points of the world
    virtual void OnDragEnd() {}
    bool Catch() override { return false; }  // where it still moves by itself, that only stops it
};

class Slider : public DragArea {
public:
    float value = 0, min = 0, max = 1;
    bool wholeNumbers = false;
    EventList onValueChanged;
    Event<float> changed;
    Ref<Image> filled;          // as far as the value goes
    Ref<RectTransform> handle;  // stands at the value

    void SetValue(float newValue);  // tells it, if that is new

    bool TakesDrag(Vector2 way) const override;
    void OnDrag(Vector2 from, Vector2 to) override;

    void UpdateLook() override;

protected:
    void OnPointerDown() override;
};

}  // namespace runtime
