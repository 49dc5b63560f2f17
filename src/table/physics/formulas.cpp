/*
 * The arithmetic of strokes, collisions and rolling, without any state of its own. Strokes are
 * reckoned in source units a tick and turned into world units a second at the end. The collision
 * functions take spin by value and leave it as it was; the two Consume functions then wear english
 * down through their reference, so they belong after the collision that uses it. Many inputs that
 * are zero or not numbers get a fallback instead of spreading.
 */
#include "table/physics/formulas.h"

#include <algorithm>

namespace physics {

namespace {

constexpr float ZeroLengthSq = 1e-6f;
constexpr float LeastSpin = 1e-6f;

// Negated so that a length that is not a number counts as zero too. The limit is squared: 1e-6
// stands for a length of 0.001.
bool IsZero(Vec2 v) { return !(LengthSq(v) > ZeroLengthSq); }
bool IsPresent(float spin) { return std::abs(spin) > LeastSpin; }

// The fallback also answers for directions that are not numbers.
Vec2 Direction(Vec2 v, Vec2 fallback)
{
    float length = Length(v);
    return IsZero(v) || !std::isfinite(length) ? fallback : v / length;
}

// Within the limits; 0 for what is not a number.
float Limit(float value, float highest) { return value > 0 ? std::min(value, highest) : 0; }

float ShotSpeedSource(float power01, float cuePowerStat01)
{
    // Cue stats up to 0.5 share the floor of 0.2. Full power gives 20 with those and 40 with a
    // stat of 1.
    float cue = std::max(0.2f, 0.4f * Limit(cuePowerStat01, 1));
    return Limit(power01, 1.2f) * 100 * cue;
}

bool HasStopped(float speed, float stopSpeed)
{
    // Looks one extra loss ahead, so a ball stops slightly before its speed itself falls below the
    // limit.
    return speed * (1 - VantrelGlobalPhysics::ExtraSpeedLossRatioPerTick) < stopSpeed;
}

} // namespace

Vec2 VantrelGlobalPhysics::BuildShotVelocity(Vec2 shotDirection, float power01, float cuePowerStat01,
                                             float sourcePixelWorld)
{
    return Direction(shotDirection, {1, 0}) * ShotSpeedSource(power01, cuePowerStat01) * sourcePixelWorld * SourceFps;
}

float VantrelGlobalPhysics::ComputeFreeRollTravelWorld(float power01, float cuePowerStat01, float sourcePixelWorld)
{
    float speed = ShotSpeedSource(power01, cuePowerStat01);
    float sum = 0;
    // Adds up the way tick by tick with the same decay and stop test as ApplyRollingDecay; a
    // change to one needs the other. The count bounds the loop.
    for (int tick = 0; tick < 10000 && speed > 1e-6f; ++tick) {
        sum += speed;
        speed *= VelocityMultiplierPerTick;
        if (HasStopped(speed, StopSpeedSource)) break;
    }
    return sum * std::max(sourcePixelWorld, 1e-6f);
}

VantrelGlobalPhysics::Spin VantrelGlobalPhysics::MapUiSpinToSource(Vec2 spinPoint)
{
    // The point (0.2, 0.6) becomes -0.3 and -0.2: height counts half, and both signs turn.
    return {Round4(-0.5f * spinPoint.y), Round4(-spinPoint.x)};
}

float VantrelGlobalPhysics::Round4(float value)
{
    float scaled = value * 10000;
    float whole = std::trunc(scaled);
    float part = scaled - whole;
    // Exact halves go to the even neighbour: a scaled 2.5 becomes 2, and 3.5 becomes 4.
    if (std::abs(part) == 0.5f)
        whole += std::fmod(whole, 2.0f) == 0 ? 0 : std::copysign(1.0f, part);
    else
        whole = scaled >= 0 ? std::floor(scaled + 0.5f) : std::ceil(scaled - 0.5f);
    return whole / 10000;
}

VantrelGlobalPhysics::BallSpeeds VantrelGlobalPhysics::ResolveBallCollision(Vec2 first, Vec2 second,
                                                                            Vec2 cueToObjectNormal, bool firstIsCueBall,
                                                                            float screw, float english)
{
    Vec2 normal = Direction(cueToObjectNormal, Direction(first, {1, 0}));
    Vec2 tangent{normal.y, -normal.x};
    float firstNormal = Dot(first, normal), secondNormal = Dot(second, normal);
    // Both shares add up to 1, so before spin the sum of the speeds along the normal is kept. If
    // BallRestitution were 0.9, a ball at 10 would give a resting one 9 and keep 1.
    constexpr float kept = 1 - BallRestitution;

    Vec2 along = tangent * Dot(first, tangent);
    // Scaled by the whole speed, not just the part along the normal, so english works on thin hits
    // as well.
    if (firstIsCueBall && IsPresent(english))
        along += tangent * Round4(-EnglishVelocityFactor * english * Length(first));
    Vec2 firstEnd = normal * (kept * firstNormal + BallRestitution * secondNormal) + along;
    // Positive screw draws the cue ball back, negative sends it on. The struck ball's speed
    // doesn't change by it.
    if (firstIsCueBall && IsPresent(screw)) firstEnd -= normal * (screw * firstNormal);
    Vec2 secondEnd = normal * (BallRestitution * firstNormal + kept * secondNormal) + tangent * Dot(second, tangent);
    return {firstEnd, secondEnd};
}

Vec2 VantrelGlobalPhysics::ResolveCushionCollision(Vec2 velocity, Vec2 wallOutwardNormal, bool isCueBall, float screw,
                                                   float english)
{
    if (IsZero(velocity)) return {};
    Vec2 outward = Direction(wallOutwardNormal, -Direction(velocity, {1, 0}));
    Vec2 tangent{outward.y, -outward.x};
    Vec2 into = outward * Dot(velocity, outward);
    // If CushionRestitution were 0.9, a ball arriving squarely at 10 would leave at 8, as 1 of the
    // 10 still points into the cushion.
    Vec2 result = tangent * Dot(velocity, tangent) - into * CushionRestitution + into * (1 - CushionRestitution);
    if (isCueBall && IsPresent(screw)) result -= into * (CushionScrewFactor * screw);
    if (isCueBall && IsPresent(english))
        result += tangent * Round4(-EnglishVelocityFactor * english * Length(velocity));
    return result;
}

Vec2 VantrelGlobalPhysics::ApplyRollingDecay(Vec2 velocity, float stopSpeedWorld)
{
    if (IsZero(velocity)) return {};
    Vec2 slower = velocity * VelocityMultiplierPerTick;
    return HasStopped(Length(slower), std::max(stopSpeedWorld, 1e-6f)) ? Vec2{} : slower;
}

int VantrelGlobalPhysics::CalculateSubSteps(float sourceSpeed, float)
{
    constexpr float longest = 9;
    // No step covers more than 9 units: a speed of 40 needs 5. What is not a number or infinite
    // gets 1, since it can't be turned into a count.
    if (!(sourceSpeed > longest) || std::isinf(sourceSpeed)) return 1;
    return int(std::min(std::ceil(sourceSpeed / longest), 1e6f));
}

float VantrelGlobalPhysics::ConsumeEnglishAfterBall(float& english) { return english = 0; }

float VantrelGlobalPhysics::ConsumeEnglishAfterCushion(float& english)
{
    english = Round4(english * EnglishAfterCushionFactor);
    // The small rest is dropped, so english ends at exactly 0 instead of fading on.
    return english = std::abs(english) < 0.1f ? 0 : english;
}

float VantrelGlobalPhysics::SettlingTimeScaleV43(float fastestSpeedWorld, float stopSpeedWorld, int multiplier)
{
    constexpr float normalAgain = 64; // times the stop speed
    if ((multiplier != 2 && multiplier != 5) || !(stopSpeedWorld > 0) || !(fastestSpeedWorld > stopSpeedWorld))
        return 1;
    float ratio = fastestSpeedWorld / stopSpeedWorld;
    if (!(ratio < normalAgain)) return 1;
    float slowest = 1.0f / float(multiplier);
    // Grows from 1 at 64 times the stop speed towards the multiplier at the stop speed itself.
    // With multiplier 5 and ratio 32.5, halfway, it is 1 / (0.2 + 0.8 * 0.5), about 1.67.
    return 1 / (slowest + (1 - slowest) * std::clamp((ratio - 1) / (normalAgain - 1), 0.0f, 1.0f));
}

} // namespace physics
