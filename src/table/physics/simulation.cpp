#include "table/physics/simulation.h"

#include "table/physics/formulas.h"
#include "table/physics/table_world.h"

#include <algorithm>

namespace physics {

namespace {

using Formulas = VantrelGlobalPhysics;

constexpr float RefineStepSourcePx = 0.5f;
constexpr float BallContactPaddingSourcePx = 0.01f;
constexpr float BallSlideSpeedSource = 7, CushionSlideSpeedSource = 4;
// No stroke comes near it; faster balls were sent by somebody broken.
constexpr float HighestSpeedSource = 200;

// Whether a ball that touches something in this outward direction moves into it. What rolls along a cushion
// is off by rounding only, and must not bounce.
bool MovesInto(Vec2 outward, Vec2 velocity) { return Dot(outward, velocity) < -1e-4f * Length(velocity); }

struct Separation {
    Vec2 direction;
    float distance;
};
Separation Separate(Vec2 from, Vec2 to)
{
    float distance = Length(to - from);
    return distance < 1e-7f ? Separation{{1, 0}, 1e-6f} : Separation{(to - from) / distance, distance};
}

} // namespace

void VantrelGlobalBallMotor::ResetMotion()
{
    Velocity = {};
    Screw = English = YSpin = 0;
    Grip = 1;
}

void VantrelGlobalBallMotor::ArmCueSpin(Vec2 spinPoint)
{
    auto [screw, english] = Formulas::MapUiSpinToSource(spinPoint);
    Screw = screw;
    English = english;
    YSpin = 0;
}

void BallSimulation::SetTable(const VRXTableWorld* newTable, float sourcePixelWorld, float ballRadius)
{
    table = newTable;
    pixelWorld = std::max(sourcePixelWorld, 1e-6f);
    radius = std::max(ballRadius, 1e-4f);
}

int BallSimulation::Advance(float seconds, int stopMultiplier)
{
    if (!table) return 0;
    float scale = 1;
    if (stopMultiplier > 1) {
        float fastest = 0;
        for (const Motor* ball : Motors)
            if (ball->IsActive()) fastest = std::max(fastest, Length(ball->Velocity));
        scale = Formulas::SettlingTimeScaleV43(fastest, Formulas::StopSpeedWorld(pixelWorld), stopMultiplier);
    }
    accumulator += scale * seconds;
    int ticks = 0;
    for (; accumulator >= SourceTickSeconds && ticks < MaxSourceTicksPerFixedStep; ++ticks) {
        SimulateSourceTick();
        events.AdvanceNaturalShotTimeV203(1.0 / 60);
        accumulator -= SourceTickSeconds;
    }
    if (ticks == MaxSourceTicksPerFixedStep) accumulator = 0;
    return ticks;
}

bool BallSimulation::IsMoving() const
{
    return std::ranges::any_of(Motors, [](const Motor* ball) { return ball->IsMoving(); });
}

void BallSimulation::SimulateSourceTick()
{
    for (int i = 0; i < int(Motors.size()); ++i) {
        Motor& ball = *Motors[i];
        if (ball.IsActive()) Recover(ball);
        if (ball.IsMoving()) {
            StepBall(i);
            if (ball.IsActive()) {
                ball.Velocity = Formulas::ApplyRollingDecay(ball.Velocity, Formulas::StopSpeedWorld(pixelWorld));
                ball.Grip = std::min(1.0f, ball.Grip + Formulas::GripRecoveryPerTick);
                if (ball.Velocity == Vec2{}) {
                    ball.ResetMotion();
                    Settle(i);
                }
            }
        }
        if (ball.IsActive())
            table->ClampToTable(ball.Position, ball.Velocity, radius);
        else if (!ball.Simulated)
            ball.ResetMotion();
    }
}

// Positions and speeds also come from saved tables and from the other player's device.
void BallSimulation::Recover(Motor& ball) const
{
    if (!IsFinite(ball.Position)) {
        ball.Position = table->Middle();
        ball.ResetMotion();
    }
    float speed = Length(ball.Velocity);
    float highest = HighestSpeedSource * pixelWorld * Formulas::SourceFps;
    if (!std::isfinite(speed))
        ball.ResetMotion();
    else if (speed > highest)
        ball.Velocity *= highest / speed;
}

void BallSimulation::StepBall(int index)
{
    Motor& ball = *Motors[index];
    int steps =
        Formulas::CalculateSubSteps(Length(ball.Velocity) / (pixelWorld * Formulas::SourceFps), radius / pixelWorld);
    Vec2 step = ball.Velocity * SourceTickSeconds / float(steps);
    if (LengthSq(step) <= 1e-12f) return;
    for (int i = 0; i < steps; ++i) {
        Vec2 start = ball.Position;
        ball.Position += step;
        if (Capture(index)) return;
        int other = FindTouchingBall(index);
        int line = other < 0 ? FirstLineAhead(ball) : -1;
        if (other >= 0 || line >= 0) return MeetBallOrLine(index, start, step, other, line);
    }
}

// Goes through the sub-step again in strides of half a source pixel at most, up to the contact itself.
void BallSimulation::MeetBallOrLine(int index, Vec2 start, Vec2 step, int other, int line)
{
    Motor& ball = *Motors[index];
    int strides = std::max(1, int(std::ceil(Length(step) / (RefineStepSourcePx * pixelWorld))));
    Vec2 stride = step / float(strides);
    ball.Position = start;
    for (int i = 0; i < strides; ++i) {
        ball.Position += stride;
        if (Capture(index)) return;
        Vec2 hitPoint;
        if (other >= 0) {
            if (LengthSq(ball.Position - Motors[other]->Position) <= 4 * radius * radius)
                return ResolveBallContact(index, other);
        } else if (table->TouchLine(ball.Position, radius * radius, line, hitPoint) &&
                   MovesInto(Separate(hitPoint, ball.Position).direction, ball.Velocity)) {
            return ResolveWallContact(index, hitPoint);
        }
    }
}

bool BallSimulation::Capture(int ball)
{
    int pocket = table->PocketAt(Motors[ball]->Position, 2 * radius);
    if (pocket < 0) return false;
    events.HandlePocketedBall(ball, pocket);
    return true;
}

// Contacts push balls apart, and in a tight rack into the next ones. Where a ball stops it lies beside its
// neighbours, not in them.
void BallSimulation::Settle(int index)
{
    Motor& ball = *Motors[index];
    for (int i = 0; i < int(Motors.size()); ++i) {
        if (i == index || !Motors[i]->IsActive()) continue;
        auto [outward, distance] = Separate(Motors[i]->Position, ball.Position);
        if (distance < 2 * radius) ball.Position += outward * (2 * radius - distance);
    }
    FirstLineAhead(ball);
}

int BallSimulation::FindTouchingBall(int moving) const
{
    Vec2 position = Motors[moving]->Position;
    for (int i = 0; i < int(Motors.size()); ++i)
        if (i != moving && Motors[i]->IsActive() && LengthSq(position - Motors[i]->Position) <= 4 * radius * radius)
            return i;
    return -1;
}

// The first line that the ball moves into, or -1. Lines that it touches otherwise only push it out of the way:
// a ball frozen on a cushion rolls along it.
int BallSimulation::FirstLineAhead(Motor& ball) const
{
    if (table->IsAmidTable(ball.Position, radius)) return -1;
    for (int line = 0; line < VRXTableGeometry::LineCount; ++line) {
        Vec2 hitPoint;
        if (!table->TouchLine(ball.Position, radius * radius, line, hitPoint)) continue;
        Vec2 outward = Separate(hitPoint, ball.Position).direction;
        if (MovesInto(outward, ball.Velocity)) return line;
        ball.Position = hitPoint + outward * radius;
    }
    return -1;
}

void BallSimulation::ResolveBallContact(int moving, int struck)
{
    Motor& first = *Motors[moving];
    Motor& second = *Motors[struck];
    auto [outward, distance] = Separate(second.Position, first.Position);
    float push = (pixelWorld * BallContactPaddingSourcePx + 2 * radius - distance) / 2;
    first.Position += outward * push;
    second.Position -= outward * push;

    bool isCueBall = first.BallNumber == 0;
    Vec2 normal = Separate(first.Position, second.Position).direction;
    auto [firstEnd, secondEnd] =
        Formulas::ResolveBallCollision(first.Velocity, second.Velocity, normal, isCueBall, first.Screw, first.English);
    first.Velocity = firstEnd;
    second.Velocity = secondEnd;
    if (isCueBall) first.Screw = Formulas::ConsumeEnglishAfterBall(first.English);
    if (Length(firstEnd) > BallSlideSpeedSource * pixelWorld * Formulas::SourceFps) first.Grip = 0;
    events.HandleBallCollision(moving, struck, normal);
}

void BallSimulation::ResolveWallContact(int index, Vec2 hitPoint)
{
    Motor& ball = *Motors[index];
    Vec2 outward = Separate(hitPoint, ball.Position).direction;
    bool isCueBall = ball.BallNumber == 0;
    ball.Velocity = Formulas::ResolveCushionCollision(ball.Velocity, -outward, isCueBall, ball.Screw, ball.English);
    if (isCueBall) {
        ball.Screw = 0;
        Formulas::ConsumeEnglishAfterCushion(ball.English);
    }
    if (Length(ball.Velocity) > CushionSlideSpeedSource * pixelWorld * Formulas::SourceFps) ball.Grip = 0;
    ball.Position = hitPoint + outward * radius;
    events.HandleBallSurfaceCollision(index, outward);
}

} // namespace physics
