#include "GameRebuild/presentation/pocket_drop.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/ball_visual.h"
#include "GameRebuild/presentation/pocket_nets.h"
#include "engine/core/time.h"

#include <algorithm>

namespace {

constexpr float SlowestSeconds = 0.34f, FastestSeconds = 0.16f;

} // namespace

void PocketDrop::StartPocketDrop(const Ref<PrototypeBall>& ball, int pocket)
{
    const physics::VRXTableWorld* table = match.RuntimeTableWorld();
    const Vec2 hole = table ? ToEngine(table->Inside[size_t(pocket)]) : ball->Position();
    if (match.snookerPocketNets) match.snookerPocketNets->PlayNearest(hole);
    // The first step runs inside this call and takes the ball off the table: in the next tick it would be potted again.
    drops[ball->BallNumber] = match.StartRoutine(Drop(ball, hole));
}

float PocketDrop::ThudVolume(float speed) const
{
    const float pixelsPerTick =
        speed / (match.RuntimePlusSourcePixelWorld() * physics::VantrelGlobalPhysics::SourceFps);
    return 0.25f + 0.75f * engine::Clamp01(pixelsPerTick / 22);
}

void PocketDrop::StopPocketDrop(const PrototypeBall& ball)
{
    drops[ball.BallNumber].Stop();
    match.pocketAnimationBalls.erase(ball.BallNumber);
    if (const auto visual = ball.Owner().Get<BallVisual>()) visual->SetFall(1, 1, 1);
}

engine::Routine PocketDrop::Drop(Ref<PrototypeBall> ball, Vec2 hole)
{
    const Vec2 start = ball->Position();
    const float speed = physics::Length(ball->Motor.Velocity);
    ball->TakeOffTable();
    const auto visual = ball->Owner().Get<BallVisual>();
    const float length = std::clamp(glm::length(hole - start) / std::max(speed, 0.5f), FastestSeconds, SlowestSeconds);
    const float began = engine::Time::Unscaled();
    bool hasKnocked = false;
    for (float t = 0; t < 1; co_await engine::NextFrame()) {
        t = std::min((engine::Time::Unscaled() - began) / length, 1.0f);
        // Into the hole first, down in the second half.
        ball->SetPosition(engine::Lerp(start, hole, 1 - (1 - t) * (1 - t)));
        const float down = engine::Clamp01((t - 0.35f) / 0.65f);
        if (down > 0 && !std::exchange(hasKnocked, true)) match.PlayPocketThudV1(ThudVolume(speed));
        visual->SetFall(1 - 0.26f * down * down, 1 - 0.85f * down, t < 1 ? 1 - engine::Clamp01((t - 0.75f) * 4) : 0);
    }
    match.PlayVantrelGlobalSfxV1041("pocketFall", 0.48f, 0);
    if (ball->IsCueBall()) {
        co_await ReturnCueBall(ball);
    } else {
        match.pocketAnimationBalls.erase(ball->BallNumber);
        match.ShowDroppedBalls();
    }
}

engine::Routine PocketDrop::ReturnCueBall(Ref<PrototypeBall> ball)
{
    co_await engine::Until([this] { return !match.AreOtherBallsStillBusyForCueRespawn(); });
    ball->PutOnTable(match.FindClearCueBallPoint(match.CueBallStart()));
    ball->Owner().Get<BallVisual>()->SetFall(1, 1, 1);
    match.pocketAnimationBalls.erase(0);
    match.cueBallRespawning = false;
}
