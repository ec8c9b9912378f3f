// Components that move, scale and blink elements of the interface. Places are pixels from the element's anchor.
// A motion ends without notice when the object that holds the component is deactivated.
#pragma once

#include "ORU/Core/Motion.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::ORU::Core::HelperComponent {

class OutsiteTargetRect : public Component {
public:
    Ref<RectTransform> targetRect;  // that of its own object if left open

protected:
    void OnPlaced() override;
};

class UIMoveBy : public OutsiteTargetRect {
public:
    Vector2 distance;
    float duration = 0;

    void Move() { MoveAlong(distance); }
    void MoveReverse() { MoveAlong(-distance); }

private:
    Routine MoveAlong(Vector2 way);
};

// Its time is real: a paused game does not hold it up.
class UIMoveTo : public OutsiteTargetRect {
public:
    OrderedEventDispatcher onFinishMoving;
    Vector3 desireTargetPosition;
    float duration = 0.5f;
    bool useX = false, useY = false, useZ = false;

    void Move();
    Vector3 GetFinalTargetPosition(const Vector3& start) const;

private:
    Routine MoveInTime();
};

class UIScaleTo : public OutsiteTargetRect {
public:
    OrderedEventDispatcher onFinishScaling;  // not after a duration of 0
    Vector3 desireTargetScale;
    float duration = 0.5f;
    bool useX = false, useY = false, useZ = false;

    void Scale();
    Vector3 GetTargetScale() const;

private:
    Routine ScaleInTime();
};

class UIRandomMove : public Strolling<OutsiteTargetRect> {
protected:
    void OnCreate() override;
    void OnEnable() override { BeginAt(targetRect->AnchoredPosition()); }
    void OnFrame() override { targetRect->SetAnchoredPosition(NextPlace(targetRect->AnchoredPosition())); }
};

class UIBlinker : public Blinking<Graphic> {};

}  // namespace varnholt::ORU::Core::HelperComponent
