#include "GameRebuild/match/nine_ball.h"

#include "GameRebuild/match/free_spot.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>

int NineBall::GetNineBallLowestNumberOnTable() const
{
    int lowest = 9;
    for (const Ref<PrototypeBall>& ball : match.ballBodies)
        if (!ball->IsCueBall() && ball->IsOnTable()) lowest = std::min(lowest, ball->BallNumber);
    return lowest;
}

void NineBall::BeginNineBallStroke()
{
    targetAtShotStart = GetNineBallLowestNumberOnTable();
    pottedThisShot.clear();
    railBallsThisShot.clear();
    railAfterFirstContact = false;
    breakAtShotStart = nineBallBreakPending;
}

void NineBall::RegisterNineBallRail(const PrototypeBall& ball)
{
    railAfterFirstContact = true;
    if (!ball.IsCueBall()) railBallsThisShot.insert(ball.BallNumber);
}

void NineBall::RegisterNineBallPocketedBall(const PrototypeBall& ball)
{
    if (!ball.IsCueBall()) pottedThisShot.push_back(ball.BallNumber);
}

bool NineBall::NinePotted() const
{
    return std::find(pottedThisShot.begin(), pottedThisShot.end(), 9) != pottedThisShot.end();
}

// Something must fall or reach a cushion; a break must drive four balls there.
bool NineBall::IsFoul() const
{
    const Ref<PrototypeBall>& first = match.firstObjectContact;
    if (!first || first->BallNumber != targetAtShotStart || match.cueBallPocketedThisShot) return true;
    if (!pottedThisShot.empty()) return false;
    return !railAfterFirstContact || (breakAtShotStart && railBallsThisShot.size() < 4);
}

void NineBall::ResolveFoul(MatchTurn shooter)
{
    if (NinePotted()) {
        int& potted = match.stats[shooter].pottedBalls;
        potted = std::max(potted - 1, 0);
        match.RecordProfilePottedProgressV17();
        RespotNineBall();
    }
    match.RegisterMatchStatisticsFoul(shooter);
    const MatchTurn other = OtherSide(shooter);
    if (++consecutiveFouls[shooter] >= 3) {
        FinishNineBallMatch(other);
        return;
    }
    match.BeginCueBallInHand(other, true);
    match.BeginTurn(other);
}

void NineBall::ResolveCompletedNineBallShot()
{
    const MatchTurn shooter = match.currentTurn;
    const bool foul = IsFoul();
    nineBallBreakPending = false;
    if (foul) {
        ResolveFoul(shooter);
        return;
    }
    consecutiveFouls[shooter] = 0;
    const bool potted = !pottedThisShot.empty();
    match.RegisterCompletedMatchStatisticsShot(shooter, potted);
    if (NinePotted())
        FinishNineBallMatch(shooter);
    else
        match.BeginTurn(potted ? shooter : OtherSide(shooter));
}

void NineBall::RespotNineBall()
{
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        if (ball->BallNumber != 9) continue;
        const Vec2 home = match.OpeningPlaceOf(1); // the rack's apex
        const auto clamp = [this](Vec2 p) { return match.ClampCueBallPoint(p); };
        match.RestoreBallToTable(ball, FindFreeSpot(match.ballBodies, *ball, {home}, 1.02f, 0.58f, 20, clamp));
    }
}

void NineBall::FinishNineBallMatch(MatchTurn winner)
{
    if (nineBallMatchFinished) return;
    nineBallMatchFinished = true;
    match.EndCueBallInHand();
    match.shotInProgress = false;
    match.CancelPull();
    match.matchScore[winner] = 1;
    match.matchScore[OtherSide(winner)] = 0;
    match.ShowFinalMatchSummary(winner, "");
}
