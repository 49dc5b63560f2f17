#pragma once

#include "match/core/match_types.h"

// How large a ball is, in the table's pixels and in the world, by level.
class BallSizes {
public:
    explicit BallSizes(GameRebuildBootstrap& match) : match(match) {}

    void ChooseBallScale(); // as the match opens
    float BallScale() const { return ballScale; }
    float LegacySourceRadiusPxForCurrentLevel() const;
    float GameplayBallRadius() const;          // world units
    float RuntimePlusSourcePixelWorld() const; // world units that a pixel of the table's picture takes

private:
    GameRebuildBootstrap& match;
    float ballScale = 1;
};
