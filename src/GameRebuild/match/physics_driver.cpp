#include "GameRebuild/match/physics_driver.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/core/time.h"

void VantrelGlobalPhysicsDriver::FixedUpdate()
{
    const auto& balls = match.ballBodies;
    if (simulation.Motors.size() != balls.size()) {
        simulation.Motors.clear();
        for (const Ref<PrototypeBall>& ball : balls) simulation.Motors.push_back(&ball->Motor);
    }
    simulation.SetTable(match.RuntimeTableWorld(), match.RuntimePlusSourcePixelWorld(), match.GameplayBallRadius());
    simulation.Advance(engine::Time::FixedStep(), match.ShotStopMultiplierV202());
    for (const Ref<PrototypeBall>& ball : balls)
        if (ball->IsOnTable()) ball->Follow();
}

void VantrelGlobalPhysicsDriver::HandlePocketedBall(int ball, int pocket)
{
    match.HandlePocketedBall(match.ballBodies[size_t(ball)], pocket);
}

void VantrelGlobalPhysicsDriver::HandleBallCollision(int moving, int struck, physics::Vec2)
{
    match.HandleBallCollision(match.ballBodies[size_t(moving)], match.ballBodies[size_t(struck)]);
}

void VantrelGlobalPhysicsDriver::HandleBallSurfaceCollision(int ball, physics::Vec2)
{
    match.HandleBallSurfaceCollision(match.ballBodies[size_t(ball)]);
}

void VantrelGlobalPhysicsDriver::AdvanceNaturalShotTimeV203(double seconds)
{
    match.AdvanceNaturalShotTimeV203(seconds);
}
