#pragma once

#include "app/CustomComponent.h"
#include "runtime/render/Camera.h"

namespace varnholt::ORU::Core::Gameplay::View {

// Makes a backdrop of one unit as large as what the camera sees.
class ScaleToCameraSize : public Component {
public:
    bool autoScaleAtBegin = true;
    Ref<Camera> targetCamera;

    void Scale();

protected:
    void OnStart() override;
};

}  // namespace varnholt::ORU::Core::Gameplay::View
