#pragma once

#include <cmath>

namespace physics {

// A point or direction in 32-bit floats. The operations are spelled out so that every build and
// every device rounds them alike; other vector libraries may fuse or reorder.
struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2() = default;
    constexpr Vec2(float x, float y) : x(x), y(y) {}
    constexpr bool operator==(const Vec2&) const = default;
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = {x + o.x, y + o.y}; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = {x - o.x, y - o.y}; }
    constexpr Vec2& operator*=(float k) { return *this = {x * k, y * k}; }
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend constexpr Vec2 operator*(float k, Vec2 a) { return {a.x * k, a.y * k}; }
    friend constexpr Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
};

constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
constexpr float LengthSq(Vec2 v) { return v.x * v.x + v.y * v.y; }
inline float Length(Vec2 v) { return std::sqrt(LengthSq(v)); }
inline bool IsFinite(Vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }

} // namespace physics
