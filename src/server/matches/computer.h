#pragma once

#include "server/matches/turn.h"
#include "wire/bot_strength.h"

#include <cstdint>

namespace server {

// How a computer plays its turn, whoever sits opposite: it puts the white where it wants it, names the black's pocket
// and aims.
void PlanStroke(Turn& turn, const BotStrength& strength, uint32_t luck);

} // namespace server
