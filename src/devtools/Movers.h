// For trying out how things fly: a path from one point to another, and who moves along it. Battles have flights of
// their own.
#pragma once

#include "ORU/Core/Motion.h"

namespace varnholt {

class WildPath : public Component {
public:
    Vector3 startPoint, finishPoint;
    bool pointsSet = false;

    const Vector3& StartPoints() const { return startPoint; }
    const Vector3& FinishPoint() const { return finishPoint; }
    void SetPoints(const Vector3& start, const Vector3& finish);
    virtual Vector3 GetPosition(float t) const = 0;  // from 0 to 1

protected:
    virtual void OnPointsSet() {}
};

class StraightPath : public WildPath {
public:
    Vector3 GetPosition(float t) const override { return Lerp(startPoint, finishPoint, t); }
};

// Bends to one side. Beyond 1 it goes on.
class QuadraticPath : public WildPath {
public:
    float controlMagnitude = 1;  // how far its control point lies beside the middle
    float direction = 0;         // 1 or -1: the side; 0: none
    Vector3 controlPoint;

    Vector3 GetPosition(float t) const override;

protected:
    void OnPointsSet() override;
};

class WildMover : public Component {
public:
    Ref<WildPath> path;
    ORU::Core::Curve movingPlan{{{0, 0}, {1, 1}}};  // how far along the path, at which part of the time
    float duration = 5;                             // seconds of game time
    OrderedEventDispatcher onFinish;                // not when it is disabled on its way
    Vector3 startPos, finishPos;

    void StartMoving() { StartMoving(startPos, finishPos); }
    void StartMoving(const Vector3& start, const Vector3& finish);
    void SetUniformPlan() { movingPlan = {{{0, 0}, {1, 1}}}; }

protected:
    void OnDisable() override;

private:
    Routine Move();
    Routine movingRoutine;
};

// Turns its x axis to where it has gone lately.
class RotateAlongPath : public Component {
public:
    float timeUpdatePosition = 0.2f;  // seconds between two looks back

    void LookAtDirection2D(Vector2 way);

protected:
    void OnStart() override { timeTracking = timeUpdatePosition; }
    void OnFrame() override;

private:
    Vector3 myPreviousPosition;
    float timeTracking = 0;
};

}  // namespace varnholt
