#include "ORU/Core/Architecture/LoopTimelineAnimationObject.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

void LoopTimelineAnimationObject::OnFrame() {
    UpdateState(currentPosition, currentPosition != lastUpdatedPosition);
    lastUpdatedPosition = currentPosition;
}

COMPONENT(LoopTimelineAnimationObject) {
    Field("currentPosition", &Self::currentPosition);
    Call("CurrentPosition", &Self::CurrentPosition);
}

}  // namespace varnholt::ORU::Core::Architecture
