#include "ORU/Core/HelperComponent/InterfaceLayout.h"

#include "ORU/Core/Architecture/Helper/Helpers.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Layout.h"

namespace varnholt::ORU::Core::HelperComponent {

void UIRectByPercentage::OnPlaced() {
    if (!targetRect) targetRect = RectTransform::Ensure(object());
}

void UISetWidthByPercentage::SetContent() {
    targetRect->SetWidth(targetRect->Size().x + CurrentValue() - targetRect->SizeDelta().x);
}

void ContentRatioSizeFitter::SetSize() {
    if (!(maxWidth > 0 && maxHeight > 0)) throw std::invalid_argument("the box needs a width and a height");
    const LayoutElement* element = GetComponent<LayoutElement>();
    if (!element) return;
    element->Rectangle().SetSizeDelta(
        Architecture::Helper::SMath::ClampSize(element->PreferredSize(), {maxWidth, maxHeight}));
}

void SyncCameraSizeToCanvas::OnLateFrame() {
    targetCamera->orthographicSize = canvasRect->SizeDelta().y * canvasRect->transform().WorldScale().y / 2;
}

COMPONENT(UIRectByPercentage, Architecture::UI::ContentSetter) {
    FIELDS(targetRect, minValue, maxValue, currentPercentage);
}
COMPONENT(UISetWidthByPercentage, UIRectByPercentage) { CALLS(SetContent); }
COMPONENT(ContentRatioSizeFitter) {
    FIELDS(maxWidth, maxHeight);
    CALLS(SetSize);
}
COMPONENT(SyncCameraSizeToCanvas) { FIELDS(canvasRect, targetCamera); }
COMPONENT(CullAllCameraEventMask) {}

}  // namespace varnholt::ORU::Core::HelperComponent
