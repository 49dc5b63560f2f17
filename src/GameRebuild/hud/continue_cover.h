#pragma once

#include "GameRebuild/match/match_types.h"

// A player who looked away from the game finds it covered, and goes on with a tap: so the tap that brings the window
// back plays no stroke. The match itself doesn't wait. While a person elsewhere plays there is nothing to guard, and
// the table stays in sight.
class ClickToContinueOverlayView final : public engine::Component {
public:
    explicit ClickToContinueOverlayView(GameRebuildBootstrap& match) : match(match) {}

    static bool BlocksGameplayInput();
    void Update() override;
    void OnGui() override;
    void OnDestroy() override;
    void OnApplicationFocus(bool focused) override { NoteAttention(focused); }
    void OnApplicationPause(bool paused) override { NoteAttention(!paused); }

private:
    void NoteAttention(bool isHere);
    GameRebuildBootstrap& match;
    bool isAway = false; // once the game is covered, until the tap
};
