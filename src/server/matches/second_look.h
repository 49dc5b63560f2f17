#pragma once

#include "server/matches/match.h"

namespace server {

// Two phones name different winners: the seat that wins by the last stroke when it is played and judged once more here.
// None (-1): it decides nothing, or was never told as a whole.
int WinnerOfLastStroke(const Match& match);

} // namespace server
