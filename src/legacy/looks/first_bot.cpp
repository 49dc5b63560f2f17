/*
 * Plays a computer turn as a chain of timed phases, moved on by Update once a frame. BeginTurn
 * takes or refuses the turn; after a pause the ball in hand is carried to its place if there is
 * one, then PlanShot settles aim, power and spin in one go. The later phases merely act that plan
 * out through the match's aim, power and spin, and Fire sets the planned values once more before
 * the stroke. Times are unscaled, and t counts from the last call of Enter.
 */
#include "legacy/looks/first_bot.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "match/bot/bot_turn.h"
#include "match/core/ball_in_hand.h"
#include "match/core/black_pocket.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/stroke.h"
#include "match/core/table_physics.h"
#include "match/disciplines/discipline.h"
#include "match/online/online_session.h"

#include <algorithm>

using engine::Time;

namespace {

constexpr float ThinkSeconds = 0.35f, StepSeconds = 0.8f, HoldSeconds = 0.1f, SwingBurstOn = 0.09f,
                SwingBurstReset = 0.2f, StrokeSeconds = 0.07f, CarryPixelsPerSecond = 150;

// Brings an angle into -pi to pi, so that a difference of angles means the shorter way round: 350
// degrees becomes -10.
float Wrap(float angle) { return std::atan2(std::sin(angle), std::cos(angle)); }

} // namespace

bool FirstBot::BeginTurn()
{
    // Cleared first, so that a refused turn leaves no older plan running.
    phase = Phase::None;
    side = match.currentTurn;
    const bool inHand = match.bot.computerHasCueBallInHand;
    if (match.online.OnlineGameplaySessionActiveV1() || (match.discipline->PlacesInD() && inHand)) return false;
    if (!match.bot.DescribeTable(head)) return false;
    // This has to follow DescribeTable, here and in PlanShot, since it overrides settings of the
    // head for the planning that comes next.
    head.ForgetWhatCameLater();
    Enter(Phase::Think);
    return true;
}

void FirstBot::Enter(Phase next)
{
    phase = next;
    phaseStart = Time::Unscaled();
}

void FirstBot::StartBallInHand()
{
    placed = head.PlaceCueBall();
    const ManualTablePhysics& table = *match.manualTablePhysics;
    carryFrom = match.cueBallBody->Position();
    carryTo = match.ballInHand.FindClearCueBallPoint(table.SourcePixelToWorld(ToEngine(placed.BallInHand)));
    // The way is measured in source pixels, not world units: 300 pixels take 2 seconds.
    carrySeconds =
        glm::length(table.WorldToSourcePixel(carryTo) - table.WorldToSourcePixel(carryFrom)) / CarryPixelsPerSecond;
    delay = float(head.RandRange(600, 1000)) / 1000;
    Enter(Phase::BihWait);
}

void FirstBot::PlanShot(bool afterBallInHand)
{
    match.bot.DescribeTable(head); // the white may lie elsewhere now
    head.ForgetWhatCameLater();
    bot::Ghost shot = head.ChooseShot();
    // The placing came with a shot of its own. It is used when the new search finds nothing better
    // than a last resort.
    if (afterBallInHand && placed.HasBallInHand && shot.Type == bot::family::LastResort) shot = placed;
    power = head.FinalPower(shot);

    const Vec2 way =
        match.manualTablePhysics->SourcePixelToWorld(ToEngine(shot.Position)) - match.cueBallBody->Position();
    // With the target practically on the white there is no direction to take, so the present aim
    // stays.
    finalAngle =
        glm::length(way) > 1e-5f ? std::atan2(way.y, way.x) : std::atan2(match.aimDirection.y, match.aimDirection.x);
    const int level = std::clamp(match.accountLevel[side], 1, 65);
    // The error, in degrees, shrinks with the level and is gone at 65. A draw of 2 at level 13
    // gives 0.2 * 0.45471 * 0.8, about 0.07 degrees, to either side.
    const float error = float(head.RandRange(0.5, 2)) / 10 * (0.45471f - 0.45471f * float(level) / 65);
    finalAngle += (head.RandRange(0, 100) < 50 ? -error : error) * engine::DegToRad;

    startAngle = visualAngle = std::atan2(match.aimDirection.y, match.aimDirection.x);
    deltaAngle = Wrap(finalAngle - startAngle);
    // Seconds for the turn: 2 for half a circle, 1 for a quarter. The lower bounds below keep the
    // divisions by rotate1 and rotate2 from meeting zero when the aim hardly changes.
    const float rotate = std::abs(deltaAngle) / engine::Pi * 2;
    rotate1 = std::max(rotate, 0.001f);
    rotate2 = std::max(rotate, 0.15f);
    overshootAngle = startAngle + deltaAngle * float(1.005 + 0.02 * head.Chance());

    const bool hasSpin = shot.English != 0 || shot.Screw != 0;
    // Apart from fouls, spin is used when the draw lies from 0.45 up to 0.55. Both signs are
    // turned and the screw is doubled before the limit: English 0.3 and Screw 0.7 give (-0.3, -1).
    const bool usesSpin = hasSpin && (shot.Foul || std::floor(10 * head.Chance() + 0.5) == 5);
    spin = usesSpin ? glm::clamp(Vec2(-shot.English, -2 * shot.Screw), Vec2(-1, -1), Vec2(1, 1)) : Vec2(0, 0);
    delay = float(afterBallInHand ? head.RandRange(150, 300) : head.RandRange(600, 1200)) / 1000;
    CallBlackPocket(shot);
    Enter(Phase::ShotDelay);
}

