#pragma once

#include "match/presentation/aim_guide.h"

#include <optional>

// Before each stroke of the player the cue swings from where the last one left it to the nearest ball that may be met
// and isn't hidden. The first touch finds it there.
class AimSwing {
public:
    explicit AimSwing(GameRebuildBootstrap& match) : match(match) {}
    void Update();

private:
    bool IsLegal(const OriginalCueBallView::Contact& contact) const;
    bool MeetsLegalBall(Vec2 direction) const;
    std::optional<float> DegreesByCushion() const;
    std::optional<float> DegreesToLegalBall() const; // none: no such ball is on the table

    GameRebuildBootstrap& match;
    float swungAfterShot = -1000; // time of the stroke before
    MatchTurn swungIn = MatchTurn::Opponent;
    Vec2 cueBallWas{0, 0};
    Vec2 offered{0, 0};                       // the direction that it left to the player
    float from = 0, turn = 0, beganAt = -100; // degrees
};
