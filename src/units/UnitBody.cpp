/*
 * Measures a unit's drawn figure once, at creation, and derives everything from that one
 * rectangle: the heights of the attachment points and the tap box.
 */
#include "units/UnitBody.h"

#include <algorithm>

#include "runtime/animation/FigureRenderer.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void UnitBody::OnCreate() {
    const auto* figure = GetComponentInChildren<FigureRenderer>(true);
    if (!figure) throw std::logic_error("there is no figure to fit to");
    const Rect bounds = figure->Bounds();
    // Heights grow upwards, so bounds.y is the lower edge. With y = -1 and height 4, the top is 3
    // and the centre 1.
    const float top = bounds.y + bounds.height, center = bounds.Center().y;
    if (head) head->SetLocalPosition({0, top});
    if (middle) middle->SetLocalPosition({0, center});
    if (underside) underside->SetLocalPosition({0, bounds.y});
    if (auto* box = GetComponent<BoxCollider>()) {
        // Arms and weapons may reach far out.
        box->size = {std::min(bounds.width, bounds.height), bounds.height};
        // Only the height follows the figure; sideways the box stays centred on the unit, even if
        // a weapon shifts the bounds.
        box->offset = {0, center};
    }
}

COMPONENT(UnitBody) { FIELDS(head, middle, underside); }

}  // namespace varnholt
