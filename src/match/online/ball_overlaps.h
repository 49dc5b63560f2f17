#pragma once

#include "match/core/match_types.h"

// Pushes balls apart that lie in each other, as they may in a table that comes from elsewhere: with the next stroke
// they would burst over the cloth. The same table ends alike on every device.
void ResolveSevereBallOverlapV114(const GameRebuildBootstrap& match);
