#pragma once

#include "table/physics/racks.h"
#include "table/rules/judge.h"

#include <vector>

namespace physics {

// A table and one stroke on it, in source pixels with y down; the spin point as the spin control gives it.
struct Stroke {
    int level = 1;
    std::vector<RackedBall> balls; // in the order in which the simulation moves them
    Vec2 aim{1, 0}, spin;
    float power = 0, cuePower = 0.5f;
    bool opensFrame = false; // a snooker break
};
constexpr float FrameOpening = 1.2f; // how much faster the cue ball leaves then

struct ShotEvent {
    enum Kind { Ball, Cushion, Pocket };
    int tick;
    Kind kind;
    int ball, other; // numbers of balls; the pocket for a potted one
    Vec2 at;
};

struct Shot {
    struct Ball {
        int number, pocket;     // -1 for a ball that stays
        std::vector<Vec2> path; // its place before the stroke and after each tick
    };
    int ticks = 0;
    std::vector<Ball> balls;
    std::vector<ShotEvent> events;
    rules::ShotRecord record;
};

// From the cue to the last ball at rest, without the game.
Shot Play(const Stroke& stroke);

} // namespace physics
