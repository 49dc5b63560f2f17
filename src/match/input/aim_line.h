#pragma once

#include "match/core/match_types.h"

class OriginalCueBallView;

// Feeds the aim guide each frame, and rings the ball that must not be hit first.
class AimLine {
public:
    explicit AimLine(GameRebuildBootstrap& match) : match(match) {}

    void CreateAimLine();
    void UpdateAimLine(bool canAim);
    Ref<OriginalCueBallView> originalCueBallView;

private:
    void UpdateLevel12WrongBallFoulMarker(bool canAim);
    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> foulMarker;
};
