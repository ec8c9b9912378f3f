/*
 * Reads values off curves made of keys, and holds small helpers for places. At finds the two keys
 * around a time and joins them by a cubic whose slopes come from SlopeAt. Both divide by the time
 * between keys, so they rely on the strictly rising times that ReadValue demands of data.
 */
#include "ORU/Core/Motion.h"

#include <algorithm>

#include "runtime/base/Random.h"

namespace varnholt::ORU::Core {

float Curve::At(float time) const {
    const auto later = [](float at, Vector2 key) { return at < key.x; };
    // The first key after the time. A time right on a key belongs to the stretch that starts
    // there.
    const size_t next = size_t(std::upper_bound(keys.begin(), keys.end(), time, later) - keys.begin());
    if (keys.empty()) return 0;
    if (next == 0) return keys.front().y;
    if (next == keys.size()) return keys.back().y;

    // A cubic that leaves and reaches the keys with their slopes.
    const Vector2 from = keys[next - 1], way = keys[next] - from;
    const float t = (time - from.x) / way.x;
    // Slopes are scaled to the stretch, as t runs from 0 to 1. With keys (0, 0), (0.5, 1), (1, 0)
    // and time 0.25, t is 0.5, leaving 1 and arriving 0, which gives 0.625.
    const float leaving = SlopeAt(next - 1) * way.x, arriving = SlopeAt(next) * way.x;
    return from.y +
           t * (leaving + t * (3 * way.y - 2 * leaving - arriving + t * (leaving + arriving - 2 * way.y)));
}

float Curve::SlopeAt(size_t key) const {
    // An inner key takes the slope between its two neighbours, the first and last that towards
    // their only one. This needs two keys; At returns earlier if there are fewer.
    const Vector2 way = keys[std::min(key + 1, keys.size() - 1)] - keys[key > 0 ? key - 1 : 0];
    return way.y / way.x;
}

void ReadValue(const Data& data, Curve& value, Reading& reading) {
    ReadValue(data, value.keys, reading);
    for (size_t i = 1; i < value.keys.size(); ++i)
        if (value.keys[i].x <= value.keys[i - 1].x)
            reading.Fail("each key must be later than the one before");
}

Vector3AnimationCurve Vector3AnimationCurve::Linear(float timeStart, const Vector3& valueStart, float timeEnd,
                                                    const Vector3& valueEnd) {
    // Two keys per axis make a straight line. Nothing checks the times here: timeEnd must be later
    // than timeStart.
    return {{{{timeStart, valueStart.x}, {timeEnd, valueEnd.x}}},
            {{{timeStart, valueStart.y}, {timeEnd, valueEnd.y}}},
            {{{timeStart, valueStart.z}, {timeEnd, valueEnd.z}}}};
}

bool Coincide(const Vector3& a, const Vector3& b) { return Distance(a, b) < 0.00001f; }

Vector2 RandomPoint(Vector2 min, Vector2 max) {
    return {Random::Range(min.x, max.x), Random::Range(min.y, max.y)};
}

RECORD(Vector3AnimationCurve) { FIELDS(x, y, z); }

}  // namespace varnholt::ORU::Core
