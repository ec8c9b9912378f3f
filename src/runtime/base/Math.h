// Vectors, colours and the few numeric helpers that the whole game shares.
// Angles are degrees, counter-clockwise; x points right, y up, z away from the viewer.
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

namespace runtime {

struct Vector2 {
    float x = 0, y = 0;

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator*(float f, Vector2 a) { return a * f; }
    friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vector2&) const = default;

    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // The zero vector stays zero.
    Vector2 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector2{};
    }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}
    constexpr operator Vector2() const { return {x, y}; }

    friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z};
    }
    friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z};
    }
    friend constexpr Vector3 operator-(const Vector3& a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vector3 operator*(const Vector3& a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vector3 operator*(float f, const Vector3& a) { return a * f; }
    friend constexpr Vector3 operator/(const Vector3& a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    constexpr Vector3& operator+=(const Vector3& b) { return *this = *this + b; }
    constexpr Vector3& operator-=(const Vector3& b) { return *this = *this - b; }
    constexpr Vector3& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vector3&) const = default;

    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector3 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3{};
    }
};

inline float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    constexpr bool operator==(const Color&) const = default;
};

// A box by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 p) const {
        return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height;
    }
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vector2 operator*(Vector2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    friend constexpr Matrix operator*(const Matrix& m, const Matrix& n) {
        return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b,          m.a * n.c + m.c * n.d,
                m.b * n.c + m.d * n.d, m.a * n.tx + m.c * n.ty + m.tx, m.b * n.tx + m.d * n.ty + m.ty};
    }
    // Of a matrix that flattens everything, the inverse is zero.
    constexpr Matrix Inverse() const {
        const float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        const float f = 1 / det;
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
};

constexpr float kRadians = std::numbers::pi_v<float> / 180;

constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * Clamp01(t); }

// One step from `value` to `target`. The last step lands exactly on the target, so that a countdown
// can be tested with `== 0`.
constexpr float MoveToward(float value, float target, float step) {
    const float way = target - value;
    if (way <= step && way >= -step) return target;
    return way > 0 ? value + step : value - step;
}
inline Vector3 MoveToward(const Vector3& value, const Vector3& target, float step) {
    const Vector3 way = target - value;
    const float length = way.Length();
    return length <= step || length == 0 ? target : value + way * (step / length);
}
// One frame of a countdown: `wait` moves toward 0 and stops there.
constexpr void CountDown(float& wait, float seconds) { wait = MoveToward(wait, 0, seconds); }

// What is counted stays within these bounds, so that no sum overflows.
inline constexpr int kMost = 1'000'000'000;
constexpr int Sum(int a, int b) { return int(std::clamp<long long>(0ll + a + b, -kMost, kMost)); }

}  // namespace runtime
