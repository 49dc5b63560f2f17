#pragma once

#include "match/core/match_types.h"

// The one way to strike the cue ball, for people, the clock and the computer alike, and what its contacts mean.
// Callers write aim, power and spin first.
class Stroke {
public:
    explicit Stroke(GameRebuildBootstrap& match) : match(match) {}

    void ShootCueBall();
    void RollBalls(); // on this device, where the kind of game is played here
    void ResetSpinToCenterForNextAction();

    // From the simulation, in the middle of a tick.
    void HandleBallCollision(Ref<PrototypeBall> first, Ref<PrototypeBall> second);
    void HandleBallSurfaceCollision(Ref<PrototypeBall> ball);

private:
    float CuePowerOfThisShot() const;
    GameRebuildBootstrap& match;
};
