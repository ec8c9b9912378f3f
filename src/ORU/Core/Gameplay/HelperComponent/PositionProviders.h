// Places for followers and movers to go to.
#pragma once

#include <array>

#include "ORU/Core/Motion.h"
#include "ORU/Core/OutsiteTargetTransform.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

class ConstantPositionProvider : public PositionProvider {
public:
    Vector3 position;

    Vector3 Position() override { return position; }
};

class TransformPositionProvider : public PositionProvider {
public:
    Ref<Transform> targetTransform;
    bool useLocal = false;
    Architecture::Vector3Modifier modifier;

    Vector3 Position() override;
};

// One of several objects, drawn anew each time.
class TransformRandomPositionProvider : public PositionProvider {
public:
    std::vector<Ref<Transform>> transforms;

    Vector3 Position() override;
};

// A point of a curve that reaches from the left to the right of another place; its times go from 0 to 1.
class YCurveRandomPositionProvider : public PositionProvider {
public:
    Ref<PositionProvider> originalPositionProvider;
    float leftDistance = 0, rightDistance = 0;
    Curve yCurve;

    Vector3 Position() override;
};

// The left edge of a stretched quad.
class QuadStretcherLeftPositionProvider : public PositionProvider {
public:
    Vector3 Position() override;
};

class IJetPackRideYSpeedModel {
public:
    virtual ~IJetPackRideYSpeedModel() = default;
    virtual float CurrentSpeed() const = 0;
    virtual void OnInitialize() = 0;
    virtual void OnStartFall() = 0;
    virtual void OnStartRise() = 0;
    virtual void UpdateRise() = 0;
    virtual void UpdateFall() = 0;
    virtual void OnHitGround() = 0;
    virtual void OnHitCeil() = 0;
};

// Units a second, and a second each second.
class JetPackRideYSpeedModel : public IJetPackRideYSpeedModel {
public:
    float initialFallSpeed = -2, fallAcceleration = -2;
    float initialRiseSpeed = 2, riseAcceleration = 2;

    float CurrentSpeed() const override { return speed; }
    void OnInitialize() override { speed = 0; }
    void OnStartFall() override { speed = initialFallSpeed; }
    void OnStartRise() override { speed = initialRiseSpeed; }
    void UpdateRise() override { speed += riseAcceleration * Clock::DeltaTime(); }
    void UpdateFall() override { speed += fallAcceleration * Clock::DeltaTime(); }
    void OnHitGround() override { speed = 0; }
    void OnHitCeil() override { speed = 0; }

    DESCRIBED_RECORD();

private:
    float speed = 0;
};

// Rises and falls between two heights beside another place. It moves once a frame, however often it is asked.
class JetPackRidePositionProvider : public PositionProvider {
public:
    enum class State { Fall, Rise };
    friend constexpr auto NamesOf(State) {
        using Name = std::pair<std::string_view, State>;
        return std::array{Name("Fall", State::Fall), Name("Rise", State::Rise)};
    }

    Ref<PositionProvider> referencePositionProvider;
    float maxY = 0, minY = 0;
    State initialState = State::Rise;
    JetPackRideYSpeedModel ySpeedModel;

    void Initialize();
    void SwitchToFall();
    void SwitchToRise();
    Vector3 Position() override;

private:
    void Move();

    State state = State::Fall;
    Vector3 position;
    int lastUpdatedFrame = -1;
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
