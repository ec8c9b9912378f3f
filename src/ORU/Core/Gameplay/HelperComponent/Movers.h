// Components that move, turn or blink an object by themselves. Speeds are units, or degrees, of game time.
#pragma once

#include "ORU/Core/Motion.h"
#include "ORU/Core/OutsiteTargetTransform.h"
#include "runtime/render/Renderer.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

class LinearMover : public OutsiteTargetTransform {
public:
    Vector3 velocity;

protected:
    void OnFrame() override;
};

// Reaches a place in a given time.
class MoveTo : public OutsiteTargetTransform {
public:
    float duration = 0;
    Ref<PositionProvider> destination;

    void StartMove();

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    bool moving = false;
    float currentTime = 0;
    float step = 0;  // units a second
};

// Falls towards a place, faster and faster.
class FreeFall : public OutsiteTargetTransform {
public:
    Ref<PositionProvider> destination;
    float gravity = 25;
    float initialSpeed = 0;
    OrderedEventDispatcher stopFallingEvent;

    void StartFall();
    void StopFalling();

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    float currentSpeed = 0;
    bool falling = false;
};

class RandomMove : public Strolling<OutsiteTargetTransform> {
protected:
    void OnEnable() override;
    void OnFrame() override { targetTransform->SetPosition(NextPlace(targetTransform->Position())); }
};

class Rotator : public OutsiteTargetTransform {
public:
    Vector3 angularSpeed;

protected:
    void OnFrame() override { Rotate(angularSpeed * Clock::DeltaTime()); }
};

class Blinker : public Blinking<Renderer> {};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
