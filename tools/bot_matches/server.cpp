// The server's computer against itself, by nothing but its strokes and what they do.
#include "app/launch.h"
#include "server/matches/computer.h"
#include "server/matches/referee.h"
#include "tally.h"
#include "wire/table_books.h"

#include <ctime>
#include <random>

namespace {

constexpr int LongestMatch = 1000; // strokes

void AddUp(const PoolOnlineTableState& table, Tally& tally)
{
    for (const PoolOnlineBallState& ball : table.balls) {
        tally.AddUp(ball.x);
        tally.AddUp(ball.y);
        tally.AddUp(int(ball.simulated));
    }
    tally.AddUp(table.playerScore);
    tally.AddUp(table.opponentScore);
}

void PlayOne(const server::Referee& referee, const Matches& wanted, uint32_t seed, Tally& tally)
{
    std::mt19937 dice(seed);
    const server::Match match{.id = std::to_string(seed), .level = wanted.level};
    server::Turn turn{
        .level = wanted.level, .luck = physics::OpeningRackSeed(match.id), .table = referee.TableOf(match)};
    turn.rack = referee.racks.Of(wanted.level, match.id, server::StandOf(turn.table));
    std::optional<MatchTurn> winner;
    double seconds = 0;
    for (int stroke = 0; stroke < LongestMatch && !winner; ++stroke) {
        const MatchTurn side = MatchTurn(turn.table.turnSeat);
        BotStrength strength = BotStrengthOn(wanted.level);
        if (wanted.skill[side] >= 0) strength.skillPercent = wanted.skill[side];
        const std::clock_t began = std::clock(); // of the processor: others may be busy
        PlanStroke(turn, strength, dice());
        tally.planning.push_back(1000 * float(std::clock() - began) / CLOCKS_PER_SEC);
        const rules::TableView before = server::ViewOf(turn.table, turn.level);
        server::TurnEnd end = EndOf(turn);
        tally.CountStroke(before, end.shot.record);
        seconds += end.shot.Seconds();
        turn.table = std::move(end.table);
        AddUp(turn.table, tally);
        if (end.winnerSeat >= 0) winner = MatchTurn(end.winnerSeat);
    }
    rules::Books books;
    HearBooks(turn.table, books, rules::OfLevel(wanted.level).game);
    tally.CountMatch(books, winner, seconds);
}

} // namespace

Tally PlayOnServer(const Matches& wanted)
{
    const server::Referee referee(FindAssets());
    const uint32_t first = wanted.seed ? *wanted.seed : std::random_device{}();
    Tally tally;
    for (int i = 0; i < wanted.count; ++i) PlayOne(referee, wanted, first + uint32_t(i), tally);
    return tally;
}
