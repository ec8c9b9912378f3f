#pragma once

#include <limits>

#include "runtime/scene/Component.h"

namespace varnholt::ORU::Core::Architecture {

class ITimelineAnimationObject {
public:
    virtual ~ITimelineAnimationObject() = default;
    virtual float CurrentPosition() const = 0;
    virtual void CurrentPosition(float position) = 0;
};

// The base of what an animation plays by moving one number: it hears in every frame where that stands.
class LoopTimelineAnimationObject : public runtime::Component, public ITimelineAnimationObject {
public:
    float currentPosition = 0;

    float CurrentPosition() const override { return currentPosition; }
    void CurrentPosition(float position) override { currentPosition = position; }

protected:
    virtual void UpdateState(float position, bool isNew) = 0;
    void OnFrame() override;

private:
    float lastUpdatedPosition = std::numeric_limits<float>::quiet_NaN();  // so that the first one is new
};

}  // namespace varnholt::ORU::Core::Architecture
