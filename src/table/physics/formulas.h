#pragma once

#include "table/physics/vector.h"

namespace physics {

// Every number of the ball model, as functions without memory: the simulation, the aim guide, the computer
// opponent and the replay of a remote stroke all ask here, so a shot that is foretold moves as the real one.
// Speeds in the names are source pixels per tick of 1/60 s; velocities are world units per second, and
// `sourcePixelWorld` is the size of a source pixel in the world. Positive screw draws the cue ball back.
class VantrelGlobalPhysics {
public:
    static constexpr float BallRestitution = 0.975f;
    static constexpr float CushionRestitution = 0.94f; // of which 0.06 is lost again: 0.88 comes back
    static constexpr float VelocityMultiplierPerTick = 0.987f;
    static constexpr float ExtraSpeedLossRatioPerTick = 0.0085f; // counts in the stop test only
    static constexpr float StopSpeedSource = 0.1f;
    static constexpr float EnglishVelocityFactor = 0.2f;
    static constexpr float CushionScrewFactor = 0.6f;
    static constexpr float EnglishAfterCushionFactor = 0.25f;
    static constexpr float GripRecoveryPerTick = 0.03f;
    static constexpr float SourceFps = 60;

    struct Spin {
        float Screw = 0, English = 0;
    };
    struct BallSpeeds {
        Vec2 First, Second;
    };

    static Vec2 BuildShotVelocity(Vec2 shotDirection, float power01, float cuePowerStat01, float sourcePixelWorld);
    // How far such a shot rolls on an open table.
    static float ComputeFreeRollTravelWorld(float power01, float cuePowerStat01, float sourcePixelWorld);
    static Spin MapUiSpinToSource(Vec2 spinPoint);
    static float Round4(float value); // four decimals, halves to even

    // The first ball is the one that moved into the contact; the normal points from it to the second.
    static BallSpeeds ResolveBallCollision(Vec2 first, Vec2 second, Vec2 cueToObjectNormal, bool firstIsCueBall,
                                           float screw, float english);
    static Vec2 ResolveCushionCollision(Vec2 velocity, Vec2 wallOutwardNormal, bool isCueBall, float screw,
                                        float english);
    static Vec2 ApplyRollingDecay(Vec2 velocity, float stopSpeedWorld);
    static float StopSpeedWorld(float sourcePixelWorld) { return sourcePixelWorld * StopSpeedSource * SourceFps; }

    // No step of a moving ball is longer than 9 source pixels, less than the smallest ball's radius.
    static int CalculateSubSteps(float sourceSpeed, float sourceBallRadius);
    static float ConsumeEnglishAfterBall(float& english);
    static float ConsumeEnglishAfterCushion(float& english);

    // How much faster than real time a table runs whose fastest ball is about to stop; multiplier 2 or 5.
    static float SettlingTimeScaleV43(float fastestSpeedWorld, float stopSpeedWorld, int multiplier);
};

} // namespace physics
