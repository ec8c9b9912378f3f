/*
 * Checks distances and projections in the plane, with the ends of a segment and a segment of no
 * length as the edge cases.
 */
#include "data/PlaneGeometry.h"

#include <gtest/gtest.h>

using namespace varnholt;
using namespace varnholt::GameTools;

TEST(PlaneGeometry, DepthDoesNotCount) { EXPECT_EQ(SquareDistance({3, 4, 1}, {0, 0, 9}), 25); }

TEST(PlaneGeometry, FootOfAPointOnASegment) {
    const Vector3 a{0, 0}, b{4, 0};
    struct Case {
        Vector3 point;
        bool beside;
        float squareDistance;
        Vector3 foot;
    };
    // The last point lies past the second end: its distance is taken to that end, 3² + 4² = 25,
    // while its foot on the endless line is still (7, 0).
    for (const Case& at : {Case{{1, 2}, true, 4, {1, 0}},
                           {{0, 1}, true, 1, {0, 0}},   // its first end belongs to it
                           {{4, 1}, false, 1, {4, 0}},  // its second end does not
                           {{7, 4}, false, 25, {7, 0}}}) {
        EXPECT_EQ(HaveProjectOnSegment(a, b, at.point), at.beside) << at.point.x;
        EXPECT_EQ(SquareDistancePointSegment(at.point, a, b), at.squareDistance) << at.point.x;
        EXPECT_EQ(GetProjectOnLine(a, b, at.point), at.foot) << at.point.x;
    }
    // Without length a segment has nothing beside it, and the distance is that to its one point.
    EXPECT_FALSE(HaveProjectOnSegment(a, a, a));
    EXPECT_EQ(SquareDistancePointSegment({3, 4}, a, a), 25);
    EXPECT_EQ(GetProjectOnLine(a, a, {3, 4}), (Vector3{3, 0})) << "a level line";
}
