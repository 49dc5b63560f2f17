#include "server/cups/bot_table.h"

#include "server/cups/watched_table.h"
#include "server/matches/computer.h"

#include <utility>

namespace server {

namespace {

constexpr int LongestMatch = 150; // strokes; then whoever has potted more wins

} // namespace

BotStroke PlayBotStroke(BotTable& table, LegendTournamentMatch& match, const Racks& racks, int skillPercent,
                        uint32_t luck)
{
    Turn turn{.level = table.level,
              .rack = racks.Of(table.level, match.id, StandOf(table.table)),
              .luck = physics::OpeningRackSeed(match.id),
              .table = std::move(table.table)};
    BotStrength strength = BotStrengthOn(turn.level);
    strength.skillPercent = skillPercent;
    PlanStroke(turn, strength, luck);
    std::vector<WatchedBall> balls = WatchedBallsOn(turn.table);
    TurnEnd end = EndOf(std::move(turn));
    table.table = std::move(end.table);
    TellHowItStands(table.table, match);
    ++match.sequence;
    BotStroke told{Roll(balls, end.shot), end.winnerSeat};
    if (told.winnerSeat < 0 && match.shotCount >= LongestMatch) told.winnerSeat = match.scores[1] > match.scores[0];
    return told;
}

} // namespace server
