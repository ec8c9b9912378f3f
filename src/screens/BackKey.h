#pragma once

#include "runtime/scene/SceneObject.h"

namespace varnholt::BackKey {

// For the back key: closes the popup of that object if it is open, or else one that is open within it. Answers
// whether there was one.
bool Close(const runtime::SceneObject* popup);

}  // namespace varnholt::BackKey
