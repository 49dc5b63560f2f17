#pragma once

#include "table/physics/carom.h"

#include <cstdint>

namespace bot {

// What a player of that skill, 0 to 1, makes of the balls: he tries strokes in his head, takes the one that also scores
// when he is a little off, and is a little off. The same seed gives the same stroke.
physics::CaromStroke PlanCarom(const physics::CaromBalls& balls, float skill, uint32_t seed);

} // namespace bot
