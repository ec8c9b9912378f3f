/*
 * Gives components one way to read and write the place, angles and scale of a target, which is
 * their own object if none is named. Three switches choose between local and world values, each
 * for reading and writing alike. The target is filled in by OnPlaced, and the other methods use it
 * without a check, so they must come after that.
 */
#include "ORU/Core/OutsiteTargetTransform.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core {

void OutsiteTargetTransform::OnPlaced() {
    if (!targetTransform) targetTransform = transform();
}

Vector3 OutsiteTargetTransform::TargetPosition() const {
    return useLocalPosition ? targetTransform->LocalPosition() : targetTransform->Position();
}

void OutsiteTargetTransform::SetTargetPosition(const Vector3& position) {
    if (useLocalPosition)
        targetTransform->SetLocalPosition(position);
    else
        targetTransform->SetPosition(position);
}

Vector3 OutsiteTargetTransform::TargetEulerRotation() const {
    const Vector3& local = targetTransform->LocalAngles();
    // Only z is taken from the world; x and y are local in both cases.
    return useLocalRotation ? local : Vector3{local.x, local.y, targetTransform->Rotation()};
}

void OutsiteTargetTransform::SetTargetEulerRotation(const Vector3& degrees) {
    // The order matters: this writes all three angles, then the world's z replaces the local one.
    // The other way round, the local z would win.
    targetTransform->SetLocalAngles(degrees);
    if (!useLocalRotation) targetTransform->SetRotation(degrees.z);
}

Vector3 OutsiteTargetTransform::TargetScale() const {
    return useLocalScale ? targetTransform->LocalScale() : targetTransform->WorldScale();
}

void OutsiteTargetTransform::SetTargetScale(const Vector3& scale) {
    if (!useLocalScale) throw std::logic_error("a scale in the world cannot be set");
    targetTransform->SetLocalScale(scale);
}

void OutsiteTargetTransform::Rotate(const Vector3& degrees) {
    const Vector3 angles = targetTransform->LocalAngles() + degrees;
    // Keeps the angles within one turn, with their sign: 350 + 20 becomes 10, and -350 - 20
    // becomes -10.
    targetTransform->SetLocalAngles(
        {std::fmod(angles.x, 360.f), std::fmod(angles.y, 360.f), std::fmod(angles.z, 360.f)});
}

COMPONENT(OutsiteTargetTransform) {
    FIELDS(targetTransform, useLocalPosition, useLocalRotation, useLocalScale);
}

}  // namespace varnholt::ORU::Core
