/*
 * Turns each kind of collider into convex parts in world space: a few corners with a radius around
 * them. Bounds and the tests in Physics know only these parts, so a new shape needs just PartCount
 * and PartAt. Being active means being registered with Physics.
 */
#include "runtime/physics/Collider.h"

#include <algorithm>

#include "runtime/physics/Physics.h"
#include "runtime/scene/Describe.h"

namespace runtime {

void Collider::OnEnable() { Physics::Add(*this); }
void Collider::OnDisable() { Physics::Remove(*this); }

Rect Collider::Bounds() const { return BoundsAt(transform().LocalToWorld()); }

Rect Collider::BoundsAt(const Matrix& place) const {
    // Without parts these stay infinite, and BoxOf in Physics puts such bounds out of the way.
    Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (int i = 0; i < PartCount(); ++i) {
        const Part part = PartAt(i, place);
        for (int k = 0; k < part.count; ++k) {
            const Vector2 corner = part.corners[k];
            low = {std::min(low.x, corner.x - part.radius), std::min(low.y, corner.y - part.radius)};
            high = {std::max(high.x, corner.x + part.radius), std::max(high.y, corner.y + part.radius)};
        }
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static float LargerScale(const Matrix& place) {
    // A circle stays round under uneven scale: scaled by 2 and 3, a radius of 0.5 becomes 1.5.
    return std::sqrt(std::max(place.a * place.a + place.b * place.b, place.c * place.c + place.d * place.d));
}

Collider::Part BoxCollider::PartAt(int, const Matrix& place) const {
    const Vector2 half = size / 2;
    return {{place * (offset - half), place * (offset + Vector2{half.x, -half.y}), place * (offset + half),
             place * (offset + Vector2{-half.x, half.y})},
            4,
            0};
}

Collider::Part CircleCollider::PartAt(int, const Matrix& place) const {
    return {{place * offset}, 1, radius * LargerScale(place)};
}

// Converted to int before subtracting, so no points give -1 and then 0, not a huge unsigned
// number. A single point makes no part either.
int BandCollider::PartCount() const { return std::max(0, int(points.size()) - 1); }

Collider::Part BandCollider::PartAt(int index, const Matrix& place) const {
    const Vector2* ends = &points[size_t(index)];
    return {{place * (offset + ends[0]), place * (offset + ends[1])}, 2, width / 2 * LargerScale(place)};
}

COMPONENT(Collider) { FIELDS(offset, touches); }
COMPONENT(BoxCollider, Collider) { FIELDS(size); }
COMPONENT(CircleCollider, Collider) { FIELDS(radius); }
COMPONENT(BandCollider, Collider) { FIELDS(points, width); }

}  // namespace runtime
