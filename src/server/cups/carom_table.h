#pragma once

#include "table/physics/carom.h"
#include "wire/tournaments.h"

namespace server {

// A carom match as it stands in its cup: who sits there, whose turn it is, where the balls lie. These change it and
// tell nobody.
int SeatOf(const LegendTournamentMatch& match, std::string_view uid); // -1: he plays elsewhere
bool IsReady(const LegendTournamentMatch& match, int seat);
bool HasBegun(const LegendTournamentMatch& match); // both are there
void LayBalls(LegendTournamentMatch& match, int firstSeat);
physics::CaromBalls BallsOf(const LegendTournamentMatch& match);
void TakeSeat(LegendTournamentMatch& match, int seat, int64_t nowMs); // the second one begins the match
void GiveTurn(LegendTournamentMatch& match, int seat, int64_t atMs);

void PassTurn(LegendTournamentMatch& match, int64_t nowMs); // its time is over
int Leader(const LegendTournamentMatch& match);             // on equal points, whoever doesn't have the turn

// Plays a stroke of whoever has the turn and counts what it earns, once and for all. Both phones show what is returned.
struct CaromStrokeResult {
    LegendTournamentCaromShot shot;
    int winnerSeat = -1; // nobody has reached the target
    double seconds = 0;  // until all balls rest
};
CaromStrokeResult Strike(LegendTournamentMatch& match, const physics::CaromStroke& stroke, int targetScore,
                         int64_t nowMs, int64_t haste = 1);

} // namespace server
