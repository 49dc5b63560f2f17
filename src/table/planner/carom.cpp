/*
 * Tries random strokes aimed in turn at balls 1 to 3, scores each with `PointsOfCarom` and returns
 * the best with a random aiming error added. One generator feeds every draw, so adding or
 * reordering a draw changes the stroke that a seed gives.
 */
#include "table/planner/carom.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace bot {

using physics::CaromStroke, physics::Vec2;

namespace {

constexpr int Tries = 90;
constexpr float ReachOfBall = 31;                         // beside its middle the cue ball still touches it
constexpr float SurestError = 0.002f, WorstError = 0.03f; // radians

} // namespace

CaromStroke PlanCarom(const physics::CaromBalls& balls, float skill, uint32_t seed)
{
    std::mt19937 dice(seed);
    const auto between = [&](float least, float most) { // alike on all devices
        return least + (most - least) * float(dice() >> 8) / float(1 << 24);
    };
    const float error = std::lerp(WorstError, SurestError, std::clamp(skill, 0.0f, 1.0f));
    CaromStroke best;
    int most = -1;
    for (int i = 0; i < Tries; ++i) {
        const Vec2 way = balls[size_t(1 + i % 3)] - balls[0];
        // The sine of the angle beside the ball's middle: 15.5 aside at a distance of 310 gives
        // 0.05. The lower bound on the distance keeps it within -1 to 1, outside which asin gives
        // NaN.
        const float aside = between(-ReachOfBall, ReachOfBall) / std::max(physics::Length(way), ReachOfBall);
        CaromStroke stroke{std::atan2(way.y, way.x) + std::asin(aside), between(0.25f, 0.8f)};
        if (i % 2) stroke.spin = {between(-0.6f, 0.6f), between(-0.6f, 0.6f)};
        int worth = 2 * physics::PointsOfCarom(balls, stroke);
        if (worth > 0)
            for (const float off : {-error, error})
                worth += physics::PointsOfCarom(balls, {stroke.angle + off, stroke.power, stroke.spin});
        if (worth <= most) continue;
        most = worth;
        best = stroke;
    }
    best.angle += between(-error, error) + between(-error, error);
    return best;
}

} // namespace bot
