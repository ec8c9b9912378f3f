// What the components that move things share.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core {

// A number that changes over time, smoothly through its keys; between only two it runs straight. Before the first and
// after the last key it stays. In data the keys are times and values: "yCurve": [[0, 0], [0.5, 1], [1, 0]]
struct Curve {
    std::vector<Vector2> keys;

    float At(float time) const;  // 0 without keys

private:
    float SlopeAt(size_t key) const;
};
void ReadValue(const Data& data, Curve& value, Reading& reading);

struct Vector3AnimationCurve {
    Curve x, y, z;

    Vector3 Evaluate(float time) const { return {x.At(time), y.At(time), z.At(time)}; }
    static Vector3AnimationCurve Linear(float timeStart, const Vector3& valueStart, float timeEnd,
                                        const Vector3& valueEnd);

    DESCRIBED_RECORD();
};

bool Coincide(const Vector3& a, const Vector3& b);
Vector2 RandomPoint(Vector2 min, Vector2 max);  // in the box between them

// Strolls about in a box, or in one around the place where it began.
template <class Base>
class Strolling : public Base {
public:
    Vector3 minPosition, maxPosition;
    float speed = 0;
    bool deltaMoving = true;

protected:
    void BeginAt(Vector2 place) {
        if (deltaMoving) stablePosition = place;
    }
    void ChooseDestination() { currentDestination = stablePosition + RandomPoint(minPosition, maxPosition); }
    Vector3 NextPlace(Vector2 place) {
        if (Coincide(place, currentDestination)) ChooseDestination();
        return MoveToward(place, currentDestination, speed * Clock::DeltaTime());
    }

private:
    Vector2 stablePosition, currentDestination;
};

// Shows and hides what draws, in turn.
template <class Drawn>
class Blinking : public Component {
public:
    Ref<Drawn> targetRenderer;  // that of its own object if left open
    float interval = 0.2f;

protected:
    void OnPlaced() override {
        if (!targetRenderer) targetRenderer = GetComponent<Drawn>();
    }
    void OnFrame() override {
        timeTracking += Clock::DeltaTime();
        if (timeTracking < interval) return;
        timeTracking = 0;
        targetRenderer->SetEnabled(!targetRenderer->IsEnabled());
    }

private:
    float timeTracking = 0;
};

}  // namespace varnholt::ORU::Core
