#pragma once

#include "table/physics/vector.h"
#include "table/rules/shot_record.h"

namespace physics {

// One ball as the simulation moves it. Whoever owns the ball owns this too.
struct VantrelGlobalBallMotor {
    int BallNumber = 0; // 0 is the cue ball, the only one that carries spin
    Vec2 Position, Velocity;
    float Screw = 0, English = 0;
    float YSpin = 0;       // part of a saved table; moves no ball
    float Grip = 1;        // 0 after a hard contact, then growing: how much the ball seems to roll, not slide
    bool Simulated = true; // on the table
    bool InPocketFallV3 = false;

    bool IsActive() const { return Simulated && !InPocketFallV3; }
    bool IsMoving() const { return IsActive() && Velocity != Vec2{}; }
    void ResetMotion();
    void ArmCueSpin(Vec2 spinPoint); // as the spin control gives it, y up
    rules::ShotRecord::Potted InPocket(int pocket) const { return {BallNumber, pocket}; } // all that is noted of it
};

} // namespace physics
