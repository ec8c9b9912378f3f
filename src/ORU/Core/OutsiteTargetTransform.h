// Components that act on an object which need not be their own, and what tells them where to.
#pragma once

#include "app/CustomComponent.h"
#include "ORU/Core/Architecture/Vectors.h"

namespace varnholt::ORU::Core {

using Architecture::IPositionProvider;

class OutsiteTargetTransform : public Component {
public:
    Ref<Transform> targetTransform;  // its own object if left open
    bool useLocalPosition = false;   // else in the world
    bool useLocalRotation = false;
    bool useLocalScale = true;

    Vector3 TargetPosition() const;
    void SetTargetPosition(const Vector3& position);
    Vector3 TargetEulerRotation() const;
    void SetTargetEulerRotation(const Vector3& degrees);
    Vector3 TargetScale() const;
    void SetTargetScale(const Vector3& scale);  // raises an error for that in the world
    void Rotate(const Vector3& degrees);        // about its own axes

protected:
    void OnPlaced() override;
};

// A place that others go to. Some give another one each time they are asked.
class PositionProvider : public Component, public IPositionProvider {};

}  // namespace varnholt::ORU::Core
