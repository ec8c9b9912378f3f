// Points and segments in the plane of the battlefield; depth does not count.
#pragma once

#include "runtime/base/Math.h"

namespace varnholt::GameTools {

using runtime::Vector3;

constexpr float SquareDistance(const Vector3& a, const Vector3& b) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}

constexpr float SquareDistancePointSegment(float x, float z, float px, float pz, float qx, float qz) {
    const float dx = qx - px, dz = qz - pz, length = dx * dx + dz * dz;
    float t = (x - px) * dx + (z - pz) * dz;
    if (length > 0) t /= length;
    t = runtime::Clamp01(t);
    return SquareDistance({x, z}, {px + t * dx, pz + t * dz});
}
constexpr float SquareDistancePointSegment(const Vector3& point, const Vector3& segmentPoint1,
                                           const Vector3& segmentPoint2) {
    return SquareDistancePointSegment(point.x, point.y, segmentPoint1.x, segmentPoint1.y, segmentPoint2.x,
                                      segmentPoint2.y);
}

// Whether the foot of p lies between a, which counts, and b, which doesn't.
constexpr bool HaveProjectOnSegment(const Vector3& a, const Vector3& b, const Vector3& p) {
    const float dx = b.x - a.x, dy = b.y - a.y;
    return (p.x - a.x) * dx + (p.y - a.y) * dy >= 0 && (p.x - b.x) * -dx + (p.y - b.y) * -dy > 0;
}

// The foot of p on the line through a and b; through one point alone it is level.
constexpr Vector3 GetProjectOnLine(const Vector3& a, const Vector3& b, const Vector3& p) {
    const float dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
    if (length == 0) return {p.x, a.y};
    const float t = ((p.x - a.x) * dx + (p.y - a.y) * dy) / length;
    return {a.x + t * dx, a.y + t * dy};
}

}  // namespace varnholt::GameTools
