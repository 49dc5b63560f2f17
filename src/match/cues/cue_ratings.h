#pragma once

#include "match/core/match_types.h"
#include "shop/cue_database.h"

class CueRatings {
public:
    explicit CueRatings(GameRebuildBootstrap& match) : match(match) {}

    PerSide<CueStats> cueStats;
    // As the list of cues has them now: of the people at this device, who all play with its chosen cue, and of its
    // computer, which plays with another one in each turn. What the server seats or sends has ratings of its own.
    void ResolveSelectedCueStats();
    const CueStats& CueInPlay() const; // of the side to play
    float GetCuePowerFraction() const; // 0 to 1
    float SpinLimit() const;           // how far from the middle it takes the spin point; 0: not at all
    void ClampCurrentSpinToSelectedCueLimitV192();

private:
    GameRebuildBootstrap& match;
};
