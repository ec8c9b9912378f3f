// Components that move an object to and fro.
#pragma once

#include "ORU/Core/Motion.h"
#include "ORU/Core/OutsiteTargetTransform.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

// Along a curve, over and over. Its times go from 0 to 1, its values are places.
class GeneralOscillator : public OutsiteTargetTransform {
public:
    float periodDuration = 1;
    Vector3AnimationCurve positionCurve;
    bool ignoreX = false, ignoreY = false, ignoreZ = false;

protected:
    void OnFrame() override;

private:
    float timeTracking = 0;
};

// Up and down around the height at which it came into being, with one speed. Each way takes `duration`.
class VerticalLinearOscillator : public OutsiteTargetTransform {
public:
    float upDistance = 1, downDistance = 1;
    float duration = 1;
    bool upwardFirst = true;

    void ResetState();  // around the height of now

protected:
    void OnCreate() override { ResetState(); }
    void OnFrame() override;

private:
    bool upward = true;
    float speed = 0, maxY = 0, minY = 0;
};

// Drops to the ground from the height at which it came into being, and jumps up there again.
class VerticalBouncing : public OutsiteTargetTransform {
public:
    float gravityMagnitude = 0;
    float groundY = 0;

    void ResetState();  // from the height of now

protected:
    void OnCreate() override { ResetState(); }
    void OnFrame() override;

private:
    float initialY = 0, currentSpeedY = 0;
    bool inward = true;
};

// Leaves its place along three curves, once or over and over. Their times are seconds.
class PositionOffsetAnimator : public OutsiteTargetTransform {
public:
    Curve offsetXCurve, offsetYCurve, offsetZCurve;
    float amplitudeX = 1, amplitudeY = 1, amplitudeZ = 1;
    float duration = 1;
    bool loop = false;

    void StartAnimate();
    void StopAnimate();  // it stays where it is
    static float GetOffset(const Curve& curve, float time, float amplitude) {
        return curve.At(time) * amplitude;
    }

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    float currentTime = 0;
    Vector3 originalPosition;
    bool animating = false;
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
