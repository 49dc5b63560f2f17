#include "GameRebuild/match/turn_clock.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/shot_pacing.h"
#include "engine/core/time.h"

#include <algorithm>

using engine::Time;

float TurnClock::CurrentTurnDurationSeconds() const { return match.currentGameLevel <= 4 ? 60 : 30; }

void TurnClock::BeginTurn(MatchTurn turn)
{
    if (match.IsSnookerMode()) match.SynchronizeSnookerTargetWithTableV166();
    match.ResetBotTurn();
    match.CommitCurrentMatchStatisticsTurnTime();
    const MatchTurn previous = match.currentTurn;
    match.currentTurn = turn;
    match.StartMatchStatisticsTurnTime();

    startedRealtime = Time::Real();
    turnTimeRemaining = CurrentTurnDurationSeconds();
    turnReadyAt = Time::Unscaled();
    match.ResetVantrelGlobalTurnAudioV1041();
    if (previous != turn && !match.OnlineGameplaySessionActiveV1())
        match.PlayVantrelGlobalSfxV1041("PlayerTurnToPlay", 1, 0.1f);

    match.shotInProgress = match.pocketedObjectBallThisShot = match.cueBallPocketedThisShot = false;
    match.CancelPull();
    match.spinValue = {0, 0};
    if (previous != turn && match.playedByComputer[turn]) match.botCue.AdvanceBotCueV593();
    match.PrepareLevel12BlackPocketRuleForTurnV170(turn);
    match.NoteTurn(turn);
}

void TurnClock::RebaseTurnClock(double secondsAgo)
{
    startedRealtime = Time::Real() - std::clamp(secondsAgo, 0.0, double(CurrentTurnDurationSeconds()));
}

bool TurnClock::UpdateTurnClock()
{
    if (match.AwaitsServer()) {
        match.ResetBotTurn(); // or it would find its time for thinking used up
        return false;
    }
    const double elapsed = std::max(Time::Real() - startedRealtime, 0.0);
    turnTimeRemaining = std::max(CurrentTurnDurationSeconds() - float(elapsed), 0.0f);
    match.TickVantrelGlobalTurnAudioV1041();
    if (turnTimeRemaining > 0 || match.IsRemoteTurn()) return true; // a person elsewhere has the server's clock
    HandleTimeout();
    return false;
}

// 9-ball gives the other side ball in hand, snooker plays the faintest stroke and lets its rules judge it, 8-ball just
// passes the turn.
void TurnClock::HandleTimeout()
{
    const MatchTurn offender = match.currentTurn, other = OtherSide(offender);
    if (match.IsNineBallMode()) {
        ++match.stats[offender].fouls;
        match.BeginCueBallInHand(other, true);
        BeginTurn(other);
    } else if (match.IsSnookerMode()) {
        match.CancelPlayerPullWithoutShot();
        match.shotPower = 0.0012f;
        match.ShootCueBall();
        match.shotPower = 0;
    } else {
        BeginTurn(other);
    }
}

bool TurnClock::AreBallsMoving()
{
    if (match.HasBlockingPocketDropAnimation() || match.cueBallRespawning) return true;
    if (Time::Unscaled() - match.lastShotAt < 0.05f) return true;
    const float stop = physics::VantrelGlobalPhysics::StopSpeedWorld(match.RuntimePlusSourcePixelWorld());
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        if (!ball->IsOnTable()) continue;
        if (physics::LengthSq(ball->Motor.Velocity) > stop * stop) return true;
        ball->Motor.Velocity = {};
    }
    return false;
}

void TurnClock::ResolveCompletedShot()
{
    if (match.IsNineBallMode())
        match.ResolveCompletedNineBallShot();
    else if (match.IsSnookerMode())
        match.ResolveCompletedSnookerShot();
    else
        match.ResolveCompletedLevel12Shot();
}

void TurnClock::LatchShotPacingV202()
{
    shotStopMultiplierV202 = PoolShotPacingSettingsV202::Multiplier();
    naturalShotTimeV203 = 0;
}

int TurnClock::ShotStopMultiplierV202() const { return match.shotInProgress ? shotStopMultiplierV202 : 1; }

void TurnClock::AdvanceNaturalShotTimeV203(double seconds)
{
    if (match.shotInProgress) naturalShotTimeV203 += seconds;
}
