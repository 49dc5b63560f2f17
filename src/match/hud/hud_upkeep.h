#pragma once

#include "match/core/match_types.h"

// Writes into the strip (see HudBuild) what changes from frame to frame.
class HudUpkeep {
public:
    explicit HudUpkeep(GameRebuildBootstrap& match) : match(match) {}

    void UpdateOriginalVideoHud(); // each frame, after all else at the table
    // A blank name becomes the side's usual one; without a flag the old one stays.
    void SetPlayerProfile(const std::string& displayName, int level, Ref<Sprite> flag);
    void SetOpponentProfile(const std::string& displayName, int level, Ref<Sprite> flag);
    static std::string FormatTurnTime(float seconds);      // 0:07, 1:00
    static float PowerArcShare(float power, int cuePower); // a weaker cue never fills the arc

private:
    void SetProfile(MatchTurn side, const std::string& name, int level, Ref<Sprite> flag);
    void UpdateFace(MatchTurn side);
    void ApplyTurnHudState();
    void UpdatePowerAndSpin();

    GameRebuildBootstrap& match;
};
