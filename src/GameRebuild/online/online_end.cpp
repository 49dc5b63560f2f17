#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/referee.h"
#include "GameRebuild/online/online_session.h"
#include "GameRebuild/online/table_snapshot.h"
#include "GameRebuild/rules/judge.h"
#include "Online/match/online_match.h"
#include "Online/online_runtime.h"
#include "Online/session/connection.h"

bool OnlineSession::IsOfKnockoutCup() const
{
    return Online().IsLegendTournamentMatch() && !Online().IsWeeklyLeagueMatch();
}

bool OnlineSession::GoesOnWithoutAnswer() const
{
    return IsOfKnockoutCup() && PoolOnlineRuntime::Ensure()->connection.IsReady();
}

bool OnlineSession::IsOfRemoteStroke() const { return IsRemoteTurn() && (match.shotInProgress || awaitsTurn); }

// The shooter judges it. But in a cup a stroke that ends the match is told by the watching side, too, for he may have
// lost his link by it; and a knockout of 8-ball is then over for both at once.
void OnlineSession::EndRemoteStroke()
{
    match.shotInProgress = false;
    awaitsTurn = true;
    if (!Online().IsLegendTournamentMatch() || Online().HasReportedResult()) return;
    const rules::Ruling ruling = match.referee.Judge();
    if (!ruling.winner || match.IsNineBallMode()) return;
    const int winner = SeatOf(TurnOf(*ruling.winner, match.currentTurn));
    const std::string reason = *ruling.winner == rules::Side::Shooter ? "FINISHED" : "BLACK FOUL";
    Online().ReportResult(winner, reason, OnlineBuildTableStateV1(match, Online().localSeat, winner));
    if (match.UsesEightBallGroupRules() && GoesOnWithoutAnswer()) ApplyResult(winner, reason, "");
}
