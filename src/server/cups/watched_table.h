#pragma once

#include "wire/table_state.h"
#include "wire/tournaments.h"
#include "wire/watching.h"

#include <vector>

namespace server {

// A pool or snooker table as others in the cup see it, whoever plays there: its balls in the pixels of its picture, and
// how the match stands.
std::vector<WatchedBall> WatchedBallsOn(const PoolOnlineTableState& table);
void TellHowItStands(const PoolOnlineTableState& table, LegendTournamentMatch& match);

} // namespace server
