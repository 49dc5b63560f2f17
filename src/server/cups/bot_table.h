#pragma once

#include "server/cups/rolling_balls.h"
#include "wire/tournaments.h"

#include <vector>

namespace server {

// A pool table or a snooker one at which two bots of a cup meet. What anybody may know of their match stands in its
// cup; this is how the balls lie, and what the rules must remember. Places are pixels of the table's picture, y down.
struct BotTable {
    int level = 0;                                    // none: no such table
    std::vector<WatchedBall> balls;                   // the cue ball first; they keep their places in the list
    std::vector<int> groups{0, 0}, foulsInARow{0, 0}; // by seat
    std::vector<int> lastPockets{-1, -1, -1};         // of each group
    int on = 0;                                       // snooker
    bool isBreak = true, ballInHand = false;
    int64_t turnAt = 0;
    RECORD(BotTable, level, balls, groups, foulsInARow, lastPockets, on, isBreak, ballInHand, turnAt)
};

BotTable LayBotTable(int level, LegendTournamentMatch& match);

// Plays a stroke of the seat whose turn it is, and counts it in the match.
struct BotStroke {
    RollingBalls rolled;
    int winnerSeat = -1; // it goes on
};
BotStroke PlayBotStroke(BotTable& table, LegendTournamentMatch& match, int skillPercent, uint32_t luck);

} // namespace server
