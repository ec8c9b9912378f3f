// Tell the log what lies below a tap.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class Raycast2dTest : public Component {
public:
    std::vector<std::string> layerMask{""};  // the layers that are asked; "": objects on none

    static Vector3 GetWorldPositionOnPlane(Vector2 screenPosition, float z);

protected:
    void OnFrame() override;
};

// Knows the free spots of towers.
class TestClickObject : public Component {
protected:
    void OnFrame() override;
};

class LoadAllElementAndSegment : public Component {};  // a name in scenes, without any work

}  // namespace varnholt
