#include "match/input/aim_swing.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/referee.h"

namespace {

constexpr float Seconds = 0.2f, LeastTurn = 0.5f;

float DegreesOf(Vec2 v) { return std::atan2(v.y, v.x) * engine::RadToDeg; }

} // namespace

Ref<PrototypeBall> AimSwing::NearestLegalBall() const
{
    Ref<PrototypeBall> nearest;
    float least = 0;
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        if (ball->IsCueBall() || !ball->IsOnTable() ||
            !match.referee.IsCurrentRuleLegalFirstContactForSide(*ball, match.currentTurn))
            continue;
        const float distance = glm::length(ball->Position() - match.cueBallBody->Position());
        if (nearest && distance >= least) continue;
        nearest = ball;
        least = distance;
    }
    return nearest;
}

void AimSwing::Update()
{
    const float now = engine::Time::Unscaled();
    if (match.lastShotAt != swungAfterShot || match.currentTurn != swungIn) {
        const bool isFirst = match.lastShotAt < 0; // the rack lies where the cue points
        swungAfterShot = match.lastShotAt;
        swungIn = match.currentTurn;
        const auto ball = isFirst ? Ref<PrototypeBall>{} : NearestLegalBall();
        if (!ball) return;
        from = DegreesOf(match.aimDirection);
        turn = engine::DeltaAngle(from, DegreesOf(ball->Position() - match.cueBallBody->Position()));
        beganAt = std::abs(turn) < LeastTurn ? -100 : now;
    }
    if (!engine::Input::Touches().empty()) beganAt = -100;
    if (now - beganAt > Seconds * 2) return;
    const float t = engine::SmoothStep(0, 1, (now - beganAt) / Seconds);
    const float angle = (from + turn * t) * engine::DegToRad;
    match.aimDirection = {std::cos(angle), std::sin(angle)};
    if (t >= 1) beganAt = -100;
}
