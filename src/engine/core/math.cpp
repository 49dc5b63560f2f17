#include "engine/core/math.h"

#include <array>
#include <bit>

namespace engine {

Color32 ToBytes(const Color& color)
{
    // Added to 2^23 a float keeps only its whole part, rounded, in its lowest bits.
    const auto byte = [](float v) { return uint8_t(std::bit_cast<uint32_t>(Clamp01(v) * 255 + 0x1p23f)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Color FromBytes(Color32 c) { return {c.r / 255.0f, c.g / 255.0f, c.b / 255.0f, c.a / 255.0f}; }

Quat Euler(float x, float y, float z)
{
    return glm::angleAxis(y * DegToRad, Vec3(0, 1, 0)) * glm::angleAxis(x * DegToRad, Vec3(1, 0, 0)) *
           glm::angleAxis(z * DegToRad, Vec3(0, 0, 1));
}

Vec3 EulerAngles(const Quat& q)
{
    // The rotation's matrix is Ry * Rx * Rz; its third column gives x and y, its second row z.
    const glm::mat3 m = glm::mat3_cast(q);
    const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    float x = std::asin(sinX), y, z;
    if (std::abs(sinX) < 0.99999f) {
        y = std::atan2(m[2][0], m[2][2]);
        z = std::atan2(m[0][1], m[1][1]);
    } else { // looking straight up or down: y and z turn about the same axis
        y = std::atan2(-m[0][2], m[0][0]);
        z = 0;
    }
    const auto degrees = [](float a) { return Repeat(a * RadToDeg, 360); };
    return {degrees(x), degrees(y), degrees(z)};
}

namespace {

// A fixed shuffle of 0 to 255, made once by a small generator.
const std::array<uint8_t, 512>& Shuffle()
{
    static const auto table = [] {
        std::array<uint8_t, 512> t{};
        for (int i = 0; i < 256; ++i) t[size_t(i)] = uint8_t(i);
        uint32_t state = 2463534242u;
        for (int i = 255; i > 0; --i) {
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            std::swap(t[size_t(i)], t[state % uint32_t(i + 1)]);
        }
        for (size_t i = 0; i < 256; ++i) t[i + 256] = t[i];
        return t;
    }();
    return table;
}

float Slope(uint8_t hash, float x, float y)
{
    const float u = hash & 1 ? -x : x, v = hash & 2 ? -y : y;
    return hash & 4 ? u + v : (hash & 8 ? u : v) * 1.41421356f;
}

} // namespace

float PerlinNoise(float x, float y)
{
    const auto& p = Shuffle();
    const float fx = std::floor(x), fy = std::floor(y);
    const int ix = int(fx) & 255, iy = int(fy) & 255;
    x -= fx;
    y -= fy;
    const auto fade = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float u = fade(x), v = fade(y);
    const size_t a = size_t(p[size_t(ix)] + iy), b = size_t(p[size_t(ix) + 1] + iy);
    const float low = Slope(p[a], x, y) + u * (Slope(p[b], x - 1, y) - Slope(p[a], x, y));
    const float high = Slope(p[a + 1], x, y - 1) + u * (Slope(p[b + 1], x - 1, y - 1) - Slope(p[a + 1], x, y - 1));
    return Clamp01((low + v * (high - low)) * 0.5f + 0.5f);
}

} // namespace engine
