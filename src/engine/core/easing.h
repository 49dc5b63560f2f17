#pragma once

#include "engine/core/math.h"

// Ways from 0 to 1 that look like things with weight. All clamp their input.
namespace engine {

constexpr float EaseOutCubic(float t)
{
    const float left = 1 - Clamp01(t);
    return 1 - left * left * left;
}

// Shoots over the end by `overshoot` (0.1: a tenth of the way) and comes back.
constexpr float EaseOutBack(float t, float overshoot = 0.1f)
{
    // The usual curve, 1 + (s + 1) u^3 + s u^2 with u = t - 1, has its peak at 4 s^3 / (27 (s + 1)^2).
    float s = 1.7f;
    for (int i = 0; i < 8; ++i) {
        const float over = 4 * s * s * s / (27 * (s + 1) * (s + 1)) - overshoot;
        s -= over / (4 * s * s * (s + 3) / (27 * (s + 1) * (s + 1) * (s + 1)));
    }
    const float u = Clamp01(t) - 1;
    return 1 + (s + 1) * u * u * u + s * u * u;
}

} // namespace engine
