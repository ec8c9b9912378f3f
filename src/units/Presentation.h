// Small parts that templates put on pictures, effects and buttons to move, turn and order them.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/render/Renderer.h"

namespace varnholt {

class AnimationController : public CustomComponent {
public:
    Ref<SceneObject> target;
    OrderedEventDispatcher onStart, onFinish;
    bool isRunning = false;

    void ButtonOpen();
    void ButtonClose();
    void SlotOpen();
    void Run();
    void Stop() { onFinish.Dispatch(); }
    void StopImmediate();
    void OnStop() { isRunning = false; }
};

class EventAnimation : public CustomComponent {
public:
    bool isRunning = false;
    OrderedEventDispatcher play, stop;

    void Play();
    void Stop();
};

// So that several of a kind don't move in step.
class AnimationSpeedSetter : public CustomComponent {
public:
    float minSpeed = 1, maxSpeed = 1;

protected:
    void OnStart() override;
};

// Keeps its way to another object.
class ShadowController : public CustomComponent {
public:
    Ref<SceneObject> target;

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Vector3 offset;
};

class SortingLayerSetterForRenderer : public CustomComponent {
public:
    std::string layer_name;

    void SetSortingLayer() { Ref(GetComponent<Renderer>())->sortingLayer = SortingLayerNamed(layer_name); }
};
class SortingLayerSetterForParticle : public SortingLayerSetterForRenderer {};

// Snow that comes and goes.
class SnowfallEffect : public CustomComponent {
public:
    float playTimeMin = 0, playTimeMax = 0, restTimeMin = 0, restTimeMax = 0;  // seconds

    void PlaySnow();
    void StopSnow();

protected:
    void OnStart() override { PlaySnow(); }
};

// Lets new particles lean as its target does.
class ParticleCustomController : public CustomComponent {
public:
    Ref<Transform> target;
    bool isRotationFolowTarget = false;

    void Init(Ref<Transform> newTarget) { target = newTarget; }

protected:
    void OnFrame() override;
};

// Sizes its object and the ribbons of all that belongs to it.
class MyParticleScaler : public CustomComponent {
public:
    float particleScale = 1;
    bool alsoScaleObject = true;

    void ScaleParticle();
};

// --- turning ---------------------------------------------------------------------------------------------------

namespace MyTween {
// Turns its lower side towards the point, a little further in each frame.
void MyTweenLookAt2D(Transform& turned, Vector2 point);
// By the same angle at once, but about the x axis: a picture tips over instead.
void MyTweenLookAtDirect2D(Transform& turned, Vector2 point);
Transform& MyTweenMoveToPosition(Transform& moved, const Vector3& position, float speed);
}  // namespace MyTween

class AutoRotation : public CustomComponent {  // looks to the other side every so many seconds
public:
    float timeRepeat = 1;

    void Rotate();

protected:
    void OnStart() override { CustomInvokeRepeating(&AutoRotation::Rotate, timeRepeat, timeRepeat); }
};

class AutoRotationZ : public CustomComponent {
public:
    float rotateSpd = 360;  // degrees a second

protected:
    void OnFrame() override;
};

class Rotate : public CustomComponent {  // like a coin on its edge
protected:
    void OnFrame() override;
};

class RotateFollowObject : public CustomComponent {};  // a name in templates, without any work

class RotationOverPivot : public CustomComponent {
public:
    float speed = 1;          // degrees a frame, clockwise
    int RotateDirection = 1;  // or -1

protected:
    void OnFrame() override;
};

class RandomRotationAtStart : public CustomComponent {
public:
    float minValue = 0, maxValue = 360;  // degrees

protected:
    void OnStart() override;
};

class RandomRotationOnAppear : public CustomComponent {
public:
    float minDegree = 0, maxDegree = 360;

protected:
    void OnEnable() override;
};

// --- where and how long ----------------------------------------------------------------------------------------

class AutoDestroy : public CustomComponent {
public:
    float lifeTime = 1;  // seconds

protected:
    void OnStart() override { CustomInvoke(&AutoDestroy::End, lifeTime); }

private:
    void End() { object().Destroy(); }
};

// Moves its object below another one, without moving it on the screen, and back.
class TransformParentSwitcher : public CustomComponent {
public:
    Ref<Transform> temporaryParent;

    void SwitchToTemporayParent(int delay);  // ms
    void SwitchBackToOriginalParent();

private:
    void Switch();

    Ref<Transform> originalParent;
    int orginalSiblingIndex = 0;
};

// Three, four or five places side by side, as a template has laid them out.
class PointPattern : public CustomComponent {
public:
    std::vector<Ref<Transform>> points;
};

class PointPatternsGroup : public CustomComponent {
public:
    Ref<PointPattern> _3pointPattern, _4pointPattern, _5pointPattern;

    std::vector<Ref<Transform>> getPoints(int pointAmount) const;  // none for any other number
    Vector2 getParentPointsPosition(int pointAmount) const;        // of the whole pattern

private:
    PointPattern* Find(int pointAmount) const;
};

class FollowerManager : public CustomComponent {
public:
    Ref<Transform> target;
    Vector3 offset;

    void Init(Transform& newTarget, const Vector3& newOffset);

protected:
    void OnFrame() override;
};

}  // namespace varnholt
