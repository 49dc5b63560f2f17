#pragma once

#include "match/core/match_types.h"

// Before each stroke of the player the cue swings from where the last one left it to the nearest ball that may be met.
// The first touch ends it.
class AimSwing {
public:
    explicit AimSwing(GameRebuildBootstrap& match) : match(match) {}
    void Update();

private:
    Ref<PrototypeBall> NearestLegalBall() const;

    GameRebuildBootstrap& match;
    float swungAfterShot = -1000; // time of the stroke before
    MatchTurn swungIn = MatchTurn::Opponent;
    float from = 0, turn = 0, beganAt = -100; // degrees
};
