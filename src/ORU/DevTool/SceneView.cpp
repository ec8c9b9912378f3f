/*
 * Draws coloured guide shapes over a scene. Draw asks a subclass for its shape while
 * shouldDrawGizmos is set and there is a target; the subclass works out points around the target's
 * position and hands them in pairs to DrawLine. The position is read at each draw, so a shape
 * follows a target that moves.
 */
#include "ORU/DevTool/SceneView.h"

namespace varnholt::ORU::DevTool::SceneViewUtility {

GizmosIllustrator::GizmosIllustrator() {
    color = {0, 1, 0};
    sortingLayer = SortingLayer::Effects;
}

// A transform set before this stays; an open one falls back to the object's own, so that
// TargetTransform has something to refer to.
void GizmosIllustrator::OnPlaced() {
    if (!rootTransform) rootTransform = transform();
    if (!targetTransform) targetTransform = transform();
}

void GizmosIllustrator::Draw(Painter& painter) {
    if (shouldDrawGizmos && targetTransform) DrawGizmos(painter);
}

void GizmosIllustrator::DrawLine(Painter& painter, Vector2 from, Vector2 to) const {
    constexpr float kWidth = 0.02f;
    const LinePoint ends[] = {{from, kWidth, color}, {to, kWidth, color}};
    painter.DrawLine(ends, {});
}

void LineGizmosIllustrator::DrawGizmos(Painter& painter) const {
    const Vector2 middle = Vector2(targetTransform->Position()) + Vector2{offsetX, offsetY};
    DrawLine(painter, middle, middle - Vector2{leftLength, 0});
    DrawLine(painter, middle, middle + Vector2{rightLength, 0});
    DrawLine(painter, middle, middle + Vector2{0, upLength});
    DrawLine(painter, middle, middle - Vector2{0, downLength});
}

// Offers the table to each getter of the cross; one left out of this list would miss the change.
void LineGizmosIllustrator::OnParametersTableChanged(const IParametersTable& table) {
    for (FloatParameterGetter* value :
         {&offsetX, &offsetY, &leftLength, &rightLength, &upLength, &downLength})
        value->UpdateValue(table);
}

// With size {2, 1} the corners lie 1 to the sides and 0.5 up and down from the middle. They go
// round in order, and % 4 joins the last to the first.
void RectangleGizmosIllustrator::DrawGizmos(Painter& painter) const {
    const Vector2 middle = Vector2(targetTransform->Position()) + offset, half = size / 2;
    const Vector2 corners[] = {-half, {half.x, -half.y}, half, {-half.x, half.y}};
    for (size_t i = 0; i < 4; ++i) DrawLine(painter, middle + corners[i], middle + corners[(i + 1) % 4]);
}

COMPONENT(GizmosIllustrator) { FIELDS(color, shouldDrawGizmos, alwaysDraw, rootTransform, targetTransform); }
COMPONENT(LineGizmosIllustrator, GizmosIllustrator) {
    FIELDS(offsetX, offsetY, leftLength, rightLength, upLength, downLength);
}
COMPONENT(RectangleGizmosIllustrator, GizmosIllustrator) { FIELDS(offset, size); }
COMPONENT(ChildAligner) {}
COMPONENT(LocalTransformPinner) {}
COMPONENT(PositionMark) {}

}  // namespace varnholt::ORU::DevTool::SceneViewUtility
