#include "ORU/Core/Architecture/LoopTimelineAnimationObject.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

void LoopTimelineAnimationObject::OnFrame() {
    UpdateState(currentPosition, currentPosition != lastUpdatedPosition);
    lastUpdatedPosition = currentPosition;
}

COMPONENT(LoopTimelineAnimationObject) {
    FIELDS(currentPosition);
    CALLS(CurrentPosition);
}

}  // namespace varnholt::ORU::Core::Architecture
