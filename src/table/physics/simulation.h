#pragma once

#include "table/physics/ball_motor.h"

#include <vector>

namespace physics {

class VRXTableWorld;

// Hears of everything that happens while the balls move, in the middle of the tick: it may take balls off the
// table, move them or stop them, but not add or remove any. Balls are named by their place in the list.
class BallEvents {
public:
    virtual ~BallEvents() = default;
    // Comes again at every tick until the ball is taken out of the simulation.
    virtual void HandlePocketedBall(int ball, int pocket) = 0;
    virtual void HandleBallCollision(int moving, int struck, Vec2 normal) = 0;
    virtual void HandleBallSurfaceCollision(int ball, Vec2 normal) = 0;
    virtual void AdvanceNaturalShotTimeV203(double) {}
};

// Moves the balls in ticks of exactly 1/60 s. Within a tick the balls go one after another in the order of the
// list, and each meets at most one pocket, ball or cushion, asked in this order; the rest of its way is lost.
class BallSimulation {
public:
    static constexpr float SourceTickSeconds = 1.0f / 60;
    static constexpr int MaxSourceTicksPerFixedStep = 8;

    explicit BallSimulation(BallEvents& events) : events(events) {}
    // The table stays with its owner. Without one, nothing moves.
    void SetTable(const VRXTableWorld* table, float sourcePixelWorld, float ballRadius);

    // Runs the ticks that are due and returns their number; what is owed beyond 8 ticks is dropped. A stop
    // multiplier of 2 or 5 hurries a table whose balls are about to stop.
    int Advance(float seconds, int stopMultiplier = 1);
    void ForgetOwedTime() { accumulator = 0; }
    void SimulateSourceTick();
    bool IsMoving() const;

    std::vector<VantrelGlobalBallMotor*> Motors;

private:
    using Motor = VantrelGlobalBallMotor;

    void Recover(Motor& ball) const;
    void StepBall(int ball);
    void MeetBallOrLine(int ball, Vec2 start, Vec2 step, int other, int line);
    void Settle(int ball);
    bool Capture(int ball);
    int FindTouchingBall(int moving) const;
    int FirstLineAhead(Motor& ball) const;
    void ResolveBallContact(int moving, int struck);
    void ResolveWallContact(int ball, Vec2 hitPoint);

    BallEvents& events;
    const VRXTableWorld* table = nullptr;
    float pixelWorld = 1, radius = 1;
    float accumulator = 0;
};

} // namespace physics
