#include "GameRebuild/match/stroke.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/replay/recorder.h"
#include "engine/core/time.h"

#include <algorithm>

using physics::VantrelGlobalPhysics;

void Stroke::ShootCueBall()
{
    if (!match.cueBallBody) return;
    if (!match.OnlineLocalGameplayInputAllowedV1()) {
        match.CancelPlayerPullWithoutShot();
        return;
    }
    const float length = glm::length(match.aimDirection);
    if (length < 1e-3f) match.aimDirection = {1, 0};
    // What another device sent as a direction is used to the bit.
    if (std::abs(length - 1) > 1e-3f) match.aimDirection = glm::normalize(match.aimDirection);
    match.EndCueBallInHand();
    match.PublishStroke();
    match.LatchShotPacingV202();
    match.shotInProgress = true;
    match.replayTvRecorderV23->CaptureShotStartV34();
    match.pocketedObjectBallThisShot = match.cueBallPocketedThisShot = false;
    firstObjectContact = nullptr;
    ++match.stats[match.currentTurn].shots;
    match.BeginTrophyStroke();
    if (match.IsNineBallMode())
        match.BeginNineBallStroke();
    else if (match.IsSnookerMode())
        match.BeginSnookerStroke();
    else
        match.BeginLevel12Stroke();

    const Vec2 spin = match.spinValue;
    physics::Vec2 velocity = VantrelGlobalPhysics::BuildShotVelocity(
        ToPhysics(match.aimDirection), match.shotPower, CuePowerOfThisShot(), match.RuntimePlusSourcePixelWorld());
    if (match.IsSnookerMode() && match.snookerOpeningBreakPendingV114) velocity *= 1.2f;
    match.PlayVantrelGlobalSfxV1041("strike", 1, 0);

    match.cueBallBody->Motor.Velocity = velocity;
    match.cueBallBody->Motor.ArmCueSpin(ToPhysics(spin));
    match.openingBreakArrowBoostActiveV115 = false;
    match.snookerOpeningBreakPendingV114 = false;
    match.lastShotAt = engine::Time::Unscaled();
}

// On level 1 the very first full stroke of a match breaks well with any cue.
float Stroke::CuePowerOfThisShot() const
{
    const float power = match.GetCuePowerFraction();
    const bool firstBreak = match.currentGameLevel == 1 && match.currentTurn == MatchTurn::Player &&
                            match.shotPower >= 0.92f && match.stats.player.shots + match.stats.opponent.shots == 1;
    return firstBreak && !match.OnlineGameplaySessionActiveV1() ? std::max(power, 0.75f) : power;
}

void Stroke::ResetSpinToCenterForNextAction() { match.spinValue = {0, 0}; }

void Stroke::HandleBallCollision(Ref<PrototypeBall> first, Ref<PrototypeBall> second)
{
    if (!match.shotInProgress || !first || !second) return;
    match.PlayImpact("ballHit", *first, *second, 0.03f);
    match.trophies.BallCollision();
    for (const auto& ball : {first, second}) match.replayTvRecorderV23->RecordContactV42(*ball);
    if (firstObjectContact) return;
    if (first->IsCueBall())
        firstObjectContact = second;
    else if (second->IsCueBall())
        firstObjectContact = first;
}

void Stroke::HandleBallSurfaceCollision(Ref<PrototypeBall> ball)
{
    if (!match.shotInProgress || !ball) return;
    match.PlayImpact("cushionHit", *ball, *ball, 0);
    match.trophies.Cushion();
    match.replayTvRecorderV23->RecordContactV42(*ball);
    if (match.IsNineBallMode() && firstObjectContact) match.RegisterNineBallRail(*ball);
}
