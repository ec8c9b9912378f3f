#pragma once

#include <limits>

#include "app/CustomComponent.h"
#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

// How far a quad reaches from its anchor point.
struct Extents {
    float left = 0, right = 0, top = 0, bottom = 0;
    constexpr bool operator==(const Extents&) const = default;

    DESCRIBED_RECORD();
};

// Stretches a picture of one unit, whose pivot is its middle, between four edges around a point. What the
// template leaves open is as the object stands there.
class QuadStretcher : public Component {
public:
    static constexpr float kAsPlaced = std::numeric_limits<float>::quiet_NaN();
    Vector3 originalLocalPosition{kAsPlaced, kAsPlaced};
    float left = kAsPlaced, right = kAsPlaced, top = kAsPlaced, bottom = kAsPlaced;

    Extents Stretch() const { return {left, right, top, bottom}; }
    void SetStretch(const Extents& extents);
    void SetToZero() { SetStretch({}); }
    Vector3 OriginalWorldPosition() const { return transform().TransformPoint(originalLocalPosition); }
    void UpdateTransform();

protected:
    void OnPlaced() override;
    void OnLateFrame() override { UpdateTransform(); }
};

class QuadStretchTo : public Component {
public:
    Ref<QuadStretcher> quadStretcher;  // that of its own object if left open
    Extents targetStretch;
    float duration = 0;

    void Stretch();
    void StopStretching();  // at its next step

protected:
    void OnPlaced() override;

private:
    Routine StretchInTime();

    bool stopFlag = false, stretching = false;
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
