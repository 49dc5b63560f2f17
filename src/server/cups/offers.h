#pragma once

#include "wire/tournaments.h"

#include <vector>

namespace server {

// The kinds of cups that players can enter, in the order in which they are shown.
std::vector<LegendTournamentCup> CupsOnOffer();

int TableLevel(const LegendTournamentCup& cup); // whose cushions, pockets and balls it is played with

} // namespace server
