#pragma once

#include "match/core/match_types.h"

// What a potted ball means for the shot, and the way back of a potted cue ball.
class Pocketing {
public:
    explicit Pocketing(GameRebuildBootstrap& match) : match(match) {}

    // From the simulation, at every tick until the ball is out of it; only the first report counts.
    void HandlePocketedBall(Ref<PrototypeBall> ball, int pocket);
    bool HasBlockingPocketDropAnimation() const;
    bool AreOtherBallsStillBusyForCueRespawn() const;

private:
    void CountPottedBall(const PrototypeBall& ball, int pocket);
    GameRebuildBootstrap& match;
};
