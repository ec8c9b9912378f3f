/*
 * Works out changed vectors, either by replacing and moving axes or by summing boosts.
 */
#include "ORU/Core/Architecture/Vectors.h"

namespace varnholt::ORU::Core::Architecture {

using runtime::Vector3;

Vector3 Vector3Modifier::GetModified(const Vector3& input) const {
    // The offset is added to replaced axes too: with overrideX set, overrideVector.x 5 and
    // offsetVector.x 2, x becomes 7 whatever the input.
    return offsetVector + Vector3{overrideX ? overrideVector.x : input.x,
                                  overrideY ? overrideVector.y : input.y,
                                  overrideZ ? overrideVector.z : input.z};
}

Vector3 Vector3BoostContainer::BoostedValue() const {
    Vector3 sum;
    for (const Component& component : componentsList) sum += component->BoostValue();
    return sum;
}

RECORD(Vector3Modifier) { FIELDS(offsetVector, overrideVector, overrideX, overrideY, overrideZ); }

}  // namespace varnholt::ORU::Core::Architecture
