// Components that keep an object with a destination. They move after all others, when the destination has moved.
#pragma once

#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"
#include "ORU/Core/Motion.h"
#include "ORU/Core/OutsiteTargetTransform.h"

namespace varnholt::ORU::Core::Gameplay::HelperComponent {

class Follower : public OutsiteTargetTransform {
public:
    Ref<PositionProvider> destination;
    bool lookAtDestination = false;  // turns its own object
    Vector3 offset;                  // from the destination
    bool followX = true, followY = true, followZ = true;

    IPositionProvider& Destination() const;
    void SetDestination(IPositionProvider& component);  // in place of the authored one

    void FollowImmediate();  // on all axes
    void UpdateFollower();   // one step

protected:
    virtual void LookAtDestination();
    virtual void OnUpdatePositionFollow() {}
    void OnLateFrame() override { UpdateFollower(); }

    void PutOnFollowedAxes(const Vector3& place);

private:
    Ref<IPositionProvider> internalDestination;
};

class HardFollower : public Follower {
protected:
    void OnUpdatePositionFollow() override { PutOnFollowedAxes(Destination().Position() + offset); }
};

class SmoothFollower : public Follower {
public:
    Vector3 smoothFactor{5, 5, 5};  // part of the way a second; at 0 it is there at once, but keeps its z

protected:
    void OnUpdatePositionFollow() override;
};

// Straight to the destination itself, with its own speed.
class MoveToWardFollower : public Follower {
public:
    float speed = 5;

protected:
    void OnFrame() override;
};

// Keeps the distance that it had when it began, and closes it in a given time.
class SemiHardFollower : public Follower {
public:
    float reachDestinationTime = 1;
    OrderedEventDispatcher onReachTarget;

    void StartFollow();

protected:
    void OnEnable() override;
    void OnUpdatePositionFollow() override;

private:
    Vector3 currentOffset;
    float offsetChangingStep = 0;
    bool following = false, inFirstStage = false;
};

// Takes its offset from a table of parameters.
class SemiHardFollowerRE : public SemiHardFollower,
                           public Architecture::ParametersTable::IParametersTableChangeListener {
public:
    Architecture::ParametersTable::FloatParameterGetter offsetXParameter, offsetYParameter, offsetZParameter;

    void OnParametersTableChanged(const Architecture::ParametersTable::IParametersTable& table) override;
};

// Reaches the destination in a given time, along one of several curves around the straight way.
class CurvyChaser : public Follower {
public:
    float duration = 1;
    std::vector<Vector3AnimationCurve> distubingCurves;  // over times from 0 to 1

    void StartChase();
    void FinishChase() { SetEnabled(false); }

protected:
    void OnEnable() override;
    void OnDisable() override { chasing = false; }
    void OnUpdatePositionFollow() override;

private:
    bool chasing = false;
    float timeTracker = 0;
    Vector3 startPosition;
    int currentCurve = 0;
};

}  // namespace varnholt::ORU::Core::Gameplay::HelperComponent
