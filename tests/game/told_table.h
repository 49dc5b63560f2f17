#pragma once

#include "match/core/game_rebuild_bootstrap.h"
#include "match/online/table_snapshot.h"
#include "match/results/match_result.h"

#include <algorithm>

// All that is told of a table, so that two can be compared. Each phone has its own measure of the players' time, and of
// where a ball lies that has fallen.
inline std::string InWords(PoolOnlineTableState state)
{
    state.playerElapsedSeconds = state.opponentElapsedSeconds = 0;
    for (PoolOnlineBallState& ball : state.balls)
        if (!ball.simulated) ball = {.number = ball.number};
    return engine::ToJson(state, engine::JsonStyle::Indented);
}

inline void SortTrays(PoolOnlineTableState& state)
{
    for (const auto tray : seats::Tray) std::ranges::sort(state.*tray);
}

// From seat 0. In which order balls fell on a break is told no sooner than they lie in the trays.
inline std::string ToldTable(const GameRebuildBootstrap& match, int localSeat)
{
    const int turnSeat = match.currentTurn == MatchTurn::Player ? localSeat : 1 - localSeat;
    PoolOnlineTableState state = DescribeOnlineTable(match, localSeat, turnSeat);
    SortTrays(state);
    return InWords(std::move(state));
}
