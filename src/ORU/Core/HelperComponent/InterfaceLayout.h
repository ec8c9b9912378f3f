// Components that size elements of the interface, and cameras.
#pragma once

#include "ORU/Core/Architecture/UI/ContentSetter.h"
#include "runtime/render/Camera.h"
#include "runtime/ui/RectTransform.h"

namespace varnholt::ORU::Core::HelperComponent {

// An element that shows a part of the way between two values.
class UIRectByPercentage : public Architecture::UI::ContentSetter {
public:
    Ref<RectTransform> targetRect;  // that of its own object if left open
    float minValue = 0, maxValue = 0;
    float currentPercentage = 0.5f;  // from 0 to 1

    float CurrentValue() const { return minValue + (maxValue - minValue) * currentPercentage; }

protected:
    void OnPlaced() override;
};

class UISetWidthByPercentage : public UIRectByPercentage {
public:
    void SetContent() override;
};

// Shrinks its element until what it holds fits into a box, and keeps its shape.
class ContentRatioSizeFitter : public Component {
public:
    float maxWidth = 0, maxHeight = 0;

    void SetSize();
};

// Lets a camera see just the height of an element.
class SyncCameraSizeToCanvas : public Component {
public:
    Ref<RectTransform> canvasRect;
    Ref<Camera> targetCamera;

protected:
    void OnLateFrame() override;
};

// Keeps fingers from all colliders that the camera of its object sees.
class CullAllCameraEventMask : public Component {
protected:
    void OnFrame() override { Ref(GetComponent<Camera>())->taps = false; }
};

}  // namespace varnholt::ORU::Core::HelperComponent
