#pragma once

#include "GameRebuild/match/match_types.h"

// What the cue of the side to play is worth: power, spin and aim from 0 to 8.
class CueRatings {
public:
    explicit CueRatings(GameRebuildBootstrap& match) : match(match) {}

    int selectedCuePowerStat = 4, selectedCueSpinStat = 4, selectedCueAimStat = 4;
    float GetCuePowerFraction() const;      // 0 to 1
    float LargestSpinOfSelectedCue() const; // how far from the middle the spin point may go

private:
    GameRebuildBootstrap& match;
};
