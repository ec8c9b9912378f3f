/*
 * Turns an object's local position, angles and scale into a world matrix and depth, and back
 * again. A change only marks the object and all below it as moved; the next question for world
 * values works them out, parents first. So even const methods write the mutable `world`,
 * `worldDepth` and `moved`.
 */
#include "runtime/scene/Transform.h"

#include <algorithm>

#include "runtime/scene/SceneObject.h"

namespace runtime {

SceneObject& Transform::object() const { return static_cast<SceneObject&>(const_cast<Transform&>(*this)); }

void Transform::MarkTreeMoved() {
    if (moved) return;  // so are all below
    moved = true;
    for (SceneObject* child : children) child->MarkTreeMoved();
}

static Matrix LocalMatrix(const Vector3& at, const Vector3& angles, const Vector3& scale) {
    if (angles == Vector3{}) return {scale.x, 0, 0, scale.y, at.x, at.y};
    const float cz = std::cos(angles.z * kRadians), sz = std::sin(angles.z * kRadians);
    // Half a turn about y makes cy -1, so with z at 0 the matrix is {-scale.x, 0, 0, scale.y},
    // mirrored left to right.
    const float cx = std::cos(angles.x * kRadians), cy = std::cos(angles.y * kRadians);
    const float sxsy = std::sin(angles.x * kRadians) * std::sin(angles.y * kRadians);
    // The visible part of turning about z, then x, then y.
    return {(cy * cz + sxsy * sz) * scale.x,
            cx * sz * scale.x,
            (sxsy * cz - cy * sz) * scale.y,
            cx * cz * scale.y,
            at.x,
            at.y};
}

void Transform::WorkOutWorld() const {
    world = LocalMatrix(localPosition, localAngles, localScale);
    worldDepth = localPosition.z;
    if (parent) {
        // LocalToWorld brings the parent up to date, so its worldDepth can be read next. It also
        // unmarks the parent before this object, as MarkTreeMoved relies on when it stops at a
        // marked one.
        world = parent->LocalToWorld() * world;
        worldDepth += parent->worldDepth;
    }
    moved = false;
}

float Transform::Rotation() const {
    const Matrix& m = LocalToWorld();
    // The object's own negative x scale is taken out again: an unturned root with scale x -1 has a
    // = -1, yet answers 0 degrees, not 180.
    return localScale.x < 0 ? std::atan2(-m.b, -m.a) / kRadians : std::atan2(m.b, m.a) / kRadians;
}

void Transform::SetRotation(float degrees) {
    if (parent) {
        // Seen from the parent, which may be mirrored.
        const Matrix inverse = parent->LocalToWorld().Inverse();
        // A direction has no place, so tx and ty stay out. Below an unturned parent with scale x
        // -1, 30 degrees becomes (-0.87, 0.5), a local 150.
        const float x = std::cos(degrees * kRadians), y = std::sin(degrees * kRadians);
        degrees = std::atan2(inverse.b * x + inverse.d * y, inverse.a * x + inverse.c * y) / kRadians;
    }
    SetLocalAngles({localAngles.x, localAngles.y, degrees});
}

void Transform::PointRightAlong(const Vector2& direction) {
    if (direction != Vector2{}) SetRotation(std::atan2(direction.y, direction.x) / kRadians);
}

Vector3 Transform::WorldScale() const {
    const Matrix& m = LocalToWorld();
    // Lengths have no sign, so mirroring is told by a negative x, whichever axis it came from: a
    // root scaled (2, -3) gives (-2, 3).
    const float mirrored = m.a * m.d - m.b * m.c < 0 ? -1.f : 1.f;
    return {std::hypot(m.a, m.b) * mirrored, std::hypot(m.c, m.d), localScale.z};
}

Vector3 Transform::TransformPoint(const Vector3& local) const {
    const Vector2 point = LocalToWorld() * Vector2(local);
    return {point.x, point.y, worldDepth + local.z};
}

Vector3 Transform::InverseTransformPoint(const Vector3& point) const {
    const Vector2 local = LocalToWorld().Inverse() * Vector2(point);
    return {local.x, local.y, point.z - worldDepth};
}

bool Transform::IsChildOf(const Transform& other) const {
    for (const Transform* t = this; t; t = t->parent)
        if (t == &other) return true;
    return false;
}

// Who comes and goes all the time, such as shots and effects, stands near the end.
static void Leave(std::vector<SceneObject*>& siblings, const SceneObject& object) {
    const auto place = std::find(siblings.rbegin(), siblings.rend(), &object);
    if (place != siblings.rend()) siblings.erase(std::next(place).base());
}

void Transform::SetParent(Transform* newParent, bool keepWorldPlace) {
    if (newParent == parent) return;
    object().RequireAlive();
    if (newParent) newParent->object().RequireAlive();
    if (newParent && newParent->IsChildOf(*this))
        throw std::logic_error("an object cannot hang below itself");
    // A copy, since `world` is worked out anew below the new parent. All checks come before the
    // first change, so a refused parent leaves the tree as it was.
    const Matrix place = LocalToWorld();
    const float depth = worldDepth;

    Leave(EditableSiblings(), object());
    parent = newParent;
    EditableSiblings().push_back(&object());
    moved = false;
    MarkTreeMoved();

    if (keepWorldPlace) {
        const Matrix local = parent ? parent->LocalToWorld().Inverse() * place : place;
        // Angles about x and y are given up here, and mirroring goes into the x scale: {-2, 0, 0,
        // 3} gives side -1, angle 0 and scale (-2, 3).
        const float side = local.a * local.d - local.b * local.c < 0 ? -1.f : 1.f;
        localPosition = {local.tx, local.ty, depth - (parent ? parent->worldDepth : 0)};
        localAngles = {0, 0, std::atan2(local.b * side, local.a * side) / kRadians};
        localScale = {std::hypot(local.a, local.b) * side, std::hypot(local.c, local.d), localScale.z};
        MarkMoved();
    }
    object().TellPlaced();
    object().FollowParentActivity();
}

const std::vector<SceneObject*>& Transform::Siblings() const {
    return const_cast<Transform*>(this)->EditableSiblings();
}

int Transform::SiblingIndex() const {
    const auto& all = Siblings();
    return int(std::find(all.begin(), all.end(), &object()) - all.begin());
}

void Transform::SetSiblingIndex(int index) {
    auto& all = EditableSiblings();
    Leave(all, object());
    // Counted without the object itself: moving A to 2 in {A, B, C} leaves {B, C}, so 2 is the end
    // and gives {B, C, A}.
    const int last = int(all.size());
    all.insert(all.begin() + (index < 0 || index > last ? last : index), &object());
}

}  // namespace runtime
