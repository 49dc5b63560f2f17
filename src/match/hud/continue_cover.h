#pragma once

#include "match/core/match_types.h"

// A player who looked away from the game finds it covered, and goes on with a tap: so the tap that brings the window
// back plays no stroke. The match itself doesn't wait. At a desk the table then lies a little higher or lower than
// before: whatever was laid over the window to aim with doesn't fit any more.
class ClickToContinueOverlayView final : public engine::Component {
public:
    static bool BlocksGameplayInput();
    static float ViewShift(); // up, in half heights of the match's view
    void Awake() override;
    void Update() override;
    void OnGui() override;
    void OnDestroy() override;
    void OnApplicationFocus(bool focused) override { NoteAttention(focused); }
    void OnApplicationPause(bool paused) override { NoteAttention(!paused); }

private:
    void NoteAttention(bool isHere);
    bool isAway = false; // once the game is covered, until the tap
};
