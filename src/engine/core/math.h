#pragma once

#define GLM_FORCE_SILENT_WARNINGS
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// x runs right, y up and z away from the viewer: a smaller z is nearer. Positive turns about z run
// counter-clockwise on the screen.
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Mat4 = glm::mat4;
using Quat = glm::quat;

inline constexpr float Pi = 3.14159265f;
inline constexpr float DegToRad = Pi / 180.0f;
inline constexpr float RadToDeg = 180.0f / Pi;

// Gamma-space colour, straight alpha. Values above 1 are allowed in tints and clamp when drawn.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color() = default;
    constexpr Color(float red, float green, float blue, float alpha = 1) : r(red), g(green), b(blue), a(alpha) {}
    static constexpr Color Hex(uint32_t rgb, float alpha = 1)
    {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
};
inline constexpr Color White{1, 1, 1, 1};
inline constexpr Color Black{0, 0, 0, 1};
inline constexpr Color Clear{0, 0, 0, 0};

// Four bytes of a pixel, as stored.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color32&) const = default;
};
Color32 ToBytes(const Color& color); // clamped, x 255, halves to even
Color FromBytes(Color32 color);

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;

    constexpr float Right() const { return x + w; }
    constexpr float Top() const { return y + h; }
    Vec2 Center() const { return {x + w / 2, y + h / 2}; }
    Vec2 Size() const { return {w, h}; }
    // Left and lower edge inside, right and upper edge outside.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
    constexpr bool operator==(const Rect&) const = default;
};

struct Bounds {
    Vec3 center{0, 0, 0}, size{0, 0, 0};
    Vec3 Min() const { return center - size * 0.5f; }
    Vec3 Max() const { return center + size * 0.5f; }
};

constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr float InverseLerp(float a, float b, float v) { return a == b ? 0 : Clamp01((v - a) / (b - a)); }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Color Lerp(const Color& a, const Color& b, float t)
{
    t = Clamp01(t);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
constexpr float SmoothStep(float a, float b, float t)
{
    t = Clamp01(t);
    return a + (b - a) * (t * t * (3 - 2 * t));
}
inline float MoveToward(float from, float to, float step)
{
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
// Floor modulo: always in [0, length).
inline float Repeat(float v, float length) { return std::clamp(v - std::floor(v / length) * length, 0.0f, length); }
inline float PingPong(float v, float length)
{
    v = Repeat(v, length * 2);
    return length - std::abs(v - length);
}
// The shortest way from one angle to another, -180 to 180 degrees.
inline float DeltaAngle(float from, float to)
{
    const float d = Repeat(to - from, 360);
    return d > 180 ? d - 360 : d;
}
inline bool Approximately(float a, float b)
{
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * 1.401298e-45f);
}
// Several angles at once turn about z, then x, then y.
Quat Euler(float x, float y, float z);
Vec3 EulerAngles(const Quat& rotation);
inline Quat TurnZ(float degrees) { return glm::angleAxis(degrees * DegToRad, Vec3(0, 0, 1)); }
// Classic gradient noise in 0 to 1.
float PerlinNoise(float x, float y);

} // namespace engine
