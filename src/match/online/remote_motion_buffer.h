#pragma once

#include "match/online/table_snapshot.h"

#include <deque>
#include <string>

// Evens out the way that the opponent's table takes through the network. The frames wait here in order, a quarter to
// half a second of them, and are given out at the pace at which his balls rolled. When few are left the clock goes a
// little slower, so that the balls never stand still in between.
class PoolRemoteMotionBufferV124 {
public:
    static constexpr double MinimumStartLeadSeconds = 0.25, MaximumStartLeadSeconds = 0.5, StartupPatienceSeconds = 0.5;

    static bool Valid(const PoolOnlineTableState& state);
    // With the table before the stroke. False: there is nothing to play.
    bool BeginForViewerV203(PoolOnlineTableState initial, const std::string& expectedShot, int stopMultiplier,
                            float stopSpeedWorld);
    bool Add(PoolOnlineTableState state, bool isFinal); // false: refused, and nothing has changed
    void Clear();

    // Goes on by `delta` seconds, and gives the frames before and after the present moment.
    struct Moment {
        const PoolOnlineTableState *a = nullptr, *b = nullptr;
        float blend = 0;
        double seconds = 0; // of the stroke
    };
    Moment Sample(double delta);

    void SetStartLeadV191(double seconds);
    bool PlaybackStartedV190() const { return started; }
    bool HasFinalV191() const { return final; }
    bool Finished() const { return finished; }

private:
    double FrameTimeV203(const PoolOnlineTableState& frame) const
    {
        return naturalClockV203 ? frame.motionNaturalTimeV203 : frame.motionTimeV124;
    }
    void Advance(double delta);
    double SettlingV203() const;
    bool MayStart(double delta);

    std::deque<PoolOnlineTableState> frames; // the first one is at or before the cursor
    std::string shotId;
    int lastSequence = -1;
    double cursor = 0, waited = 0, lead = 0, rate = 1, startLeadV191 = MinimumStartLeadSeconds;
    bool started = false, final = false, finished = false, naturalClockV203 = false;
    int stopMultiplierV203 = 1;
    float stopSpeedV203 = 0.08f;
};
