#include "match/online/ball_overlaps.h"

#include "engine/data/log.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int MostPasses = 4;
constexpr float Severe = 0.975f, Apart = 0.0005f; // balls that only touch stay as they are

// Two balls in one place part the way that their numbers tell.
Vec2 Direction(const PrototypeBall& from, const PrototypeBall& to, float distance)
{
    if (distance > 0.00001f) return (to.Position() - from.Position()) / distance;
    const float angle = glm::radians(float((from.BallNumber * 73 + to.BallNumber * 151) % 360));
    return {std::cos(angle), std::sin(angle)};
}

bool Part(PrototypeBall& one, PrototypeBall& other)
{
    const float touching = one.Radius + other.Radius, distance = glm::distance(one.Position(), other.Position());
    if (distance >= Severe * touching) return false;
    const Vec2 push = Direction(one, other, distance) * ((touching + Apart - distance) / 2);
    one.SetPosition(one.Position() - push);
    other.SetPosition(other.Position() + push);
    return true;
}

} // namespace

void ResolveSevereBallOverlapV114(const GameRebuildBootstrap& match)
{
    std::vector<Ref<PrototypeBall>> balls;
    std::ranges::copy_if(match.ballBodies, std::back_inserter(balls),
                         [](const auto& ball) { return ball->IsOnTable(); });
    std::ranges::sort(balls, {}, [](const auto& ball) { return ball->BallNumber; });
    int pushes = 0;
    for (int pass = 0, before = -1; pass < MostPasses && pushes != before; ++pass) {
        before = pushes;
        for (size_t i = 0; i < balls.size(); ++i)
            for (size_t j = i + 1; j < balls.size(); ++j) pushes += Part(*balls[i], *balls[j]);
    }
    if (pushes > 0) engine::LogWarning({"V114_FINAL_TABLE_OVERLAP_REPAIRED count=", pushes});
}
