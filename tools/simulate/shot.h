#pragma once

#include "GameRebuild/physics/racks.h"

#include <string>
#include <vector>

// A table and one stroke on it, in source pixels with y down; the spin point as the spin control gives it.
struct Stroke {
    int level = 1;
    std::vector<physics::RackedBall> balls; // in the order in which the simulation moves them
    physics::Vec2 aim{1, 0}, spin;
    float power = 0, cuePower = 0.5f;
};

struct ShotEvent {
    enum Kind { Ball, Cushion, Pocket };
    int tick;
    Kind kind;
    int ball, other; // numbers of balls; the pocket for a potted one
    physics::Vec2 at;
};

struct Shot {
    struct Ball {
        int number, pocket;              // -1 for a ball that stays
        std::vector<physics::Vec2> path; // its place before the stroke and after each tick
    };
    int ticks = 0;
    std::vector<Ball> balls;
    std::vector<ShotEvent> events;
};

Shot Play(const Stroke& stroke);
