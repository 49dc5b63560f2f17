#pragma once

#include "GameRebuild/match/match_types.h"

// What a cue is worth, each from 0 to 8.
struct CueStats {
    int power = 4, spin = 4, aim = 4;
};

class CueRatings {
public:
    explicit CueRatings(GameRebuildBootstrap& match) : match(match) {}

    PerSide<CueStats> cueStats;
    const CueStats& CueInPlay() const;      // of the side to play
    float GetCuePowerFraction() const;      // 0 to 1
    float LargestSpinOfSelectedCue() const; // how far from the middle the spin point may go

private:
    GameRebuildBootstrap& match;
};
