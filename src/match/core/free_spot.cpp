#include "match/core/free_spot.h"

#include "match/core/prototype_ball.h"

bool IsSpotFree(const std::vector<Ref<PrototypeBall>>& balls, const PrototypeBall& ignored, Vec2 point, float clearance)
{
    const float distance = clearance * 2 * ignored.Radius;
    for (const Ref<PrototypeBall>& ball : balls)
        if (ball.Get() != &ignored && ball->IsOnTable() && glm::length(ball->Position() - point) < distance)
            return false;
    return true;
}

Vec2 FindFreeSpot(const std::vector<Ref<PrototypeBall>>& balls, const PrototypeBall& ball,
                  const std::vector<Vec2>& wanted, float clearance, float step, int tries,
                  const std::function<Vec2(Vec2)>& clamp)
{
    for (const Vec2 spot : wanted)
        if (IsSpotFree(balls, ball, spot, clearance)) return spot;
    for (int i = 1; i <= tries; ++i)
        for (const float side : {1.0f, -1.0f}) {
            Vec2 spot = wanted.front() + Vec2(side * float(i) * step * 2 * ball.Radius, 0);
            if (clamp) spot = clamp(spot);
            if (IsSpotFree(balls, ball, spot, clearance)) return spot;
        }
    return clamp ? clamp(wanted.front()) : wanted.front();
}
