#pragma once

#include "GameRebuild/match/match_types.h"

// The cue behind the cue ball: it points along the aim, draws back with the power and thrusts at the stroke.
class CueOnTable {
public:
    explicit CueOnTable(GameRebuildBootstrap& match) : match(match) {}

    void CreateCueVisual();
    void ApplySelectedCueSpriteToGameplay();
    void UpdateCueVisual(bool canAim);

private:
    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> cue, shadow;
    float shownPull = 0;
    Vec2 strikePoint{0, 0}; // where the cue ball lay
};