void FirstBot::CallBlackPocket(const bot::Ghost& shot)
{
    if (!match.UsesManualBlackPocketCallV170() || !match.blackPocket.IsLevel12SideOnBlackV170(side)) return;
    // A shot without a pocket has a negative IdPocket, which must not index Holes; pocket 0 is
    // called then.
    const int pocket = shot.IdPocket >= 0 ? head.Holes[size_t(shot.IdPocket)].SourceIndex : 0;
    match.blackPocket.SetLevel12BlackTargetPocketV170(side, pocket);
}

void FirstBot::ApplyAim(float angle) { match.aimDirection = {std::cos(angle), std::sin(angle)}; }

void FirstBot::Update()
{
    if (phase == Phase::None) return;
    if (match.currentTurn != side || match.shotInProgress) { // the clock or the match went on without it
        phase = Phase::None;
        return;
    }
    const float t = Time::Unscaled() - phaseStart;
    switch (phase) {
    case Phase::None:
        break;
    case Phase::Think:
        if (t < ThinkSeconds) break;
        if (match.bot.computerHasCueBallInHand)
            StartBallInHand();
        else
            PlanShot(false);
        break;
    case Phase::BihWait:
        if (t >= delay) Enter(Phase::BihMove);
        break;
    case Phase::BihMove: {
        const float share = carrySeconds > 1e-4f ? std::min(t / carrySeconds, 1.0f) : 1;
        match.cueBallBody->PutOnTable(engine::Lerp(carryFrom, carryTo, share));
        if (share < 1) break;
        match.bot.computerHasCueBallInHand = false; // from now on its cue is shown
        PlanShot(true);
        break;
    }
    case Phase::ShotDelay:
        if (t < delay) break;
        lastStep = Time::Unscaled();
        Enter(Phase::Rotate1);
        break;
    case Phase::Rotate1:
        // A quarter turn lasts 1 second and so gets a single jump, at about 0.8 seconds. A turn
        // shorter than StepSeconds gets none, and the cue first moves in Rotate2.
        if (Time::Unscaled() - lastStep >= StepSeconds) { // the cue turns in jumps
            visualAngle = startAngle + std::min(t / rotate1, 1.0f) * deltaAngle * 1.01f;
            lastStep = Time::Unscaled();
        }
        ApplyAim(visualAngle);
        if (t >= rotate1) Enter(Phase::Hold);
        break;
    case Phase::Hold:
        if (t < HoldSeconds) break;
        visualAngle = overshootAngle;
        match.shotPower = power / 100;
        lastStep = Time::Unscaled();
        Enter(Phase::Rotate2);
        break;
    case Phase::Rotate2: {
        const float share = std::min(t / rotate2, 1.0f), eased = (1 - std::cos(share * engine::Pi)) / 2;
        const float burst = Time::Unscaled() - lastStep;
        // The cue rests for the first 0.09 seconds of each burst, then follows the eased curve
        // until 0.2, when the burst starts over. At the end the exact final angle is applied, even
        // during a rest.
        if (burst >= SwingBurstOn) visualAngle = overshootAngle + eased * Wrap(finalAngle - overshootAngle);
        if (burst >= SwingBurstReset) lastStep = Time::Unscaled();
        ApplyAim(share >= 1 ? finalAngle : visualAngle);
        match.spinValue = spin * share;
        if (share >= 1) Enter(Phase::FireWait);
        break;
    }
    case Phase::FireWait:
        if (t >= rotate1 / 2) Enter(Phase::Stroke);
        break;
    case Phase::Stroke:
        // Runs the shown power down to zero, as the cue goes forward: a power of 80 stands at 0.4
        // halfway through.
        match.shotPower = std::max(1 - t / StrokeSeconds, 0.0f) * power / 100;
        if (t >= StrokeSeconds) Fire();
        break;
    }
}

void FirstBot::Fire()
{
    phase = Phase::None;
    ApplyAim(finalAngle);
    // Stroke has just run the power down, so the full value must be back before the ball is shot.
    // Afterwards it is cleared.
    match.shotPower = power / 100;
    match.spinValue = spin;
    match.stroke.ShootCueBall();
    match.shotPower = 0;
}
