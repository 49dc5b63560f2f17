#pragma once

#include "match/core/match_types.h"
#include "table/physics/ball_motor.h"

inline engine::Vec2 ToEngine(physics::Vec2 v) { return {v.x, v.y}; }
inline physics::Vec2 ToPhysics(engine::Vec2 v) { return {v.x, v.y}; }

// A ball of the match: which one it is, and its place and motion. The simulation moves `Motor`; the scene object
// follows it. A potted ball stays in the match's list and is only off the table.
class PrototypeBall final : public engine::Component {
public:
    int BallNumber = 0; // 0 the cue ball; snooker: reds from 101 on, colours 200 + value
    int SnookerValue = 0;
    bool SnookerIsRed = false, SnookerIsColour = false;
    std::string SnookerLabel;
    Vec2 SnookerSpot{0, 0};
    float Radius = 0.15f; // world units
    physics::VantrelGlobalBallMotor Motor;
    bool IsCarried = false; // by a hand, in this frame: it is seen, however fast that moves

    bool IsCueBall() const { return BallNumber == 0; }
    bool IsOnTable() const { return Motor.Simulated; }
    Vec2 Position() const { return ToEngine(Motor.Position); }
    void SetPosition(Vec2 position); // the motion stays
    void Follow();                   // moves the scene object to where the simulation has the ball
    void TakeOffTable();
    void PutOnTable(Vec2 position); // at rest
};
