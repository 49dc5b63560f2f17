#include "server/cups/watched_table.h"

#include "server/matches/turn.h"

namespace server {

std::vector<WatchedBall> WatchedBallsOn(const PoolOnlineTableState& table)
{
    const physics::StandingTable stand = StandOf(table);
    std::vector<WatchedBall> balls;
    for (const PoolOnlineBallState& ball : table.balls) {
        const physics::Vec2 pixel = stand.ToPixel({ball.x, ball.y});
        balls.push_back({ball.number, pixel.x, pixel.y, ball.simulated});
    }
    return balls;
}

void TellHowItStands(const PoolOnlineTableState& table, LegendTournamentMatch& match)
{
    const bool isSnooker = table.hasSnookerRulesStateV166; // it has no trays
    match.pocketed = {table.*(isSnooker ? seats::SnookerPots : seats::Tray)[0],
                      table.*(isSnooker ? seats::SnookerPots : seats::Tray)[1]};
    match.scores = {int(match.pocketed[0].size()), int(match.pocketed[1].size())};
    if (isSnooker) match.scores = {table.playerScore, table.opponentScore};
    match.shotCount = table.playerShots + table.opponentShots;
    match.turnSeat = table.turnSeat;
}

} // namespace server
