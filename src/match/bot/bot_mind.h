#pragma once

#include "table/planner/mind.h"

#include <future>

// The computer's mind, what it is about, and the plan that comes of it.
struct BotMind : bot::Mind {
    // These go before it, and wait for the thread that still uses it.
    std::future<physics::Vec2> placing; // finds where to lay the cue ball, in pixels
    std::future<bot::ShotPlan> thinking;
    bot::ShotPlan plan;
    float aimError = 0; // of the hand that plays it
};
