#include "GameRebuild/match/pocketing.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>

void Pocketing::HandlePocketedBall(Ref<PrototypeBall> ball, int pocket)
{
    if (!ball || match.pocketAnimationBalls.contains(ball->BallNumber) || !ball->IsOnTable()) return;
    match.PlayVantrelGlobalSfxV1041("pocketHit", match.GetVantrelGlobalPocketVolumeV1041(*ball), 0);
    if (match.shotInProgress) CountPottedBall(*ball, pocket);
    match.AddPocketedBallToTray(ball->BallNumber);
    match.pocketAnimationBalls.insert(ball->BallNumber);
    if (ball->IsCueBall()) match.cueBallRespawning = true;
    match.StartPocketDrop(ball, pocket);
}

void Pocketing::CountPottedBall(PrototypeBall& ball, int pocket)
{
    if (ball.IsCueBall()) {
        match.cueBallPocketedThisShot = true;
    } else {
        match.pocketedObjectBallThisShot = true;
        ++match.stats[match.currentTurn].pottedBalls;
        match.RecordProfilePottedProgressV17();
        match.trophies.Pocket();
    }
    if (match.IsNineBallMode())
        match.RegisterNineBallPocketedBall(ball);
    else if (match.IsSnookerMode())
        match.RegisterSnookerPocketedBall(ball);
    else
        match.RegisterLevel12PocketedBall(ball, pocket);
}

// An object ball that will come back to the table holds the shot open until it has dropped; so does the cue ball.
bool Pocketing::HasBlockingPocketDropAnimation() const
{
    return std::any_of(match.pocketAnimationBalls.begin(), match.pocketAnimationBalls.end(), [this](int number) {
        return number == 0 || match.IsSnookerMode() || (match.IsNineBallMode() && number == 9);
    });
}

bool Pocketing::AreOtherBallsStillBusyForCueRespawn() const
{
    for (const int number : match.pocketAnimationBalls)
        if (number != 0) return true;
    return std::any_of(match.ballBodies.begin(), match.ballBodies.end(),
                       [](const Ref<PrototypeBall>& ball) { return !ball->IsCueBall() && ball->Motor.IsMoving(); });
}
