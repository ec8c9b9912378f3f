// The course of a road or river: straight pieces from point to point.
#pragma once

#include <vector>

#include "runtime/base/Math.h"

namespace varnholt {

struct CoursePoint {
    runtime::Vector2 place, along;  // along: of length 1
};

float LengthOf(const std::vector<runtime::Vector2>& course);
CoursePoint PointAt(const std::vector<runtime::Vector2>& course, float way);  // that far from its beginning
void Shorten(std::vector<runtime::Vector2>& course, float by);                // at its end
bool IsNear(const std::vector<runtime::Vector2>& course, runtime::Vector2 place, float distance);

}  // namespace varnholt
