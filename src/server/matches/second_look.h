#pragma once

#include "server/matches/match.h"

namespace server {

// Two phones name different winners: the seat that wins by the last stroke when it is played and judged once more here.
// None (-1): it decides nothing, or was never told as a whole.
int WinnerOfLastStroke(const Match& match);

// Whose turn runs out on a sleeping phone pays what he would pay awake. The table as the other seat gets it; empty:
// none was ever told.
std::string TableAfterTimeout(const Match& match);

} // namespace server
