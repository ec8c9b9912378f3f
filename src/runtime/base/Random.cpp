#include "runtime/base/Random.h"

#include <random>

namespace runtime::Random {

static std::mt19937 source{std::random_device{}()};

void Seed(unsigned seed) { source.seed(seed); }

int Range(int low, int high) {
    if (high <= low) return low;
    return low + int(source() % unsigned(high - low));
}

float Range(float low, float high) { return low + (high - low) * float(source() / double(source.max())); }

Vector2 InsideUnitCircle() {
    const float radius = std::sqrt(Range(0.f, 1.f));
    const float angle = Range(0.f, 2 * std::numbers::pi_v<float>);
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

}  // namespace runtime::Random
