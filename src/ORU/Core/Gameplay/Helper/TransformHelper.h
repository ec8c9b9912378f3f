// Sets single values of a transform, and tells which of two comes first.
#pragma once

#include "runtime/scene/Transform.h"

namespace varnholt::ORU::Core::Gameplay::Helper::TransformHelper {

using runtime::Transform;

void SetLocalPositionX(Transform& transform, float x);
void SetLocalPositionY(Transform& transform, float y);
void SetLocalPositionXY(Transform& transform, float x, float y);
void SetPositionXY(Transform& transform, float x, float y);  // in the world
void SetLocalScaleX(Transform& transform, float x);
void SetLocalScaleY(Transform& transform, float y);

// 1 if the first is greater, -1 if it is smaller, else 0.
int TransformPositionXComparer(const Transform& first, const Transform& second);  // in the world
int TransformPositionYComparer(const Transform& first, const Transform& second);
int TransformSilblingIndexComparer(const Transform& first, const Transform& second);

}  // namespace varnholt::ORU::Core::Gameplay::Helper::TransformHelper
