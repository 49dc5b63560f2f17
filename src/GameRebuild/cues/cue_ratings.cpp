#include "GameRebuild/cues/cue_ratings.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>

float CueRatings::GetCuePowerFraction() const { return float(std::clamp(selectedCuePowerStat, 0, 8)) / 8; }

float CueRatings::LargestSpinOfSelectedCue() const
{
    if (selectedCueSpinStat < 3) return 0;
    return std::clamp(float(selectedCueSpinStat) / 8, 0.0f, 1.0f);
}
