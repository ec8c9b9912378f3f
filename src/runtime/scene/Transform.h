// Where an object stands, and what hangs below it. Every scene object is its own transform.
#pragma once

#include <vector>

#include "runtime/base/Math.h"
#include "runtime/scene/Object.h"

namespace runtime {

class SceneObject;

class Transform : public Object {
public:
    SceneObject& object() const;

    const Vector3& LocalPosition() const { return localPosition; }
    void SetLocalPosition(const Vector3& position) {
        localPosition = position;
        MarkMoved();
    }
    Vector3 Position() const {
        if (!parent) return localPosition;
        const Matrix& m = LocalToWorld();
        return {m.tx, m.ty, worldDepth};
    }
    void SetPosition(const Vector3& position) {
        SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
    }

    // Euler angles in degrees. Pictures turn about z; half turns about x or y mirror them.
    const Vector3& LocalAngles() const { return localAngles; }
    void SetLocalAngles(const Vector3& degrees) {
        localAngles = degrees;
        MarkMoved();
    }
    float Rotation() const;  // in the world: where its x axis points, however it is mirrored itself
    void SetRotation(float degrees);
    void PointRightAlong(const Vector2& direction);  // turns the x axis; a zero direction changes nothing

    const Vector3& LocalScale() const { return localScale; }
    void SetLocalScale(const Vector3& scale) {
        localScale = scale;
        MarkMoved();
    }
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    Vector3 WorldScale() const;

    Vector3 TransformPoint(const Vector3& local) const;
    Vector3 InverseTransformPoint(const Vector3& world) const;
    const Matrix& LocalToWorld() const {
        if (moved) WorkOutWorld();
        return world;
    }

    Transform* Parent() const { return parent; }
    // Keeps the place in the world, or else the local values. No parent: the object becomes a root.
    void SetParent(Transform* newParent, bool keepWorldPlace = true);
    int ChildCount() const { return int(children.size()); }
    SceneObject& Child(int index) const { return *children.at(size_t(index)); }
    const std::vector<SceneObject*>& Children() const { return children; }
    bool IsChildOf(const Transform& other) const;  // also of itself

    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // -1: the last, which is drawn on top
    void SetAsLastSibling() { SetSiblingIndex(-1); }

protected:
    Transform() = default;
    const std::vector<SceneObject*>& Siblings() const;

private:
    friend class SceneObject;
    friend class Template;
    friend class Scenes;
    friend struct AuthoredAccess;

    void MarkMoved() {
        if (!moved || !children.empty()) MarkTreeMoved();
    }
    void MarkTreeMoved();
    void WorkOutWorld() const;
    std::vector<SceneObject*>& EditableSiblings();

    Vector3 localPosition;
    Transform* parent = nullptr;
    Vector3 localAngles;
    Vector3 localScale{1, 1, 1};
    mutable bool moved = true;  // since `world` was worked out; then all below have moved too
    mutable float worldDepth = 0;
    mutable Matrix world;
    std::vector<SceneObject*> children;
};

}  // namespace runtime
