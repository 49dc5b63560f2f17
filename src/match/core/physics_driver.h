#pragma once

#include "match/core/match_types.h"
#include "table/physics/simulation.h"

// Runs the ball simulation at every fixed step and hands what happens on the table to the match.
class VantrelGlobalPhysicsDriver final : public engine::Component, private physics::BallEvents {
public:
    static constexpr int Order = -9000;

    explicit VantrelGlobalPhysicsDriver(GameRebuildBootstrap& match) : match(match) {}
    void FixedUpdate() override;

private:
    void HandlePocketedBall(int ball, int pocket) override;
    void HandleBallCollision(int moving, int struck, physics::Vec2 normal) override;
    void HandleBallSurfaceCollision(int ball, physics::Vec2 normal) override;
    void AdvanceNaturalShotTimeV203(double seconds) override;

    GameRebuildBootstrap& match;
    physics::BallSimulation simulation{*this};
};
