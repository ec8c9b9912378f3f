#include "ORU/Core/Gameplay/View/ScaleToCameraSize.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Gameplay::View {

void ScaleToCameraSize::OnStart() {
    if (autoScaleAtBegin) Scale();
}

void ScaleToCameraSize::Scale() {
    const float height = 2 * targetCamera->orthographicSize;
    transform().SetLocalScale({height * Camera::Aspect(), height, transform().LocalScale().z});
}

COMPONENT(ScaleToCameraSize) {
    FIELDS(autoScaleAtBegin, targetCamera);
    CALLS(Scale);
}

}  // namespace varnholt::ORU::Core::Gameplay::View
