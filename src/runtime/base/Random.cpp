/*
 * Draws whole and fractional numbers from two generators, one for what happens and one for looks,
 * so that a draw for looks never shifts the sequence of the other. Seed sets both.
 */
#include "runtime/base/Random.h"

#include <random>

namespace runtime::Random {

static std::mt19937 source{std::random_device{}()}, looks{std::random_device{}()};

void Seed(unsigned seed) {
    source.seed(seed);
    looks.seed(seed);
}

static int Draw(std::mt19937& from, int low, int high) {
    // Nothing is drawn here, and the remainder below never divides by zero.
    if (high <= low) return low;
    return low + int(from() % unsigned(high - low));
}
static float Draw(std::mt19937& from, float low, float high) {
    return low + (high - low) * float(from() / double(from.max()));
}

int Range(int low, int high) { return Draw(source, low, high); }
float Range(float low, float high) { return Draw(source, low, high); }
int ForLooks(int low, int high) { return Draw(looks, low, high); }
float ForLooks(float low, float high) { return Draw(looks, low, high); }

Vector2 InsideUnitCircle() {
    // The root evens out the area: half the points lie beyond 0.71, as half the circle does.
    const float radius = std::sqrt(Range(0.f, 1.f));
    const float angle = Range(0.f, 2 * std::numbers::pi_v<float>);
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

}  // namespace runtime::Random
