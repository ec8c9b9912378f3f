#include "battle/GameplayButtonController.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

COMPONENT(GameplayButtonController) { Call("OnClick", &Self::OnClick); }

}  // namespace varnholt
