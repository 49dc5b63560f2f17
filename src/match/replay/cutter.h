#pragma once

#include "match/replay/tape.h"

#include <optional>

// Takes the aiming and waiting out of a recording. What stays are the strokes, each from the cue's thrust until the
// balls rest, and a short notice for each turn that passed without one.
class ReplayCutter {
public:
    explicit ReplayCutter(VRXReplayTapeV30& tape) : tape(tape) {}
    void Cut();

private:
    struct Span { // of recorded time, and where it went
        float from, to, replayFrom, replayTo;
    };
    using Frame = VRXReplayFrameV30;

    size_t PassWaiting(size_t from);
    void AddIdleTurn(const Frame& frame);
    void BeginStroke(Frame& frame);
    void ContinueStroke(Frame& frame);
    Frame CueStrokeFrameV36(const Frame& source, float time, bool touches) const;
    float SlowTailRateV38(const Frame& before, const Frame& after, float seconds) const;
    void HideCue(Frame& frame) const;
    void RemapSoundsV40();
    float End() const { return kept.empty() ? 0 : kept.back().time + 0.001f; }

    VRXReplayTapeV30& tape;
    std::vector<Frame> kept;
    std::vector<Span> spans;
    std::optional<bool> lastShooterIsLocal;
    float lastRecordedAt = 0; // when the frame last kept was taken
};
