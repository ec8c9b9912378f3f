/*
 * Sets a renderer's draw order from its height, a fixed value or another renderer, on enabling or
 * in late frames as the flags say.
 */
#include "units/SmartSortingLayer.h"

#include <cmath>

#include "runtime/scene/Describe.h"

namespace varnholt {

void SmartSortingLayer::OnEnable() {
    if (setOneTime) SetOrder();
}

void SmartSortingLayer::OnLateFrame() {
    if (setRealTime) SetOrder();
}

void SmartSortingLayer::SetOrder() {
    constexpr int kFlying = 40;
    // Hundredths of a unit, rounded: y = -1.234 gives -123, which lowerIsCover turns into order
    // 123.
    const int height = int(std::lrint(transform().Position().y * 100));
    if (lowerIsCover) SetSortingOrder(-height);
    if (higherIsCover) SetSortingOrder(height);
    if (flyObject) SetSortingOrder(kFlying);
    if (isDependOnOther) SetSortingOrder(targetSprite->sortingOrder + offset);
}

COMPONENT(SmartSortingLayer) {
    FIELDS(setOneTime, setRealTime, lowerIsCover, higherIsCover, flyObject, isDependOnOther, targetSprite,
           offset);
    CALLS(SetSortingOrder);
}

}  // namespace varnholt
