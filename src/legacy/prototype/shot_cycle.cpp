// What is noted of each shot, when it has ended, and where the cue ball may be put by hand.
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"

#include <algorithm>

using engine::Vec2;

namespace {

constexpr float MovingSpeed = 0.006f, RestSeconds = 0.2f;
// Two balls touch at 2 radii, so these leave 0.15 and 0.12 of a radius between them.
constexpr float RespawnGap = 2.15f * BallRadius, PlacementGap = 2.12f * BallRadius;
// A pocket takes whatever touches it, also a ball that was only put there.
constexpr float PocketGap = 1.03f * BallRadius;

} // namespace

bool PoolBootstrap::CanShoot() const
{
    return !ballInHandActive && !shotInProgress && cueBall->IsOnTable() && !AreBallsMoving();
}

bool PoolBootstrap::AreBallsMoving() const
{
    return std::ranges::any_of(balls, [this](const auto& ball) {
        // A ball that is sinking into a pocket counts as moving, so a shot can't end in the middle
        // of it.
        return ball->IsOnTable() && (ball->IsPocketing || glm::length(discs.Velocity(ball->Body)) > MovingSpeed);
    });
}

void PoolBootstrap::BeginShot()
{
    if (!CanShoot()) return;
    shot = {};
    shotInProgress = true;
    settledTimer = 0;
    ShotBegins.Raise();
}

void PoolBootstrap::RegisterCueBallContact(int number)
{
    // Below 0 means none yet; later contacts leave the first as it is.
    if (shotInProgress && shot.firstHitBall < 0) shot.firstHitBall = number;
}

void PoolBootstrap::OnBallPocketed(PoolBall& ball, const PoolPocket& pocket)
{
    if (ball.Number == 0 && ballInHandActive) return;
    if (shotInProgress && ball.Number == 0) shot.scratch = true;
    if (shotInProgress && ball.Number > 0) shot.potted.push_back(ball.Number);
    ball.BeginPocketSink(pocket);
}

void PoolBootstrap::FinishShotWhenAllRest()
{
    if (!shotInProgress) return;
    // Any movement sets the time back to 0, so the 0.2 seconds of rest must pass in one piece.
    settledTimer = AreBallsMoving() ? 0 : settledTimer + engine::Time::UnscaledDelta();
    if (settledTimer < RestSeconds) return;
    shotInProgress = false;
    if (shot.scratch) cueBall->ResetTo(FindSafeCueRespawn());
    cueController->ForceReady();
    // Raised last, with the shot closed and the cue ball back: a listener may then call
    // BeginBallInHand, which refuses during a shot.
    ShotEnded.Raise();
}

Vec2 PoolBootstrap::FindSafeCueRespawn() const
{
    // The first place clear of other balls wins, beginning with the cue ball's own; if none is,
    // the result is cueStart.
    for (const Vec2 offset : {Vec2(0, 0), Vec2(-0.62f, 0), Vec2(0.62f, 0), Vec2(0, 0.62f), Vec2(0, -0.62f),
                              Vec2(-1.24f, 0), Vec2(1.24f, 0)}) {
        const Vec2 place = cueStart + offset;
        const bool isFree = std::ranges::none_of(balls, [&](const auto& ball) {
            return ball->Number != 0 && ball->IsOnTable() && glm::distance(ball->Place(), place) < RespawnGap;
        });
        if (isFree) return place;
    }
    return cueStart;
}

void PoolBootstrap::BeginBallInHand()
{
    if (shotInProgress) return;
    // From here CanShoot is false and the cue's Update places the ball, until a place is
    // committed.
    ballInHandActive = true;
    cueBall->ResetTo(FindSafeCueRespawn());
    cueController->ForceReady();
}

bool PoolBootstrap::TryPlaceCueBall(Vec2 requested, bool commit)
{
    if (!ballInHandActive || shotInProgress || AreBallsMoving()) return false;
    const engine::Rect& cloth = table.cloth; // its picture reaches beyond the cushions
    const float margin = BallRadius + CushionFaceInset;
    // A point beyond the cushions is drawn in to the nearest allowed one rather than refused.
    const Vec2 place =
        glm::clamp(requested, Vec2(cloth.x, cloth.y) + margin, Vec2(cloth.Right(), cloth.Top()) - margin);
    for (const auto& ball : balls)
        if (ball->Number != 0 && ball->IsInPlay() && glm::distance(ball->Place(), place) < PlacementGap) return false;
    // Measured to the pocket's rim: the ball would touch it at 1 radius, and must keep 1.03.
    for (const PoolPocket& pocket : table.pockets)
        if (glm::distance(pocket.center, place) - pocket.radius < PocketGap) return false;
    cueBall->ResetTo(place);
    if (commit) {
        ballInHandActive = false;
        cueController->ForceReady();
    }
    return true;
}

// The place goes through the same tests again, so this can fail, and the ball then stays in hand.
bool PoolBootstrap::ConfirmBallInHandAtCurrentPosition() { return TryPlaceCueBall(cueBall->Place(), true); }
