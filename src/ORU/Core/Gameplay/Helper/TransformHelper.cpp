/*
 * Changes one or two axes of a transform by reading the whole vector, putting in the new values
 * and writing it back, so that the axes not named keep what they had. The single-axis position
 * setters go through SetLocalPositionXY, which looks after z. The comparers share one three-way
 * comparison and order from small to great.
 */
#include "ORU/Core/Gameplay/Helper/TransformHelper.h"

namespace varnholt::ORU::Core::Gameplay::Helper::TransformHelper {

using runtime::Vector3;

void SetLocalPositionX(Transform& transform, float x) {
    SetLocalPositionXY(transform, x, transform.LocalPosition().y);
}
void SetLocalPositionY(Transform& transform, float y) {
    SetLocalPositionXY(transform, transform.LocalPosition().x, y);
}
void SetLocalPositionXY(Transform& transform, float x, float y) {
    transform.SetLocalPosition({x, y, transform.LocalPosition().z});
}
void SetPositionXY(Transform& transform, float x, float y) {
    transform.SetPosition({x, y, transform.Position().z});
}
void SetLocalScaleX(Transform& transform, float x) {
    const Vector3& scale = transform.LocalScale();
    transform.SetLocalScale({x, scale.y, scale.z});
}
void SetLocalScaleY(Transform& transform, float y) {
    const Vector3& scale = transform.LocalScale();
    transform.SetLocalScale({scale.x, y, scale.z});
}

template <class T>
static int Compare(T first, T second) {
    // Subtracts two truths instead of the values, so no difference can overflow: 2 and 5 give 0 -
    // 1 = -1. A NaN on either side gives 0, as if both were equal.
    return (first > second) - (first < second);
}

int TransformPositionXComparer(const Transform& first, const Transform& second) {
    return Compare(first.Position().x, second.Position().x);
}
int TransformPositionYComparer(const Transform& first, const Transform& second) {
    return Compare(first.Position().y, second.Position().y);
}
int TransformSilblingIndexComparer(const Transform& first, const Transform& second) {
    return Compare(first.SiblingIndex(), second.SiblingIndex());
}

}  // namespace varnholt::ORU::Core::Gameplay::Helper::TransformHelper
