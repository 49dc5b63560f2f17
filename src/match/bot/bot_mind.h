#pragma once

#include "table/physics/table_world.h"
#include "table/planner/planner.h"
#include "table/planner/shot_probe.h"

#include <future>
#include <memory>
#include <optional>

// What the computer thinks with: a planner, a copy of the table to try its shots on, and the plan that comes of it.
struct BotMind {
    bot::VantrelBotPlannerV23 planner;
    bot::VantrelBotShotProbeV63 probe;
    std::unique_ptr<physics::VRXTableWorld> probeTable;
    // These go before them, and wait for the thread that still uses them.
    std::future<bot::Ghost> placing; // finds where to lay the cue ball
    std::future<bot::ShotPlan> thinking;
    bot::ShotPlan plan;
    std::optional<bot::Ghost> placedFor; // the pot for which the cue ball lies where it was put
};
