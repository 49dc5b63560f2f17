#include "match/online/remote_motion_buffer.h"

#include "table/physics/formulas.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

constexpr size_t MostFrames = 512;
constexpr float FarthestPlace = 1000;
constexpr double LongestFrame = 0.1, NearlyEmpty = 0.06, Backlog = 0.35;

bool IsTime(double seconds) { return std::isfinite(seconds) && seconds >= 0; }

// The last correction glides: nothing jumps to where it ends.
double SecondsToEnd(const PoolOnlineTableState& from, const PoolOnlineTableState& to)
{
    float farthest = 0;
    for (const PoolOnlineBallState& ball : to.balls) {
        const PoolOnlineBallState* before = BallIn(from, ball.number);
        if (before && ball.active && ball.simulated && before->active && before->simulated)
            farthest = std::max(farthest, std::hypot(ball.x - before->x, ball.y - before->y));
    }
    return farthest > 0.0001f ? std::clamp(farthest / 3.0, 0.08, 0.3) : 0;
}

} // namespace

bool PoolRemoteMotionBufferV124::Valid(const PoolOnlineTableState& state)
{
    if (state.motionVersionV124 != 1 || state.motionShotIdV124.empty() || !IsTime(state.motionTimeV124)) return false;
    if (state.motionNaturalClockV203 && !IsTime(state.motionNaturalTimeV203)) return false;
    if (state.balls.empty() || state.balls.size() > MostBallsOnTable) return false;
    std::set<int> numbers;
    return std::all_of(state.balls.begin(), state.balls.end(), [&](const PoolOnlineBallState& ball) {
        return numbers.insert(ball.number).second && std::isfinite(ball.vx) && std::isfinite(ball.vy) &&
               std::abs(ball.x) <= FarthestPlace && std::abs(ball.y) <= FarthestPlace;
    });
}

void PoolRemoteMotionBufferV124::Clear() { *this = {}; }

bool PoolRemoteMotionBufferV124::BeginForViewerV203(PoolOnlineTableState initial, const std::string& expectedShot,
                                                    int stopMultiplier, float stopSpeedWorld)
{
    Clear();
    if (!Valid(initial) || initial.motionShotIdV124 != expectedShot) return false;
    shotId = expectedShot;
    naturalClockV203 = initial.motionNaturalClockV203;
    stopMultiplierV203 = stopMultiplier == 2 || stopMultiplier == 5 ? stopMultiplier : 1;
    stopSpeedV203 = std::max(stopSpeedWorld, 1e-6f);
    cursor = FrameTimeV203(initial);
    lastSequence = initial.motionSequenceV124;
    frames.push_back(std::move(initial));
    return true;
}

bool PoolRemoteMotionBufferV124::Add(PoolOnlineTableState state, bool isFinal)
{
    if (final || frames.empty() || !Valid(state) || state.motionShotIdV124 != shotId ||
        state.motionSequenceV124 <= lastSequence || state.motionNaturalClockV203 != naturalClockV203)
        return false;
    const double newest = FrameTimeV203(frames.back()), time = FrameTimeV203(state);
    if (time < newest || (!isFinal && (time == newest || frames.size() >= MostFrames))) return false;
    if (isFinal) {
        const double end = std::max(time, newest + SecondsToEnd(frames.back(), state));
        (naturalClockV203 ? state.motionNaturalTimeV203 : state.motionTimeV124) = end;
    }
    lastSequence = state.motionSequenceV124;
    final = isFinal;
    frames.push_back(std::move(state));
    return true;
}

void PoolRemoteMotionBufferV124::SetStartLeadV191(double seconds)
{
    startLeadV191 = std::clamp(seconds, MinimumStartLeadSeconds, MaximumStartLeadSeconds);
}

// Whoever wants balls to come to rest sooner sees the opponent's do so too.
double PoolRemoteMotionBufferV124::SettlingV203() const
{
    if (!naturalClockV203 || stopMultiplierV203 == 1) return 1;
    float fastest = 0;
    for (size_t i = 0; i < std::min<size_t>(frames.size(), 2); ++i)
        for (const PoolOnlineBallState& ball : frames[i].balls)
            if (ball.active && ball.simulated) fastest = std::max(fastest, std::hypot(ball.vx, ball.vy));
    return physics::VantrelGlobalPhysics::SettlingTimeScaleV43(fastest, stopSpeedV203, stopMultiplierV203);
}

bool PoolRemoteMotionBufferV124::MayStart(double delta)
{
    waited += delta;
    return final || lead >= startLeadV191 || (waited >= StartupPatienceSeconds && lead >= MinimumStartLeadSeconds);
}

void PoolRemoteMotionBufferV124::Advance(double delta)
{
    const double settling = SettlingV203(), last = FrameTimeV203(frames.back());
    delta = std::min(delta, LongestFrame);
    lead = (last - cursor) / std::max(settling, 0.001);
    started = started || MayStart(delta);
    if (!started) return;
    double wanted = 1;
    if (!final && lead < startLeadV191)
        wanted = std::max(0.2, lead / startLeadV191);
    else if (!final && !naturalClockV203 && lead > startLeadV191 + Backlog)
        wanted = std::min(1.06, 1 + 0.1 * (lead - startLeadV191 - Backlog));
    rate += (1 - std::exp(-10 * delta)) * (wanted - rate);
    double step = settling * delta * rate;
    if (!final && lead < NearlyEmpty) step = std::min(step, std::max(last - cursor, 0.0));
    cursor = std::min(last, cursor + step);
}

PoolRemoteMotionBufferV124::Moment PoolRemoteMotionBufferV124::Sample(double delta)
{
    if (frames.empty()) return {};
    if (std::isfinite(delta) && delta > 0) Advance(delta);
    while (frames.size() > 1 && FrameTimeV203(frames[1]) <= cursor) frames.pop_front();
    const PoolOnlineTableState &a = frames.front(), &b = frames[frames.size() > 1 ? 1 : 0];
    const double from = FrameTimeV203(a), to = FrameTimeV203(b);
    finished = final && frames.size() == 1 && from <= cursor;
    return {&a, &b, to > from ? float(std::clamp((cursor - from) / (to - from), 0.0, 1.0)) : 0, cursor};
}
