/*
 * Measures, walks and cuts polylines. The functions share no state: each works on the list it is
 * given and takes two neighbouring points as one straight piece. PointAt and Shorten need at least
 * two points.
 */
#include "data/Course.h"

#include "data/PlaneGeometry.h"

namespace varnholt {

using runtime::Vector2;

float LengthOf(const std::vector<Vector2>& course) {
    float length = 0;
    for (size_t i = 1; i < course.size(); ++i) length += (course[i] - course[i - 1]).Length();
    return length;
}

CoursePoint PointAt(const std::vector<Vector2>& course, float way) {
    size_t i = 1;
    // The last piece takes whatever is left of way, so (0,0), (10,0), (10,5) with 18 gives (10,8),
    // past the end.
    for (; i + 1 < course.size() && way > (course[i] - course[i - 1]).Length(); ++i)
        way -= (course[i] - course[i - 1]).Length();
    const Vector2 along = (course[i] - course[i - 1]).Normalized();
    return {course[i - 1] + along * way, along};
}

void Shorten(std::vector<Vector2>& course, float by) {
    // Whole pieces go first, but two points stay: cutting 7 from (0,0), (10,0), (10,5) leaves
    // (8,0) as the end.
    while (course.size() > 2 && (course.back() - course[course.size() - 2]).Length() <= by) {
        by -= (course.back() - course[course.size() - 2]).Length();
        course.pop_back();
    }
    course.back() = course.back() - (course.back() - course[course.size() - 2]).Normalized() * by;
}

bool IsNear(const std::vector<Vector2>& course, Vector2 place, float distance) {
    for (size_t i = 1; i < course.size(); ++i)
        if (GameTools::SquareDistancePointSegment(place, course[i - 1], course[i]) < distance * distance)
            return true;
    return false;
}

}  // namespace varnholt
