#include "GameRebuild/cues/cue_ratings.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>

const CueStats& CueRatings::CueInPlay() const { return cueStats[match.currentTurn]; }

float CueRatings::GetCuePowerFraction() const { return float(std::clamp(CueInPlay().power, 0, 8)) / 8; }

float CueRatings::LargestSpinOfSelectedCue() const
{
    const int spin = CueInPlay().spin;
    return spin < 3 ? 0 : std::clamp(float(spin) / 8, 0.0f, 1.0f);
}
